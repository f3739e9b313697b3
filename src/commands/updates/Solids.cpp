#include "commands/updates/Solids.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "commands/updates/HalfSpace.h"
#include "commands/updates/Slits.h"
#include "geometry/Convert.h"
#include "geometry/shapes/tools/AreaTools.h"
#include "math/numbers/Range.h"
#include "math/polygons/PolygonTools.h"
#include "math/primitives/BoundingBoxExtensions.h"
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

// What is solid at one of these distances (mm) before a face hides it. The first is just above rounding: where two
// walls meet at a slant, a strip about as wide as this stays free, which must be narrow enough to be removed as a
// hairline.
constexpr std::array DistancesBefore{0.02f, 1.0f};
constexpr float Gap = DistancesBefore.back();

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

std::array<Float2, 4> GetCornersOfBounds(const Area& area) {
  return GetPolygon(Geom2D::Convert::ToBoundingBox(area.GetBounds()));
}

// The bounds of what is extruded along `depth`.
Bounds3 GetBounds(const CoordinateSpace2d& plane, const Area& outline, Float3 depth) {
  std::array<Float3, 4> corners;
  std::ranges::transform(GetCornersOfBounds(outline), corners.begin(),
                         [&](Float2 corner) { return plane.ToGlobalSpace(corner); });
  const Bounds3 bounds = Bounds3::FromPoints(corners);
  return bounds.Combine({bounds.Minimum + depth, bounds.Maximum + depth});
}

std::vector<SolidSide> GetSides(const ModelObject& element) {
  std::vector<SolidSide> sides;
  for (const Ref<ConstructionFace>& face : dynamic_cast<const Construction&>(element).AllFaces())
    if (face && face->CoordinateSpace && !face->Area.IsEmpty()) sides.push_back({face->Area, *face->CoordinateSpace});
  return sides;
}

}  // namespace

// A plane a little before a face, and how far the face extends in it.
struct Solids::Probe {
  CoordinateSpace2d Plane;
  std::array<Float2, 4> Corners;

  Range<float> GetExtent(Float2 direction) const {
    std::array<float, 4> places;
    std::ranges::transform(Corners, places.begin(), [&](Float2 corner) { return Float2::Dot(corner, direction); });
    const auto [least, most] = std::ranges::minmax(places);
    return {least, most};
  }
};

Solids::Solids(const Room& room) : _isEnclosed(FormOneOutline(room)) {
  const CoordinateSpace2d plan;
  // Walls have no ends: what is below and above them is solid too.
  for (const Ref<Wall>& wall : room.Walls) {
    const Area outline = Geom2D::AreaTools::FromPolygonPoints(Distance2::ToMmArray(GetTopViewWallPolygon(*wall)));
    Add({Kind::Shell, {wall}, outline, plan, {}, GetUprightBounds(outline, -FarAway, FarAway)});
  }
  for (const Ref<RoofBevel>& slope : room.RoofBevels) {
    const ConstructionFace& front = *slope->FrontFace;
    if (front.Area.IsEmpty()) continue;
    const Area outline = Geom2D::AreaTools::ReprojectAreaOnTarget(front.Area, *front.CoordinateSpace, plan);
    Add({Kind::Shell, {slope}, outline, plan, {*front.CoordinateSpace}, GetUprightBounds(outline, 0, FarAway)});
  }
  for (const Ref<Mural>& mural : room.Murals) {
    const ConstructionFace &top = *mural->TopFace, &bottom = *mural->BottomFace;
    if (bottom.Area.IsEmpty()) continue;
    const CoordinateSpace2d& plane = *bottom.CoordinateSpace;
    const Float3 depth = plane.Normal * HalfSpace::GetDistanceBefore(plane, top.CoordinateSpace->OriginNative);
    Add({Kind::Mural,
         {mural},
         bottom.Area,
         plane,
         {*top.CoordinateSpace, plane},
         GetBounds(plane, bottom.Area, depth)});
  }
  const float top = room.WallHeight.ToMM();
  const CoordinateSpace2d ceiling({0, 0, top}, Float3::UnitX(), -Float3::UnitY());
  Add({Kind::Slab, {room.Floor}, GetEverywhere(), plan, {plan}, GetUprightBounds(GetEverywhere(), -FarAway, 0)});
  Add({Kind::Slab, {room.Ceiling}, GetEverywhere(), plan, {ceiling}, GetUprightBounds(GetEverywhere(), top, FarAway)});
  AddOutdoors(room);
  AddWays(room);
  AddSlits();
}

