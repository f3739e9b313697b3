#pragma once
#include "geometry/shapes/Area.h"

namespace tessor {

struct Float2;

// Parts of a plane that reach beyond every room, to be cut off its outlines. Directions of length 1 reach 100 m.

// What lies to the right of the line through the point, with y up.
Area GetCuttingArea(Float2 point, Float2 vector);
// What the line through the point sweeps when it moves along extrudeVector.
Area GetCuttingArea(Float2 point, Float2 vector, Float2 extrudeVector);
// What lies between two rays from the point, and what the line through their ends sweeps from there.
Area GetCuttingArea(Float2 point, Float2 vector, Float2 vector2, Float2 extrudeVector);

}  // namespace tessor
