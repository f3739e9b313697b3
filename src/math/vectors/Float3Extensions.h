#pragma once
#include "math/vectors/Float3.h"

namespace tessor {

// Rotation about an axis through the origin, or through a point along a normal.
Float3 RotateAround(const Float3& v, const Float3& axis, const Angle& angle);

// Not used by the planner:
// Rounds to this many decimals, halves to even.
Float3 Round(const Float3& v, int digits);
Float3 RotateAround(const Float3& v, const Float3& point, const Float3& normal, const Angle& angle);
// Orbits a point about a centre, as a camera does: deltaPan turns about the vertical and deltaTilt away from it, both
// in radians. `distance` receives the distance between point and centre, which doesn't change.
Float3 RotateAroundPoint(const Float3& point, const Float3& around, float deltaPan, float deltaTilt, float& distance);

}  // namespace tessor
