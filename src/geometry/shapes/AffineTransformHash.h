#pragma once
#include <functional>

#include "geometry/shapes/AffineTransform.h"

template <>
struct std::hash<tessor::AffineTransform> {
  size_t operator()(const tessor::AffineTransform& transform) const {
    size_t sum = 0;
    // Both zeros are equal, and adding 0 makes them the same.
    for (double element : transform.GetMatrix()) sum = sum * 31 + std::hash<double>()(element + 0.0);
    return sum;
  }
};
