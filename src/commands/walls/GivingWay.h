#pragma once
#include <optional>
#include <vector>

#include "commands/walls/WallPlaces.h"
#include "model/elements/Wall.h"

// Where the walls of an outline go whose lengths don't fit together. WhoPays tells which lengths change. Each function
// returns the possible ways in the order of preference, for the caller to take the first one that the room has space
// for. No wall turns whose direction is known.
namespace tessor::GivingWay {

// The wall and those that follow it: to the end of an open outline, or once around a closed one.
std::vector<Ref<Wall>> GetWallsFrom(const Ref<Wall>& first);

// What the user measured of the wall; nothing if the wall was changed on purpose since.
std::optional<WallMeasure> FindMeasure(const Wall& wall);
// The same, or else the wall's present length, which nobody has typed. A wall that was dragged gives way to others,
// best back to what was measured, and still counts as measured itself.
WallMeasure GetMeasure(const Wall& wall);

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

// The wall of which the others leave nothing once this one has that length. All others were measured, so it was only
// what they had left. Null if there is none, or if it holds anything, such as a door, which would go with it.
Ref<Wall> FindNeedlessWall(const Room& room, const Ref<Wall>& wall, Distance length);

// How the outline can change so that the wall gets this length. If it gets back the one that it had before the last
// correction, all walls go back to where they were.
std::vector<WallPlaces> FindPlacesForLength(const Room& room, const Ref<Wall>& wall, Distance length,
                                            bool hasRightAngles);

// Moves the walls there. They keep in mind which lengths they should have.
Ref<CommandBase> MakeFittingCommand(Room& room, const WallPlaces& places);

}  // namespace tessor::GivingWay
