#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

// How panels show that something is enabled, checked or under the pointer.
namespace tessor {

// Colours of a widget and a label that follow a state.
class StateColours : public engine::Component {
 public:
  engine::Alive<engine::Widget> TargetSprite = {};
  engine::Alive<engine::Label> TargetLabel = {};
  Float4 SpriteActiveColor{1, 1, 1, 1}, SpriteDisabledColor{1, 1, 1, 0.41f};
  Float4 TextActiveColor{0, 0, 0, 1}, TextDisabledColor{0, 0, 0, 0.41f};

  bool State() const { return _state; }
  void SetState(bool state);

 protected:
  explicit StateColours(const char* kind) : _kind(kind) {}
  virtual void OnStateChanged();

 private:
  const char* _kind;
  bool _state = false;
};

// Also gives the colour to the button on the same object, which goes back to it after the pointer has left.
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

class WidgetAlphaToggle : public engine::Component {
 public:
  engine::Alive<engine::Widget> TargetWidget = {};
  float SpriteActiveAlpha = 1, SpriteDisabledAlpha = 0.412f;
  bool State() const { return _state; }
  void SetState(bool state);

 private:
  bool _state = false;
};

// Which sprite a button shows.
class ToggleButton : public engine::Component {
 public:
  engine::Alive<engine::Button> ButtonTarget = {};
  std::string CheckedStateSprite, NormalStateSprite;
  bool IsChecked() const { return _checked; }
  void SetIsChecked(bool checked);

 private:
  bool _checked = false;
  std::string _hoverSprite;  // the button's own, while it is not checked
};

// Shows a mark while it is checked, and colours what is always there.
class ToggleSprite : public engine::Component {
 public:
  engine::Alive<engine::Widget> CheckedStateSprite = {};
  std::vector<engine::Alive<engine::Component>> AdditionalCheckedSprites;
  engine::Alive<engine::Sprite> StaticSprite = {};
  engine::Alive<engine::Label> SpriteText = {};
  Float4 CheckedStateColor{0, 0, 0, 1}, UncheckedStateColor{0, 0, 0, 1};
  bool IsChecked() const { return _checked; }
  void SetIsChecked(bool checked);

 private:
  bool _checked = false;
};

// Shows an object while the pointer is over its own.
class HoverToggle : public engine::Component {
 public:
  engine::Alive<engine::SceneObject> HoverObjectTarget = {};
  void OnHover(bool over) override;
};

class ClickOrDragOverToExecute : public engine::Component {
 public:
  std::function<void()> Target;
  void OnPress(bool down) override;
  void OnDragOver() override;
};

}  // namespace tessor
