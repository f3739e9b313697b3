#pragma once
#include "engine/Component.h"
#include "engine/Signal.h"
#include "math/Float4.h"

namespace tessor::engine {

enum class TweenKind { Position, Offsets, Scale, Rotation, Colour, Alpha };  // Offsets: left, right, bottom, top

// A timed change of one property of its object. It is switched on only while it runs.
class Tween : public Component {
 public:
  TweenKind Kind = TweenKind::Position;
  Float4 From{0, 0, 0, 0}, To{0, 0, 0, 0};
  float Duration = 0.25f;
  bool EaseOut = true;
  void Play(bool forward = true);  // from where it is
  void Reset();                    // back to From
  Signal<> Finished;
};

}  // namespace tessor::engine
