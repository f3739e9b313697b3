#pragma once
#include <string>

#include "engine/Signal.h"
#include "engine/ui/Widget.h"

namespace tessor::engine {

// Makes its object clickable, and colours Target while the pointer hovers over the object or presses it. An inactive
// button shows the Rest colour, and its object's widget takes no pointer input.
class Button : public Component {
 public:
  Signal<> Clicked;           // raised for the primary button only
  Alive<Widget> Target = {};  // the widget it colours
  Float4 Rest{1, 1, 1, 1}, Hovered{1, 1, 1, 1}, Pressed{1, 1, 1, 1};
  // The pictures of a Target that is a Sprite, at rest and under the pointer. An empty name leaves the picture
  // unchanged.
  std::string NormalSprite, HoverSprite;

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

// An on/off value that each click on its object flips, as in a check box.
class Toggle : public Component {
 public:
  bool Value() const { return _value; }
  void Set(bool value, bool notify = true);
  Alive<Widget> Mark = {};  // shown while the value is true
  Signal<> Changed;

  void OnCreated() override;
  void OnClick() override;
  void CopyFrom(const Component& source) override;

 private:
  void ShowMark();
  bool _value = false;
};

}  // namespace tessor::engine
