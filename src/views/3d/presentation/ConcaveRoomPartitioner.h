#pragma once
#include <vector>

#include "geometry/shapes/Area.h"
#include "math/primitives/BoundingBoxN.h"

namespace tessor::ConcaveRoomPartitioner {

// Cuts a floor (mm) into nearly convex parts and gives the box of each, so that every wing of a room gets reflections
// of its own. Parts below a quarter of a square metre are left out when there are others.
std::vector<BoundingBoxN<Float2>> BreakUpArea(const Area& area);

}  // namespace tessor::ConcaveRoomPartitioner
