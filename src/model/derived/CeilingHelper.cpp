#include "model/derived/CeilingHelper.h"

#include "geometry/shapes/tools/AreaTools.h"
#include "math/vectors/Angle.h"
#include "math/vectors/Float2Extensions.h"
#include "model/derived/FloorExtensions.h"
#include "model/derived/RoofBevelHelper.h"

namespace tessor {
namespace {

std::vector<Float2> DropClosePoints(const std::vector<Float2>& points) {
  constexpr float least = 1;  // mm
  std::vector<Float2> kept;
  for (const Float2 point : points)
    if (kept.empty() || point.DistanceTo(kept.back()) > least) kept.push_back(point);
  while (kept.size() > 1 && kept.back().DistanceTo(kept.front()) <= least) kept.pop_back();
  return kept;
}

std::vector<Float2> DropSpikes(const std::vector<Float2>& points) {
  std::vector<Float2> kept;
  const size_t count = points.size();
  for (size_t i = 0; i < count; i++) {
    const Float2 toPrevious = points[(i + count - 1) % count] - points[i], toNext = points[(i + 1) % count] - points[i];
    if (GetAngle(toPrevious, toNext).Abs() > Angle::FromDegrees(1)) kept.push_back(points[i]);
  }
  return kept;
}

}  // namespace

Area CeilingHelper::GetCeilingArea(const Room& room, const std::vector<RoofSlope>& slopes) {
  Area ceiling = Geom2D::AreaTools::FromPolygonPoints(FloorExtensions::GetOuterFloorPolygon(room));
  for (const RoofSlope& slope : slopes) ceiling.Subtract(slope.Back.Footprint);
  return Geom2D::AreaTools::CleanShape(Geom2D::AreaTools::ReprojectAreaOnTarget(
      ceiling, FloorExtensions::GetFloorCoordinateSpace(room), FloorExtensions::GetCeilingCoordinateSpace(room)));
}

std::vector<Float2> CeilingHelper::OptimizePolygon(std::vector<Float2> points) {
  // Close points go first: beside each other they would all pass for spikes.
  for (size_t count = 0; count != points.size();) {
    count = points.size();
    points = DropSpikes(DropClosePoints(points));
  }
  return points;
}

}  // namespace tessor
