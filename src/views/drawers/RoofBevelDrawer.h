#pragma once
#include <vector>

#include "math/measurements/Distance3.h"

namespace tessor {

struct RoofBevel;
struct Room;

// The uncut faces of a roof slope above the two sides of its wall: from where it starts at the wall's start knot, along
// the ceiling, and down at the end knot. They raise an InvalidOperationError for a slope without a wall.
// Not used by the planner.
namespace RoofBevelDrawer {

std::vector<Distance3> GetFrontFacePolygon(const RoofBevel& bevel, const Room& room);
std::vector<Distance3> GetBackFacePolygon(const RoofBevel& bevel, const Room& room);

}  // namespace RoofBevelDrawer

}  // namespace tessor
