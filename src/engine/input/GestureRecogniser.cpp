/*
 * Turns the pointer events of each input round into taps, drags and pinches, and raises the signal
 * of the gesture that matches. Recognise hands presses and releases to TakeCount, which ends the
 * running gesture and sets a new start, and gathered moves to TakeMoves, which may begin a gesture
 * and then reports its progress. At most one gesture runs at a time, the one that _running points
 * to, and its movement is measured from what Place recorded.
 */
#include "engine/input/GestureRecogniser.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/App.h"

namespace tessor::engine {
namespace {

constexpr double DoubleTapTime = 0.3;  // seconds
constexpr float DoubleTapReach = 3;    // greatest distance between the two taps, in multiples of Tolerance
constexpr double SlipTime = 0.12;      // seconds that a one-finger drag is held back in case a second finger lands
constexpr float SlipReach = 4;         // a drag longer than this many Tolerances is no longer held back

}  // namespace

void GestureRecogniser::OnEnabled() {
  _subscription = App::Current().Pointer.Notifying.Add([this] { Recognise(); });
}

// A gesture that still runs gets no End phase here, and the fingers are forgotten: their later
// moves and releases are ignored.
void GestureRecogniser::OnDisabled() {
  App::Current().Pointer.Notifying.Remove(_subscription);
  _fingers.clear();
  _dragHeldSince.reset();
  _running = nullptr;
}

void GestureRecogniser::Reset() {
  Place();
  _mayBeTap = false;
  _dragHeldSince.reset();
  _running = DragOfFingers();
}

void GestureRecogniser::Recognise() {
  const InputState& input = App::Current().Input;
  bool moved = false;  // consecutive moves are gathered, so that all fingers are judged together
  for (const InputEvent& event : std::vector(input.Events())) {
    const auto* pointer = std::get_if<PointerEvent>(&event);
    const bool mouseOnly = input.Fingers().empty();
    if (!pointer || pointer->Button != 0 || (pointer->Finger == PointerEvent::Mouse && !mouseOnly)) continue;
    if (pointer->What == PointerEvent::Kind::Move) {
      const auto finger = std::ranges::find(_fingers, pointer->Finger, &Finger::Id);
      if (finger == _fingers.end()) continue;
      finger->Position = pointer->Position;
      moved = true;
    } else if (pointer->What != PointerEvent::Kind::Wheel) {
      if (std::exchange(moved, false)) TakeMoves();
      TakeCount(*pointer);
    }
  }
  if (moved) TakeMoves();
  // Checked even in a round without events, so that the drag of a finger that now rests is still
  // reported.
  if (_dragHeldSince && input.Time() - *_dragHeldSince > SlipTime) ReleaseHeldDrag();
}

// Handles a finger that lands or lifts. That ends the running gesture, and the next starts from the new positions.
void GestureRecogniser::TakeCount(const PointerEvent& event) {
  const auto finger = std::ranges::find(_fingers, event.Finger, &Finger::Id);
  const bool press = event.What == PointerEvent::Kind::Press;
  if (press != (finger == _fingers.end())) return;
  // A quick flick that was still held back is reported whole before it ends. When a second finger
  // lands instead, the held movement is dropped as a slip.
  if (!press) ReleaseHeldDrag();
  _dragHeldSince.reset();
  End();
  if (press) {
    _mayBeTap = _fingers.empty();
    _hadSeveralFingers = !_fingers.empty();
    _pressTime = App::Current().Input.Time();
    _fingers.push_back({event.Finger, event.Position});
  } else {
    _fingers.erase(finger);
    if (std::exchange(_mayBeTap, false)) TakeTap();
  }
  Place();
}

void GestureRecogniser::TakeTap() {
  // The time runs from the release of the first tap to this press. With a Tolerance of 10 the taps
  // may lie 30 pixels apart. After a double tap the time is cleared, so a third tap counts as a
  // first one.
  const bool second = _lastTapTime && _pressTime - *_lastTapTime <= DoubleTapTime &&
                      Float2::Distance(_start, _lastTap) <= Tolerance * DoubleTapReach;
  _lastTap = _start;
  _lastTapTime = second ? std::nullopt : std::optional(App::Current().Input.Time());
  (second ? DoubleTap : Tap).Raise({GesturePhase::End, _start, _start, {0, 0}, 0});
}

void GestureRecogniser::TakeMoves() {
  // A pinch takes over from a running drag, which first gets its End; Place then makes the present
  // distance the pinch's start.
  const bool pinches = _fingers.size() == 2 && std::abs(Distance() - _startDistance) >= MinimumPinch;
  if (pinches && _running != &Pinch) {
    if (_running) {
      End();
      Place();
    }
    Begin(Pinch);
  } else if (const float way = Float2::Distance(Middle(), _start); !_running && way > Tolerance) {
    Kind* drag = DragOfFingers();
    // With a Tolerance of 10, a finger's drag of more than 10 and up to 40 pixels is held back,
    // and a longer one begins at once. The mouse needn't wait for a second finger.
    const bool maySlip = drag == &Drag && _fingers.front().Id != PointerEvent::Mouse && way <= Tolerance * SlipReach;
    if (maySlip && !_dragHeldSince) _dragHeldSince = App::Current().Input.Time();
    if (drag && !maySlip) Begin(*drag);
  }
  if (_running) Tell(*_running, GesturePhase::Move, Middle(), Distance());
}

void GestureRecogniser::ReleaseHeldDrag() {
  if (!_dragHeldSince) return;
  Begin(Drag);
  Tell(Drag, GesturePhase::Move, Middle(), Distance());
}

void GestureRecogniser::Place() {
  _start = _told = Middle();
  _startDistance = _toldDistance = Distance();
}

void GestureRecogniser::Begin(Kind& kind) {
  _mayBeTap = false;
  _dragHeldSince.reset();
  _running = &kind;
  Tell(kind, GesturePhase::Start, _start, _startDistance);
}

void GestureRecogniser::End() {
  if (Kind* ended = std::exchange(_running, nullptr)) Tell(*ended, GesturePhase::End, _told, _toldDistance);
}

void GestureRecogniser::Tell(Kind& kind, GesturePhase phase, Float2 position, float distance) {
  const Gesture gesture{phase, _start, position, position - _told, distance - _toldDistance};
  // Stored before the signal is raised, so that a handler that calls Reset doesn't have its new
  // values overwritten.
  _told = position;
  _toldDistance = distance;
  kind.Raise(gesture);
}

GestureRecogniser::Kind* GestureRecogniser::DragOfFingers() {
  switch (_fingers.size()) {
    case 1:
      return _hadSeveralFingers ? nullptr : &Drag;
    case 2:
      return &Drag2;
    case 3:
      return &Drag3;
    default:
      return nullptr;
  }
}

Float2 GestureRecogniser::Middle() const {
  if (_fingers.empty()) return _told;
  Float2 sum;
  for (const Finger& finger : _fingers) sum += finger.Position;
  return sum / float(_fingers.size());
}

float GestureRecogniser::Distance() const {
  return _fingers.size() == 2 ? Float2::Distance(_fingers[0].Position, _fingers[1].Position) : 0;
}

}  // namespace tessor::engine
