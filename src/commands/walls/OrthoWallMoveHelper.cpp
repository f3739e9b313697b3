/*
 * Finds where walls go when a knot is moved and none may turn. GetTargets walks from the knot
 * along each side, asks GetTarget for the far end of each wall and carries that end's shift on to
 * the next wall. One wall that can't keep its direction empties the whole result, so a side is
 * never moved in part.
 */
#include "commands/walls/OrthoWallMoveHelper.h"

#include <optional>

#include "commands/walls/MoveWallsCommand.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/room/WallTools.h"
#include "utility/EnumerableExtensions.h"

namespace tessor {
namespace {

bool IsJointInLine(const WallKnot& knot) {
  const auto* joint = dynamic_cast<const WallKnot2*>(&knot);
  return joint && WallTools::IsStraight(*joint);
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
      const std::optional<Distance2> target = OrthoWallMoveHelper::GetTarget(*wall, *far, shift);
      if (!target) return std::nullopt;
      const Distance2 nearTarget = near->Location + shift;
      const bool isFromStart = near == wall->StartKnot;
      // The walk can run against the wall's own direction, so the two places are put back in the
      // order of start and end.
      targets.push_back({wall, isFromStart ? nearTarget : *target, isFromStart ? *target : nearTarget});
      shift = *target - far->Location;
      near = far;
      wall = far != knot ? OrthoWallMoveHelper::GetWallInLine(*wall, *far) : Ref<Wall>();
    }
  }
  return targets;
}

}  // namespace

std::optional<Distance2> OrthoWallMoveHelper::GetTarget(const Wall& wall, const WallKnot& knot, Distance2 delta) {
  if (!IsJointInLine(knot)) return WallExtensions::GetOrthogonalMove(wall, knot, delta);
  // Only the part of the move across the wall counts, and the sign of `across` cancels out.
  // Dragging a wall along X by (30, 20) shifts its joint by (0, 20), which GetTargets hands on to
  // the next wall.
  const Float2 across = WallTools::GetDirection(wall).CwOrt();
  return knot.Location + Distance2::FromNativeUnits(across * Float2::Dot(delta.ToNativeUnits(), across));
}

Ref<WallKnot> OrthoWallMoveHelper::FindJointInLine(const Wall& wall) {
  return IsJointInLine(*wall.StartKnot) ? wall.StartKnot : IsJointInLine(*wall.EndKnot) ? wall.EndKnot : nullptr;
}

Ref<Wall> OrthoWallMoveHelper::GetWallInLine(const Wall& wall, const WallKnot& end) {
  // IsJointInLine has checked the type, so this cast can't throw.
  return IsJointInLine(end) ? WallTools::GetAnotherWall(dynamic_cast<const WallKnot2&>(end), wall) : nullptr;
}

std::vector<Ref<Wall>> OrthoWallMoveHelper::GetMovedWalls(const Ref<WallKnot>& knot) {
  return SelectArray(GetTargets(knot, {}).value_or(WallPlaces()), [](const WallPlace& place) { return place.Wall; });
}

std::vector<Ref<Wall>> OrthoWallMoveHelper::MoveOrthogonally(const Ref<WallKnot>& knot, Distance2 delta) {
  std::vector<Ref<Wall>> moved;
  // All places are worked out before the first knot moves, because GetTargets reads the current
  // locations.
  for (const WallPlace& place : GetTargets(knot, delta).value_or(WallPlaces())) {
    place.Wall->StartKnot->Location = place.Start;
    place.Wall->EndKnot->Location = place.End;
    moved.push_back(place.Wall);
  }
  return moved;
}

Ref<CommandBase> OrthoWallMoveHelper::GetOrthogonalMoveCommand(Room& room, const Ref<WallKnot>& knot, Distance2 delta) {
  const std::optional<WallPlaces> targets = GetTargets(knot, delta);
  if (!targets) throw InvalidOperationError("This should not happen!");
  // As a move by hand, it can absorb the next step of the same drag.
  return New<MoveWallsCommand>(room, *targets, MovedBy::Hand);
}

}  // namespace tessor
