#pragma once
#include "math/measurements/Distance2.h"
#include "utility/Ref.h"

namespace tessor {

struct CommandBase;
struct Room;
struct WallKnot;

// Moves a knot so that no wall turns: the walls at the knot move sideways, and their other ends slide along the next
// walls, or square to the wall at an open end.
namespace OrthoWallMoveHelper {

// Moves the knots directly, without a command, so it is meant for copies of rooms. Returns true if the move is
// impossible; nothing has changed then.
bool MoveOrthogonally(const Ref<WallKnot>& knot, Distance2 delta);

// Raises an InvalidOperationError if the move is impossible: ask WallConstraint::IsConstrainedKnot first.
Ref<CommandBase> GetOrthogonalMoveCommand(Room& room, const Ref<WallKnot>& knot, Distance2 delta);

}  // namespace OrthoWallMoveHelper

}  // namespace tessor
