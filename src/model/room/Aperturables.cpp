/*
 * Works out where on a wall, mural or roof slope a door or window can be placed.
 * GetAperturableData does the shared part, while each host supplies its nearest face, the opposite
 * face and the thickness through FindFaces. The segments in the result are in the nearest face's
 * own 2D coordinates, so they are meaningful only together with the CoordinateSpace returned
 * beside them.
 */
#include "model/room/Aperturables.h"

#include "model/elements/ConstructionFace.h"
#include "model/elements/Mural.h"
#include "model/elements/RoofBevel.h"
#include "model/elements/Wall.h"
#include "model/room/MuralConstructionFaceResolver.h"
#include "model/settings/Settings.h"

namespace tessor {
namespace {

// Measures the bounding box in the plane of the face, so a face with a slanted top counts at its
// full extent.
Distance HeightOf(const ConstructionFace& face) {
  return Distance::FromNativeUnits(float(face.Area.GetBounds().Height));
}

}  // namespace

AperturableData AperturableBase::GetAperturableData(Distance3 point, Distance apertureLength, Distance apertureHeight,
                                                    Distance apertureMountingHeight) const {
  const HostFaces faces = FindFaces(point);
  AperturableData data;
  if (!faces.Nearest) return data;
  // Finding no face is an ordinary answer and gives empty data. A face without a coordinate space
  // is an error of state, caught here before the space is dereferenced.
  if (!faces.Nearest->CoordinateSpace) throw InvalidOperationError("The host has not been placed yet.");
  data.CoordinateSpace = *faces.Nearest->CoordinateSpace;
  data.Thickness = faces.Thickness;
  data.ConstructionFace = faces.Nearest;
  data.OppositeConstructionFace = faces.Opposite;

  const Geom2D::Rectangle2D bounds = faces.Nearest->Area.GetBounds();
  // Both heights are taken off the largest y of the face. With a largest y of 250, a mounting
  // height of 90 and an opening height of 120 in native units, y is 40 and the opening reaches
  // from 40 to 160.
  const float y = float(bounds.MaxY()) - (apertureMountingHeight + apertureHeight).ToNativeUnits();
  const Float2 start(float(bounds.MinX()), y), end(float(bounds.MaxX()), y);
  data.PlaceableSegment = {start, end};
  // A door or window stops at the corners of its host: its origin may go from the face's left edge to its right edge
  // less the opening's width. AperturePlacement::Find clamps a drag in the floor plan to this segment.
  data.ConstrainedSegment = LineSegment(start, end - Float2::UnitX() * apertureLength.ToNativeUnits());
  return data;
}

Ref<ModelObject> WallAperturable::AperturableObject() const { return Wall; }
Distance WallAperturable::AperturableHeight() const { return HeightOf(*Wall->FrontFace); }

// The point plays no part: the front face counts as the nearest one wherever the point lies.
AperturableBase::HostFaces WallAperturable::FindFaces(Distance3) const {
  return {Wall->FrontFace, Wall->BackFace, Wall->Thickness};
}

Ref<ModelObject> MuralAperturable::AperturableObject() const { return Mural; }
Distance MuralAperturable::AperturableHeight() const { return Mural->Position->Scale.Z; }

AperturableBase::HostFaces MuralAperturable::FindFaces(Distance3 point) const {
  const auto [nearest, opposite] =
      MuralConstructionFaceResolver::CalculateFaces(*Mural, point, CoordinateSpace2d::XYSpace(), false);
  // Without an opposite face there is no thickness to measure, so the mural offers no place at
  // this point.
  if (!opposite) return {};
  const Float3 origin = nearest->CoordinateSpace->OriginNative;
  const CoordinateSpace2d& back = *opposite->CoordinateSpace;
  // The thickness is the distance from the near face's origin to its projection on the far face.
  // Measuring between the two origins would give too much where they are shifted sideways against
  // each other.
  return {nearest, opposite, Distance::FromNativeUnits(origin.DistanceTo(back.ToGlobalSpace(back.Project(origin))))};
}

Ref<ModelObject> RoofBevelAperturable::AperturableObject() const { return RoofBevel; }
Distance RoofBevelAperturable::AperturableHeight() const { return HeightOf(*RoofBevel->FrontFace); }

// The thickness comes from the settings and isn't measured between the two faces, as it is for a
// mural.
AperturableBase::HostFaces RoofBevelAperturable::FindFaces(Distance3) const {
  return {RoofBevel->FrontFace, RoofBevel->BackFace, Settings::DefaultApertureThickness};
}

}  // namespace tessor
