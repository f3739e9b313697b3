#include "model/elements/Mural.h"

#include "model/elements/ConstructionFace.h"
#include "model/products/IndexedShape.h"

namespace tessor {
namespace {

// The Scale of murals whose outline is already in millimetres and needs no stretching.
constexpr Distance3 UnitSize = Distance3::FromMM(1);

// Flattens curves into straight segments, since a mural gets one flat face for each side of its outline.
Area WithoutCurves(Area outline) {
  constexpr double flatness = 1;
  if (!outline.IsPolygonal()) outline.Linearize(flatness);
  return outline;
}

// Rounds an outline as a project file does. A mural's Faces are stored in the order of its sides, and rounding can join
// two sides or change which comes first: done only on saving, it would move or lose what covers them.
Area RoundAsStored(const Area& outline) {
  const std::string text = IndexedShape::FromShape(outline).ToString();
  return IndexedShape::TryParseFromString(text).value_or(IndexedShape()).GetArea();
}

}  // namespace

Mural::Mural(Ref<const MuralMetadata> metadata, Area outline, CoordinateSpace2d space)
    : MuralShape(RoundAsStored(WithoutCurves(std::move(outline)))),
      Space(std::move(space)),
      Metadata(std::move(metadata)),
      TopFace(New<ConstructionFace>(*this, true)),
      BottomFace(New<ConstructionFace>(*this, true)) {}

std::vector<Ref<ConstructionFace>> Mural::AllFaces() const {
  std::vector<Ref<ConstructionFace>> faces{TopFace, BottomFace};
  faces.insert(faces.end(), Faces.begin(), Faces.end());
  return faces;
}

void Mural::CopyPlacementAndFaces(const Mural& source) {
  Position = New<BoxObjectPositionInfo>(*source.Position);
  TopFace = source.TopFace->Clone(*this);
  BottomFace = source.BottomFace->Clone(*this);
  Faces.clear();
  for (const Ref<ConstructionFace>& face : source.Faces) Faces.push_back(face->Clone(*this));
}

Block::Block(Ref<const MuralMetadata> metadata) : Mural(std::move(metadata), Area(-0.5, -0.5, 1, 1), {}) {}

Ref<IPickableItem> Block::Clone() const {
  Ref<Block> clone = New<Block>(Metadata);
  clone->CopyPlacementAndFaces(*this);
  return clone;
}

CornerMural::CornerMural(Ref<const MuralMetadata> metadata) : Mural(std::move(metadata), {}, {}) {
  Position->Scale = UnitSize;
}

Ref<IPickableItem> CornerMural::Clone() const {
  Ref<CornerMural> clone = New<CornerMural>(Metadata);
  clone->CopyPlacementAndFaces(*this);
  return clone;
}

FreeMural::FreeMural(Ref<const MuralMetadata> metadata, Area outline, CoordinateSpace2d space)
    : Mural(std::move(metadata), std::move(outline), std::move(space)) {
  Position->Scale = UnitSize;
}

Ref<IPickableItem> FreeMural::Clone() const {
  Ref<FreeMural> clone = New<FreeMural>(Metadata, MuralShape, Space);
  clone->CopyPlacementAndFaces(*this);
  return clone;
}

SanitaryMural::SanitaryMural(Ref<const MuralMetadata> metadata, Area outline, Area innerShape, float muralSize,
                             float segmentLength, float height, bool cutCorners)
    : FreeMural(std::move(metadata), std::move(outline), {}),
      InnerShape(std::move(innerShape)),
      MuralSize(muralSize),
      SegmentLength(segmentLength),
      Height(height),
      CutCorners(cutCorners) {}

Ref<IPickableItem> SanitaryMural::Clone() const {
  Ref<SanitaryMural> clone =
      New<SanitaryMural>(Metadata, MuralShape, InnerShape, MuralSize, SegmentLength, Height, CutCorners);
  clone->CopyPlacementAndFaces(*this);
  return clone;
}

}  // namespace tessor
