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

// The walls as sides of their outline.
OutlineFit::Sides GetSides(const std::vector<Ref<Wall>>& walls);
// The places of the walls if they run along these sides, which close the outline. A side beyond the walls is one to be
// added. The side `fixed` begins at `start`. Each corner stays that only rounding would move.
WallPlaces PlaceWalls(const std::vector<Ref<Wall>>& walls, const OutlineFit::Sides& sides, size_t fixed,
                      OutlineFit::Vector start);

// How the outline changes if a wall gets another length.
struct Correction {
  WallPlaces Places;
  Ref<Wall> Needless = {};  // this wall goes, which only a misread length has left; null if all stay
  Ref<Wall> Follower = {};  // the one opposite, if it gets another size, too
  bool MovesStart = false;  // only the wall's open start moves, as if it were dragged
};
// All ways to give the wall this length, the best first. If the same wall was the last one to be corrected, that length
// was mistyped: the result is as if only this one had been typed.
std::vector<Correction> FindCorrections(const Room& room, const Ref<Wall>& wall, Distance length, bool hasRightAngles);

// Moves the walls there. They keep in mind which lengths they should have. In a room that was closed already, that
// includes lengths that nobody has typed; before, these weren't meant exactly.
Ref<CommandBase> MakeFittingCommand(Room& room, const WallPlaces& places, bool isClosed = false);

}  // namespace tessor::GivingWay
