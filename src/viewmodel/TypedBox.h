#pragma once
#include <utility>
#include <vector>

#include "math/measurements/Distance2.h"
#include "model/elements/BoxObjectPositionInfo.h"
#include "viewmodel/TypedSizes.h"

namespace tessor {

// Where a box is, and the corners of the room: once they have changed, what was typed before doesn't count.
using PlaceInRoom = std::pair<BoxObjectPositionInfo, std::vector<Distance2>>;

// What is kept for a box are the boxes that it was before, one for each change from sizes to angles or back. A figure
// counts from the last of them, so that a wrong one before it leaves nothing behind.
using TypedBox = TypedSizes<IBoxPositionedItem, PlaceInRoom, std::vector<BoxObjectPositionInfo>>;

}  // namespace tessor
