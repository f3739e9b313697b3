/*
 * Turns pointer callbacks into the look and signal of a button and into the flips of a toggle.
 * Button keeps a hover and a press flag, from which Show derives the colour and picture. Toggle
 * changes its value in Set, which updates the mark before it raises Changed.
 */
#include "engine/ui/Button.h"

#include "engine/App.h"
#include "engine/ui/Sprite.h"

namespace tessor::engine {
namespace {

// Whether the press or click comes from the primary button. One that code sends has no Touch, and counts as primary.
bool IsPrimaryTouch() {
  const PointerState& pointer = App::Current().Pointer;
  return !pointer.Touch || pointer.Touch->Button == 0;
}

}  // namespace

void Button::OnEnabled() {
  Show();
  if (Widget* area = Object().Get<Widget>()) area->TakesPointer = true;
}

void Button::OnDisabled() {
  if (Widget* area = Object().Get<Widget>()) area->TakesPointer = false;
  // Show looks only at these flags, so they must be cleared first to bring back Rest.
  _over = _down = false;
  Show();
}

void Button::OnHover(bool over) {
  _over = over;
  Show();
}

void Button::OnPress(bool down) {
  if (!IsPrimaryTouch()) return;
  _down = down;
  Show();
}

void Button::OnClick() {
  if (IsPrimaryTouch()) Clicked.Raise();
}

void Button::Show() {
  if (!Target) return;
  // A press shows only together with hovering: a pointer held down but moved off gives Rest, and
  // Pressed again on its return.
  Target->Colour = _over && _down ? Pressed : _over ? Hovered : Rest;
  const std::string& name = _over ? HoverSprite : NormalSprite;
  Sprite* sprite = dynamic_cast<Sprite*>(Target.Get());
  if (sprite && !name.empty()) sprite->Name = name;
}

void Button::CopyFrom(const Component& source) {
  const Button& button = static_cast<const Button&>(source);
  Rest = button.Rest;
  Hovered = button.Hovered;
  Pressed = button.Pressed;
  NormalSprite = button.NormalSprite;
  HoverSprite = button.HoverSprite;
}

void Toggle::Set(bool value, bool notify) {
  if (_value == value) return;
  _value = value;
  ShowMark();
  if (notify) Changed.Raise();
}

// Set skips an unchanged value, so a toggle that starts as false needs this call to hide its mark.
void Toggle::OnCreated() { ShowMark(); }

void Toggle::OnClick() {
  if (IsPrimaryTouch()) Set(!_value);
}

void Toggle::ShowMark() {
  if (Mark) Mark->Object().SetActive(_value);
}

void Toggle::CopyFrom(const Component& source) { Set(static_cast<const Toggle&>(source)._value, false); }

}  // namespace tessor::engine
