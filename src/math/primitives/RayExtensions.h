#pragma once
#include "math/primitives/LineSegment.h"
#include "math/primitives/Ray.h"

namespace tessor {

// The point where the ray meets the segment, ends included, or the NaN vector.
Float2 LineSegmentIntersection(const Ray<Float2>& ray, const LineSegment& segment);

}  // namespace tessor
