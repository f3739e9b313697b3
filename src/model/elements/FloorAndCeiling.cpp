/*
 * Gives floor and ceiling one joinable face each; a clone replaces the face from its constructor
 * with a copy that has the clone as its parent.
 */
#include "model/elements/FloorAndCeiling.h"

#include "model/elements/ConstructionFace.h"

namespace tessor {

Floor::Floor() : Face(New<ConstructionFace>(*this, true)) {}

Ref<IPickableItem> Floor::Clone() const {
  Ref<Floor> clone = New<Floor>();
  clone->Face = Face->Clone(*clone);
  clone->Inside = Inside;
  return clone;
}

Ceiling::Ceiling() : Face(New<ConstructionFace>(*this, true)) {}

Ref<IPickableItem> Ceiling::Clone() const {
  Ref<Ceiling> clone = New<Ceiling>();
  clone->Face = Face->Clone(*clone);
  return clone;
}

}  // namespace tessor
