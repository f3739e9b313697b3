/*
 * Creates walls with their two main faces, and copies a wall together with both its knots. The
 * knots of a copy are linked to that copy and to no other wall.
 */
#include "model/elements/Wall.h"

#include "model/elements/ConstructionFace.h"

namespace tessor {

Wall::WallMetadata::WallMetadata(MultilingualStringContainer name, MultilingualStringContainer seriesName)
    : BuiltInMetadata(std::move(name), "6", std::move(seriesName)) {}

Wall::Wall() : FrontFace(New<ConstructionFace>(*this, true)), BackFace(New<ConstructionFace>(*this, true)) {}

// The caps come first, then the front and the back.
std::vector<Ref<ConstructionFace>> Wall::AllFaces() const {
  std::vector<Ref<ConstructionFace>> faces = AdditionalFaces;
  faces.insert(faces.end(), {FrontFace, BackFace});
  return faces;
}

Ref<IPickableItem> Wall::Clone() const {
  const Ref<WallKnot1> start = As<WallKnot1>(StartKnot);
  const Ref<WallKnot2> end = As<WallKnot2>(EndKnot);
  // As gives null for the other type of knot, so both ends are checked before anything is built.
  if (!start || !end) throw InvalidOperationError("Only the first wall of an open chain can be copied alone.");

  Ref<Wall> clone = New<Wall>();
  // Replaces the faces from the constructor.
  clone->FrontFace = FrontFace->Clone(*clone);
  clone->BackFace = BackFace->Clone(*clone);
  const Ref<WallKnot1> newStart = CloneOf(*start);
  newStart->Wall = clone;
  clone->StartKnot = newStart;
  const Ref<WallKnot2> newEnd = CloneOf(*end);
  newEnd->PreviousWall = clone;
  clone->EndKnot = newEnd;
  return clone;
}

}  // namespace tessor
