#pragma once
#include <vector>

#include "geometry/shapes/Area.h"

namespace tessor {

struct RoofSlope;
struct Room;
struct Wall;

// The outlines of a wall's two faces, each in the plane of its face: as wide as the corners leave it, and up to the
// slopes that it meets.
namespace WallHelper {

Area GetWallFrontFaceArea(const Wall& wall, const Room& room, const std::vector<RoofSlope>& slopes);
// The back face rises above the wall's top by the thickness of the roof where a slope ends at the wall.
Area GetWallBackFaceArea(const Wall& wall, const Room& room, const std::vector<RoofSlope>& slopes);

}  // namespace WallHelper

}  // namespace tessor
