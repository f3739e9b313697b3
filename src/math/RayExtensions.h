#pragma once
#include "math/LineSegment.h"
#include "math/Ray.h"

namespace tessor {

// The point where the ray meets the segment, ends included, or the NaN vector.
Float2 LineSegmentIntersection(const Ray<Float2>& ray, const LineSegment& segment);

}  // namespace tessor
