#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

// Components with which panels show that a control is enabled, checked or hovered.
namespace tessor {

// Gives a widget and a label their active or their disabled colour, according to `State`.
class StateColours : public engine::Component {
 public:
  engine::Alive<engine::Widget> TargetSprite = {};
  engine::Alive<engine::Label> TargetLabel = {};
  Float4 SpriteActiveColor{1, 1, 1, 1}, SpriteDisabledColor{1, 1, 1, 0.41f};
  Float4 TextActiveColor{0, 0, 0, 1}, TextDisabledColor{0, 0, 0, 0.41f};

  void SetState(bool state);

  // Not used by the planner:
  bool State() const { return _state; }

 protected:
  explicit StateColours(const char* kind) : _kind(kind) {}
  virtual void OnStateChanged();

 private:
  const char* _kind;
  bool _state = false;
};

// StateColours that also sets the `Rest` colour of the Button on the same object, or the button would restore the old
// colour when the pointer leaves.
class SpriteColorToggle : public StateColours {
 public:
  SpriteColorToggle() : StateColours("SpriteColorToggle") {}

 protected:
  void OnStateChanged() override;
};

class TextureColorToggle : public StateColours {
 public:
  TextureColorToggle() : StateColours("TextureColorToggle") {}
};

// Switches a button between its checked and its normal sprite.
class ToggleButton : public engine::Component {
 public:
  engine::Alive<engine::Button> ButtonTarget = {};
  std::string CheckedStateSprite, NormalStateSprite;
  bool IsChecked() const { return _checked; }
  void SetIsChecked(bool checked);

 private:
  bool _checked = false;
  std::string _hoverSprite;  // the button's HoverSprite, saved to be restored on unchecking
};

// Shows `CheckedStateSprite` only while checked, and tints `StaticSprite` and `SpriteText` according to the state.
class ToggleSprite : public engine::Component {
 public:
  engine::Alive<engine::Widget> CheckedStateSprite = {};
  std::vector<engine::Alive<engine::Component>> AdditionalCheckedSprites;
  engine::Alive<engine::Sprite> StaticSprite = {};
  engine::Alive<engine::Label> SpriteText = {};
  Float4 CheckedStateColor{0, 0, 0, 1}, UncheckedStateColor{0, 0, 0, 1};
  void SetIsChecked(bool checked);

  // Not used by the planner:
  bool IsChecked() const { return _checked; }

 private:
  bool _checked = false;
};

// Not used by the planner:
class WidgetAlphaToggle : public engine::Component {
 public:
  engine::Alive<engine::Widget> TargetWidget = {};
  float SpriteActiveAlpha = 1, SpriteDisabledAlpha = 0.412f;
  bool State() const { return _state; }
  void SetState(bool state);

 private:
  bool _state = false;
};

// Shows `HoverObjectTarget` while the pointer is over this component's object.
class HoverToggle : public engine::Component {
 public:
  engine::Alive<engine::SceneObject> HoverObjectTarget = {};
  void OnHover(bool over) override;
};

// Calls `Target` when its object is pressed or something is dragged over it.
class ClickOrDragOverToExecute : public engine::Component {
 public:
  std::function<void()> Target;
  void OnPress(bool down) override;
  void OnDragOver() override;
};

}  // namespace tessor
