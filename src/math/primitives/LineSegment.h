#pragma once
#include <optional>

#include "math/vectors/Float2.h"

namespace tessor {

template <IVector T>
struct BoundingBoxN;
template <IVector T>
struct LineN;

// A straight piece of the plane between two points, which may coincide.
struct LineSegment {
  Float2 End, Start;

  LineSegment() = default;
  LineSegment(const Float2& start, const Float2& end) : End(end), Start(start) {}

  float Length() const { return Float2::Distance(Start, End); }
  LineSegment Shift(const Float2& by) const { return {Start + by, End + by}; }
  Float2 GetSegmentCenterPoint() const;

  Float2 GetNearestPointOnLineSegment(const Float2& point) const;
  float DistanceToLineSegmentSquared(const Float2& point) const;
  float DistanceTo(const Float2& point) const { return std::sqrt(DistanceToLineSegmentSquared(point)); }
  float DistanceTo(const LineSegment& segment) const;
  bool ContainsPoint(const Float2& point, float epsilon) const { return DistanceTo(point) <= epsilon; }

  // True when each segment has its ends strictly on both sides of the other one: touching does not count.
  bool IntersectsWith(const LineSegment& segment) const;

  // Where two segments cross. Ends that touch count; parallel segments never meet.
  std::optional<Float2> TryGetLineSegmentIntersection(const LineSegment& segment) const;

  // Not used by the planner:
  // True when the segment crosses a side of the box, not when it lies inside.
  bool IntersectsWith(const BoundingBoxN<Float2>& box) const;
  // Where the segment crosses a line, up to 0.001 beyond either end. A segment on the line meets it at its start.
  std::optional<Float2> TryGetLineIntersection(const LineN<Float2>& line) const;
  // The common part of two segments of one line.
  static std::optional<LineSegment> TryGetOverlap(const LineSegment& segment1, const LineSegment& segment2);
};

}  // namespace tessor
