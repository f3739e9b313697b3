#pragma once
#include <functional>

#include "geometry/shapes/AffineTransform.h"

// The hash that lets transforms be the keys of a container.
// Not used by the planner.
template <>
struct std::hash<tessor::AffineTransform> {
  size_t operator()(const tessor::AffineTransform& transform) const {
    size_t sum = 0;
    // 0 and -0 are equal and so need the same hash: adding 0 turns -0 into 0.
    for (double element : transform.GetMatrix()) sum = sum * 31 + std::hash<double>()(element + 0.0);
    return sum;
  }
};
