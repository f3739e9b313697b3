#pragma once
#include "math/measurements/Distance.h"

namespace tessor {

struct Room;

// How thin a wall may be made so that the others have space.
constexpr Distance ThinnestWall = Distance::FromCM(1);

// Keeps the walls of an outline that has just been closed from overlapping. Where it leaves less space between two
// walls than they are thick, as in a narrow pilaster, they get thinner until they touch. Their inner sides stay.
void ThinOverlappingWalls(Room& room);

}  // namespace tessor
