#pragma once
#include "model/BoxObjectPositionInfo.h"

namespace tessor {

struct Room;

// Keeps boxes inside the walls, as seen from above. Without walls they may be anywhere.
namespace FootprintConstraint {

bool IsInsideWalls(const Room& room, const BoxObjectPositionInfo& box);

// The box at the place, or where it fits next to that. Without `findClosestPoint` it goes only as far as it gets from
// where it is. Its height stays.
BoxObjectPositionInfo MoveInsideWalls(const Room& room, const BoxObjectPositionInfo& box, Distance2 place,
                                      bool findClosestPoint);

// Parallel to the wall that is nearest to the place, if there is any.
Angle GetAngleOfNearestWall(const Room& room, Distance2 place);

}  // namespace FootprintConstraint
}  // namespace tessor
