#pragma once
#include "math/vectors/Float2.h"

namespace tessor {

// The nine named points of a box seen from above. Its top is the side with the smaller y.
enum class KeyPoint {
  TopLeft = 0,
  TopMiddle = 1,
  TopRight = 2,
  MiddleRight = 3,
  BottomRight = 4,
  BottomMiddle = 5,
  BottomLeft = 6,
  MiddleLeft = 7,
  Middle = 8
};

// The key point's offset from the centre of the box, in half widths and half heights.
constexpr Float2 GetMultipliers(KeyPoint point) {
  constexpr Float2 multipliers[] = {{-1, -1}, {0, -1}, {1, -1}, {1, 0}, {1, 1}, {0, 1}, {-1, 1}, {-1, 0}, {0, 0}};
  return multipliers[int(point)];
}

}  // namespace tessor
