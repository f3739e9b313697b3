#pragma once
#include <vector>

#include "math/BoundingBoxN.h"
#include "views/dimensions/DimensionParameters.h"

namespace tessor {

enum class DimensioningType;
struct Room;
struct Wall;

// Lengths in the elevation of a wall.
namespace ElevationDimensions {

// Of the wall, along the floor.
DimensionParameters MeasureWall(const Wall& wall, const Room& room);
// Where something is at the wall, along its top and up its start. Either both sides count or the middle.
std::vector<DimensionParameters> MeasurePlace(const Wall& wall, const Room& room, const BoundingBoxN<Float2>& frame,
                                              DimensioningType type);

}  // namespace ElevationDimensions

}  // namespace tessor
