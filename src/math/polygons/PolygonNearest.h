#pragma once
#include <optional>
#include <span>

#include "math/primitives/LineSegment.h"

namespace tessor {

// A point of a polygon's outline, and the side on which it lies.
struct NearestOnPolygon {
  std::optional<LineSegment> Segment;  // missing for a polygon without points
  Float2 Point;
};

// The point of the polygon's outline, and the side it lies on, that is nearest to a point. The first of equally near
// sides is taken.
NearestOnPolygon GetNearestPointAndSegment(std::span<const Float2> polygon, Float2 point);
Float2 GetNearestPoint(std::span<const Float2> polygon, Float2 point);

// Not used by the planner:
std::optional<LineSegment> GetNearestSegment(std::span<const Float2> polygon, Float2 point);
// The side whose middle is nearest.
std::optional<LineSegment> GetNearestSegmentBySegmentCenter(std::span<const Float2> polygon, Float2 point);

}  // namespace tessor
