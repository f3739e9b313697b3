#pragma once
#include "math/measurements/Distance.h"
#include "utility/Ref.h"

namespace tessor {

class Framework;
struct Wall;

namespace CommandBuildHelper {

// Gives a wall a typed length by moving its end, and joins it to an open end that lies there. Does nothing where the
// length isn't allowed, and raises an InvalidOperationError without a wall.
void TryBuildAndCommitSetWallLengthCommand(const Ref<Wall>& wall, Framework& framework, Distance length,
                                           bool orthogonal);
// Gives the selected wall a typed length, as the overload with a `wall` does.
void TryBuildAndCommitSetWallLengthCommand(Framework& framework, Distance length, bool orthogonal);

}  // namespace CommandBuildHelper

}  // namespace tessor
