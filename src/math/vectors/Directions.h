#pragma once
#include <cstdint>

#include "math/vectors/SignedRingArea.h"

namespace tessor {

// The way round a ring, seen with y pointing up.
enum class Directions : int32_t { Counterclockwise = -1, Unknown = 0, Clockwise = 1 };

namespace DirectionCalculator {

// The winding direction of a ring; Unknown for fewer than three points and for a ring without an area.
template <class Points>
Directions GetRingBypassDirection(const Points& points) {
  const double area = SignedRingArea(points);
  return area > 0 ? Directions::Counterclockwise : area < 0 ? Directions::Clockwise : Directions::Unknown;
}

// Not used by the planner:
Directions Flip(Directions dir);

}  // namespace DirectionCalculator
}  // namespace tessor
