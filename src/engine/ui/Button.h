#pragma once
#include <string>

#include "engine/Signal.h"
#include "engine/ui/Widget.h"

namespace tessor::engine {

// Shows whether the pointer is over its object or presses it. Switched off, it shows its colour at rest and takes its
// object's hit area with it.
class Button : public Component {
 public:
  Signal<> Clicked;           // with the primary button
  Alive<Widget> Target = {};  // the widget it colours
  Float4 Rest{1, 1, 1, 1}, Hovered{1, 1, 1, 1}, Pressed{1, 1, 1, 1};
  std::string NormalSprite, HoverSprite;  // of the target; none: it keeps its own

  void OnEnabled() override;
  void OnDisabled() override;
  void OnHover(bool over) override;
  void OnPress(bool down) override;
  void OnClick() override;
  void CopyFrom(const Component& source) override;

 private:
  void Show();
  bool _over = false, _down = false;
};

// A click turns it on or off.
class Toggle : public Component {
 public:
  bool Value() const { return _value; }
  void Set(bool value, bool notify = true);
  Alive<Widget> Mark = {};  // shown while it is on
  Signal<> Changed;

  void OnCreated() override;
  void OnClick() override;
  void CopyFrom(const Component& source) override;

 private:
  void ShowMark();
  bool _value = false;
};

}  // namespace tessor::engine
