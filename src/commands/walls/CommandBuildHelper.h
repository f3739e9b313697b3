#pragma once
#include <functional>

#include "math/measurements/Distance.h"
#include "utility/Ref.h"

namespace tessor {

class Framework;
struct Wall;

namespace CommandBuildHelper {

// Gives a wall a typed length by moving its open end or, if it has none, its end with all that follows. Joins it to an
// open end that it is meant to meet there, which may change the length a little. Returns false if the wall can't have
// that length, and raises an InvalidOperationError without a wall.
bool TryBuildAndCommitSetWallLengthCommand(const Ref<Wall>& wall, Framework& framework, Distance length,
                                           bool orthogonal);
// Gives the selected wall a typed length, as the overload with a `wall` does.
bool TryBuildAndCommitSetWallLengthCommand(Framework& framework, Distance length, bool orthogonal);

// Why the wall can't have that length: a text for the user, with the length up to which it can be changed.
std::string ExplainRefusal(const Ref<Wall>& wall, Framework& framework, Distance length, bool orthogonal);
// The same for any wall that can have the length `possible`.
std::string ExplainRefusal(Distance possible, Distance refused, const std::function<bool(Distance)>& isPossible);

}  // namespace CommandBuildHelper

}  // namespace tessor
