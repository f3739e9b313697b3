#pragma once
#include <span>

#include "geometry/shapes/Area.h"
#include "math/numbers/Range.h"
#include "math/primitives/CoordinateSpace2d.h"

// A plane divides space in two: what its normal points to lies before it, the rest behind.
namespace tessor::HalfSpace {

// Negative for a point behind the plane.
inline float GetDistanceBefore(const CoordinateSpace2d& plane, Float3 point) {
  return Float3::Dot(point - plane.OriginNative, plane.Normal);
}
// The least and the greatest distance of `points`, which lie in `other`.
Range<float> GetDistancesBefore(const CoordinateSpace2d& plane, const CoordinateSpace2d& other,
                                std::span<const Float2> points);

// The part of `plane` that lies behind `other`. Of parallel planes, the one is wholly before or behind the other.
Area GetPartBehind(const CoordinateSpace2d& plane, const CoordinateSpace2d& other);

// The same plane, seen from the other side.
inline CoordinateSpace2d TurnOver(const CoordinateSpace2d& plane) {
  return {plane.OriginNative, plane.DirectionY, plane.DirectionX};
}

}  // namespace tessor::HalfSpace
