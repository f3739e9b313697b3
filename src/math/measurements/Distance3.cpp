/*
 * Converts, rounds, prints and rotates points in space, component by component or by way of
 * Float3.
 */
#include "math/measurements/Distance3.h"

#include "math/vectors/Float4x4.h"
#include "utility/EnumerableExtensions.h"

namespace tessor {

std::vector<Float3> Distance3::ToMmArray(std::span<const Distance3> points) {
  return SelectArray(points, &Distance3::ToMM);
}

Distance3 Distance3::Round(Distance precision) const {
  return {X.Round(precision), Y.Round(precision), Z.Round(precision)};
}

std::string Distance3::ToString() const {
  return "X: " + X.ToString() + ", Y: " + Y.ToString() + ", Z: " + Z.ToString();
}

// The matrix describes a turn about an axis through the origin, so `around` is a direction here
// and not a centre as in Distance2::RotateAround.
Distance3 RotateAround(Distance3 point, Float3 around, Angle angle) {
  return Distance3::FromNativeUnits(point.ToNativeUnits().TransformCoordinate(Float4x4::RotationAxis(around, angle)));
}

}  // namespace tessor
