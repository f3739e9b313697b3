#pragma once
#include "engine/Component.h"
#include "engine/Signal.h"
#include "math/vectors/Float4.h"

namespace tessor::engine {

enum class TweenKind { Position, Offsets, Scale, Rotation, Colour, Alpha };  // Offsets: left, right, bottom, top

// Animates one property of its object between From and To. The component is active only while the animation runs.
class Tween : public Component {
 public:
  Tween() { SetActive(false); }

  TweenKind Kind = TweenKind::Position;
  Float4 From{0, 0, 0, 0}, To{0, 0, 0, 0};
  float Duration = 0.25f;  // seconds
  bool EaseOut = true;
  void Play(bool forward = true);  // continues from the present progress
  void Reset();                    // stops the animation and jumps back to From
  Signal<> Finished;               // raised in a later frame than Play, even if the animation was already at its end

  void OnFrame() override;

 private:
  void Show();

  float _progress = 0;
  bool _forward = true;
  bool _played = false;  // Play was called since the last OnFrame
};

}  // namespace tessor::engine