// Of a mural that goes through a wall of a closed room, there is nothing to cover outside. One that stands there by
// itself can be covered. Both are rare, so the outline is made only if needed.
void Solids::AddOutdoors(const Room& room) {
  const Area& floor = room.Floor->Face->Area;
  const auto reachesOut = [&](const Body& body) {
    const Float3 corner = body.Bounds.Minimum - Float3(Gap), size = body.Bounds.GetDimensions() + Float3(2 * Gap);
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
  Add({Kind::Outdoors, {room.Floor}, outdoors, {}, {}, GetUprightBounds(outdoors, -FarAway, FarAway)});
}

void Solids::Add(Body body) {
  _places.emplace(body.Elements.front().get(), _bodies.size());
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
    const Area outline(0, 0, size.Z, size.X);
    _places.emplace(aperture.get(), host->second);
    _bodies[host->second].Ways.push_back(
        {Kind::Way, {aperture}, outline, plane, {}, GetBounds(plane, outline, plane.Normal * size.Y)});
  }
}

// Nobody tiles a slit beside a mural, so it counts as solid. The slits are found in rounds:
//
//     wall
//    ━━━━━━━━━━━━━━━━━┓    1  between a side of the mural and a wall
//     111111111111 2  ┃    2  between the mouth of a slit 1, as if that were solid, and a wall
//    ┌────────────┐ 1 ┃    3  above 2, if there is a slit between the mural and the ceiling, too
//    │   mural    │ 1 ┃    4  Where walls aren't square to the mural, a wedge is left beside 2 and 3.
//    └────────────┘   ┃
//         room        ┃
void Solids::AddSlits() {
  constexpr int rounds = 4;
  std::vector<Body> slits;
  for (const Body& body : _bodies)
    if (body.Kind == Kind::Mural)
      for (const SolidSide& side : GetSides(*body.Elements.front())) FindSlitsBefore(side, body, rounds, slits);
  std::ranges::move(slits, std::back_inserter(_bodies));
}

void Solids::FindSlitsBefore(const SolidSide& side, const Body& body, int rounds, std::vector<Body>& slits) const {
  const Bounds3 before = GetBounds(side.Plane, side.Outline, side.Plane.Normal * WidestSlit);
  for (const Body& other : _bodies) {
    if (other.Kind == Kind::Outdoors || !other.Bounds.Intersects(before, 0)) continue;
    for (const SolidSide& opposite : GetSides(*other.Elements.front()))
      for (const Slit& slit : FindSlits(side, opposite)) {
        const Body filling = Fill(slit, body, other);
        if (rounds > 1)
          for (const SolidSide& mouth : slit.GetMouths()) FindSlitsBefore(mouth, filling, rounds - 1, slits);
        slits.push_back(filling);
      }
  }
}

Solids::Body Solids::Fill(const Slit& slit, const Body& body, const Body& other) {
  const auto& [outline, plane] = slit.Start;
  Body filling{Kind::Slit,
               body.Elements,
               outline,
               plane,
               {HalfSpace::TurnOver(plane), HalfSpace::TurnOver(slit.Behind)},
               GetBounds(plane, outline, plane.Normal * slit.GetGreatestWidth())};
  filling.Elements.push_back(other.Elements.front());
  // An opening isn't closed by the slit before it.
  for (const Body* host : {&body, &other})
    for (const Body& way : host->Ways)
      if (way.Bounds.Intersects(filling.Bounds, Gap)) filling.Ways.push_back(way);
  return filling;
}

template <class Use>
void Solids::ForEachNear(const ConstructionFace& face, const ModelObject& element, Use use) const {
  const auto place = _places.find(&element);
  if (place == _places.end() || face.Area.IsEmpty() || !face.CoordinateSpace) return;
  const Body& own = _bodies[place->second];
  // Walls, slopes, floor and ceiling are shaped to meet each other: only their narrow sides lie on one another.
  const bool isHiddenByShell = own.Kind == Kind::Mural || (own.Kind == Kind::Slab ? !_isEnclosed : !face.CanJoin());

  const Bounds3 before = GetBounds(*face.CoordinateSpace, face.Area, face.CoordinateSpace->Normal * Gap);
  for (const Body& body : _bodies) {
    const bool isOfShell = body.Kind != Kind::Mural && body.Kind != Kind::Slit;
    if (&body == &own || (isOfShell && !isHiddenByShell)) continue;
    if (own.IsOutdoors && body.Kind == Kind::Outdoors) continue;
    if (body.Bounds.Intersects(before, -Tolerances::Rounding)) use(body, before);
  }
}

