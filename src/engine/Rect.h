#pragma once
#include <algorithm>

#include "math/vectors/Float2.h"

namespace tessor::engine {

// A rectangle with its origin at the bottom left.
struct Rect {
  float X = 0, Y = 0, Width = 0, Height = 0;

  Float2 Centre() const { return {X + Width / 2, Y + Height / 2}; }

  // The left and top edges count as inside, the right and bottom ones don't: the pointer's y in the window's top row of
  // pixels equals the window's height.
  bool Contains(Float2 point) const {
    return point.X >= X && point.X < X + Width && point.Y > Y && point.Y <= Y + Height;
  }

  // The intersection with `other`. Its width and height are 0 when the two don't overlap.
  Rect ClippedTo(const Rect& other) const {
    const float left = std::max(X, other.X), bottom = std::max(Y, other.Y);
    const float right = std::min(X + Width, other.X + other.Width);
    const float top = std::min(Y + Height, other.Y + other.Height);
    if (right <= left || top <= bottom) return {left, bottom, 0, 0};
    return {left, bottom, right - left, top - bottom};
  }

  // The smallest rectangle that contains this one and `other`.
  Rect JoinedWith(const Rect& other) const {
    const float left = std::min(X, other.X), bottom = std::min(Y, other.Y);
    return {left, bottom, std::max(X + Width, other.X + other.Width) - left,
            std::max(Y + Height, other.Y + other.Height) - bottom};
  }
};

}  // namespace tessor::engine
