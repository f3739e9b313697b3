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
  // What `Place` was when the mouse last rested.
  std::optional<Distance2> FindRest(TimePoint now);

 private:
  std::optional<Distance2> _resting;
  Float2 _mouse, _start, _restingMouse;  // the mouse has been near _restingMouse since _restingSince
  TimePoint _restingSince;
};

}  // namespace tessor
