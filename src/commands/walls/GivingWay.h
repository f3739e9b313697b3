#pragma once
#include <optional>
#include <vector>

#include "commands/walls/OutlineFit.h"
#include "commands/walls/WallPlaces.h"
#include "model/elements/Wall.h"

// Where the walls of an outline go when one gets another length. WhoPays tells which others change. No wall turns whose
// direction is known.
namespace tessor::GivingWay {

// The wall and those that follow it: to the end of an open outline, or once around a closed one.
std::vector<Ref<Wall>> GetWallsFrom(const Ref<Wall>& first);

// What the user measured of the wall; nothing if the wall was changed on purpose since.
std::optional<WallMeasure> FindMeasure(const Wall& wall);
// The same, or else the wall's present length, which nobody has typed. A wall that was dragged gives way to others,
// best back to what was measured, and still counts as measured itself.
WallMeasure GetMeasure(const Wall& wall);

// The walls as sides of their outline, with what is known of them.
OutlineFit::Sides GetSides(const std::vector<Ref<Wall>>& walls);

// The places of the walls if they run along these sides, which close the outline. A side beyond the walls is one to be
// added. The start of the side `fixed` stays, and so does each corner that only rounding would move.
WallPlaces PlaceWalls(const std::vector<Ref<Wall>>& walls, const OutlineFit::Sides& sides, size_t fixed);

// The ways to close the open outline if its sides are to be as these. A side beyond the walls is one to be added.
std::vector<WallPlaces> FindWaysToClose(const Room& room, const std::vector<Ref<Wall>>& walls,
                                        const OutlineFit::Sides& sides, const OutlineFit::Sides& meant);

// The wall of which the others leave nothing once this one has that length. All others were measured, so it was only
// what they had left. Null if there is none, or if it holds anything, such as a door, which would go with it.
Ref<Wall> FindNeedlessWall(const Room& room, const Ref<Wall>& wall, Distance length);

// How the outline can change so that the wall gets this length, in the order of preference: the caller takes the first
// way that the room has space for. If the wall gets back the one that it had before the last
// correction, all walls go back to where they were.
std::vector<WallPlaces> FindPlacesForLength(const Room& room, const Ref<Wall>& wall, Distance length,
                                            bool hasRightAngles);

// Moves the walls there. They keep in mind which lengths they should have.
Ref<CommandBase> MakeFittingCommand(Room& room, const WallPlaces& places);

}  // namespace tessor::GivingWay
