/*
 * Derives a wall's outlines, faces and hit tests from its knots, its plan and its front face. The
 * plan outline has a fixed order of corners, on which the named sides depend, and the back face in
 * turn takes its base line from those named sides. Zoom matters only for the knots, whose markers
 * and hit circles share one size calculation.
 */
#include "views/drawers/WallDrawer.h"

#include "geometry/shapes/tools/RingTools.h"
#include "math/polygons/PolygonTools.h"
#include "math/primitives/BoundingBoxExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/settings/Settings.h"
#include "views/drawing/CoordinateSpaceConverter.h"

namespace tessor::WallDrawer {

namespace {

Segment InElevation(const Wall& wall, const Room& room, Distance3 start, Distance3 end) {
  // The wall's own front face is the plane of projection, so the results are places in its
  // elevation and not in the plan.
  const CoordinateSpace2d elevation = WallExtensions::GetWallFrontFaceCoordinateSpace(wall, room);
  return {elevation.Project(start), elevation.Project(end)};
}

std::vector<Distance3> Upright(Distance2 start, Distance2 end, Distance height) {
  return {{start, Distance::Zero}, {start, height}, {end, height}, {end, Distance::Zero}};
}

// Expects the four corners in the order front left, back left, back right, front right, and reads
// them without checking the count. Another order would silently give the sides wrong names.
WallTopPolygon NameSides(const WallPlan& wall, const std::vector<Distance2>& points) {
  // The caps end on this unmitred side and not on `points[1]` and `points[2]`, which a mitre can
  // move along the wall.
  const LineSegment square = GetOuterSide(wall);
  return {.Points = points,
          .LeftSide = {points[0], points[1]},
          .Back = {points[1], points[2]},
          .RightSide = {points[2], points[3]},
          .Front = {points[3], points[0]},
          .LeftCap = {wall.Start, Distance2::FromMM(square.Start)},
          .RightCap = {wall.End, Distance2::FromMM(square.End)}};
}

}  // namespace

WallTopPolygon GetTopWallPolygon(const Wall& wall) { return NameSides(GetPlan(wall), GetTopViewWallPolygon(wall)); }

WallTopPolygon GetTopWallPolygon(const WallPlan& wall, const std::optional<WallPlan>& previous,
                                 const std::optional<WallPlan>& next) {
  return NameSides(wall, GetTopViewWallPolygon(wall, previous, next));
}

LineSegment GetExternalWallFacePoints(Float2 wallStart, Float2 wallEnd, float thickness) {
  return GetOuterSide(WallPlan{Distance2::FromMM(wallStart), Distance2::FromMM(wallEnd), Distance::FromMM(thickness)});
}

std::vector<Distance2> GetWallViewWallPolygon(const Wall& wall) {
  const auto rings = Geom2D::RingTools::ShapeToRings(wall.FrontFace->Area, Settings::DefaultAreaFlatness);
  if (rings.empty()) return {};
  // Only the first ring is returned, so this relies on the outer ring coming first.
  return Distance2::FromNativeArray(rings.front().Points.ToZelcraftPointCollection());
}

Segment GetWallViewTopWallSegment(const Wall& wall, const Room& room) {
  return InElevation(wall, room, {wall.StartKnot->Location, room.WallHeight},
                     {wall.EndKnot->Location, room.WallHeight});
}

Segment GetWallViewLeftWallSegment(const Wall& wall, const Room& room) {
  const Distance2 start = wall.StartKnot->Location;
  return InElevation(wall, room, {start, Distance::Zero}, {start, room.WallHeight});
}

std::vector<Distance3> GetFrontFacePolygon(const Wall& wall, const Room& room) {
  return Upright(wall.StartKnot->Location, wall.EndKnot->Location, room.WallHeight);
}

std::vector<Distance3> GetBackFacePolygon(const Wall& wall, const Room& room) {
  // The back comes from the plan outline and so includes the mitres. It can therefore differ in
  // length from the front face, which runs from knot to knot.
  const Segment back = GetTopWallPolygon(wall).Back;
  return Upright(back.Start, back.End, room.WallHeight);
}

Distance GetWallKnotSideSize(float zoom) {
  // Dividing by the zoom cancels the view's scaling: at zoom 0.1, 2 mm on the screen become 20 mm
  // in the world.
  return CoordinateSpaceConverter::ScreenToWorld(Settings::WallKnotSideSize, zoom);
}

std::vector<Float2> CreateWallKnotShapePath(Float2 location, float size) {
  // `size` is half a side: a size of 5 around (10, 10) gives a square from (5, 5) to (15, 15).
  const auto corners = GetPolygon(BoundingBoxN<Float2>(location - Float2(size), location + Float2(size)));
  return {corners.begin(), corners.end()};
}

bool IsOverWallKnot(const WallKnot& knot, Distance2 point, float zoom) {
  return knot.Location.DistanceTo(point) <= GetWallKnotSideSize(zoom);
}

Ref<WallKnot> IsOverWallKnot(const Wall& wall, Distance2 point, float zoom) {
  // The start knot is tested first, so it wins where both circles cover the point, as happens when
  // a short wall is seen from far out.
  for (const Ref<WallKnot>& knot : {wall.StartKnot, wall.EndKnot})
    if (IsOverWallKnot(*knot, point, zoom)) return knot;
  return {};
}

bool IsOverWall(const Wall& wall, Distance2 point) {
  return PolygonTools::ContainsPoint(GetTopViewWallPolygon(wall), point);
}

bool IsOverWallEdge(const Wall& wall, Float2 point, float distance) {
  // The comparison is strict, so a distance of 0 hits nothing, not even a point on the line. Point
  // and distance are both in millimetres.
  return WallExtensions::GetExternalSegmentInNativeUnits(wall).DistanceTo(point) < distance;
}

}  // namespace tessor::WallDrawer
