#include "views/plan/floor/tools/WallAim.h"

#include "model/settings/Settings.h"
#include "views/drawing/CoordinateSpaceConverter.h"

namespace tessor {
namespace {

// Whether two places of the mouse are as near as a trembling hand may bring them.
bool AreNearOnScreen(Float2 a, Float2 b) {
  return CoordinateSpaceConverter::PixelToScreen(a).DistanceTo(CoordinateSpaceConverter::PixelToScreen(b)) <=
         Settings::WallKnotSideSize;
}

}  // namespace

void WallAim::Forget() {
  Place = _resting = {};
  _start = _mouse;
}

bool WallAim::Follow(Float2 mouse, TimePoint now) {
  _mouse = mouse;
  if (!AreNearOnScreen(mouse, _restingMouse)) {
    FindRest();
    _restingMouse = mouse;
    _restingSince = now;
  }
  return Place || !AreNearOnScreen(mouse, _start);
}

std::optional<Distance2> WallAim::FindRest() {
  constexpr Seconds rest(0.15);
  if (_lastLook - _restingSince >= rest) _resting = Place;
  return _resting;
}

}  // namespace tessor
