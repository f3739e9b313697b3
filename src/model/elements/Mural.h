#pragma once
#include <vector>

#include "geometry/shapes/Area.h"
#include "math/primitives/CoordinateSpace2d.h"
#include "model/elements/BoxObjectPositionInfo.h"
#include "model/elements/Construction.h"
#include "model/elements/IPickableItem.h"
#include "model/products/CatalogMetadata.h"

namespace tessor {

struct MuralMetadata : BuiltInMetadata {
  using BuiltInMetadata::BuiltInMetadata;
};

// A built-in body, which users call a block: an outline in a plane, stretched to the size of its placement and
// extruded.
struct Mural : Construction, IBoxPositionedItem, IPickableItem, IAperturableDataModel, IAttachmentHolder {
  const Area MuralShape;          // the outline, in the coordinates of Space
  const CoordinateSpace2d Space;  // the plane in which the outline is drawn
  Ref<const MuralMetadata> Metadata;

  Ref<ConstructionFace> TopFace;             // the end of the extrusion that the normal of Space points to
  Ref<ConstructionFace> BottomFace;          // the end opposite TopFace
  std::vector<Ref<ConstructionFace>> Faces;  // one for each side segment of the outline, in its order

  std::vector<Ref<ConstructionFace>> AllFaces() const override;
  Ref<ConstructionFace> MainFace() const override { return TopFace; }
  bool IsSelectable() const override { return true; }

 protected:
  Mural(Ref<const MuralMetadata> metadata, Area outline, CoordinateSpace2d space);
  void CopyPlacementAndFaces(const Mural& source);
};

// A box-shaped mural. The planner's dividers are tall blocks.
struct Block : Mural {
  explicit Block(Ref<const MuralMetadata> metadata);
  bool IsEditable() const override { return true; }
  Ref<IPickableItem> Clone() const override;
};

// A mural that fills the corner of two walls. It is bound to the knot where they meet, which gives it its outline.
struct CornerMural : Mural {
  explicit CornerMural(Ref<const MuralMetadata> metadata);
  bool IsEditable() const override { return false; }
  Ref<IPickableItem> Clone() const override;
};

// A mural of any other shape.
struct FreeMural : Mural {
  FreeMural(Ref<const MuralMetadata> metadata, Area outline, CoordinateSpace2d space);
  bool IsEditable() const override { return true; }
  Ref<IPickableItem> Clone() const override;
};

// A mural that encloses a sanitary object, which stands in the cut-out InnerShape.
struct SanitaryMural : FreeMural {
  SanitaryMural(Ref<const MuralMetadata> metadata, Area outline, Area innerShape, float muralSize, float segmentLength,
                float height, bool cutCorners);
  bool IsSelectable() const override { return false; }
  Ref<IPickableItem> Clone() const override;

  const Area InnerShape;
  // The parameters from which the mural was built. MuralShape and InnerShape already reflect them.
  const float MuralSize, SegmentLength, Height;
  const bool CutCorners;
};

}  // namespace tessor
