/*
 * Runs polygon queries on Distance2 corners by converting them to native units, calling the
 * general function and converting the result back.
 */
#include "math/polygons/DistanceTools.h"

#include "math/polygons/PolygonNearest.h"
#include "utility/Errors.h"

namespace tessor {

std::vector<Segment> DistanceTools::GetSegments(std::span<const Distance2> polygon) {
  std::vector<Segment> segments;
  segments.reserve(polygon.size());
  // The remainder leads the last corner back to the first; a single point gives one segment of no
  // length.
  for (size_t i = 0; i < polygon.size(); i++) segments.emplace_back(polygon[i], polygon[(i + 1) % polygon.size()]);
  return segments;
}

Distance2 DistanceTools::GetNearestPoint(std::span<const Distance2> polygon, Distance2 point) {
  // Without `tessor::` the name would find this namespace's own function first.
  return Distance2::FromNativeUnits(tessor::GetNearestPoint(Distance2::ToNativeArray(polygon), point.ToNativeUnits()));
}

Segment DistanceTools::GetNearestSegment(std::span<const Distance2> polygon, Distance2 point) {
  auto nearest = tessor::GetNearestSegment(Distance2::ToNativeArray(polygon), point.ToNativeUnits());
  if (!nearest) throw InvalidOperationError("Something is wrong here, this should never happen");
  return {Distance2::FromNativeUnits(nearest->Start), Distance2::FromNativeUnits(nearest->End)};
}

}  // namespace tessor
