#pragma once
#include <optional>

#include "math/measurements/Distance2.h"
#include "utility/Clock.h"

namespace tessor {

// Where the user asks the next wall to end. The way from there to a panel, where its length is entered, isn't meant as
// a direction, so the aim also knows where the mouse last rested.
class WallAim {
 public:
  std::optional<Distance2> Place;  // nothing until the mouse has moved since `Forget`

  void Forget();
  // Notes the mouse, in unsnapped pixels. Returns false while it only trembles where it was at `Forget`.
  bool Follow(Float2 mouse, TimePoint now);
  // Must be called in each frame, after `Follow`. A mouse that crosses the plan during a slow frame is seen at one
  // place before it and at another one after it, so only what lies between two looks counts as a rest.
  void Look(TimePoint now) { _lastLook = now; }
  // What `Place` was when the mouse last rested.
  std::optional<Distance2> FindRest();

 private:
  std::optional<Distance2> _resting;
  Float2 _mouse, _start, _restingMouse;  // the mouse has been near _restingMouse since _restingSince
  TimePoint _restingSince, _lastLook;
};

}  // namespace tessor
