#pragma once
#include "math/Float2.h"

namespace tessor::engine {

// A rectangle with its origin at the bottom left.
struct Rect {
  float X = 0, Y = 0, Width = 0, Height = 0;

  // The left and the top edge belong to it: the pointer's positions count the window's top row as its height.
  bool Contains(Float2 point) const {
    return point.X >= X && point.X < X + Width && point.Y > Y && point.Y <= Y + Height;
  }
};

}  // namespace tessor::engine
