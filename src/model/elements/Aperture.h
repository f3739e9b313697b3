#pragma once
#include <vector>

#include "math/measurements/Distance3.h"
#include "math/primitives/CoordinateSpace2d.h"
#include "model/elements/Construction.h"
#include "model/elements/IPickableItem.h"
#include "model/products/ConstructiveAperture.h"

namespace tessor {

struct Aperture;

// One side of the opening that an aperture cuts into its host: the faces of its reveal. The front half is the one in
// the room.
struct HalfAperture : Construction {
  explicit HalfAperture(tessor::Aperture& aperture) : Aperture(aperture) {}

  OwnerLink<tessor::Aperture> Aperture;
  Ref<ConstructionFace> FrontFace;
  Ref<ConstructionFace> BackFace;
  std::vector<Ref<ConstructionFace>> SideFaces;

  std::vector<Ref<ConstructionFace>> AllFaces() const override;
  Ref<ConstructionFace> MainFace() const override { return FrontFace; }
  Ref<HalfAperture> Clone(tessor::Aperture& newOwner) const;
};

// A door or window in its host.
struct Aperture : IPickableItem, IAttachmentHolder {
  explicit Aperture(Ref<const ConstructiveAperture> constructiveAperture);

  Ref<const ConstructiveAperture> Data;
  Distance3 Scale;          // width, thickness through the host, height
  Distance2 FullSize;       // the width and height that the user gave; Scale has less while the host is too small
  Distance MountingDepth;   // how far the frame is set back, as the user gave it; see DepthInHost
  Distance MountingHeight;  // of the lower edge above the bottom of its host; see BindingHelper::GetPlaceInFace
  HingesDirections HingesDirection;
  OpeningDirections OpeningDirection = OpeningDirections::Inside;
  Ref<HalfAperture> FrontHalf;
  Ref<HalfAperture> BackHalf;

  void SetSize(Distance3 size);  // sets both Scale and FullSize
  // How far the frame is set back from the side of the host to which the opening opens: MountingDepth, unless the host
  // is too thin for it.
  Distance DepthInHost() const;

  // The placement: the origin is the top left front corner, x runs down the height, y along the width and the normal
  // through the thickness.
  const CoordinateSpace2d& FrontHalfCoordinateSpace() const;
  void SetFrontHalfCoordinateSpace(const CoordinateSpace2d& space);

  bool IsSelectable() const override { return true; }
  bool IsEditable() const override { return true; }
  Ref<IPickableItem> Clone() const override;
};

}  // namespace tessor