std::vector<Ref<ModelObject>> Solids::FindNear(const ConstructionFace& face, const ModelObject& element) const {
  std::vector<Ref<ModelObject>> near;
  const auto add = [&](const Ref<ModelObject>& found) {
    if (!std::ranges::count(near, found)) near.push_back(found);
  };
  ForEachNear(face, element, [&](const Body& body, const Bounds3& before) {
    std::ranges::for_each(body.Elements, add);
    // An opening cuts a slit also where it isn't near the face.
    for (const Body& way : body.Ways)
      if (body.Kind == Kind::Slit || way.Bounds.Intersects(before, 0)) add(way.Elements.front());
  });
  const auto place = _places.find(&element);
  if (_isEnclosed && place != _places.end() && _bodies[place->second].Kind == Kind::Slab)
    for (const Body& body : _bodies)
      if (body.Kind == Kind::Shell) add(body.Elements.front());
  return near;
}

Area Solids::GetHiddenPart(const ConstructionFace& face, const ModelObject& element, const ObjectSet& without) const {
  Area hidden;
  ForEachNear(face, element, [&](const Body& body, const Bounds3&) {
    if (std::ranges::any_of(body.Elements, [&](const auto& solid) { return without.Contains(*solid); })) return;
    for (const float distance : DistancesBefore) {
      const Probe probe{face.CoordinateSpace->Shift(distance), GetCornersOfBounds(face.Area)};
      Area section = GetSection(body, probe);
      if (section.IsEmpty()) continue;
      for (const Body& way : body.Ways) section.Subtract(GetSection(way, probe));
      hidden.Add(section);
    }
  });
  hidden.Intersect(face.Area);  // the sections are cut to size only where the face is
  return hidden;
}

Area Solids::GetSection(const Body& body, const Probe& probe) {
  const CoordinateSpace2d& plane = probe.Plane;
  std::vector<CoordinateSpace2d> cuts;
  for (const CoordinateSpace2d& end : body.Ends) {
    const Range<float> distances = HalfSpace::GetDistancesBefore(end, plane, probe.Corners);
    if (distances.Min >= 0) return {};
    if (distances.Max > 0) cuts.push_back(end);
  }

  constexpr float edgeOn = 0.001f;
  const Float3 along = body.Plane.Normal;
  Area section;
  if (std::abs(Float3::Dot(along, plane.Normal)) > edgeOn) {
    section = Geom2D::AreaTools::ReprojectAreaFromSource(body.Outline, body.Plane, plane);
  } else {
    // The plane runs along the extrusion, and meets the outline in a line. As it may be slightly tilted, the line is
    // taken where the plane passes the middle of the body, and at the height of the face: some bodies have no end.
    const Float3 across = Float3::Cross(along, plane.Normal).Normalize();
    const Float2 x = plane.ProjectNormal(across), y = plane.ProjectNormal(along) * FarAway;
    const Range<float> heights{body.Bounds.Minimum.Z, body.Bounds.Maximum.Z};
    const Float2 middle = plane.Project(Float3(body.Bounds.GetCenter().XY(), heights.GetNearest(plane.OriginNative.Z)));
    const Range<float> extent = probe.GetExtent(x);
    const float start = Float2::Dot(middle, x);
    const std::vector<LineSegment> sides = Geom2D::AreaTools::GetStraightSides(body.Outline);
    for (const Range<float> part : PolygonTools::FindPartsInside(sides, body.Plane.Project(plane.ToGlobalSpace(middle)),
                                                                 body.Plane.ProjectNormal(across)))
      if (start + part.Min < extent.Max && start + part.Max > extent.Min)
        section.Add(
            Geom2D::AreaTools::FromPolygonPoints(std::vector{middle + x * part.Min - y, middle + x * part.Max - y,
                                                             middle + x * part.Max + y, middle + x * part.Min + y}));
  }
  for (const CoordinateSpace2d& end : cuts) section.Intersect(HalfSpace::GetPartBehind(plane, end));
  return section;
}

}  // namespace tessor
