#include "model/derived/RoofBevelHelper.h"

#include <algorithm>
#include <cmath>

#include "geometry/shapes/tools/AreaTools.h"
#include "geometry/shapes/tools/RingTools.h"
#include "math/polygons/PolygonTools.h"
#include "model/derived/CuttingAreas.h"
#include "model/derived/FloorExtensions.h"
#include "model/room/Bindings.h"
#include "model/room/WallTools.h"
#include "model/settings/Settings.h"

namespace tessor {
namespace {

using Corner = RoofBevelEnd::Corner;
using Surface = RoofSurface RoofSlope::*;
using WallTools::GetDirection;

constexpr float Touching = 1;      // mm
constexpr float FarAway = 50'000;  // beyond every room

Float2 StartOf(const Wall& wall) { return wall.StartKnot->Location.ToNativeUnits(); }
Float2 EndOf(const Wall& wall) { return wall.EndKnot->Location.ToNativeUnits(); }

// On the side of the wall where such a surface starts.
Float2 FootOf(const Wall& wall, Surface surface) {
  const Float2 outwards = GetDirection(wall).CcwOrt() * wall.Thickness.ToNativeUnits();
  return surface == &RoofSlope::Front ? StartOf(wall) : StartOf(wall) + outwards;
}

RoofSlope MakeSlope(const RoofBevel& bevel, const Wall& wall, const Room& room) {
  const float drop = bevel.DistanceFromWallTop.ToNativeUnits(), depth = bevel.Depth().ToNativeUnits();
  const float footHeight = bevel.GetMountingHeight(room.WallHeight).ToNativeUnits();
  const float backDepth = depth + wall.Thickness.ToNativeUnits();
  const float backRise = (drop + Settings::DefaultWallThickness.ToNativeUnits()) / backDepth;
  const Float2 uphill = GetDirection(wall).CwOrt();

  RoofSlope slope;
  slope.Bevel = &bevel;
  slope.Wall = &wall;
  slope.Depth = depth;
  slope.Left = RoofBevelExtensions::GetLeftEnd(wall);
  slope.Right = RoofBevelExtensions::GetRightEnd(wall);
  slope.Front = {FootOf(wall, &RoofSlope::Front), uphill, footHeight, drop / depth, {}};
  slope.Back = {FootOf(wall, &RoofSlope::Back), uphill, footHeight, backRise, {}};
  return slope;
}

// A level or upright slope has no surface in the room, nor has one on a wall without a length.
bool HasSurface(const RoofSlope& slope) {
  return slope.Depth > 0 && slope.Depth < FarAway && slope.Front.Uphill != Float2();
}

const RoofSlope* FindSlopeOn(const Ref<Wall>& wall, const std::vector<RoofSlope>& slopes) {
  const auto found = std::ranges::find(slopes, wall.get(), &RoofSlope::Wall);
  return found == slopes.end() ? nullptr : &*found;
}

// What lies on that side of the line through the point.
Area Beyond(Float2 point, Float2 side) { return GetCuttingArea(point, side.CwOrt()); }

Area WhereLower(const RoofSurface& surface, const RoofSurface& other) {
  const Float2 gain = surface.Uphill * surface.Rise - other.Uphill * other.Rise;  // over the other one
  const Float2 direction = gain.Normalize();
  const float lead = surface.FootHeight - other.HeightAt(surface.Foot);
  const float distance = lead / gain.Length();  // from the line where the two meet to the foot
  if (std::abs(distance) < FarAway) return Beyond(surface.Foot - direction * distance, -direction);
  return lead < 0 ? Beyond(surface.Foot - surface.Uphill * FarAway, surface.Uphill) : Area();
}

// What a slope loses at an end of its wall. At a reflex corner it goes on up to the neighbour's slope, if there is one:
// both surfaces meet like the sides of a ridge.
Area BeyondEnd(const RoofBevelEnd& end, const RoofSlope& slope, Surface surface, const std::vector<RoofSlope>& slopes) {
  if (end.Kind == Corner::Convex) return {};
  if (end.Kind != Corner::Reflex) return Beyond(end.Knot, end.Outward);
  Area beyond = Beyond(FootOf(*end.Neighbor, surface), end.Outward);
  if (const RoofSlope* other = FindSlopeOn(end.Neighbor, slopes))
    beyond.Intersect(WhereLower(slope.*surface, other->*surface));
  return beyond;
}

// Where the outline runs along the face's line and lies on its roof side, in order.
std::vector<Range<float>> FindContacts(const Area& footprint, const UprightFace& face) {
  std::vector<Range<float>> contacts;
  for (const Geom2D::Ring& ring : Geom2D::RingTools::ShapeToRingCollection(footprint, Touching)) {
    for (const LineSegment& side : PolygonTools::GetSegments(ring.Points.ToZelcraftPointCollection(), true)) {
      const Float2 start = side.Start - face.Start, end = side.End - face.Start;
      if (std::abs(Float2::Dot(start, face.RoofSide)) > Touching) continue;
      if (std::abs(Float2::Dot(end, face.RoofSide)) > Touching) continue;
      const float x0 = Float2::Dot(start, face.Direction), x1 = Float2::Dot(end, face.Direction);
      const Range<float> contact{std::max(std::min(x0, x1), face.Extent.Min),
                                 std::min(std::max(x0, x1), face.Extent.Max)};
      const Float2 inside = side.GetSegmentCenterPoint() + face.RoofSide * Touching;
      if (contact.Max - contact.Min > Touching && footprint.Contains(Geom2D::Point2D(inside)))
        contacts.push_back(contact);
    }
  }
  std::ranges::sort(contacts, {}, &Range<float>::Min);
  return contacts;
}

// In a room with wings a strip along the wall's line can cover parts of them too.
Area KeepPartsAtWall(const Area& strip, const RoofSlope& slope, const RoofSurface& surface) {
  const float length = StartOf(*slope.Wall).DistanceTo(EndOf(*slope.Wall));
  const UprightFace wall{surface.Foot, GetDirection(*slope.Wall), {0, length}, surface.Uphill};
  Area kept;
  for (const Area& part : strip.GetSplitCopy())
    if (!FindContacts(part, wall).empty()) kept.Add(part);
  return kept;
}

// The strip of the floor along the wall that the slope would cover by itself.
Area GetStrip(const RoofSlope& slope, Surface surface, const Area& floor, const std::vector<RoofSlope>& slopes) {
  const RoofSurface& roof = slope.*surface;
  Area strip = floor;
  strip.Subtract(Beyond(roof.Foot - roof.Uphill * Touching, -roof.Uphill));  // the floor itself ends at the wall
  strip.Subtract(Beyond(slope.Front.Foot + roof.Uphill * slope.Depth, roof.Uphill));
  strip.Subtract(BeyondEnd(slope.Left, slope, surface, slopes));
  strip.Subtract(BeyondEnd(slope.Right, slope, surface, slopes));
  return KeepPartsAtWall(Geom2D::AreaTools::CleanShape(strip), slope, roof);
}

bool IsInPlaneOf(const RoofSurface& surface, const RoofSurface& other, float depth) {
  constexpr float unevenness = 5;  // mm
  const Float2 along = surface.Uphill.CcwOrt() * depth;
  for (const Float2 point : {surface.Foot, surface.Foot + along, surface.Foot + surface.Uphill * depth})
    if (std::abs(surface.HeightAt(point) - other.HeightAt(point)) > unevenness) return false;
  return true;
}

// Slopes in one plane part halfway between their walls.
Area NearerToWall(const Wall& wall, const Wall& other) {
  const Float2 direction = GetDirection(wall);
  const bool isFirst = EndOf(wall).DistanceTo(StartOf(other)) <= StartOf(wall).DistanceTo(EndOf(other));
  return isFirst ? Beyond(Float2::Lerp(EndOf(wall), StartOf(other), 0.5f), -direction)
                 : Beyond(Float2::Lerp(StartOf(wall), EndOf(other), 0.5f), direction);
}

// Gives what both slopes cover to the lower one.
void ShareOverlap(RoofSlope& a, RoofSlope& b, Surface surface) {
  Area &coverA = (a.*surface).Footprint, &coverB = (b.*surface).Footprint;
  Area forB = coverA;
  forB.Intersect(coverB);
  if (forB.IsEmpty()) return;
  const bool isOnePlane = IsInPlaneOf(a.*surface, b.*surface, a.Depth);
  Area forA = forB;
  forA.Intersect(isOnePlane ? NearerToWall(*a.Wall, *b.Wall) : WhereLower(a.*surface, b.*surface));
  forB.Subtract(forA);
  coverA.Subtract(forB);
  coverB.Subtract(forA);
  coverA = Geom2D::AreaTools::CleanShape(coverA);
  coverB = Geom2D::AreaTools::CleanShape(coverB);
}

void CoverPlan(std::vector<RoofSlope>& slopes, Surface surface, const std::vector<Float2>& floorPolygon) {
  const Area floor = Geom2D::AreaTools::FromPolygonPoints(floorPolygon);
  for (RoofSlope& slope : slopes) (slope.*surface).Footprint = GetStrip(slope, surface, floor, slopes);
  for (size_t i = 0; i < slopes.size(); i++)
    for (size_t j = i + 1; j < slopes.size(); j++) ShareOverlap(slopes[i], slopes[j], surface);
}

// What one sees from outside the slope between it and the ceiling, or the lower roof there.
Area GetEndFace(const RoofSlope& slope, const RoofBevelEnd& end, const std::vector<RoofSlope>& slopes,
                float roomHeight) {
  if (end.Kind == Corner::Open || end.Kind == Corner::Convex) return {};
  const float length = slope.Depth / Float2::Dot(end.IntoRoom, slope.Front.Uphill);
  const UprightFace base{end.Knot, end.IntoRoom, {0, length}, -end.Outward};
  const auto belowRoof = [&](Range<float> extent, Float2 roofSide) {
    const UprightFace face{base.Start, base.Direction, extent, roofSide};
    return RoofBevelHelper::GetAreaBelowRoof(face, slopes, &RoofSlope::Front, roomHeight, 0, 0);
  };
  Area all;
  for (const Range<float>& contact : FindContacts(slope.Front.Footprint, base)) {
    Area face = belowRoof(contact, end.Outward);
    face.Subtract(belowRoof(contact, -end.Outward));
    all.Add(face);
  }
  return all;
}

}  // namespace

std::vector<RoofSlope> RoofBevelHelper::CalculateCuttedBevels(const Room& room) {
  std::vector<RoofSlope> slopes;
  for (const Ref<RoofBevel>& bevel : room.RoofBevels)
    if (const Ref<Wall> wall = BindingExtensions::GetParentOfType<Wall>(*bevel, room))
      slopes.push_back(MakeSlope(*bevel, *wall, room));
  std::erase_if(slopes, [](const RoofSlope& slope) { return !HasSurface(slope); });
  if (slopes.empty()) return slopes;

  CoverPlan(slopes, &RoofSlope::Front, FloorExtensions::GetInnerFloorPolygon(room));
  CoverPlan(slopes, &RoofSlope::Back, FloorExtensions::GetOuterFloorPolygon(room));
  for (RoofSlope& slope : slopes) {
    slope.LeftFace = GetEndFace(slope, slope.Left, slopes, room.WallHeight.ToNativeUnits());
    slope.RightFace = GetEndFace(slope, slope.Right, slopes, room.WallHeight.ToNativeUnits());
  }
  return slopes;
}

Area RoofBevelHelper::GetRoofFrontArea(const RoofBevel& bevel, const Wall& wall, const Room& room) {
  const RoofSlope slope = MakeSlope(bevel, wall, room);
  if (!HasSurface(slope)) return {};
  const Area floor = Geom2D::AreaTools::FromPolygonPoints(FloorExtensions::GetInnerFloorPolygon(room));
  return Geom2D::AreaTools::ReprojectAreaFromSource(
      GetStrip(slope, &RoofSlope::Front, floor, {}), FloorExtensions::GetFloorCoordinateSpace(room),
      RoofBevelExtensions::GetRoofBevelFrontFaceCoordinateSpace(bevel, room, wall));
}

Area RoofBevelHelper::GetAreaBelowRoof(const UprightFace& face, const std::vector<RoofSlope>& slopes, Surface surface,
                                       float roomHeight, float top, float highest) {
  struct RoofEdge {
    Range<float> Extent;
    const RoofSurface* Roof;
  };
  std::vector<RoofEdge> edges;
  for (const RoofSlope& slope : slopes)
    for (const Range<float>& contact : FindContacts((slope.*surface).Footprint, face))
      edges.push_back({contact, &(slope.*surface)});
  std::ranges::sort(edges, {}, [](const RoofEdge& edge) { return edge.Extent.Min; });

  // Along the bottom, and back along the top.
  std::vector<Float2> outline{{face.Extent.Max, roomHeight}, {face.Extent.Min, roomHeight}};
  float reached = face.Extent.Min;
  const auto goLevelTo = [&](float x) {
    if (x - reached > Touching) outline.insert(outline.end(), {{reached, top}, {x, top}});
  };
  const auto follow = [&](const RoofSurface& roof, float x) {
    const float y = roomHeight - roof.HeightAt(face.Start + face.Direction * x);
    outline.push_back({x, std::clamp(y, highest, roomHeight)});
  };
  for (const auto& [extent, roof] : edges) {
    if (extent.Max - reached < Touching) continue;  // the other side of a spike
    goLevelTo(extent.Min);
    follow(*roof, extent.Min - reached > Touching ? extent.Min : reached);
    reached = face.Extent.Max - extent.Max > Touching ? extent.Max : face.Extent.Max;
    follow(*roof, reached);
  }
  goLevelTo(face.Extent.Max);
  const Area area = Geom2D::AreaTools::FromPolygonPoints(outline);
  return edges.empty() ? area : Geom2D::AreaTools::CleanShape(area);
}

}  // namespace tessor
