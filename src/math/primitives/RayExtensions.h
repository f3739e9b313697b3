#pragma once
#include <optional>

#include "math/primitives/Intersect.h"
#include "math/primitives/LineSegment.h"
#include "math/primitives/Ray.h"

namespace tessor {

// The point where the ray meets the segment, ends included, or the NaN vector.
Float2 LineSegmentIntersection(const Ray<Float2>& ray, const LineSegment& segment);

// Where the ray's line crosses the plane of the points with Normal * p = D. The distance is negative behind the origin.
std::optional<Intersect::RayHitResult<Float3>> RayPlaneIntersection(const Ray<Float3>& ray, const Plane& plane);

}  // namespace tessor
