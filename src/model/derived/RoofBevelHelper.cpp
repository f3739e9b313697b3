#include "model/derived/RoofBevelHelper.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "geometry/shapes/tools/AreaTools.h"
#include "geometry/shapes/tools/RingTools.h"
#include "math/polygons/PolygonTools.h"
#include "model/derived/CuttingAreas.h"
#include "model/derived/FloorExtensions.h"
#include "model/derived/RoofProfile.h"
#include "model/derived/WallExtensions.h"
#include "model/room/Bindings.h"
#include "model/room/WallChain.h"
#include "model/room/WallTools.h"
#include "model/settings/Settings.h"

namespace tessor {
namespace {

using Corner = RoofBevelEnd::Corner;
using WallTools::GetDirection;

constexpr float Unevenness = 5;  // mm; slopes that differ by less count as one plane

Float2 StartOf(const Wall& wall) { return wall.StartKnot->Location.ToNativeUnits(); }
Float2 EndOf(const Wall& wall) { return wall.EndKnot->Location.ToNativeUnits(); }

RoofSlope MakeSlope(const RoofBevel& bevel, const Wall& wall, const Room& room) {
  const float drop = bevel.DistanceFromWallTop.ToNativeUnits(), depth = bevel.Depth().ToNativeUnits();
  const float footHeight = bevel.GetMountingHeight(room.WallHeight).ToNativeUnits();
  const float backDepth = depth + wall.Thickness.ToNativeUnits();
  const float backRise = (drop + Settings::DefaultWallThickness.ToNativeUnits()) / backDepth;
  const Float2 uphill = GetDirection(wall).CwOrt();

  RoofSlope slope;
  slope.Bevel = &bevel;
  slope.Wall = &wall;
  slope.Depth = std::min(depth, FarAway);
  slope.Left = {RoofBevelExtensions::GetLeftEnd(wall), false, {}};
  slope.Right = {RoofBevelExtensions::GetRightEnd(wall), false, {}};
  slope.Front = {StartOf(wall), uphill, footHeight, drop / depth, {}};
  slope.Back = {StartOf(wall) - uphill * wall.Thickness.ToNativeUnits(), uphill, footHeight, backRise, {}};
  return slope;
}

// A slope that is exactly level or upright has no surface, nor has one on a wall without a length.
bool HasSurface(const RoofSlope& slope) {
  return slope.Depth > 0 && slope.Front.Rise > 0 && slope.Front.Uphill != Float2();
}

const RoofSlope* FindSlopeOn(const Ref<Wall>& wall, const std::vector<RoofSlope>& slopes) {
  const auto found = std::ranges::find(slopes, wall.get(), &RoofSlope::Wall);
  return found == slopes.end() ? nullptr : &*found;
}

bool IsHip(const RoofSlopeEnd& end) { return end.Kind == Corner::Reflex && end.RunsOn; }

Area Tidy(const Area& area) { return Geom2D::AreaTools::RemoveHairlines(area, RoofHairline); }

// The connected parts of the area that `isKept` accepts. Parts linked only by a sliver narrower than RoofHairline count
// as separate.
Area KeepParts(const Area& area, const std::function<bool(const Area&)>& isKept) {
  Area kept;
  for (const Area& part : Tidy(area).GetSplitCopy())
    if (isKept(part)) kept.Add(part);
  return kept;
}

// The edges of a footprint, counterclockwise, so that the footprint lies to the left of each.
std::vector<LineSegment> GetSides(const Area& footprint) {
  std::vector<LineSegment> sides;
  for (const Geom2D::Ring& ring : Geom2D::RingTools::ShapeToRings(footprint, RoofHairline))
    for (const LineSegment& side : PolygonTools::GetSegments(ring.Points.ToZelcraftPointCollection(), true))
      sides.push_back(side);
  return sides;
}

// The half-plane that starts at `point` and extends in the direction `side`.
Area Beyond(Float2 point, Float2 side) { return GetCuttingArea(point, side.CwOrt()); }

Area WhereLower(const RoofSurface& surface, const RoofSurface& other) {
  const Float2 gain = surface.Uphill * surface.Rise - other.Uphill * other.Rise;  // gradient of the height difference
  const Float2 direction = gain.Normalize();
  const float lead = surface.FootHeight - other.HeightAt(surface.Foot);
  const float distance = lead / gain.Length();  // from surface.Foot to the line where the planes intersect
  if (std::abs(distance) < FarAway) return Beyond(surface.Foot - direction * distance, -direction);
  return lead < 0 ? Beyond(surface.Foot - surface.Uphill * FarAway, surface.Uphill) : Area();
}

Area BeyondRidge(const RoofSlope& slope) {
  return Beyond(slope.Front.Foot + slope.Front.Uphill * slope.Depth, slope.Front.Uphill);
}

// The part of the plan that is cut off a slope's footprint at one end of its wall. At a hip (a reflex corner with two
// slopes) the slope continues past the corner, but only on the room side of its wall's line.
Area BeyondEnd(const RoofSlopeEnd& end, const RoofSurface& roof) {
  if (end.RunsOn && !IsHip(end)) return {};
  Area beyond = Beyond(end.Knot, end.Outward);
  if (IsHip(end)) beyond.Intersect(Beyond(roof.Foot, -roof.Uphill));
  return beyond;
}

// The strip is the part of the floor that the slope would cover if it were alone. The slope's plane may pass through
// other wings of the room too, but only the parts that touch its wall count.
Area GetStrip(const RoofSlope& slope, const Area& floor) {
  Area below = floor;
  below.Subtract(BeyondRidge(slope));
  below.Subtract(BeyondEnd(slope.Left, slope.Front));
  below.Subtract(BeyondEnd(slope.Right, slope.Front));
  const UprightFace wall = UprightFace::Between(StartOf(*slope.Wall), EndOf(*slope.Wall));
  return KeepParts(below, [&](const Area& part) { return !RoofProfile::FindPartsAlong(part, wall).empty(); });
}

bool MeetsFloor(const RoofSurface& roof) {
  return std::ranges::any_of(GetSides(roof.Footprint),
                             [&](const LineSegment& side) { return roof.HeightAt(side.Start) < -Unevenness; });
}

// Sets the slope's footprint in the plan (see GetStrip), extending the slope past the convex corners at its wall's ends
// where possible (RunsOn). It isn't extended where its plane would drop below the floor, as in a wing of the room that
// reaches far behind its wall's line: the slope would shut that wing off.
void SpreadOverStrip(RoofSlope& slope, const Area& floor) {
  for (const auto& [left, right] : {std::pair(true, true), {false, true}, {true, false}, {false, false}}) {
    if (slope.Left.Kind == Corner::Convex) slope.Left.RunsOn = left;
    if (slope.Right.Kind == Corner::Convex) slope.Right.RunsOn = right;
    slope.Front.Footprint = GetStrip(slope, floor);
    if (!MeetsFloor(slope.Front)) return;
  }
}

// Beyond a hip (a reflex corner with two slopes) the higher slope is the roof, so the part in which `slope` is the
// lower one is cut from its footprint.
void GiveWayAtHips(RoofSlope& slope, const std::vector<RoofSlope>& slopes) {
  for (const RoofSlopeEnd* end : {&slope.Left, &slope.Right}) {
    if (!IsHip(*end)) continue;
    Area lost = Beyond(end->Knot, end->Outward);
    lost.Intersect(WhereLower(slope.Front, FindSlopeOn(end->Neighbor, slopes)->Front));
    slope.Front.Footprint.Subtract(lost);
  }
}

bool IsInPlaneOf(const RoofSurface& surface, const RoofSurface& other, float depth) {
  const Float2 along = surface.Uphill.CcwOrt() * depth;
  for (const Float2 point : {surface.Foot, surface.Foot + along, surface.Foot + surface.Uphill * depth})
    if (std::abs(surface.HeightAt(point) - other.HeightAt(point)) > Unevenness) return false;
  return true;
}

// The half-plane nearer to `wall` than to `other`. Two slopes in one plane are divided halfway between their walls.
Area NearerToWall(const Wall& wall, const Wall& other) {
  const Float2 direction = GetDirection(wall);
  const bool isFirst = EndOf(wall).DistanceTo(StartOf(other)) <= StartOf(wall).DistanceTo(EndOf(other));
  return isFirst ? Beyond(Float2::Lerp(EndOf(wall), StartOf(other), 0.5f), -direction)
                 : Beyond(Float2::Lerp(StartOf(wall), EndOf(other), 0.5f), direction);
}

// Where two footprints overlap, the lower slope keeps the overlap and the higher one loses it.
void ShareOverlap(RoofSlope& a, RoofSlope& b) {
  Area forB = a.Front.Footprint;
  forB.Intersect(b.Front.Footprint);
  if (forB.IsEmpty()) return;
  const bool isOnePlane = IsInPlaneOf(a.Front, b.Front, a.Depth);
  Area forA = forB;
  forA.Intersect(isOnePlane ? NearerToWall(*a.Wall, *b.Wall) : WhereLower(a.Front, b.Front));
  forB.Subtract(forA);
  a.Front.Footprint.Subtract(forB);
  b.Front.Footprint.Subtract(forA);
}

void CoverFloor(std::vector<RoofSlope>& slopes, const Area& floor) {
  for (RoofSlope& slope : slopes) {
    SpreadOverStrip(slope, floor);
    GiveWayAtHips(slope, slopes);
  }
  for (size_t i = 0; i < slopes.size(); i++) {
    for (size_t j = i + 1; j < slopes.size(); j++) ShareOverlap(slopes[i], slopes[j]);
    slopes[i].Front.Footprint = Tidy(slopes[i].Front.Footprint);
  }
}

// Whether `side`, an edge of the slope's footprint, lies on the line where the upright face of `end` closes the slope.
bool IsClosedBy(const RoofSlopeEnd& end, const UprightFace& side) {
  const auto isOnLine = [&](float x) { return std::abs(Float2::Dot(side.PointAt(x) - end.Knot, end.Outward)) < 1; };
  return isOnLine(side.Extent.Min) && isOnLine(side.Extent.Max) && Float2::Dot(side.RoofSide, end.Outward) < 0;
}

// Whether the slope has an edge that neither a wall nor another part of the roof meets.
bool EndsInTheAir(const RoofSlope& slope, const std::vector<RoofSlope>& slopes, const Area& floor, float roomHeight) {
  for (const LineSegment& segment : GetSides(slope.Front.Footprint)) {
    const UprightFace side = UprightFace::Between(segment.Start, segment.End);
    if (IsClosedBy(slope.Left, side) || IsClosedBy(slope.Right, side)) continue;
    for (const auto& [extent, next] : RoofProfile::FindFreeEdges(slope, side, slopes, floor))
      for (const Float2 point : {side.PointAt(extent.Min), side.PointAt(extent.Max)})
        if ((next ? next->Front.HeightAt(point) : roomHeight) - slope.Front.HeightAt(point) > Unevenness) return true;
  }
  return false;
}

// At a hip (a reflex corner with two slopes) between walls nearly in line, two unlike slopes can intersect so far from
// the corner that one of them has already ended. Makes both slopes of the first such hip stop at the corner. Returns
// false if there is no such hip.
bool GiveUpOpenHip(std::vector<RoofSlope>& slopes, const Area& floor, float roomHeight) {
  for (RoofSlope& slope : slopes) {
    if (!(IsHip(slope.Left) || IsHip(slope.Right)) || !EndsInTheAir(slope, slopes, floor, roomHeight)) continue;
    const Float2 knot = IsHip(slope.Left) ? slope.Left.Knot : slope.Right.Knot;
    for (RoofSlope& each : slopes)
      for (RoofSlopeEnd* end : {&each.Left, &each.Right})
        if (IsHip(*end) && end->Knot == knot) end->RunsOn = false;
    return true;
  }
  return false;
}

// The upright face that closes the slope at this end: from the slope up to the ceiling, or to a higher slope there.
Area GetEndFace(const RoofSlope& slope, const RoofSlopeEnd& end, const std::vector<RoofSlope>& slopes,
                const Area& floor, float roomHeight) {
  if (end.Kind == Corner::Open || (end.RunsOn && !IsHip(end))) return {};
  const UprightFace line{end.Knot, end.IntoRoom, {-FarAway, FarAway}, -end.Outward};
  const auto below = [&](const RoofStretch& stretch) {
    return RoofProfile::GetAreaBelowRoof(line, {stretch}, &RoofSlope::Front, roomHeight, 0, 0);
  };
  Area face;
  for (const RoofStretch& edge : RoofProfile::FindFreeEdges(slope, line, slopes, floor)) {
    Area step = below(edge);
    step.Subtract(below({edge.Extent, &slope}));
    face.Add(step);
  }
  return Tidy(face);
}

// Where a slope's inner surface (Front) reaches the wall between `inner` and `outer`, extends the footprint of its
// outer surface (Back) across the top of that wall.
void CoverWall(const LineSegment& inner, const LineSegment& outer, std::vector<RoofSlope>& slopes) {
  const UprightFace face = UprightFace::Between(inner.Start, inner.End);
  const auto behind = [&](float x) {
    if (x == face.Extent.Min) return outer.Start;
    return x == face.Extent.Max ? outer.End : outer.GetNearestPointOnLineSegment(face.PointAt(x));
  };
  for (const auto& [extent, slope] : RoofProfile::FindStretches(face, slopes, &RoofSlope::Front)) {
    if (!slope) continue;
    const Float2 corners[] = {face.PointAt(extent.Min), behind(extent.Min), behind(extent.Max),
                              face.PointAt(extent.Max)};
    slopes[size_t(slope - slopes.data())].Back.Footprint.Add(Geom2D::AreaTools::FromPolygonPoints(corners));
  }
}

// The upright face that closes a slope at one end (end.Face) is the front of a piece of wall, whose back lies in the
// plane `back`. Returns the area that this piece of wall covers in the plan; empty if the end has no such face.
Area GetEndBody(const RoofSlope& slope, const RoofSlopeEnd& end, const CoordinateSpace2d& back) {
  if (end.Face.IsEmpty()) return {};
  const Geom2D::Rectangle2D bounds = end.Face.GetBounds();
  const Float2 first = end.Knot + end.IntoRoom * float(bounds.MinX());
  const Float2 last = end.Knot + end.IntoRoom * float(bounds.MaxX());
  const Float2 toBack = back.OriginNative.XY() - end.Knot, uphill = slope.Front.Uphill;
  const Float2 alongRidge = toBack - end.IntoRoom * (Float2::Dot(toBack, uphill) / Float2::Dot(end.IntoRoom, uphill));
  return Geom2D::AreaTools::FromPolygonPoints(std::vector{first, first + toBack, last + alongRidge, last});
}

// Derives the footprints of the slopes' outer surfaces (Back) from those of their inner ones (Front), so that the two
// can't disagree on which slope lies where.
void CoverOutside(std::vector<RoofSlope>& slopes, const Room& room) {
  using namespace RoofBevelExtensions;
  for (RoofSlope& slope : slopes) slope.Back.Footprint = slope.Front.Footprint;
  const std::vector<Ref<Wall>> walls = RoomExtensions::EnumerateWallsInDirectOrder(room);
  for (size_t i = 0; i < walls.size(); i++) {
    const Wall &wall = *walls[i], &next = *walls[(i + 1) % walls.size()];
    const LineSegment outer = WallExtensions::GetExternalSegmentInNativeUnits(wall);
    CoverWall({StartOf(wall), EndOf(wall)}, outer, slopes);
    if (wall.EndKnot != next.StartKnot)  // floor and ceiling span the gap of an unfinished room
      CoverWall({EndOf(wall), StartOf(next)}, {outer.End, WallExtensions::GetExternalSegmentInNativeUnits(next).Start},
                slopes);
  }
  for (RoofSlope& slope : slopes) {
    const RoofBevel& bevel = *slope.Bevel;
    Area& back = slope.Back.Footprint;
    back.Subtract(BeyondRidge(slope));
    back.Subtract(GetEndBody(slope, slope.Left, GetRoofBevelLeftBackFaceCoordinateSpace2D(bevel, room, *slope.Wall)));
    back.Subtract(GetEndBody(slope, slope.Right, GetRoofBevelRightBackFaceCoordinateSpace2D(bevel, room, *slope.Wall)));
    // Subtracting the two GetEndBody areas can split off a scrap of the footprint that lies only on top of a wall, not
    // over the room. Such scraps are dropped.
    back = KeepParts(back, [&](const Area& part) { return Area::Intersects(part, slope.Front.Footprint); });
  }
}

Area GetInnerFloor(const Room& room) {
  return Geom2D::AreaTools::FromPolygonPoints(FloorExtensions::GetInnerFloorPolygon(room));
}

}  // namespace

std::vector<RoofSlope> RoofBevelHelper::CalculateCuttedBevels(const Room& room) {
  std::vector<RoofSlope> slopes;
  for (const Ref<RoofBevel>& bevel : room.RoofBevels)
    if (const Ref<Wall> wall = BindingExtensions::GetParentOfType<Wall>(*bevel, room))
      slopes.push_back(MakeSlope(*bevel, *wall, room));
  std::erase_if(slopes, [](const RoofSlope& slope) { return !HasSurface(slope); });
  if (slopes.empty()) return slopes;

  const Area floor = GetInnerFloor(room);
  const float roomHeight = room.WallHeight.ToNativeUnits();
  for (RoofSlope& slope : slopes)
    for (RoofSlopeEnd* end : {&slope.Left, &slope.Right})
      end->RunsOn = end->Kind == Corner::Reflex && FindSlopeOn(end->Neighbor, slopes);
  do CoverFloor(slopes, floor);
  while (GiveUpOpenHip(slopes, floor, roomHeight));
  for (RoofSlope& slope : slopes)
    for (RoofSlopeEnd* end : {&slope.Left, &slope.Right})
      end->Face = GetEndFace(slope, *end, slopes, floor, roomHeight);
  CoverOutside(slopes, room);
  return slopes;
}

Area RoofBevelHelper::GetRoofFrontArea(const RoofBevel& bevel, const Wall& wall, const Room& room) {
  RoofSlope slope = MakeSlope(bevel, wall, room);
  if (!HasSurface(slope)) return {};
  SpreadOverStrip(slope, GetInnerFloor(room));
  return Geom2D::AreaTools::ReprojectAreaFromSource(
      slope.Front.Footprint, FloorExtensions::GetFloorCoordinateSpace(room),
      RoofBevelExtensions::GetRoofBevelFrontFaceCoordinateSpace(bevel, room, wall));
}

Float3 RoofBevelHelper::GetThreePlanesIntersectionPoint(const Plane& plane1, const Plane& plane2, const Plane& plane3) {
  constexpr float parallel = 1e-5f;
  if (std::abs(Determinant3x3(plane1.Normal, plane2.Normal, plane3.Normal)) < parallel) return {};
  return Plane::CalculateIntersectionPoint(plane1, plane2, plane3);
}

float RoofBevelHelper::Determinant3x3(Float3 line0, Float3 line1, Float3 line2) {
  return Float3::Dot(line0, Float3::Cross(line1, line2));
}

}  // namespace tessor
