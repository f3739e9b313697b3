#pragma once
#include <vector>

#include "geometry/shapes/Area.h"

namespace tessor {

struct RoofSlope;
struct Room;
struct Wall;

// The outlines of a wall's front and back face, each in its own plane. They reach from corner to corner, and from the
// floor up to the ceiling or to the roof slopes above the wall. What follows from the wall alone is in
// WallExtensions.h.
namespace WallHelper {

Area GetWallFrontFaceArea(const Wall& wall, const Room& room, const std::vector<RoofSlope>& slopes);
// The back face rises above the wall's top by the thickness of the roof where a slope ends at the wall.
Area GetWallBackFaceArea(const Wall& wall, const Room& room, const std::vector<RoofSlope>& slopes);

}  // namespace WallHelper

}  // namespace tessor
