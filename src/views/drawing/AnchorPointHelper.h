#pragma once
#include "views/drawing/Shapes.h"

// Converts between the centre of a box and its nine anchor points. y grows downwards; a negative half height flips it.
namespace tessor::AnchorPointHelper {

// The offset from the centre of a box to `anchor`, in half widths and half heights.
constexpr Float2 AnchorToMultiplier(BasePointPosition anchor) {
  const int column = int(anchor) % 3, row = int(anchor) / 3;
  return {float(column - 1), float(row - 1)};
}

constexpr Float2 CalculateAnchorPointForHalfDimensions(BasePointPosition anchor, Float2 center, float halfWidth,
                                                       float halfHeight) {
  return center + Float2::Modulate(AnchorToMultiplier(anchor), {halfWidth, halfHeight});
}

constexpr Float2 CalculateCenterForAnchorPoint(BasePointPosition anchor, Float2 point, float halfWidth,
                                               float halfHeight) {
  return point - Float2::Modulate(AnchorToMultiplier(anchor), {halfWidth, halfHeight});
}

constexpr Float2 CalculateAnchorPointForAnchorPoint(BasePointPosition sourceAnchor, Float2 point, float halfWidth,
                                                    float halfHeight, BasePointPosition targetAnchor) {
  const Float2 center = CalculateCenterForAnchorPoint(sourceAnchor, point, halfWidth, halfHeight);
  return CalculateAnchorPointForHalfDimensions(targetAnchor, center, halfWidth, halfHeight);
}

}  // namespace tessor::AnchorPointHelper
