#include "commands/updates/HalfSpace.h"

#include <cmath>

#include "model/derived/CuttingAreas.h"
#include "model/derived/RoofSlope.h"

namespace tessor::HalfSpace {

Area GetPartBehind(const CoordinateSpace2d& plane, const CoordinateSpace2d& other) {
  const Float2 slant = plane.ProjectNormal(other.Normal), outwards = slant.Normalize();
  const float distance = GetDistanceBefore(other, plane.OriginNative) / slant.Length();
  if (std::abs(distance) < FarAway) return GetCuttingArea(outwards * -distance, outwards.CwOrt(), -outwards);
  return distance < 0 ? GetCuttingArea(Float2::UnitX() * -FarAway, Float2::UnitY(), Float2::UnitX()) : Area();
}

}  // namespace tessor::HalfSpace
