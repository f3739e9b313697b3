#pragma once
#include <vector>

#include "math/primitives/Distance2Rectangle.h"
#include "model/elements/Construction.h"
#include "model/elements/IPickableItem.h"

namespace tessor {

struct Floor : Construction, IPickableItem {
  Floor();
  Ref<ConstructionFace> Face;
  // The bounds of the room between its walls, when the face was built. The face itself reaches to their outer sides.
  Distance2Rectangle Inside;

  std::vector<Ref<ConstructionFace>> AllFaces() const override { return {Face}; }
  Ref<ConstructionFace> MainFace() const override { return Face; }
  bool IsSelectable() const override { return false; }
  bool IsEditable() const override { return false; }
  Ref<IPickableItem> Clone() const override;
};

struct Ceiling : Construction, IPickableItem {
  Ceiling();
  Ref<ConstructionFace> Face;

  std::vector<Ref<ConstructionFace>> AllFaces() const override { return {Face}; }
  Ref<ConstructionFace> MainFace() const override { return Face; }
  bool IsSelectable() const override { return true; }
  bool IsEditable() const override { return false; }
  Ref<IPickableItem> Clone() const override;
};

}  // namespace tessor
