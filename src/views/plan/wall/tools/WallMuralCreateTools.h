#pragma once
#include "views/plan/floor/tools/MuralCreateTools.h"

namespace tessor::WallBehaviors {

// Fills the corner at that end of the shown wall which is nearer to the pointer.
class CornerMuralCreateBehavior : public FloorBehaviors::CornerMuralCreateBehavior {
 public:
  using FloorBehaviors::CornerMuralCreateBehavior::CornerMuralCreateBehavior;

 private:
  Ref<WallKnot2> ChooseCorner(std::vector<Ref<WallKnot2>> corners, Distance2 pointer) const override;
  std::vector<Float2> GetPreview(const WallKnot2& corner) const override;
};

// Not used by the planner:
// The outline is drawn on the shown wall, from which the mural stands out.
class FreeMuralCreateBehavior : public FloorBehaviors::FreeMuralCreateBehavior {
 public:
  using FloorBehaviors::FreeMuralCreateBehavior::FreeMuralCreateBehavior;

 private:
  BoxObjectPositionInfo GetPosition(Float2 center, Float2 size) const override;
  CoordinateSpace2d GetPlaneOfOutline() const override;
};

}  // namespace tessor::WallBehaviors
