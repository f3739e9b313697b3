#pragma once
#include <optional>

#include "model/elements/BoxObjectPositionInfo.h"

namespace tessor {

class BoxSpace;
struct Room;
struct Wall;

// Where a new box goes that is brought into the plan or the 3D view.
namespace BoxPlacing {

// `wanted`, parallel to the nearest wall, at the nearest place where it is in the room. It hangs lower if it doesn't
// fit at its height. It is turned to a wall that runs across if that brings it noticeably nearer, and a block,
// which is built to measure, can be shortened for that, too. Where it fits at neither, any wall gives its angle. Empty
// if it fits nowhere.
std::optional<BoxObjectPositionInfo> FindPlace(const Room& room, const BoxSpace& space, BoxObjectPositionInfo wanted);

// Of the walls that run across `wall`, the nearest; null if there is none.
Ref<Wall> FindWallAcross(const Room& room, const Wall& wall, Distance2 place);

}  // namespace BoxPlacing

}  // namespace tessor
