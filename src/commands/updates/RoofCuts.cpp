#include "commands/updates/RoofCuts.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "commands/updates/FaceRelations.h"
#include "geometry/Convert.h"
#include "geometry/shapes/tools/AreaTools.h"
#include "math/primitives/BoundingBoxExtensions.h"
#include "model/derived/CuttingAreas.h"
#include "model/derived/RoofProfile.h"
#include "model/derived/RoomExtensions.h"
#include "model/elements/Aperture.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/Mural.h"
#include "model/elements/RoofBevel.h"

namespace tessor {
namespace {

float DistanceBefore(const CoordinateSpace2d& plane, Float3 point) {
  return Float3::Dot(point - plane.OriginNative, plane.Normal);
}

std::array<Float2, 4> GetCornersOfBounds(const ConstructionFace& face) {
  return GetPolygon(Geom2D::Convert::ToBoundingBox(face.Area.GetBounds()));
}

// Whether no part of the face lies behind the plane.
bool IsBefore(const ConstructionFace& face, const CoordinateSpace2d& plane) {
  return std::ranges::all_of(GetCornersOfBounds(face), [&](Float2 corner) {
    return DistanceBefore(plane, face.CoordinateSpace->ToGlobalSpace(corner)) > -FaceRelations::Touching;
  });
}

// How far the face reaches along a direction of its plane.
Range<float> GetExtent(const ConstructionFace& face, Float2 direction) {
  std::array<float, 4> places;
  std::ranges::transform(GetCornersOfBounds(face), places.begin(),
                         [&](Float2 corner) { return Float2::Dot(corner, direction); });
  const auto [first, last] = std::ranges::minmax(places);
  return {first, last};
}

// The part of `plane` that lies behind `other`. Of parallel planes, the one is wholly before or behind the other.
Area GetPartBehind(const CoordinateSpace2d& plane, const CoordinateSpace2d& other) {
  const Float2 slant = plane.ProjectNormal(other.Normal), outwards = slant.Normalize();
  const float distance = DistanceBefore(other, plane.OriginNative) / slant.Length();
  if (std::abs(distance) < FarAway) return GetCuttingArea(outwards * -distance, outwards.CwOrt(), -outwards);
  return distance < 0 ? GetCuttingArea(Float2::UnitX() * -FarAway, Float2::UnitY(), Float2::UnitX()) : Area();
}

}  // namespace

RoofCuts::RoofCuts(const Room& room) : _room(room) {
  if (room.RoofBevels.empty()) return;
  for (const Ref<RoofBevel>& slope : room.RoofBevels) {
    const ConstructionFace& front = *slope->FrontFace;
    if (front.Area.IsEmpty()) continue;
    const CoordinateSpace2d plan;
    _aboveSlopes.push_back({Geom2D::AreaTools::ReprojectAreaOnTarget(front.Area, *front.CoordinateSpace, plan),
                            plan,
                            {*front.CoordinateSpace}});
  }
  for (const Ref<Mural>& mural : room.Murals) {
    const ConstructionFace &top = *mural->TopFace, &bottom = *mural->BottomFace;
    if (!bottom.Area.IsEmpty())
      _blocks.push_back({bottom.Area, *bottom.CoordinateSpace, {*top.CoordinateSpace, *bottom.CoordinateSpace}});
  }
}

Area RoofCuts::GetLostPart(const ConstructionFace& face, const ModelObject& element) const {
  if (face.Area.IsEmpty()) return {};
  const bool isOfSlope = dynamic_cast<const RoofBevel*>(&element), isOfBlock = dynamic_cast<const Mural*>(&element);
  const bool isOfOpening = dynamic_cast<const Aperture*>(&element);
  Area lost;
  // A block that stands flush with the upright end of a slope, on either side of it, doesn't go through it. Of a
  // block's side, only the space behind it counts, which is the block itself: before it there may be a wall.
  if (isOfSlope) {
    for (const Body& block : _blocks) {
      Area inside = GetSection(block, face, Side::Before);
      if (!inside.IsEmpty()) inside.Intersect(GetSection(block, face, Side::Behind));
      lost.Add(inside);
    }
  } else if (isOfBlock || (isOfOpening && As<Mural>(RoomExtensions::GetBoundParent(_room, element)))) {
    for (const Body& roof : _aboveSlopes) lost.Add(GetSection(roof, face, Side::Behind));
  }
  return lost;
}

Area RoofCuts::GetSection(const Body& body, const ConstructionFace& face, Side side) {
  const CoordinateSpace2d& plane = *face.CoordinateSpace;
  for (const CoordinateSpace2d& end : body.Ends)
    if (IsBefore(face, end)) return {};

  constexpr float edgeOn = 0.001f;
  const Float3 along = body.Plane.Normal;
  Area section;
  if (std::abs(Float3::Dot(along, plane.Normal)) > edgeOn) {
    section = Geom2D::AreaTools::ReprojectAreaFromSource(body.Outline, body.Plane, plane);
  } else {
    // The plane runs along the extrusion, and meets the outline in a line.
    const Float3 across = Float3::Cross(along, plane.Normal).Normalize();
    const Float2 x = plane.ProjectNormal(across), y = plane.ProjectNormal(along) * FarAway;
    const UprightFace line{body.Plane.Project(plane.OriginNative), body.Plane.ProjectNormal(across), GetExtent(face, x),
                           body.Plane.ProjectNormal(plane.Normal) * float(side)};
    for (const Range<float> part : RoofProfile::FindPartsAlong(body.Outline, line))
      section.Add(Geom2D::AreaTools::FromPolygonPoints(
          std::vector{x * part.Min - y, x * part.Max - y, x * part.Max + y, x * part.Min + y}));
  }
  for (const CoordinateSpace2d& end : body.Ends) section.Intersect(GetPartBehind(plane, end));
  return section;
}

}  // namespace tessor
