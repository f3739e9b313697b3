#pragma once
#include <vector>

#include "geometry/shapes/Area.h"
#include "math/polygons/ExtendedPolygonStructures.h"
#include "math/vectors/Float2.h"

namespace tessor {

struct RoofSlope;
struct Room;

namespace CeilingHelper {

// The ceiling's area in its own plane: the room up to the walls' outer sides, minus the roof slopes' footprints.
Area CalculateCeiling(const Room& room, const std::vector<RoofSlope>& slopes);

// Removes points within 1 mm of the previous point, and spikes, where the outline turns straight back.
std::vector<Float2> OptimizePolygon(std::vector<Float2> points);

// Not used by the planner:
// The ceiling's outline: along the upper edges of the roof slopes, and elsewhere along the walls' inner or outer sides.
// It ignores that a slope may extend past its own wall; CalculateCeiling has the true shape.
std::vector<ExtendedPolygonStructures::Polygon> GetCeilingPolygonPoints2(const Room& room, bool inner);

}  // namespace CeilingHelper

}  // namespace tessor
