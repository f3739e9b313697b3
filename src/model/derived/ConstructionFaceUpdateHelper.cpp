#include "model/derived/ConstructionFaceUpdateHelper.h"

#include <algorithm>

#include "geometry/shapes/tools/AreaTools.h"
#include "geometry/shapes/tools/RingTools.h"
#include "math/polygons/BridgeRings.h"
#include "math/primitives/BoundingBoxN.h"
#include "math/vectors/Float3Extensions.h"
#include "model/derived/CeilingHelper.h"
#include "model/derived/RoofBevelHelper.h"
#include "model/derived/WallHelper.h"
#include "model/elements/BoxObjectPositionInfo.h"
#include "model/elements/ConstructionFace.h"
#include "model/settings/Settings.h"

namespace tessor {
namespace {

using Ring3d = std::vector<Float3>;

// Back faces look the other way, so their x runs against that of the front faces.
Area Mirror(const Area& area) { return area.Scale(-1, 1); }

// Projects an area of the plan vertically onto the plane of a face.
Area RaiseFromPlan(const Area& area, const CoordinateSpace2d& face) {
  return Geom2D::AreaTools::ReprojectAreaFromSource(area, CoordinateSpace2d::XYSpace(), face);
}

std::vector<Ring3d> GetOuterRings(const ConstructionFace& face) {
  std::vector<Ring3d> rings;
  for (const Geom2D::Ring& ring : Geom2D::RingTools::ShapeToRings(face.Area, Settings::DefaultAreaFlatness)) {
    std::vector<Float2> corners = ring.Points.ToZelcraftPointCollection();
    // The ring's first corner decides the order of the caps (the narrow faces between a front and its back), so it is
    // always the upper left one. The small weight on X breaks the tie between the corners of a level edge, which
    // rounding would otherwise decide.
    const auto towardsUpperLeft = [](Float2 corner) { return corner.Y + corner.X / 64; };
    std::rotate(corners.begin(), std::ranges::min_element(corners, {}, towardsUpperLeft), corners.end());
    rings.push_back(face.CoordinateSpace->ToGlobalSpace(corners));
  }
  return rings;
}

// How much two closed outlines differ in place and size: the summed distances between the corners of their bounds.
float GetMismatch(const Ring3d& a, const Ring3d& b) {
  const auto boxA = BoundingBoxN<Float3>::FromPoints(a), boxB = BoundingBoxN<Float3>::FromPoints(b);
  return boxA.Minimum.DistanceTo(boxB.Minimum) + boxA.Maximum.DistanceTo(boxB.Maximum);
}

const Ring3d& FindCounterpart(const Ring3d& ring, const std::vector<Ring3d>& others) {
  return *std::ranges::min_element(others, {}, [&](const Ring3d& other) { return GetMismatch(ring, other); });
}

// Adds a face of these corners, which run clockwise as seen from outside; x runs from the second corner to the third.
void AddCapFace(Construction& parent, const std::vector<Float3>& corners, std::vector<Ref<ConstructionFace>>& faces) {
  const Float3 x = (corners[2] - corners[1]).Normalize();
  const Float3 normal = Float3::Cross(corners[2] - corners[0], corners[1] - corners[0]).Normalize();
  if (normal == Float3()) return;  // the corners lie on one line, so the face would have no area
  const Ref<ConstructionFace> face = New<ConstructionFace>(parent, false);
  face->CoordinateSpace = CoordinateSpace2d(corners[1], x, Float3::Cross(normal, x));
  face->Area = Geom2D::AreaTools::FromPolygonPoints(face->CoordinateSpace->Project(corners));
  face->BackgroundRegion->OriginalArea = face->BackgroundRegion->FinalArea = face->Area;
  faces.push_back(face);
}

}  // namespace

ConstructionFaceUpdateHelper::ConstructionFaceUpdateHelper(const Room& room)
    : _room(room), _slopes(RoofBevelHelper::CalculateCuttedBevels(room)) {}

const RoofSlope& ConstructionFaceUpdateHelper::Find(const RoofBevel& bevel) const {
  static const RoofSlope nothing;
  const auto found = std::ranges::find(_slopes, &bevel, &RoofSlope::Bevel);
  return found == _slopes.end() ? nothing : *found;
}

Area ConstructionFaceUpdateHelper::GetWallFrontArea(const Wall& wall) const {
  return WallHelper::GetWallFrontFaceArea(wall, _room, _slopes);
}

Area ConstructionFaceUpdateHelper::GetWallBackArea(const Wall& wall) const {
  return WallHelper::GetWallBackFaceArea(wall, _room, _slopes);
}

Area ConstructionFaceUpdateHelper::GetRoofBevelFrontArea(const RoofBevel& bevel) const {
  const RoofSlope& slope = Find(bevel);
  if (!slope.Wall) return {};
  return RaiseFromPlan(slope.Front.Footprint,
                       RoofBevelExtensions::GetRoofBevelFrontFaceCoordinateSpace(bevel, _room, *slope.Wall));
}

Area ConstructionFaceUpdateHelper::GetRoofBevelBackArea(const RoofBevel& bevel) const {
  const RoofSlope& slope = Find(bevel);
  if (!slope.Wall) return {};
  return RaiseFromPlan(slope.Back.Footprint,
                       RoofBevelExtensions::GetRoofBevelBackFaceCoordinateSpace(bevel, _room, *slope.Wall));
}

Area ConstructionFaceUpdateHelper::GetRoofBevelLeftFrontArea(const RoofBevel& bevel) const {
  return Find(bevel).Left.Face;
}

Area ConstructionFaceUpdateHelper::GetRoofBevelLeftBackArea(const RoofBevel& bevel) const {
  return Mirror(Find(bevel).Left.Face);
}

Area ConstructionFaceUpdateHelper::GetRoofBevelRightFrontArea(const RoofBevel& bevel) const {
  return Mirror(Find(bevel).Right.Face);
}

Area ConstructionFaceUpdateHelper::GetRoofBevelRightBackArea(const RoofBevel& bevel) const {
  return Find(bevel).Right.Face;
}

Area ConstructionFaceUpdateHelper::GetCeilingArea() const { return CeilingHelper::CalculateCeiling(_room, _slopes); }

std::vector<Ref<ConstructionFace>> ConstructionFaceUpdateHelper::BuildCapFaces(const ConstructionFace& face0,
                                                                               const ConstructionFace& face1) {
  const std::vector<Ring3d> rings0 = GetOuterRings(face0), rings1 = GetOuterRings(face1);
  if (rings1.empty()) return {};
  std::vector<Ref<ConstructionFace>> faces;
  for (const Ring3d& ring : rings0) {
    const Ring3d& counterpart = FindCounterpart(ring, rings1);
    if (&FindCounterpart(counterpart, rings0) != &ring) continue;
    for (const std::vector<Float3>& corners : BridgeRings(ring, {counterpart.rbegin(), counterpart.rend()}))
      AddCapFace(*face0.Parent.Get(), corners, faces);
  }
  return faces;
}

void ConstructionFaceUpdateHelper::UpdateFace(ConstructionFace& face, const Area& area, Float2 origin, Float3 xAxis,
                                              Float3 yAxis, Float3 offsetVector, const BoxObjectPositionInfo& position,
                                              const CoordinateSpace2d& objectSpace) {
  const auto turn = [&](Float3 direction) { return RotateAround(direction, Float3::UnitZ(), position.Rotation); };
  const Float3 fromCenter = objectSpace.ToGlobalSpaceVector(origin) + offsetVector * 0.5f;
  face.Area = area;
  face.CoordinateSpace =
      CoordinateSpace2d(position.Location.ToNativeUnits() + turn(fromCenter), turn(xAxis), turn(yAxis));
  const Geom2D::Rectangle2D bounds = area.GetBounds();
  face.BackgroundRegion->Transform =
      AffineTransform::CreateTransform(bounds.Width, bounds.Height, 0, Geom2D::Vector2D(bounds.Center()));
}

}  // namespace tessor
