#pragma once
#include <vector>

#include "math/measurements/Distance.h"
#include "math/vectors/Angle.h"
#include "model/elements/Construction.h"
#include "model/elements/IPickableItem.h"
#include "model/products/CatalogMetadata.h"

namespace tessor {

// A roof slope above a wall.
struct RoofBevel : Construction, IPickableItem, IAperturableDataModel, IAttachmentHolder {
  struct RoofMetadata : BuiltInMetadata {
    RoofMetadata(MultilingualStringContainer name, MultilingualStringContainer seriesName);
  };

  // A slope starts at least this far above the floor and below the ceiling.
  static constexpr Distance MountingMargin = Distance::FromCM(1);

  RoofBevel();

  tessor::Angle Angle;
  Distance DistanceFromWallTop;  // from the top of the wall down to where the slope starts
  // By low walls: higher ones bring the slope back to where the user put it. Project files don't keep it.
  Distance PushedDownBy;
  // Its depth was given last, and not its angle: another wall height then keeps the depth. Project files don't keep it.
  bool IsMeasuredByDepth = false;

  Ref<ConstructionFace> FrontFace, BackFace;
  Ref<ConstructionFace> LeftFrontFace, LeftBackFace;
  Ref<ConstructionFace> RightFrontFace, RightBackFace;
  std::vector<Ref<ConstructionFace>> AdditionalFaces;  // the caps that close the body; the update pass makes them

  Distance Depth() const;         // how far the slope reaches into the room
  void SetDepth(Distance depth);  // changes the angle
  Distance Length() const;        // from the ceiling down to the wall, along the slope
  Distance GetMountingHeight(Distance wallHeight) const;

  std::vector<Ref<ConstructionFace>> AllFaces() const override;
  Ref<ConstructionFace> MainFace() const override { return FrontFace; }
  bool IsSelectable() const override { return true; }
  bool IsEditable() const override { return false; }
  Ref<IPickableItem> Clone() const override;  // the copy has no coverings
};

}  // namespace tessor
