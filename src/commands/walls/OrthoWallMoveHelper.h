#pragma once
#include <optional>
#include <vector>

#include "math/measurements/Distance2.h"
#include "utility/Ref.h"

namespace tessor {

struct CommandBase;
struct Room;
struct Wall;
struct WallKnot;

// Moves a knot so that no wall turns: the walls at the knot move sideways together with those in line with them, and
// the other ends of these sides slide along the next walls, or square to the wall at an open end.
namespace OrthoWallMoveHelper {

// Where a knot of the wall goes when the wall is dragged. A joint with a wall in line keeps its place along the two.
// Empty if a wall would have to turn.
std::optional<Distance2> GetTarget(const Wall& wall, const WallKnot& knot, Distance2 delta);

// Where the wall meets another one in line with it; null if it doesn't. Who drags it moves the whole side, by this
// joint.
Ref<WallKnot> FindJointInLine(const Wall& wall);

// The wall that goes on in line beyond this end of the wall; null if there is a corner or nothing.
Ref<Wall> GetWallInLine(const Wall& wall, const WallKnot& end);

// The walls that move aside with the knot.
std::vector<Ref<Wall>> GetMovedWalls(const Ref<WallKnot>& knot);

// Moves the knots directly, without a command, so it is meant for copies of rooms. Returns the walls that were moved,
// which are none if the move is impossible.
std::vector<Ref<Wall>> MoveOrthogonally(const Ref<WallKnot>& knot, Distance2 delta);

// Raises an InvalidOperationError if the move is impossible: ask WallConstraint::IsConstrainedKnot first.
Ref<CommandBase> GetOrthogonalMoveCommand(Room& room, const Ref<WallKnot>& knot, Distance2 delta);

}  // namespace OrthoWallMoveHelper

}  // namespace tessor
