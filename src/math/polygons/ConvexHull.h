#pragma once
#include <vector>

#include "math/vectors/Float2.h"

namespace tessor::ConvexHull {

// The corners of the smallest convex outline around the points, counterclockwise with y up. It ends with the leftmost
// point, the first of them in the list. Corners closer than 0.01 to their neighbour are left out.
std::vector<Float2> CalculateConvexHull(std::vector<Float2> points);

}  // namespace tessor::ConvexHull
