#pragma once
#include <vector>

#include "math/primitives/Plane.h"
#include "model/derived/RoofSlope.h"

// How far the roof slopes of a room reach.
//
// A slope is a plane that rises from its wall to the ceiling. It covers the part of the room below that plane that
// hangs together with its wall, and where several slopes would cover a point, the lowest has it. At each end of its
// wall a slope either stops, and an upright face closes it, or it runs on:
//   - at a corner that turns towards the room, up or down to whichever walls it meets, unless it would meet the floor;
//   - at a corner that turns away, if the wall there has a slope too, up to the hip in which the two meet.
// So slopes, their end faces, the ceiling and the walls always close the room.
namespace tessor::RoofBevelHelper {

// The geometry of all slopes that are bound to a wall and rise to the ceiling, cut against each other.
std::vector<RoofSlope> CalculateCuttedBevels(const Room& room);

// The area that the slope would have on this wall if the room had no other slopes, in the plane of its front face.
Area GetRoofFrontArea(const RoofBevel& bevel, const Wall& wall, const Room& room);

// Not used by the planner:
// The point where three planes of the form Normal * p + D = 0 meet. For planes made from a point (Normal * p = D), the
// result is negated. Zero if the planes don't meet in a single point.
Float3 GetThreePlanesIntersectionPoint(const Plane& plane1, const Plane& plane2, const Plane& plane3);
// The determinant of the matrix with these rows.
float Determinant3x3(Float3 line0, Float3 line1, Float3 line2);

}  // namespace tessor::RoofBevelHelper
