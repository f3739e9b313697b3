#pragma once
#include "engine/Component.h"
#include "engine/Signal.h"
#include "math/vectors/Float4.h"

namespace tessor::engine {

enum class TweenKind { Position, Offsets, Scale, Rotation, Colour, Alpha };  // Offsets: left, right, bottom, top

// A timed change of one property of its object. It is switched on only while it runs.
class Tween : public Component {
 public:
  Tween() { SetActive(false); }

  TweenKind Kind = TweenKind::Position;
  Float4 From{0, 0, 0, 0}, To{0, 0, 0, 0};
  float Duration = 0.25f;  // seconds
  bool EaseOut = true;
  void Play(bool forward = true);  // from where it is
  void Reset();                    // back to From, where it stays
  Signal<> Finished;               // in a later frame than Play, also when it stood at that end already

  void OnFrame() override;

 private:
  void Show();

  float _progress = 0;
  bool _forward = true;
  bool _played = false;  // in this frame
};

}  // namespace tessor::engine
