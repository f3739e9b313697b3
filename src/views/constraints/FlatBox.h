#pragma once
#include "commands/core/EditInfos.h"
#include "model/elements/BoxObjectPositionInfo.h"

namespace tessor {

inline RectangularObjectEditInfo ToEditInfo(const BoxObjectPositionInfo& box) {
  return {box.Location.XY(), box.Rotation, box.Scale.XY()};
}

// Not used by the planner:
// These convert between a box and its rectangle in the plan. The box of a rectangle lies on the floor and has no
// height.
inline BoxObjectPositionInfo ToFlatBox(const RectangularObjectEditInfo& info) {
  return {{info.Location, Distance::Zero}, info.Rotation, {info.Size, Distance::Zero}};
}

}  // namespace tessor
