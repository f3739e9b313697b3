#include "model/derived/ConstructionFaceUpdateHelper.h"

#include <algorithm>

#include "geometry/shapes/tools/AreaTools.h"
#include "geometry/shapes/tools/RingTools.h"
#include "math/vectors/Float3Extensions.h"
#include "model/derived/CeilingHelper.h"
#include "model/derived/WallHelper.h"
#include "model/elements/BoxObjectPositionInfo.h"
#include "model/elements/ConstructionFace.h"

namespace tessor {
namespace {

using Ring3d = std::vector<Float3>;

// Back faces look the other way, so their x runs against that of the front faces.
Area Mirror(const Area& area) { return area.Scale(-1, 1); }

// Straight up onto the plane of a face.
Area RaiseFromPlan(const Area& area, const CoordinateSpace2d& face) {
  return Geom2D::AreaTools::ReprojectAreaFromSource(area, CoordinateSpace2d::XYSpace(), face);
}

std::vector<Ring3d> GetOuterRings(const ConstructionFace& face) {
  constexpr double flatness = 5;
  std::vector<Ring3d> rings;
  for (const Geom2D::Ring& ring : Geom2D::RingTools::ShapeToRings(face.Area, flatness))
    rings.push_back(face.CoordinateSpace->ToGlobalSpace(ring.Points.ToZelcraftPointCollection()));
  return rings;
}

// Lets the ring run the other way round and start nearest to the point.
Ring3d Align(Ring3d ring, Float3 start) {
  std::ranges::reverse(ring);
  std::ranges::rotate(ring, std::ranges::min_element(ring, {}, [&](Float3 p) { return p.DistanceTo(start); }));
  return ring;
}

Float3 GetNormal(Float3 a, Float3 b, Float3 c) { return Float3::Cross(c - a, b - a).Normalize(); }

bool IsFlat(Float3 a0, Float3 a1, Float3 b1, Float3 b0) {
  constexpr float tolerance = 0.01f;
  return GetNormal(b0, a0, a1).EpsilonEquals(GetNormal(a1, b1, b0), tolerance);
}

// Adds a face of these corners, which run clockwise as seen from outside; x runs from the second corner to the third.
void AddCapFace(Construction& parent, const std::vector<Float3>& corners, std::vector<Ref<ConstructionFace>>& faces) {
  const Float3 x = (corners[2] - corners[1]).Normalize(), normal = GetNormal(corners[0], corners[1], corners[2]);
  if (normal == Float3()) return;  // a body without a thickness
  const Ref<ConstructionFace> face = New<ConstructionFace>(parent, false);
  face->CoordinateSpace = CoordinateSpace2d(corners[1], x, Float3::Cross(normal, x));
  face->Area = Geom2D::AreaTools::FromPolygonPoints(face->CoordinateSpace->Project(corners));
  face->BackgroundRegion->OriginalArea = face->BackgroundRegion->FinalArea = face->Area;
  faces.push_back(face);
}

// Closes the gap between two rings that run side by side: by a quadrangle where the next two edges lie in one plane,
// and else by the triangle with the shorter new edge.
void Bridge(Construction& parent, Ring3d a, Ring3d b, std::vector<Ref<ConstructionFace>>& faces) {
  a.push_back(a.front());
  b.push_back(b.front());
  size_t i = 0, j = 0;
  while (i + 1 < a.size() || j + 1 < b.size()) {
    const bool isAtEndOfA = i + 1 == a.size(), isAtEndOfB = j + 1 == b.size();
    if (!isAtEndOfA && !isAtEndOfB && IsFlat(a[i], a[i + 1], b[j + 1], b[j])) {
      AddCapFace(parent, {b[j], a[i], a[i + 1], b[j + 1]}, faces);
      i++, j++;
    } else if (isAtEndOfB || (!isAtEndOfA && b[j].DistanceTo(a[i + 1]) <= b[j + 1].DistanceTo(a[i]))) {
      AddCapFace(parent, {b[j], a[i], a[i + 1]}, faces);
      i++;
    } else {
      AddCapFace(parent, {a[i], b[j + 1], b[j]}, faces);
      j++;
    }
  }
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
  return Find(bevel).LeftFace;
}

Area ConstructionFaceUpdateHelper::GetRoofBevelLeftBackArea(const RoofBevel& bevel) const {
  return Mirror(Find(bevel).LeftFace);
}

Area ConstructionFaceUpdateHelper::GetRoofBevelRightFrontArea(const RoofBevel& bevel) const {
  return Mirror(Find(bevel).RightFace);
}

Area ConstructionFaceUpdateHelper::GetRoofBevelRightBackArea(const RoofBevel& bevel) const {
  return Find(bevel).RightFace;
}

Area ConstructionFaceUpdateHelper::GetCeilingArea() const { return CeilingHelper::GetCeilingArea(_room, _slopes); }

std::vector<Ref<ConstructionFace>> ConstructionFaceUpdateHelper::BuildCapFaces(const ConstructionFace& face0,
                                                                               const ConstructionFace& face1) {
  const std::vector<Ring3d> rings0 = GetOuterRings(face0), rings1 = GetOuterRings(face1);
  if (rings0.size() != rings1.size()) return {};
  std::vector<Ref<ConstructionFace>> faces;
  for (size_t i = 0; i < rings0.size(); i++)
    Bridge(*face0.Parent.Get(), rings0[i], Align(rings1[i], rings0[i].front()), faces);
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
