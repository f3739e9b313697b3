#include "commands/walls/OrthoWallMoveHelper.h"

#include <optional>

#include "commands/walls/WallPlaces.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/room/WallTools.h"

namespace tessor {
namespace {

Distance2 GetPartAcross(Distance2 shift, const Wall& wall) {
  const Float2 normal = WallTools::GetDirection(wall).CwOrt();
  return Distance2::FromNativeUnits(normal * Float2::Dot(shift.ToNativeUnits(), normal));
}

// The new end points of the walls that move with the knot; nullopt if one of them can't keep its direction. Walls in
// line are one side of the room: they move aside together, and the joints between them keep their places along it.
std::optional<WallPlaces> GetTargets(const Ref<WallKnot>& knot, Distance2 delta) {
  WallPlaces targets;
  for (Ref<Wall> wall : WallTools::GetWalls(*knot)) {
    Ref<WallKnot> near = knot;
    Distance2 shift = delta;
    while (wall) {
      const Ref<WallKnot> far = WallTools::GetAnotherKnot(*wall, *near);
      const Ref<WallKnot2> joint = As<WallKnot2>(far);
      const bool goesOn = joint && WallTools::IsStraight(*joint) && far != knot;
      const std::optional<Distance2> target =
          goesOn ? far->Location + GetPartAcross(shift, *wall) : WallExtensions::GetOrthogonalMove(*wall, *far, shift);
      if (!target) return std::nullopt;
      const Distance2 nearTarget = near->Location + shift;
      const bool isFromStart = near == wall->StartKnot;
      targets.push_back({wall, isFromStart ? nearTarget : *target, isFromStart ? *target : nearTarget});
      shift = *target - far->Location;
      near = far;
      wall = goesOn ? WallTools::GetAnotherWall(*joint, *wall) : Ref<Wall>();
    }
  }
  return targets;
}

}  // namespace

std::vector<Ref<Wall>> OrthoWallMoveHelper::MoveOrthogonally(const Ref<WallKnot>& knot, Distance2 delta) {
  std::vector<Ref<Wall>> moved;
  for (const auto& [wall, start, end, runsOn] : GetTargets(knot, delta).value_or(WallPlaces())) {
    wall->StartKnot->Location = start;
    wall->EndKnot->Location = end;
    moved.push_back(wall);
  }
  return moved;
}

Ref<CommandBase> OrthoWallMoveHelper::GetOrthogonalMoveCommand(Room& room, const Ref<WallKnot>& knot, Distance2 delta) {
  const std::optional<WallPlaces> targets = GetTargets(knot, delta);
  if (!targets) throw InvalidOperationError("This should not happen!");
  return MakeMoveCommand(room, *targets);
}

}  // namespace tessor
