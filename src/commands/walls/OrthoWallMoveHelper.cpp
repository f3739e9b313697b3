#include "commands/walls/OrthoWallMoveHelper.h"

#include <optional>

#include "commands/core/CompositeCommand.h"
#include "commands/walls/WallCommands.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/room/WallTools.h"

namespace tessor {
namespace {

struct Target {
  Ref<tessor::Wall> Wall;
  Distance2 StartKnot, EndKnot;
};

// The new end points of the walls at the knot; nullopt if one of the walls can't be moved orthogonally.
std::optional<std::vector<Target>> GetTargets(const Ref<WallKnot>& knot, Distance2 delta) {
  std::vector<Target> targets;
  const Distance2 location = knot->Location + delta;
  for (const Ref<Wall>& wall : WallTools::GetWalls(*knot)) {
    const Ref<WallKnot> farKnot = WallTools::GetAnotherKnot(*wall, *knot);
    const std::optional<Distance2> farLocation = WallExtensions::GetOrthogonalMove(*wall, *farKnot, delta);
    if (!farLocation) return std::nullopt;
    if (farKnot == wall->StartKnot)
      targets.push_back({wall, *farLocation, location});
    else
      targets.push_back({wall, location, *farLocation});
  }
  return targets;
}

}  // namespace

bool OrthoWallMoveHelper::MoveOrthogonally(const Ref<WallKnot>& knot, Distance2 delta) {
  const std::optional<std::vector<Target>> targets = GetTargets(knot, delta);
  if (!targets) return true;
  for (const Target& target : *targets) {
    target.Wall->StartKnot->Location = target.StartKnot;
    target.Wall->EndKnot->Location = target.EndKnot;
  }
  return false;
}

Ref<CommandBase> OrthoWallMoveHelper::GetOrthogonalMoveCommand(Room& room, const Ref<WallKnot>& knot, Distance2 delta) {
  const std::optional<std::vector<Target>> targets = GetTargets(knot, delta);
  if (!targets) throw InvalidOperationError("This should not happen!");
  const Ref<CompositeCommand> move = New<CompositeCommand>();
  for (const Target& target : *targets)
    move->Add(New<WallMoveCommand>(target.Wall, room.Floor, room.Ceiling, target.StartKnot, target.EndKnot));
  return move;
}

}  // namespace tessor
