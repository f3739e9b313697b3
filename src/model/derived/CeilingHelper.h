#pragma once
#include <vector>

#include "geometry/shapes/Area.h"
#include "math/polygons/ExtendedPolygonStructures.h"
#include "math/vectors/Float2.h"

namespace tessor {

struct RoofSlope;
struct Room;

namespace CeilingHelper {

// What the roof slopes leave of the room up to the walls' outer sides, in the plane of the ceiling.
Area CalculateCeiling(const Room& room, const std::vector<RoofSlope>& slopes);

// The ceiling's outline along the ridges of the slopes, and elsewhere along the walls' inner or outer sides. It knows
// of a slope only at that slope's own wall; CalculateCeiling has the true shape.
std::vector<ExtendedPolygonStructures::Polygon> GetCeilingPolygonPoints2(const Room& room, bool inner);

// Without points less than 1 mm from the one before, and without spikes, where the outline turns straight back.
std::vector<Float2> OptimizePolygon(std::vector<Float2> points);

}  // namespace CeilingHelper

}  // namespace tessor
