#include "commands/updates/Solids.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "geometry/Convert.h"
#include "geometry/shapes/PathSegments.h"
#include "geometry/shapes/tools/AreaTools.h"
#include "math/numbers/Range.h"
#include "math/primitives/BoundingBoxExtensions.h"
#include "model/derived/CuttingAreas.h"
#include "model/derived/RoofSlope.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/TopViewOutlines.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/Mural.h"
#include "model/elements/RoofBevel.h"
#include "model/elements/Wall.h"
#include "model/room/Bindings.h"
#include "model/room/WallChain.h"
#include "model/settings/Tolerances.h"

namespace tessor {
namespace {

using Bounds2 = BoundingBoxN<Float2>;
using Bounds3 = BoundingBoxN<Float3>;

// Up to the first of these distances (mm), no tile fits between two bodies. Up to the second, a hand doesn't either:
// nobody tiles the slit behind a block, which is left when its wall is moved by a centimetre, or where their corner is
// out of square. It is less than 25, since rounding would decide about a measure that people type.
constexpr float Gap = 1, Slit = 24.9f;
// What is before a face is looked up at these distances, as a body may also end between them. The smallest is just
// above rounding: where two walls meet at a slant, a strip about as wide as this stays free, which must be narrow
// enough to be removed as a hairline.
constexpr std::array DistancesBefore{0.02f, Gap, 10.0f, Slit};

float DistanceBefore(const CoordinateSpace2d& plane, Float3 point) {
  return Float3::Dot(point - plane.OriginNative, plane.Normal);
}

Range<float> GetRange(const std::array<float, 4>& values) {
  const auto [least, most] = std::ranges::minmax(values);
  return {least, most};
}

// The part of `plane` that lies behind `other`. Of parallel planes, the one is wholly before or behind the other.
Area GetPartBehind(const CoordinateSpace2d& plane, const CoordinateSpace2d& other) {
  const Float2 slant = plane.ProjectNormal(other.Normal), outwards = slant.Normalize();
  const float distance = DistanceBefore(other, plane.OriginNative) / slant.Length();
  if (std::abs(distance) < FarAway) return GetCuttingArea(outwards * -distance, outwards.CwOrt(), -outwards);
  return distance < 0 ? GetCuttingArea(Float2::UnitX() * -FarAway, Float2::UnitY(), Float2::UnitX()) : Area();
}

// How wide an outline is on average.
double GetWidth(const Area& area) {
  double rim = 0;
  for (const Geom2D::PathSegment& side : Geom2D::PathSegments(area))
    if (side.IsStraight()) rim += side.Start.Distance(side.End());
  return rim > 0 ? 2 * area.CalculateArea() / rim : 0;
}

// The parts of a line that lie inside an outline without curves.
std::vector<Range<float>> FindPartsInside(const Area& outline, Float2 start, Float2 direction) {
  std::vector<float> borders;
  for (const Geom2D::PathSegment& side : Geom2D::PathSegments(outline)) {
    if (!side.IsStraight()) continue;
    const Float2 from = Geom2D::Convert::Cast(side.Start) - start, to = Geom2D::Convert::Cast(side.End()) - start;
    const float before = Float2::Dot(from, direction.CwOrt()), after = Float2::Dot(to, direction.CwOrt());
    if ((before < 0) != (after < 0))
      borders.push_back(Float2::Dot(Float2::Lerp(from, to, before / (before - after)), direction));
  }
  std::ranges::sort(borders);
  std::vector<Range<float>> parts;
  for (size_t i = 0; i + 1 < borders.size(); i += 2) parts.push_back({borders[i], borders[i + 1]});
  return parts;
}

// Whether all walls form a single closed outline.
bool FormOneOutline(const Room& room) {
  return RoomExtensions::IsClosed(room) &&
         RoomExtensions::EnumerateWallsInDirectOrder(room).size() == room.Walls.size();
}

const Area& GetEverywhere() {
  static const Area everywhere(-FarAway, -FarAway, 2 * FarAway, 2 * FarAway);
  return everywhere;
}

// The bounds of what stands on an outline in the plan.
Bounds3 GetUprightBounds(const Area& outline, float bottom, float top) {
  const Bounds2 ground = Geom2D::Convert::ToBoundingBox(outline.GetBounds());
  return {{ground.Minimum, bottom}, {ground.Maximum, top}};
}

Bounds3 GetBounds(const CoordinateSpace2d& plane, const Bounds2& extent, Float3 depth) {
  std::array<Float3, 4> corners;
  std::ranges::transform(GetPolygon(extent), corners.begin(),
                         [&](Float2 corner) { return plane.ToGlobalSpace(corner); });
  const Bounds3 bounds = Bounds3::FromPoints(corners);
  return bounds.Combine({bounds.Minimum + depth, bounds.Maximum + depth});
}

}  // namespace

// A plane a little before a face, and how far the face extends in it.
struct Solids::Probe {
  CoordinateSpace2d Plane;
  std::array<Float2, 4> Corners;

