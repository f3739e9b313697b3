#pragma once
#include "geometry/shapes/Area.h"

namespace tessor {

struct Float2;

// Areas that stand in for half-planes: they reach beyond every room, and are subtracted from its outlines or
// intersected with them. With direction vectors of length 1 they reach 100 m.

// The area to the right of the line through `point` along `vector`, with y up.
Area GetCuttingArea(Float2 point, Float2 vector);
// The area that the line through `point` along `vector` sweeps when it moves along extrudeVector.
Area GetCuttingArea(Float2 point, Float2 vector, Float2 extrudeVector);

// Not used by the planner:
// The wedge between the rays `vector` and `vector2` from `point`, with its far side extruded along extrudeVector.
Area GetCuttingArea(Float2 point, Float2 vector, Float2 vector2, Float2 extrudeVector);

}  // namespace tessor
