#pragma once
#include <vector>

#include "geometry/shapes/Area.h"
#include "math/vectors/Float2.h"

namespace tessor {

struct RoofSlope;
struct Room;

namespace CeilingHelper {

// What the roof slopes leave of the room up to the walls' outer sides, in the plane of the ceiling.
Area GetCeilingArea(const Room& room, const std::vector<RoofSlope>& slopes);

// Without points less than 1 mm from the one before, and without spikes, where the outline turns straight back.
std::vector<Float2> OptimizePolygon(std::vector<Float2> points);

}  // namespace CeilingHelper

}  // namespace tessor
