/*
 * Measures how far points lie before a plane and cuts one plane where another crosses it.
 */
#include "commands/updates/HalfSpace.h"

#include <algorithm>
#include <cmath>

#include "model/derived/CuttingAreas.h"
#include "model/derived/RoofSlope.h"

namespace tessor::HalfSpace {

Range<float> GetDistancesBefore(const CoordinateSpace2d& plane, const CoordinateSpace2d& other,
                                std::span<const Float2> points) {
  // Without points, the range stays inverted, with Min above Max.
  Range<float> distances{INFINITY, -INFINITY};
  for (const Float2 point : points) {
    const float distance = GetDistanceBefore(plane, other.ToGlobalSpace(point));
    distances = {std::min(distances.Min, distance), std::max(distances.Max, distance)};
  }
  return distances;
}

Area GetPartBehind(const CoordinateSpace2d& plane, const CoordinateSpace2d& other) {
  const Float2 slant = plane.ProjectNormal(other.Normal), outwards = slant.Normalize();
  // Along the plane, the crossing is farther off: at 30°, slant is 0.5 long, and 100 mm become
  // 200. Parallel planes divide by zero, so the sign below decides.
  const float distance = GetDistanceBefore(other, plane.OriginNative) / slant.Length();
  if (std::abs(distance) < FarAway) return GetCuttingArea(outwards * -distance, outwards.CwOrt(), -outwards);
  return distance < 0 ? GetCuttingArea(Float2::UnitX() * -FarAway, Float2::UnitY(), Float2::UnitX()) : Area();
}

}  // namespace tessor::HalfSpace
