#include "views/constraints/RectangleConstraint.h"

#include <algorithm>

#include "model/settings/Settings.h"
#include "views/constraints/RectangularObjectConstraintHelper.h"

namespace tessor {

bool RectangleConstraint::IsConstrainedRectangularObjectPosition(const Room& room, const BoxObjectPositionInfo& box) {
  const auto walls = RectangularObjectConstraintHelper::ForPlan(room);
  return walls && walls->SticksOut(box);
}

BoxObjectPositionInfo RectangleConstraint::ConstrainPosition(const Room& room, const BoxObjectPositionInfo& box,
                                                             Distance2 place, bool findClosestPoint) {
  if (const auto walls = RectangularObjectConstraintHelper::ForPlan(room))
    return walls->CalculatePosition(box, place, findClosestPoint);
  BoxObjectPositionInfo moved = box;
  moved.Location = {place, box.Location.Z};
  return moved;
}

bool RectangleSizeConstraint::ConstrainBlock(const BoxObjectPositionInfo& box) {
  return std::min(box.Scale.X, box.Scale.Y) < Settings::MinimumBlockSize;
}

}  // namespace tessor
