#pragma once
#include "engine/Component.h"
#include "engine/Signal.h"
#include "math/Float2.h"

namespace tessor::engine {

enum class GesturePhase { Start, Move, End };

struct Gesture {
  GesturePhase Phase;
  Float2 Start, Position;  // pixels, y up
  Float2 Delta;            // since the last callback
  float Pinch;             // positive while fingers part
};

// Recognises touch gestures, also those on widgets. The left mouse button counts as a finger when there is none.
class GestureRecogniser : public Component {
 public:
  float Tolerance = 10, MinimumPinch = 10;  // pixels
  Signal<const Gesture&> Tap, DoubleTap, Drag, Drag2, Drag3, Pinch;
  void Reset();  // fingers still down go on as a drag already begun
};

}  // namespace tessor::engine
