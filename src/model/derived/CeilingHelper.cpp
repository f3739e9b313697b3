/*
 * Works out the outline of the ceiling in two ways and tidies polygons. CalculateCeiling cuts the
 * roof slopes out of the floor's outer polygon, while GetCeilingPolygonPoints2 builds the outline
 * from one edge per wall and intersects the lines of neighbouring edges. OptimizePolygon stands
 * apart from both and removes points that add nothing to a shape.
 */
#include "model/derived/CeilingHelper.h"

#include "geometry/shapes/tools/AreaTools.h"
#include "math/primitives/LineExtensions.h"
#include "math/vectors/Angle.h"
#include "math/vectors/Float2Extensions.h"
#include "model/derived/FloorExtensions.h"
#include "model/derived/RoofSlope.h"
#include "model/derived/WallExtensions.h"
#include "model/room/Bindings.h"
#include "model/room/WallChain.h"
#include "model/room/WallTools.h"
#include "model/settings/Tolerances.h"

namespace tessor {
namespace {

// Compares with the last point kept, not the last one seen, so a long row of tiny steps is thinned
// out and not lost. The list is a closed ring, so points at its end that meet the first one go as
// well.
std::vector<Float2> DropClosePoints(const std::vector<Float2>& points) {
  std::vector<Float2> kept;
  for (const Float2 point : points)
    if (kept.empty() || point.DistanceTo(kept.back()) > Tolerances::Unseen) kept.push_back(point);
  while (kept.size() > 1 && kept.back().DistanceTo(kept.front()) <= Tolerances::Unseen) kept.pop_back();
  return kept;
}

// A spike is a corner where the outline turns back on itself, with both neighbours in nearly the
// same direction. A point on a straight run has them 180 degrees apart and stays. A polygon of two
// points becomes empty, as each is a spike.
std::vector<Float2> DropSpikes(const std::vector<Float2>& points) {
  std::vector<Float2> kept;
  const size_t count = points.size();
  for (size_t i = 0; i < count; i++) {
    const Float2 toPrevious = points[(i + count - 1) % count] - points[i], toNext = points[(i + 1) % count] - points[i];
    if (GetAngle(toPrevious, toNext).Abs() > Angle::FromDegrees(1)) kept.push_back(points[i]);
  }
  return kept;
}

// The ceiling's edge along a wall: the upper edge of the wall's roof slope if it has one, else the wall's inner or
// outer side.
LineSegment GetCeilingEdge(const Wall& wall, const Room& room, bool inner) {
  const LineSegment side = WallExtensions::GetInternalSegmentInNativeUnits(wall);
  const std::vector<Ref<RoofBevel>> slopes = BindingExtensions::GetBoundChildren<RoofBevel>(wall, room);
  if (slopes.empty()) return inner ? side : WallExtensions::GetExternalSegmentInNativeUnits(wall);
  // The slope's upper edge lies its depth away from the wall's inner side, so `inner` makes no
  // difference here.
  return side.Shift(WallTools::GetDirection(wall).CwOrt() * slopes.front()->Depth().ToNativeUnits());
}

// One edge for each wall, and one across each gap of an unfinished room.
std::vector<LineSegment> GetCeilingEdges(const Room& room, bool inner) {
  const std::vector<Ref<Wall>> walls = RoomExtensions::EnumerateWallsInDirectOrder(room);
  std::vector<LineSegment> edges;
  for (size_t i = 0; i < walls.size(); i++) {
    const Wall& wall = *walls[i];
    edges.push_back(GetCeilingEdge(wall, room, inner));
    if (WallExtensions::NextWall(wall)) continue;
    const bool hasSlope = !BindingExtensions::GetBoundChildren<RoofBevel>(wall, room).empty();
    // Beside a slope, the gap's line starts at the wall's end knot, since the slope's edge ends
    // Depth() away from the wall.
    const Float2 gapStart = hasSlope ? wall.EndKnot->Location.ToNativeUnits() : edges.back().End;
    edges.emplace_back(gapStart, GetCeilingEdge(*walls[(i + 1) % walls.size()], room, inner).Start);
  }
  // Edges that are nearly points, such as a gap whose ends meet, have no reliable direction for
  // the line that is drawn through them later.
  std::erase_if(edges, [](const LineSegment& edge) { return edge.Length() < RoofHairline; });
  return edges;
}

}  // namespace

Area CeilingHelper::CalculateCeiling(const Room& room, const std::vector<RoofSlope>& slopes) {
  Area ceiling = Geom2D::AreaTools::FromPolygonPoints(FloorExtensions::GetOuterFloorPolygon(room));
  for (const RoofSlope& slope : slopes) ceiling.Subtract(slope.Back.Footprint);
  // Hairlines go only after all slopes are subtracted, since narrow strips can remain between
  // neighbouring footprints. The subtraction happens in the floor's plane, and the result is then
  // moved to the ceiling's.
  return Geom2D::AreaTools::ReprojectAreaOnTarget(Geom2D::AreaTools::RemoveHairlines(ceiling, RoofHairline),
                                                  FloorExtensions::GetFloorCoordinateSpace(room),
                                                  FloorExtensions::GetCeilingCoordinateSpace(room));
}

std::vector<ExtendedPolygonStructures::Polygon> CeilingHelper::GetCeilingPolygonPoints2(const Room& room, bool inner) {
  const std::vector<LineSegment> edges = GetCeilingEdges(room, inner);
  if (edges.size() < 2) return {};
  const auto lineOf = [](const LineSegment& edge) { return LineN<Float2>::FromPoints(edge.Start, edge.End); };
  std::vector<Float2> corners;
  for (size_t i = 0; i < edges.size(); i++) {
    const LineSegment &before = edges[(i + edges.size() - 1) % edges.size()], &edge = edges[i];
    // Whole lines are intersected, so edges that stop short of each other or cross still give one
    // corner. Parallel edges have none: if one ends at (2000, 100) and the next starts at (2000,
    // 200), both points are added and form a step.
    if (const auto corner = TryGetIntersection(lineOf(before), lineOf(edge), ParallelLinesTestEpsilon))
      corners.push_back(*corner);
    else
      corners.insert(corners.end(), {before.End, edge.Start});
  }
  return ExtendedPolygonStructures::Polygon(corners).Optimize();
}

std::vector<Float2> CeilingHelper::OptimizePolygon(std::vector<Float2> points) {
  // DropClosePoints runs first, or DropSpikes would take all points that nearly coincide for spikes.
  for (size_t count = 0; count != points.size();) {
    // Dropping a spike can leave new close points: in (1000, 0), (2000, 0), (1000, 0) the middle
    // one goes, and the next pass merges the other two. The count never grows, so the loop ends
    // after the first pass that drops nothing.
    count = points.size();
    points = DropSpikes(DropClosePoints(points));
  }
  return points;
}

}  // namespace tessor
