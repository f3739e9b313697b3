#pragma once
#include <vector>

#include "views/constraints/FlatBox.h"

namespace tessor {

struct Room;

// Keeps boxes inside the walls, as seen from above.
namespace RectangleConstraint {

std::vector<Distance2> GetRoomOutline(const Room& room);  // empty without walls

// Whether the box sticks out of the room. Always false in a room without walls.
bool IsConstrainedRectangularObjectPosition(const Room& room, const BoxObjectPositionInfo& box);

// Returns `wanted` if the current box, turned like `wanted`, fits at the pointer. Otherwise `wanted` is moved, at the
// current height, to the nearest place where that box fits, or without `findClosestPoint` as far as it can slide. In a
// room without walls `current` is returned.
BoxObjectPositionInfo ConstrainPosition(const Room& room, const BoxObjectPositionInfo& current,
                                        BoxObjectPositionInfo wanted, Distance2 mousePosition, bool findClosestPoint);

// Not used by the planner:
bool IsConstrainedRectangularObjectPosition(const Room& room, const RectangularObjectEditInfo& info);
RectangularObjectEditInfo ConstrainPosition(const Room& room, const RectangularObjectEditInfo& current,
                                            const RectangularObjectEditInfo& wanted, Distance2 mousePosition);
// Whether a side of the rectangle is shorter than Settings::MinimumBlockSize.
bool IsConstrainedRectangularObject(const RectangularObjectEditInfo& info);

}  // namespace RectangleConstraint

namespace RectangleSizeConstraint {

// Whether the rectangle is too small to be taken hold of in the plan.
bool ConstrainBlock(const RectangularObjectEditInfo& info);

}  // namespace RectangleSizeConstraint

}  // namespace tessor
