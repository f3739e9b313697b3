#pragma once
#include "commands/core/EditInfos.h"
#include "model/elements/BoxObjectPositionInfo.h"

namespace tessor {

// The box's rectangle in the plan.
inline RectangularObjectEditInfo ToEditInfo(const BoxObjectPositionInfo& box) {
  return {box.Location.XY(), box.Rotation, box.Scale.XY()};
}

// Not used by the planner:
// The box of a rectangle in the plan. It lies on the floor and has no height.
inline BoxObjectPositionInfo ToFlatBox(const RectangularObjectEditInfo& info) {
  return {{info.Location, Distance::Zero}, info.Rotation, {info.Size, Distance::Zero}};
}

}  // namespace tessor
