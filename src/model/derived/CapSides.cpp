/*
 * Reduces the direction in which a cap faces to a sign on each axis of the front plane, and builds
 * a plane from such a pair of signs. Both functions fall back to the same default plane without a
 * front, so that their results agree.
 */
#include "model/derived/CapSides.h"

#include <cmath>

#include "model/elements/ConstructionFace.h"

namespace tessor::CapSides {

Float2 GetSide(const ConstructionFace& cap, const std::optional<CoordinateSpace2d>& front) {
  constexpr float square = 0.01f;
  // Parts below 0.01 count as zero, so rounding can't change the side: (0.005, -1) gives (0, -1).
  // Slanted caps share a diagonal side whatever their angle, as (0.6, 0.8) gives (1, 1).
  const auto signOf = [](float part) { return std::abs(part) < square ? 0 : std::copysign(1.0f, part); };
  const Float2 normal = front.value_or(CoordinateSpace2d()).ProjectNormal(cap.CoordinateSpace.value().Normal);
  return {signOf(normal.X), signOf(normal.Y)};
}

CoordinateSpace2d GetPlaneOnSide(Float2 side, const std::optional<CoordinateSpace2d>& front) {
  const CoordinateSpace2d plane = front.value_or(CoordinateSpace2d());
  if (side == Float2()) return plane;
  // The axes are the front's normal n and s cross n, where s is the side. As s is perpendicular to
  // n, n cross (s cross n) points along s again, which is the direction that GetSide reads.
  return {plane.OriginNative, plane.Normal, Float3::Cross(plane.ToGlobalSpaceNormal(side), plane.Normal)};
}

}  // namespace tessor::CapSides
