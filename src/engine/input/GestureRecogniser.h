#pragma once
#include <optional>
#include <vector>

#include "engine/Component.h"
#include "engine/Signal.h"
#include "engine/input/InputState.h"
#include "math/vectors/Float2.h"

namespace tessor::engine {

enum class GesturePhase { Start, Move, End };

// One step of a touch gesture, as the signals of GestureRecogniser report it.
struct Gesture {
  GesturePhase Phase;
  Float2 Start, Position;  // pixels, y up; the middle of several fingers
  Float2 Delta;            // the movement of Position since the gesture was last reported
  float Pinch;             // change of the distance between two fingers; positive as they part
};

// Recognises touch gestures, also those on widgets. The left mouse button counts as a finger when there is none.
//
// The two fingers of a pinch never land or lift at the same instant, and the movement of the single finger must not be
// taken for a drag. So a short one-finger drag is reported only after a delay, and none begins after several fingers
// were down.
class GestureRecogniser : public Component {
 public:
  float Tolerance = 10, MinimumPinch = 10;  // pixels
  Signal<const Gesture&> Tap, DoubleTap, Drag, Drag2, Drag3, Pinch;
  // Abandons the current gesture. Fingers that are still down continue as a drag from where they are, and no Start
  // phase is reported for that drag.
  void Reset();

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  using Kind = Signal<const Gesture&>;  // a kind of gesture is identified by the signal that reports it

  void Recognise();
  void TakeCount(const PointerEvent& event);
  void TakeMoves();
  void TakeTap();
  void ReleaseHeldDrag();
  void Place();  // makes the fingers' present position the start of the next gesture
  void Begin(Kind& kind);
  void End();
  void Tell(Kind& kind, GesturePhase phase, Float2 position, float distance);
  Kind* DragOfFingers();
  Float2 Middle() const;
  float Distance() const;  // between two fingers, else 0

  std::vector<Finger> _fingers;
  Kind* _running = nullptr;
  bool _mayBeTap = false;
  bool _hadSeveralFingers = false;       // since the first finger landed
  std::optional<double> _dragHeldSince;  // in InputState::Time, like the other times here
  double _pressTime = 0;
  Float2 _start, _told;  // the fingers' middle at the gesture's start, and as last reported
  float _startDistance = 0, _toldDistance = 0;
  Float2 _lastTap;
  std::optional<double> _lastTapTime;
  int _subscription = 0;
};

}  // namespace tessor::engine
