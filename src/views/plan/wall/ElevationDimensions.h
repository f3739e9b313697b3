#pragma once
#include <vector>

#include "math/primitives/BoundingBoxN.h"
#include "utility/Ref.h"
#include "views/dimensions/DimensionParameters.h"

namespace tessor {

enum class DimensioningType;
struct ConstructiveAperture;
struct Room;
struct Wall;

// Lengths in the elevation of a wall.
namespace ElevationDimensions {

// Of the wall, along the floor.
DimensionParameters MeasureWall(const Wall& wall, const Room& room);
// Where something is at the wall, along its top and up its start. Either both sides count or the middle.
std::vector<DimensionParameters> MeasurePlace(const Wall& wall, const Room& room, const BoundingBoxN<Float2>& frame,
                                              DimensioningType type);

// Where the lower edge of such a door or window is as a rule, down from the top of the wall.
Distance GetUsualSill(const Ref<Wall>& wall, const Room& room, const ConstructiveAperture& opening, Distance height);

}  // namespace ElevationDimensions

}  // namespace tessor
