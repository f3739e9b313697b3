/*
 * Derives a roof slope's measures from its stored Angle, taken from the horizontal, and
 * DistanceFromWallTop. Depth itself isn't stored, so setting it changes the angle.
 */
#include "model/elements/RoofBevel.h"

#include <cmath>

#include "math/numbers/MathF.h"
#include "model/elements/ConstructionFace.h"

namespace tessor {

RoofBevel::RoofMetadata::RoofMetadata(MultilingualStringContainer name, MultilingualStringContainer seriesName)
    : BuiltInMetadata(std::move(name), "10", std::move(seriesName)) {}

RoofBevel::RoofBevel() {
  for (Ref<ConstructionFace>* face :
       {&FrontFace, &BackFace, &LeftFrontFace, &LeftBackFace, &RightFrontFace, &RightBackFace})
    *face = New<ConstructionFace>(*this, true);
}

Distance RoofBevel::Depth() const { return DistanceFromWallTop / MathF::Tan(Angle.ToRadians()); }

// With a drop of 1000 mm, a depth of 1000 mm gives 45 degrees and a depth of 0 gives 90.
void RoofBevel::SetDepth(Distance depth) {
  Angle = tessor::Angle::FromRadians(std::atan2(DistanceFromWallTop.ToNativeUnits(), depth.ToNativeUnits()));
}

Distance RoofBevel::Length() const { return DistanceFromWallTop / MathF::Sin(Angle.ToRadians()); }

Distance RoofBevel::GetMountingHeight(Distance wallHeight) const { return wallHeight - DistanceFromWallTop; }

std::vector<Ref<ConstructionFace>> RoofBevel::AllFaces() const {
  // The caps come first, so the indices of the six fixed faces shift with their number.
  std::vector<Ref<ConstructionFace>> faces = AdditionalFaces;
  faces.insert(faces.end(), {FrontFace, BackFace, LeftFrontFace, LeftBackFace, RightFrontFace, RightBackFace});
  return faces;
}

Ref<IPickableItem> RoofBevel::Clone() const {
  // The constructor gives the copy six new faces; its AdditionalFaces start empty.
  Ref<RoofBevel> clone = New<RoofBevel>();
  clone->Angle = Angle;
  clone->DistanceFromWallTop = DistanceFromWallTop;
  clone->PushedDownBy = PushedDownBy;
  clone->IsMeasuredByDepth = IsMeasuredByDepth;
  return clone;
}

}  // namespace tessor
