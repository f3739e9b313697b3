#pragma once
#include <vector>

#include "math/measurements/Distance3.h"

namespace tessor {

struct RoofBevel;
struct Room;

// These return the four corners of a roof slope's face above the inner or the outer side of its wall, uncut by other
// slopes: lower and upper corner at the wall's start, then upper and lower corner at its end. They raise an
// InvalidOperationError for a slope without a wall.
// Not used by the planner.
namespace RoofBevelDrawer {

std::vector<Distance3> GetFrontFacePolygon(const RoofBevel& bevel, const Room& room);
std::vector<Distance3> GetBackFacePolygon(const RoofBevel& bevel, const Room& room);

}  // namespace RoofBevelDrawer

}  // namespace tessor
