#pragma once
#include <vector>

#include "math/primitives/CoordinateSpace2d.h"

namespace tessor {

struct Room;

namespace FloorExtensions {

// Coordinates on the floor are those of the plan.
CoordinateSpace2d GetFloorCoordinateSpace(const Room& room);
// The ceiling's plane faces down into the room, so its y is the negated y of the plan.
CoordinateSpace2d GetCeilingCoordinateSpace(const Room& room);

// The room's outline in mm, in the order of its walls: along their inner sides, from knot to knot, and along their
// outer sides. No point follows itself, but both polygons can come back to a point, as they do around a partition whose
// two walls stand back to back. A room of less than two walls has no outer polygon.
std::vector<Float2> GetInnerFloorPolygon(const Room& room);
std::vector<Float2> GetOuterFloorPolygon(const Room& room);

}  // namespace FloorExtensions

}  // namespace tessor
