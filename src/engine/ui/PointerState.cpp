#include "engine/ui/PointerState.h"

#include <algorithm>
#include <utility>

#include "engine/App.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/UserInterface.h"

namespace tessor::engine {
namespace {

constexpr double DoubleClickTime = 0.3, TooltipTime = 0.6;  // seconds
constexpr double SlowDoubleClickTime = 0.5;                 // seconds; nobody reads what has appeared and clicks sooner
constexpr float MouseTolerance = 4;                         // pixels that a pressed mouse may move before a drag starts
constexpr float FingerTolerance = 0.1f;                     // inches that a finger may move before a drag starts

float DragTolerance(std::int64_t finger) {
  return finger == PointerEvent::Mouse ? MouseTolerance : App::Current().Device.Dpi * FingerTolerance;
}

bool IsInactiveField(const SceneObject* object) {
  const TextInput* field = object ? object->Get<TextInput>() : nullptr;
  return field && !field->Active();
}

}  // namespace

SceneObject* PointerState::Hovered() const { return _hovered.Get(); }
SceneObject* PointerState::Selected() const { return _selected.Get(); }
SceneObject* PointerState::TooltipOwner() const { return _tooltipOwner.Get(); }

bool PointerState::Accepts(const PointerEvent& event) const {
  return event.Finger == PointerEvent::Mouse ? AcceptsMouse : AcceptsTouch;
}

void PointerState::Look(const InputState& input, const UserInterface& interface) {
  _position = input.Position();
  _hovered = input.OverWindow() ? interface.ObjectAt(_position) : nullptr;
  _ignoresPress = false;
  for (const InputEvent& event : input.Events()) {
    const auto* pointer = std::get_if<PointerEvent>(&event);
    const bool isBetweenClicks = !pointer || pointer->What == PointerEvent::Kind::Wheel;
    if (isBetweenClicks) _lastPress.HeldUntil = LongAgo;  // whoever types or scrolls meanwhile makes no double click
    if (pointer && pointer->What == PointerEvent::Kind::Press)
      _ignoresPress = HitsAnotherObject(*pointer, input.Time(), interface);
  }
}

// Whether the press is the second one of a double click, and something else lies there since the first one. What the
// first one has changed within an object is for the owner of that object to judge.
bool PointerState::HitsAnotherObject(const PointerEvent& press, double time, const UserInterface& interface) const {
  constexpr float Reach = 3;  // greatest distance between the two presses, in multiples of the tolerance
  const bool isSecond = press.Button == _lastPress.Button && time - _lastPress.HeldUntil < SlowDoubleClickTime &&
                        press.Position.DistanceTo(_lastPress.Position) <= Reach * DragTolerance(press.Finger);
  return isSecond && !(_lastPress.Object == Alive<SceneObject>(interface.ObjectAt(_lastPress.Position)));
}

// For the pointer's own position, reuses the hit test that Look has made. Other positions, such as a second finger's,
// need a hit test of their own.
SceneObject* PointerState::ObjectAt(Float2 position, const UserInterface& interface) const {
  return position == _position ? _hovered.Get() : interface.ObjectAt(position);
}

// Calls the notification on every component of the object that is active now, even if one of them destroys the object.
void PointerState::Tell(const Alive<SceneObject>& object, const Notification& notification) {
  if (!object || !object->ActiveInTree()) return;
  std::vector<Component*> components = object->Components();
  std::erase_if(components, [](const Component* component) { return !component->Active(); });
  for (Component* component : components) Guard([&] { notification(*component); });
}

// A text field that is inactive gets no focus, or it would take the keys once it is active again.
void PointerState::Select(SceneObject* object) {
  const Alive<SceneObject> next = IsInactiveField(object) ? nullptr : object;
  const Alive<SceneObject> last = std::exchange(_selected, next);
  if (last == next) return;
  Tell(last, [](Component& component) { component.OnSelect(false); });
  if (last) Selection.Raise(*last, false);
  if (!next || !(_selected == next)) return;  // a callback may have selected another object meanwhile
  Tell(next, [](Component& component) { component.OnSelect(true); });
  if (next) Selection.Raise(*next, true);
}

void PointerState::Notify(const InputState& input, const UserInterface& interface) {
  Notifying.Raise();
  if (IsInactiveField(_selected.Get())) Select(nullptr);
  TellHover();
  bool moved = false;
  for (const InputEvent& event : std::vector(input.Events())) {
    if (const auto* pointer = std::get_if<PointerEvent>(&event)) {
      moved = true;
      switch (pointer->What) {
        case PointerEvent::Kind::Press:
          TakePress(*pointer, interface);
          break;
        case PointerEvent::Kind::Move:
          TakeMove(*pointer, interface);
          break;
        case PointerEvent::Kind::Release:
          TakeRelease(*pointer, interface);
          break;
        case PointerEvent::Kind::Wheel:
          HideTooltip();
          if (AcceptsMouse) Tell(_hovered, [&](Component& component) { component.OnWheel(pointer->Steps); });
          break;
      }
    } else if (TextInput* typing = _selected ? _selected->Get<TextInput>() : nullptr) {
      const auto* key = std::get_if<KeyEvent>(&event);
      Guard([&] { key ? typing->TakeKey(*key) : typing->TakeText(std::get<std::string>(event)); });
    }
  }
  TellTooltip(moved);
}

// Sends OnHover. While an object is pressed, no other object counts as hovered.
void PointerState::TellHover() {
  Alive<SceneObject> over = AcceptsMouse || AcceptsTouch ? _hovered : Alive<SceneObject>();
  if (!_held.empty() && !(_held.front().Touch->Pressed == over)) over = {};
  const Alive<SceneObject> last = std::exchange(_hoverTold, over);
  if (last == over) return;
  HideTooltip();
  _tooltipOver = false;
  Tell(last, [](Component& component) { component.OnHover(false); });
  if (last) Hover.Raise(*last, false);
  Tell(over, [](Component& component) { component.OnHover(true); });
  if (over) Hover.Raise(*over, true);
}

void PointerState::TellTooltip(bool moved) {
  const double now = App::Current().Time();
  if (moved || !_hoverTold || !_held.empty()) _restingSince = now;
  if (_tooltipOver || now - _restingSince < TooltipTime) return;
  _tooltipOver = true;
  _tooltipOwner = _hoverTold;
  Tell(_tooltipOwner, [](Component& component) { component.OnTooltip(true); });
}

void PointerState::HideTooltip() {
  _tooltipOver = true;
  const Alive<SceneObject> owner = std::exchange(_tooltipOwner, {});
  Tell(owner, [](Component& component) { component.OnTooltip(false); });
}

void PointerState::TellPress(const Alive<SceneObject>& object, bool down) {
  Tell(object, [down](Component& component) { component.OnPress(down); });
  if (object) Press.Raise(*object, down);
}

void PointerState::TakePress(const PointerEvent& event, const UserInterface& interface) {
  if (_ignoresPress || !Accepts(event)) return;
  HideTooltip();
  const Alive<SceneObject> object = ObjectAt(event.Position, interface);
  const double now = App::Current().Input.Time();
  _lastPress = {object, event.Position, event.Button, now};
  Touch = New<PointerTouch>(PointerTouch{event.Button, event.Position, {0, 0}, object, object, object, object});
  _held.push_back({event.Finger, Touch, now});
  Select(object.Get());
  TellPress(object, true);
  Touch = {};
}

void PointerState::TakeMove(const PointerEvent& event, const UserInterface& interface) {
  for (Held& held : _held) {
    if (held.Finger != event.Finger) continue;
    const Ref<PointerTouch> touch = Touch = held.Touch;
    const Float2 delta = event.Position - touch->Position;
    touch->Position = event.Position;
    touch->Total += delta;
    if (held.Moved) {
      Drag(held, delta);
    } else if (touch->Total.Length() > DragTolerance(event.Finger)) {
      held.Moved = true;
      Tell(touch->Dragged, [](Component& component) { component.OnDragStart(); });
      // The first Drag passes the whole movement since the press, or the object would lag behind the pointer.
      Drag(held, touch->Total);
    }

    const Alive<SceneObject> over = ObjectAt(event.Position, interface);
    if (!(over == touch->Current)) {
      touch->Last = std::exchange(touch->Current, over);
      if (!(over == touch->Pressed)) Tell(over, [](Component& component) { component.OnDragOver(); });
    }
    Touch = {};
  }
}

void PointerState::Drag(Held& held, Float2 pixels) {
  Tell(held.Touch->Dragged, [&](Component& component) {
    component._ignoredDrag = false;
    component.OnDrag(pixels);
    if (!component._ignoredDrag) held.Dragged = true;
  });
}

void PointerState::TakeRelease(const PointerEvent& event, const UserInterface& interface) {
  const auto place = std::ranges::find_if(
      _held, [&](const Held& held) { return held.Finger == event.Finger && held.Touch->Button == event.Button; });
  if (place == _held.end()) return;
  const Held held = std::move(*place);
  _held.erase(place);
  _lastPress.HeldUntil = held.Dragged ? LongAgo : App::Current().Input.Time();

  const Ref<PointerTouch> touch = Touch = held.Touch;
  touch->Position = event.Position;
  if (held.Moved) Tell(touch->Dragged, [](Component& component) { component.OnDragEnd(); });
  const Alive<SceneObject> pressed = touch->Pressed;
  TellPress(pressed, false);
  if (!held.Dragged && pressed && pressed == Alive<SceneObject>(ObjectAt(event.Position, interface))) {
    TellClick(held);
  }
  Touch = {};
}

void PointerState::TellClick(const Held& held) {
  const Click click{held.Touch->Pressed, held.Touch->Button, App::Current().Input.Time()};
  const Click last = std::exchange(_lastClick, click);
  Tell(click.Object, [](Component& component) { component.OnClick(); });
  const bool followsSoon = held.PressedAt - last.ReleasedAt <= DoubleClickTime;
  if (!(last.Object == click.Object) || last.Button != click.Button || !followsSoon) return;
  _lastClick = {};
  Tell(click.Object, [](Component& component) { component.OnDoubleClick(); });
}

}  // namespace tessor::engine
