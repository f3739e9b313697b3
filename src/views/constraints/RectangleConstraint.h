#pragma once
#include "model/elements/BoxObjectPositionInfo.h"

namespace tessor {

struct Room;

// Keeps boxes inside the walls, as seen from above. Without walls they may be anywhere.
namespace RectangleConstraint {

// Whether the box sticks out.
bool IsConstrainedRectangularObjectPosition(const Room& room, const BoxObjectPositionInfo& box);

// The box at the place, or where it fits next to that. Without `findClosestPoint` it goes only as far as it gets from
// where it is. Its height stays.
BoxObjectPositionInfo ConstrainPosition(const Room& room, const BoxObjectPositionInfo& box, Distance2 place,
                                        bool findClosestPoint);

}  // namespace RectangleConstraint

namespace RectangleSizeConstraint {

// Whether the box is too small to be taken hold of in the plan.
bool ConstrainBlock(const BoxObjectPositionInfo& box);

}  // namespace RectangleSizeConstraint

}  // namespace tessor
