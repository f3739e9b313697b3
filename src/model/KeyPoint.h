#pragma once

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

}  // namespace tessor
