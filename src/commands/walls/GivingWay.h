#pragma once
#include <optional>
#include <vector>

#include "commands/walls/OpenEnds.h"
#include "commands/walls/WallPlaces.h"
#include "model/elements/Wall.h"

// Where the walls of an outline go whose lengths don't fit together. OutlineGap tells what the gap between its ends is,
// and WhoPays which lengths change to close it. Each function returns the possible ways in the order of preference, for
// the caller to take the first one that the room has space for. No wall turns whose direction is known.
namespace tessor::GivingWay {

// The wall and those that follow it: to the end of an open outline, or once around a closed one.
std::vector<Ref<Wall>> GetWallsFrom(const Ref<Wall>& first);

// What the user measured of the wall; nothing if the wall was changed on purpose since.
std::optional<WallMeasure> FindMeasure(const Wall& wall);
// The same, or else the wall's present length, which nobody has typed.
WallMeasure GetMeasure(const Wall& wall);

// How the walls at two open ends can meet, of which `brought` was just brought to its place. The result is empty where
// something is missing between them.
std::vector<WallPlaces> FindPlacesToMeet(const Room& room, const WallKnot1& brought, const WallKnot1& other,
                                         JoinedBy by);

// Where the walls of the open outline with this end go so that one more wall can close it with right angles. Empty if
// the ends are too far from that.
WallPlaces FindPlacesForSquareWall(const Room& room, const WallKnot1& end);

// How the outline can change so that the wall gets this length.
std::vector<WallPlaces> FindPlacesForLength(const Room& room, const Ref<Wall>& wall, Distance length,
                                            bool hasRightAngles);

// Moves the walls there. They keep in mind which lengths they should have.
Ref<CommandBase> MakeFittingCommand(Room& room, const WallPlaces& places);

}  // namespace tessor::GivingWay
