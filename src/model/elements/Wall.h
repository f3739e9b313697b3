#pragma once
#include <vector>

#include "math/measurements/Distance.h"
#include "model/elements/Construction.h"
#include "model/elements/IPickableItem.h"
#include "model/elements/WallKnot.h"
#include "model/products/CatalogMetadata.h"

namespace tessor {

// A straight wall. Its inner side, the FrontFace, runs from StartKnot to EndKnot and looks into the room; the body lies
// behind that line, Thickness deep.
struct Wall : Construction, IPickableItem, IAperturableDataModel, IAttachmentHolder {
  struct WallMetadata : BuiltInMetadata {
    WallMetadata(MultilingualStringContainer name, MultilingualStringContainer seriesName);
  };

  Wall();

  Ref<WallKnot> StartKnot;
  Ref<WallKnot> EndKnot;
  Distance Thickness;
  Ref<ConstructionFace> FrontFace;
  Ref<ConstructionFace> BackFace;
  std::vector<Ref<ConstructionFace>> AdditionalFaces;  // the caps between front and back; the update pass makes them

  std::vector<Ref<ConstructionFace>> AllFaces() const override;
  Ref<ConstructionFace> MainFace() const override { return FrontFace; }
  bool IsSelectable() const override { return true; }
  bool IsEditable() const override { return true; }
  // Raises an InvalidOperationError unless the wall starts at an open end (WallKnot1) and ends at a joint (WallKnot2).
  Ref<IPickableItem> Clone() const override;
};

}  // namespace tessor
