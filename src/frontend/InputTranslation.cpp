#include "frontend/InputTranslation.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/input/GestureRecogniser.h"
#include "frontend/KeyMapping.h"
#include "model/settings/Settings.h"
#include "views/base/IView.h"
#include "views/base/ToolManager.h"
#include "views/drawing/UiAdapterShape.h"
#include "views/input/KeyboardShortcuts.h"

namespace tessor {
namespace {

constexpr MouseButton MouseButtons[] = {MouseButton::Left, MouseButton::Right, MouseButton::Middle};

bool IsUndoOrRedo(const engine::KeyEvent& key) {
  const KeyboardEvent event{
      UKeyboardShortcuts::GetCoreKey(key.Key), UKeyboardShortcuts::GetModifier(key.Modifiers), {}};
  return KeyboardShortcuts::Undo.Matches(event) || KeyboardShortcuts::Redo.Matches(event);
}

}  // namespace

void InputTranslation::OnInput(const InputFrame& frame) {
  const bool isHeld = frame.Pressed != MouseButton::None || _previousMouseButton != MouseButton::None;
  _isMouseInputObscured = _isInputLocked || frame.OverPanel || (isHeld && frame.DraggedOut);
  if (_previousMouseButton == MouseButton::None && frame.Pressed != MouseButton::None) {
    _isTouchOfPanel = _isMouseInputObscured;
    _isPressInView = !_isMouseInputObscured && frame.Pressed == MouseButton::Left;
    // The press also enters what is being typed in a panel, which can change the room before the view hears of it.
    if (_isPressInView && View()) View()->UpdateHitTest(View()->CalculateWorldPosition(ToView(frame.Pointer)));
  }
  const bool isHeard = View() && !frame.Typing;
  TakeShift(frame);
  // Whoever has entered a value with Tab is in the next field, and wants to take that value back.
  const bool undoesInView = View() && frame.InUntouchedField;
  for (const engine::KeyEvent& key : frame.Keys)
    TakeKey(key, frame.Text, isHeard || (undoesInView && IsUndoOrRedo(key)));
}

// The platform layer sends no key events for Shift, so they are derived from the modifier flags. For the view, Shift is
// let go when a text field or a message takes the keys, or it would never hear of it.
void InputTranslation::TakeShift(const InputFrame& frame) {
  const unsigned heard = View() && !frame.Typing ? frame.Modifiers : frame.Modifiers & ~engine::KeyEvent::Shift;
  const bool isDown = heard & engine::KeyEvent::Shift;
  if (isDown == _isShiftPressed) return;
  _isShiftPressed = isDown;
  _pressedModifier = UKeyboardShortcuts::GetModifier(heard);
  if (View()) SendKey(isDown, Key::LeftShift, _pressedModifier);
}

// A release has the modifiers of its press, so that a shortcut also works for those who let go of Ctrl first.
void InputTranslation::TakeKey(const engine::KeyEvent& key, const std::string& text, bool isHeard) {
  const auto held = std::ranges::find(_pressedKeys, key.Key, &HeldKey::Code);
  const bool wasDown = held != _pressedKeys.end();
  // Auto-repeat (`key.Down == wasDown`) is ignored, and so are presses while the view doesn't get the keys.
  if (key.Down == wasDown || (key.Down && !isHeard)) return;
  _pressedModifier = UKeyboardShortcuts::GetModifier(key.Modifiers & ~engine::KeyEvent::Function);
  const HeldKey known = wasDown ? *held : HeldKey{key.Key, UKeyboardShortcuts::GetCoreKey(key.Key), _pressedModifier};
  if (key.Down) {
    _pressedKeys.push_back(known);
  } else {
    _pressedKeys.erase(held);
  }
  if (isHeard) SendKey(key.Down, known.Core, known.PressedWith, key.Down ? text : std::string());
}

void InputTranslation::SendKey(bool down, Key key, Modifier modifier, const std::string& text) {
  const KeyboardEvent event{key, modifier, View(), text};
  if (down) {
    _actions.OnKeyDown(event);
  } else {
    _actions.OnKeyUp(event);
  }
}

bool InputTranslation::UsesFingers() const { return Settings::IsHandHeldDevice && !OverrideTouchInputByPen; }

void InputTranslation::Poll(const InputFrame& frame) {
  const MouseButton before = std::exchange(_previousMouseButton, frame.Pressed);
  if (!_isMouseInputObscured) _position = ToView(frame.Pointer);
  if (!UsesFingers())
    TakeMouse(frame, before);
  else if (_isItemDragged)
    NoticeLeaving(frame);
  if (!_isMouseInputObscured) TakeWheel(frame);
  _isPressInView &= Has(frame.Pressed, MouseButton::Left);
}

// Sends one scroll event per whole notch. The views take a full step for each event, while touchpads report fractions
// of a notch and a slow frame reports several notches.
void InputTranslation::TakeWheel(const InputFrame& frame) {
  constexpr float AlmostANotch = 0.999f;  // the fractions of one notch add up with rounding errors
  if (frame.Wheel * _wheelFraction < 0) _wheelFraction = 0;
  _wheelFraction += frame.Wheel;
  while (std::abs(_wheelFraction) >= AlmostANotch) {
    const float notch = std::copysign(1.0f, _wheelFraction);
    _wheelFraction -= notch;
    _actions.OnMouseScroll(MouseEvent(MouseButton::None, frame.Pressed, notch));
  }
}

void InputTranslation::TakeMouse(const InputFrame& frame, MouseButton before) {
  if (_pressOnText && DragsFromText()) TellOfPressOnText();
  for (const MouseButton button : MouseButtons)
    if (!Has(frame.Pressed, button)) Release(button, frame);
  NoticeLeaving(frame);
  if (_isMouseInputObscured) return;
  const bool isPressOfPanel =
      before != MouseButton::None && frame.Pressed != MouseButton::None && _buttonsOfView.empty();
  const bool hasMoved = std::exchange(_storedMousePosition, frame.Pointer) != frame.Pointer;
  if (isPressOfPanel) return;
  for (const MouseButton button : MouseButtons)
    if (Has(frame.Pressed, button) && !Has(before, button)) Press(button, frame);
  if (hasMoved) _actions.OnMouseMove(MouseEvent(MouseButton::None, frame.Pressed));
}

// Tells the view's tools when the pointer leaves the view. They are called directly and not through _actions, since
// leaving has no pointer position to pass on. A press that began in the view keeps the pointer there, but an item can
// be taken back to its panel.
void InputTranslation::NoticeLeaving(const InputFrame& frame) {
  const bool isHeld = !_buttonsOfView.empty() && !_isItemDragged;
  const bool isInView = isHeld || !(_isMouseInputObscured || frame.OutsideWindow);
  if (std::exchange(_isPointerInView, isInView) && !isInView && View()) View()->ToolManager().OnPointerLeft();
}

// Views follow one another in the same place, without a widget that engine::PointerState::HitsAnotherObject could tell
// apart.
bool InputTranslation::IsSecondClickInNewView(const InputFrame& frame) const {
  constexpr double longestTime = 0.5, largestShift = 5;                   // seconds and pixels
  const std::weak_ptr<IView> shown = View(), &clicked = _lastClick.View;  // the clicked one may be gone by now
  const bool isNewView = shown.owner_before(clicked) || clicked.owner_before(shown);
  return isNewView && frame.Time - _lastClick.Time < longestTime &&
         frame.Pointer.DistanceTo(_lastClick.Pointer) < largestShift;
}

// The first button decides whether a press is meant for an editable text or the tools; further buttons follow it. The
// second press of a double click is ignored if the first one has changed the view, as it would hit something else
// there.
void InputTranslation::Press(MouseButton button, const InputFrame& frame) {
  if (IsSecondClickInNewView(frame)) return;
  if (_buttonsOfView.empty())
    _pressOnText = FindEditableText(_position) ? std::optional(_position) : std::nullopt;
  else if (_pressOnText)
    return;
  _isPressOnSelection = _pressOnText && IsOverSelection();
  _buttonsOfView.push_back(button);
  if (!_pressOnText) _actions.OnMouseDown(MouseEvent(button, frame.Pressed));
}

bool InputTranslation::DragsFromText() const {
  if (IsAtPress(*_pressOnText, _position)) return false;
  // The other buttons move the view and zoom, which would begin with a jump if they waited.
  const bool maySlip = _buttonsOfView.front() == MouseButton::Left && !_isPressOnSelection;
  return !maySlip || FindEditableText(_position) != FindEditableText(*_pressOnText);
}

void InputTranslation::TellOfPressOnText() {
  const MouseButton button = _buttonsOfView.front();
  FrontendMouseEvent press = MouseEvent(button, button);
  press.PixelSpacePosition = *std::exchange(_pressOnText, {});
  _actions.OnMouseDown(press);
}

void InputTranslation::Release(MouseButton button, const InputFrame& frame) {
  if (!std::ranges::count(_buttonsOfView, button)) return;
  _lastClick = {View(), frame.Pointer, frame.Time};
  const auto text = _pressOnText && !_isMouseInputObscured ? FindEditableText(_position) : Ref<UiAdapterShape<Text>>();
  if (_pressOnText && !text) TellOfPressOnText();
  _pressOnText = {};
  std::erase(_buttonsOfView, button);
  const bool isOfItem = button == MouseButton::Left && std::exchange(_isItemDragged, false);
  if (text) {
    EditText(text);
  } else if (isOfItem && _isMouseInputObscured) {
    _actions.OnMouseUp(MouseEvent(MouseButton::None, frame.Pressed));  // with the button, it would be a click
    GiveUpItem();
  } else {
    _actions.OnMouseUp(MouseEvent(button, frame.Pressed));
  }
}

// The first Escape drops the item, which selects again what was selected last. The second one deselects that, or Delete
// would remove what nobody has chosen.
void InputTranslation::GiveUpItem() {
  _isPointerInView = true;  // the view hears once more that the pointer has left, as the release has brought it back
  for (const bool down : {true, false, true, false}) SendKey(down, Key::Escape, Modifier::None);
}

void InputTranslation::OnTouch(TouchAction action, const engine::Gesture& gesture) {
  const bool isPinch = action == &IInputEventsListener::OnPinch;
  const bool isTap = action == &IInputEventsListener::OnTap, isDoubleTap = action == &IInputEventsListener::OnDoubleTap;
  const bool isStationary = isTap || isDoubleTap, isEnd = gesture.Phase == engine::GesturePhase::End;
  if (_isTouchOfPanel) return;
  // A gesture's end is sent even over a panel, or the tool would never let go of what it drags.
  const bool endsOverPanel = _isMouseInputObscured && isEnd && _gesturePosition && !isStationary;
  if (_isMouseInputObscured && !endsOverPanel) return;

  TouchEvent event;
  event.TargetView = View();
  const Float2 pointer = isPinch || gesture.Phase == engine::GesturePhase::Start ? gesture.Start : gesture.Position;
  event.PixelSpacePosition = endsOverPanel ? *_gesturePosition : ToView(pointer);
  _gesturePosition = isEnd ? std::nullopt : std::optional(event.PixelSpacePosition);
  event.PositionDelta = {gesture.Delta.X, -gesture.Delta.Y};
  const bool isOfItem = isEnd && std::exchange(_isItemDragged, false), isGivenUp = isOfItem && endsOverPanel;
  if (isStationary) {
    event.Phase = TouchPhase2::Stationary;
  } else if (isEnd) {
    event.Phase = isGivenUp ? TouchPhase2::Canceled : TouchPhase2::End;
  } else {
    event.Phase = isPinch || gesture.Phase == engine::GesturePhase::Move ? TouchPhase2::Move : TouchPhase2::Start;
  }
  if (isPinch) event.GestureDelta = event.Phase == TouchPhase2::End ? gesture.Pinch : -gesture.Pinch;

  const auto text = isTap ? FindEditableText(event.PixelSpacePosition) : Ref<UiAdapterShape<Text>>();
  if (text) {
    EditText(text);
  } else {
    (_actions.*action)(event);
  }
  if (isGivenUp) GiveUpItem();
}

// A synthetic move is sent after the press, because tools show their preview only on a move, and the user might release
// without moving.
void InputTranslation::GenerateInputDownEvent(const InputFrame& frame) {
  if (frame.Pressed == MouseButton::None) return;
  _position = ToView(frame.Pointer);
  _isItemDragged = _isPointerInView = true;
  if (UsesFingers()) {
    _isTouchOfPanel = false;
    SendDrag(TouchPhase2::Start);
    SendDrag(TouchPhase2::Move);
  } else {
    _buttonsOfView = {MouseButton::Left};
    _actions.OnMouseDown(MouseEvent(MouseButton::Left, frame.Pressed));
    _actions.OnMouseMove(MouseEvent(MouseButton::None, frame.Pressed));
  }
}

// Sends the release only if the view has an open press or drag, so that it never gets the release twice.
void InputTranslation::GenerateInputUpEvent(const InputFrame& frame) {
  _position = ToView(frame.Pointer);
  if (!UsesFingers())
    Release(MouseButton::Left, frame);
  else if (_gesturePosition)
    SendDrag(TouchPhase2::End);
}

void InputTranslation::SendDrag(TouchPhase2 phase) {
  _gesturePosition = phase == TouchPhase2::End ? std::nullopt : std::optional(_position);
  TouchEvent event;
  event.Phase = phase;
  event.PixelSpacePosition = _position;
  event.TargetView = View();
  _actions.OnDrag(event);
}

void InputTranslation::SetIsInputLocked(bool locked) {
  _isInputLocked = locked;
  _isMouseInputObscured |= locked;
}

bool InputTranslation::KeyPressed(Key key) const {
  return std::ranges::find(_pressedKeys, key, &HeldKey::Core) != _pressedKeys.end();
}

FrontendMouseEvent InputTranslation::MouseEvent(MouseButton changed, MouseButton pressed, float scroll) const {
  return {{changed, pressed, scroll}, _position, View()};
}

}  // namespace tessor
