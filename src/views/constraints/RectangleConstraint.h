#pragma once
#include <vector>

#include "views/constraints/FlatBox.h"

namespace tessor {

struct Room;

// Keeps boxes inside the walls, as seen from above.
namespace RectangleConstraint {

std::vector<Distance2> GetRoomOutline(const Room& room);  // empty without walls

// Whether the box sticks out. Without walls it may be anywhere.
bool IsConstrainedRectangularObjectPosition(const Room& room, const BoxObjectPositionInfo& box);
bool IsConstrainedRectangularObjectPosition(const Room& room, const RectangularObjectEditInfo& info);

// Gives `wanted` if the current box, turned like `wanted`, fits at the pointer. Else `wanted` is put where that box is
// held, at the current height: at the nearest place, or without `findClosestPoint` as far as it gets from where it is.
// Without walls the current box stays.
BoxObjectPositionInfo ConstrainPosition(const Room& room, const BoxObjectPositionInfo& current,
                                        BoxObjectPositionInfo wanted, Distance2 mousePosition, bool findClosestPoint);
RectangularObjectEditInfo ConstrainPosition(const Room& room, const RectangularObjectEditInfo& current,
                                            const RectangularObjectEditInfo& wanted, Distance2 mousePosition);

bool IsConstrainedRectangularObject(const RectangularObjectEditInfo& info);  // by its size

}  // namespace RectangleConstraint

namespace RectangleSizeConstraint {

// Whether the rectangle is too small to be taken hold of in the plan.
bool ConstrainBlock(const RectangularObjectEditInfo& info);

}  // namespace RectangleSizeConstraint

}  // namespace tessor
