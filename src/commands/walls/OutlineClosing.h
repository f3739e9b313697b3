#pragma once
#include <vector>

#include "commands/walls/WallPlaces.h"

namespace tessor {

struct Room;
struct WallKnot1;

// Where the walls of an open outline go when it closes.
namespace OutlineClosing {

// How the walls at two open ends can meet, of which `brought` was just brought to its place. All walls first take the
// directions that they were meant to have (MeantDirections). Then the question is whether a wall fits into the gap:
//
//   `brought` is ..                             the gap is
//   less than 10 cm from the other end          an error in measuring
//   across the other wall, or hardly beside it  an error, too: that wall is too long
//   anywhere else                               a wall that is missing, so the result is empty
//
// If no wall was drawn with right angles, all lean a little before one of the two gets shorter, as far as that is
// enough. `isMeant` tells that somebody asks to join these two. Else more walls may come, unless an end lies on the
// other wall.
std::vector<WallPlaces> FindPlacesToMeet(const Room& room, const WallKnot1& brought, const WallKnot1& other,
                                         bool isMeant);

// Where the walls of the open outline with this end go before the missing wall is drawn between its ends. With right
// angles, that wall is only slanted if another one would fit in beside it.
WallPlaces FindPlacesForLastWall(const Room& room, const WallKnot1& end, bool hasRightAngles);

}  // namespace OutlineClosing

}  // namespace tessor