  Range<float> GetExtent(Float2 direction) const {
    std::array<float, 4> places;
    std::ranges::transform(Corners, places.begin(), [&](Float2 corner) { return Float2::Dot(corner, direction); });
    return GetRange(places);
  }
  Range<float> GetDistancesBefore(const CoordinateSpace2d& other) const {
    std::array<float, 4> distances;
    std::ranges::transform(Corners, distances.begin(),
                           [&](Float2 corner) { return DistanceBefore(other, Plane.ToGlobalSpace(corner)); });
    return GetRange(distances);
  }
};

Solids::Solids(const Room& room) : _isEnclosed(FormOneOutline(room)) {
  const CoordinateSpace2d plan;
  // Walls have no ends: what is below and above them is solid too.
  for (const Ref<Wall>& wall : room.Walls) {
    const Area outline = Geom2D::AreaTools::FromPolygonPoints(Distance2::ToMmArray(GetTopViewWallPolygon(*wall)));
    Add({Kind::Shell, wall, outline, plan, {}, GetUprightBounds(outline, -FarAway, FarAway)});
  }
  for (const Ref<RoofBevel>& slope : room.RoofBevels) {
    const ConstructionFace& front = *slope->FrontFace;
    if (front.Area.IsEmpty()) continue;
    const Area outline = Geom2D::AreaTools::ReprojectAreaOnTarget(front.Area, *front.CoordinateSpace, plan);
    Add({Kind::Shell, slope, outline, plan, {*front.CoordinateSpace}, GetUprightBounds(outline, 0, FarAway)});
  }
  for (const Ref<Mural>& mural : room.Murals) {
    const ConstructionFace &top = *mural->TopFace, &bottom = *mural->BottomFace;
    if (bottom.Area.IsEmpty()) continue;
    const CoordinateSpace2d& plane = *bottom.CoordinateSpace;
    const Float3 depth = plane.Normal * DistanceBefore(plane, top.CoordinateSpace->OriginNative);
    Add({Kind::Mural,
         mural,
         bottom.Area,
         plane,
         {*top.CoordinateSpace, plane},
         GetBounds(plane, Geom2D::Convert::ToBoundingBox(bottom.Area.GetBounds()), depth)});
  }
  const float top = room.WallHeight.ToMM();
  const CoordinateSpace2d ceiling({0, 0, top}, Float3::UnitX(), -Float3::UnitY());
  Add({Kind::Slab, room.Floor, GetEverywhere(), plan, {plan}, GetUprightBounds(GetEverywhere(), -FarAway, 0)});
  Add({Kind::Slab, room.Ceiling, GetEverywhere(), plan, {ceiling}, GetUprightBounds(GetEverywhere(), top, FarAway)});
  AddOutdoors(room);
  AddWays(room);
}

// Of a mural that goes through a wall of a closed room, there is nothing to cover outside. One that stands there by
// itself can be covered. Both are rare, so the outline is made only if needed.
void Solids::AddOutdoors(const Room& room) {
  const Area& floor = room.Floor->Face->Area;
  const auto reachesOut = [&](const Body& body) {
    const Float3 corner = body.Bounds.Minimum - Float3(Slit), size = body.Bounds.GetDimensions() + Float3(2 * Slit);
    return body.Kind == Kind::Mural && !floor.Contains(corner.X, corner.Y, size.X, size.Y);
  };
  if (!_isEnclosed || std::ranges::none_of(_bodies, reachesOut)) return;
  for (Body& body : _bodies) {
    if (!reachesOut(body)) continue;
    Area inside = Geom2D::AreaTools::ReprojectAreaOnTarget(body.Outline, body.Plane, {});
    inside.Intersect(floor);
    body.IsOutdoors = inside.IsEmpty();
  }
  Area outdoors = GetEverywhere();
  outdoors.Subtract(floor);
  // The outdoors belong to the floor, which is reported as changed whenever the outline is.
  Add({Kind::Outdoors, room.Floor, outdoors, {}, {}, GetUprightBounds(outdoors, -FarAway, FarAway)});
}

void Solids::Add(Body body) {
  _places.emplace(body.Element.get(), _bodies.size());
  _bodies.push_back(std::move(body));
}

// An opening goes through the whole thickness of its host.
void Solids::AddWays(const Room& room) {
  for (const Ref<Binding>& binding : room.Bindings) {
    const auto opening = As<ApertureBindingChild>(binding->Child);
    const auto host = opening ? _places.find(binding->Parent->DataModelParent().get()) : _places.end();
    if (host == _places.end()) continue;
    const Ref<Aperture> aperture = opening->Item;
    const CoordinateSpace2d& plane = aperture->FrontHalfCoordinateSpace();
    const Float3 size = aperture->Scale.ToMM();
    _places.emplace(aperture.get(), host->second);
    _bodies[host->second].Ways.push_back({Kind::Way,
                                          aperture,
                                          Area(0, 0, size.Z, size.X),
                                          plane,
                                          {},
                                          GetBounds(plane, {{}, {size.Z, size.X}}, plane.Normal * size.Y)});
  }
}

template <class Use>
void Solids::ForEachNear(const ConstructionFace& face, const ModelObject& element, Use use) const {
  const auto place = _places.find(&element);
  if (place == _places.end() || face.Area.IsEmpty() || !face.CoordinateSpace) return;
  const Body& own = _bodies[place->second];
  // Walls, slopes, floor and ceiling are shaped to meet each other: only their narrow sides lie on one another.
  const bool isHiddenByShell = own.Kind == Kind::Mural || (own.Kind == Kind::Slab ? !_isEnclosed : !face.CanJoin());

  const CoordinateSpace2d& plane = *face.CoordinateSpace;
  const Bounds2 extent = Geom2D::Convert::ToBoundingBox(face.Area.GetBounds());
  const Bounds3 gap = GetBounds(plane, extent, plane.Normal * Gap),
                slit = GetBounds(plane, extent, plane.Normal * Slit);
  for (const Body& body : _bodies) {
    if (&body == &own || (!isHiddenByShell && body.Kind != Kind::Mural)) continue;
    if (own.IsOutdoors && body.Kind == Kind::Outdoors) continue;
    const bool isAtMural = own.Kind == Kind::Mural || body.Kind == Kind::Mural;
    const Bounds3& before = isAtMural ? slit : gap;
    if (body.Bounds.Intersects(before, -Tolerances::Rounding)) use(body, before, isAtMural ? Slit : Gap);
  }
}

std::vector<Ref<ModelObject>> Solids::FindNear(const ConstructionFace& face, const ModelObject& element) const {
  std::vector<Ref<ModelObject>> near;
  ForEachNear(face, element, [&](const Body& body, const Bounds3& before, float) {
    near.push_back(body.Element);
    for (const Body& way : body.Ways)
      if (way.Bounds.Intersects(before, 0)) near.push_back(way.Element);
  });
  const auto place = _places.find(&element);
  if (_isEnclosed && place != _places.end() && _bodies[place->second].Kind == Kind::Slab)
    for (const Body& body : _bodies)
      if (body.Kind == Kind::Shell) near.push_back(body.Element);
  return near;
}

Area Solids::GetHiddenPart(const ConstructionFace& face, const ModelObject& element) const {
  // What comes close to the face only there, between one of the distances and the next.
  struct Strip {
    Area Shape;
    double Depth;
  };
  std::vector<Strip> strips;
  Area hidden, behind;
  ForEachNear(face, element, [&](const Body& body, const Bounds3&, float farthest) {
    const auto getSection = [&](float distance) {
      const Probe probe{face.CoordinateSpace->Shift(distance),
                        GetPolygon(Geom2D::Convert::ToBoundingBox(face.Area.GetBounds()))};
      Area section = GetSection(body, probe);
      if (!section.IsEmpty())
        for (const Body& way : body.Ways) section.Subtract(GetSection(way, probe));
      return section;
    };
    Area nearer;
    float depth = 0;
    for (const float distance : DistancesBefore) {
      if (distance > farthest) break;
      Area section = getSection(distance);
      if (distance > Gap) {
        Area strip = section;
        strip.Subtract(nearer);
        strips.push_back({std::move(strip), distance - depth});
      } else {
        hidden.Add(section);
      }
      nearer.Add(section);
      depth = distance;
    }
    behind.Add(getSection(-Gap));
  });
  // Where two bodies meet at an angle, as a block and a roof slope do, tiles go into the corner, unless it is more
  // acute than 23°. So they do on both sides of a block's edge that points at a wall, which can be one strip.
  constexpr double widest = 2.35;  // in relation to the depth
  for (auto& [strip, depth] : strips) {
    strip.Subtract(behind);  // a roof that goes on there can be another slope than before the face
    strip.Intersect(face.Area);
    for (const Area& part : strip.GetSplitCopy())
      if (GetWidth(part) > depth * widest) hidden.Add(part);
  }
  hidden.Intersect(face.Area);  // the sections are cut to size only where the face is
  return hidden;
}

Area Solids::GetSection(const Body& body, const Probe& probe) {
  const CoordinateSpace2d& plane = probe.Plane;
  std::vector<CoordinateSpace2d> cuts;
  for (const CoordinateSpace2d& end : body.Ends) {
    const Range<float> distances = probe.GetDistancesBefore(end);
    if (distances.Min >= 0) return {};
    if (distances.Max > 0) cuts.push_back(end);
  }

  constexpr float edgeOn = 0.001f;
  const Float3 along = body.Plane.Normal;
  Area section;
  if (std::abs(Float3::Dot(along, plane.Normal)) > edgeOn) {
    section = Geom2D::AreaTools::ReprojectAreaFromSource(body.Outline, body.Plane, plane);
  } else {
    // The plane runs along the extrusion, and meets the outline in a line.
    const Float3 across = Float3::Cross(along, plane.Normal).Normalize();
    const Float2 x = plane.ProjectNormal(across), y = plane.ProjectNormal(along) * FarAway;
    const Range<float> extent = probe.GetExtent(x);
    for (const Range<float> part :
         FindPartsInside(body.Outline, body.Plane.Project(plane.OriginNative), body.Plane.ProjectNormal(across)))
      if (part.Min < extent.Max && part.Max > extent.Min)
        section.Add(Geom2D::AreaTools::FromPolygonPoints(
            std::vector{x * part.Min - y, x * part.Max - y, x * part.Max + y, x * part.Min + y}));
  }
  for (const CoordinateSpace2d& end : cuts) section.Intersect(GetPartBehind(plane, end));
  return section;
}

}  // namespace tessor
