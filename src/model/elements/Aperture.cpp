/*
 * Creates, sizes, places and copies a door or window together with the two halves of its opening.
 * The constructor makes the halves but assigns them no faces. The placement is stored in the front
 * half's FrontFace, so that face must exist before the placement is set or read.
 */
#include "model/elements/Aperture.h"

#include <algorithm>

#include "model/elements/ConstructionFace.h"

namespace tessor {

std::vector<Ref<ConstructionFace>> HalfAperture::AllFaces() const {
  std::vector<Ref<ConstructionFace>> faces{FrontFace, BackFace};
  faces.insert(faces.end(), SideFaces.begin(), SideFaces.end());
  return faces;
}

Ref<HalfAperture> HalfAperture::Clone(tessor::Aperture& newOwner) const {
  // The half comes first, because each copied face needs it as its parent.
  Ref<HalfAperture> clone = New<HalfAperture>(newOwner);
  clone->FrontFace = FrontFace->Clone(*clone);
  clone->BackFace = BackFace->Clone(*clone);
  for (const Ref<ConstructionFace>& face : SideFaces) clone->SideFaces.push_back(face->Clone(*clone));
  return clone;
}

Aperture::Aperture(Ref<const ConstructiveAperture> constructiveAperture)
    : Data(std::move(constructiveAperture)),
      MountingDepth(Data->DefaultMountingDepth),
      HingesDirection(Data->DefaultHingesDirection),
      FrontHalf(New<HalfAperture>(*this)),
      BackHalf(New<HalfAperture>(*this)) {}

void Aperture::SetSize(Distance3 size) {
  Scale = size;
  FullSize = size.XZ();
}

// With a MountingDepth of 120 mm in a host 80 mm thick this gives 80. MountingDepth keeps its 120,
// which apply again once the host is thick enough.
Distance Aperture::DepthInHost() const { return std::min(MountingDepth, Scale.Y); }

const CoordinateSpace2d& Aperture::FrontHalfCoordinateSpace() const {
  const std::optional<CoordinateSpace2d>& space = FrontHalf->FrontFace->CoordinateSpace;
  if (!space) throw InvalidOperationError("The opening has not been placed yet.");
  return *space;
}

void Aperture::SetFrontHalfCoordinateSpace(const CoordinateSpace2d& space) {
  FrontHalf->FrontFace->CoordinateSpace = space;
}

Ref<IPickableItem> Aperture::Clone() const {
  Ref<Aperture> clone = New<Aperture>(Data);
  // Both sizes are copied separately, since SetSize would overwrite FullSize with a Scale that the
  // host may have reduced.
  clone->Scale = Scale;
  clone->FullSize = FullSize;
  clone->HingesDirection = HingesDirection;
  clone->MountingDepth = MountingDepth;
  clone->MountingHeight = MountingHeight;
  clone->OpeningDirection = OpeningDirection;
  clone->FrontHalf = FrontHalf->Clone(*clone);
  // The back half gets fresh faces: its reveal depends on the host, so the update pass rebuilds it.
  HalfAperture& back = *clone->BackHalf;
  back.FrontFace = New<ConstructionFace>(back, true);
  back.BackFace = New<ConstructionFace>(back, true);
  // A new face has no plane, so this one takes the placement from the front half, which must be
  // cloned before.
  back.FrontFace->CoordinateSpace = clone->FrontHalf->FrontFace->CoordinateSpace;
  return clone;
}

}  // namespace tessor
