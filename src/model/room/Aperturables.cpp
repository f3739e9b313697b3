#include "model/room/Aperturables.h"

#include "geometry/shapes/tools/AreaTools.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/Mural.h"
#include "model/elements/RoofBevel.h"
#include "model/elements/Wall.h"
#include "model/settings/Settings.h"
#include "utility/EnumerableExtensions.h"

namespace tessor {
namespace {

struct HostFaces {
  Ref<ConstructionFace> Nearest, Opposite;  // both empty if the host has no such pair
  Distance Thickness;                       // between them
};

const std::vector<OpeningType> AllOpenings{OpeningType::Window, OpeningType::Door};

Distance HeightOf(const ConstructionFace& face) {
  return Distance::FromNativeUnits(float(face.Area.GetBounds().Height));
}

// What all hosts have in common: an opening slides along a level line of one face.
struct HostBase : IAperturable {
  AperturableData GetAperturableData(Distance3 point, Distance apertureLength, Distance apertureHeight,
                                     Distance apertureMountingHeight) const final {
    const HostFaces faces = FindFaces(point.XY().ToNativeUnits());
    AperturableData data;
    if (!faces.Nearest) return data;
    if (!faces.Nearest->CoordinateSpace) throw InvalidOperationError("The host has not been placed yet.");
    data.CoordinateSpace = *faces.Nearest->CoordinateSpace;
    data.Thickness = faces.Thickness;
    data.ConstructionFace = faces.Nearest;
    data.OppositeConstructionFace = faces.Opposite;

    const Geom2D::Rectangle2D bounds = faces.Nearest->Area.GetBounds();
    const float y = float(bounds.MaxY()) - (apertureMountingHeight + apertureHeight).ToNativeUnits();
    const Float2 start(float(bounds.MinX()), y), end(float(bounds.MaxX()), y);
    data.PlaceableSegment = {start, end};
    data.ConstrainedSegment = LineSegment(start, end - Float2::UnitX() * apertureLength.ToNativeUnits());
    return data;
  }

 private:
  virtual HostFaces FindFaces(Float2 point) const = 0;  // the point is one of the plan
};

struct WallAperturable : HostBase {
  explicit WallAperturable(Ref<tessor::Wall> wall) : Wall(std::move(wall)) {}
  Ref<ModelObject> AperturableObject() const override { return Wall; }
  std::vector<OpeningType> AcceptedOpeningTypes() const override { return AllOpenings; }
  Distance AperturableHeight() const override { return HeightOf(*Wall->FrontFace); }
  HostFaces FindFaces(Float2) const override { return {Wall->FrontFace, Wall->BackFace, Wall->Thickness}; }

  const Ref<tessor::Wall> Wall;
};

struct RoofBevelAperturable : HostBase {
  explicit RoofBevelAperturable(Ref<tessor::RoofBevel> roofBevel) : RoofBevel(std::move(roofBevel)) {}
  Ref<ModelObject> AperturableObject() const override { return RoofBevel; }
  std::vector<OpeningType> AcceptedOpeningTypes() const override { return {OpeningType::Window}; }
  Distance AperturableHeight() const override { return HeightOf(*RoofBevel->FrontFace); }
  HostFaces FindFaces(Float2) const override {
    return {RoofBevel->FrontFace, RoofBevel->BackFace, Settings::DefaultApertureThickness};
  }

  const Ref<tessor::RoofBevel> RoofBevel;
};

struct MuralAperturable : HostBase {
  explicit MuralAperturable(Ref<tessor::Mural> mural) : Mural(std::move(mural)) {}
  Ref<ModelObject> AperturableObject() const override { return Mural; }
  std::vector<OpeningType> AcceptedOpeningTypes() const override { return AllOpenings; }
  Distance AperturableHeight() const override { return Mural->Position->Scale.Z; }
  HostFaces FindFaces(Float2 point) const override;

  const Ref<tessor::Mural> Mural;
};

bool PointTheSameWay(Float3 normal, Float3 other) { return normal.EpsilonEquals(other, 0.001f); }

bool IsLevel(const CoordinateSpace2d& plane) {
  return PointTheSameWay(plane.Normal, Float3::UnitZ()) || PointTheSameWay(plane.Normal, -Float3::UnitZ());
}

double GetDistanceInPlan(const ConstructionFace& face, Float2 point) {
  const CoordinateSpace2d& plane = *face.CoordinateSpace;
  const Area fromAbove = Geom2D::AreaTools::ReprojectAreaOnTarget(face.Area, plane, CoordinateSpace2d::XYSpace());
  if (!fromAbove.IsEmpty()) return fromAbove.GetDistanceFromPoint(Geom2D::Point2D(point));
  const Geom2D::Rectangle2D bounds = face.Area.GetBounds();  // of an upright face
  const Float2 min(float(bounds.MinX()), float(bounds.MinY())), max(float(bounds.MaxX()), float(bounds.MaxY()));
  return LineSegment(plane.ToGlobalSpace(min).XY(), plane.ToGlobalSpace(max).XY()).DistanceTo(point);
}

// The side nearest to the point and the one behind it.
HostFaces MuralAperturable::FindFaces(Float2 point) const {
  std::vector<Ref<ConstructionFace>> sides = Mural->AllFaces();
  std::erase_if(sides, [](const Ref<ConstructionFace>& face) {
    return !face->CoordinateSpace || IsLevel(*face->CoordinateSpace);
  });
  if (sides.empty()) return {};

  const Ref<ConstructionFace> nearest =
      Min2(sides, [&](const Ref<ConstructionFace>& face) { return GetDistanceInPlan(*face, point); });
  const Float3 origin = nearest->CoordinateSpace->OriginNative;
  for (const Ref<ConstructionFace>& face : sides) {
    const CoordinateSpace2d& plane = *face->CoordinateSpace;
    if (PointTheSameWay(plane.Normal, -nearest->CoordinateSpace->Normal))
      return {nearest, face, Distance::FromNativeUnits(origin.DistanceTo(plane.ToGlobalSpace(plane.Project(origin))))};
  }
  return {};
}

}  // namespace

Ref<IAperturable> MakeAperturable(Ref<Wall> wall) { return New<WallAperturable>(std::move(wall)); }
Ref<IAperturable> MakeAperturable(Ref<Mural> mural) { return New<MuralAperturable>(std::move(mural)); }
Ref<IAperturable> MakeAperturable(Ref<RoofBevel> roofBevel) { return New<RoofBevelAperturable>(std::move(roofBevel)); }

}  // namespace tessor
