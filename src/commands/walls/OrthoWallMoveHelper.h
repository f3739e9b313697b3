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

// For copies of rooms. True if the knot can't be moved so; nothing has changed then.
bool MoveOrthogonally(const Ref<WallKnot>& knot, Distance2 delta);

// Raises an InvalidOperationError where the knot can't be moved so: ask the wall constraint first.
Ref<CommandBase> GetOrthogonalMoveCommand(Room& room, const Ref<WallKnot>& knot, Distance2 delta);

}  // namespace OrthoWallMoveHelper

}  // namespace tessor
