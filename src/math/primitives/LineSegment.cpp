/*
 * Measures straight segments of the plane and finds where they meet. Distances to a point go
 * through the nearest point on the segment, and the distance between two segments is built on
 * those once a crossing is ruled out. The yes-or-no crossing test ignores touching ends, while the
 * functions that return a crossing point accept them, so one cannot stand in for the other.
 */
#include "math/primitives/LineSegment.h"

#include <algorithm>

#include "math/primitives/BoundingBoxExtensions.h"
#include "math/primitives/LineExtensions.h"
#include "math/vectors/VectorExtensions.h"

namespace tessor {

Float2 LineSegment::GetSegmentCenterPoint() const { return Start + DirectionTo(Start, End) * (Length() * 0.5f); }

Float2 LineSegment::GetNearestPointOnLineSegment(const Float2& point) const {
  float t = (point - Start) * (End - Start) / Float2::DistanceSquared(Start, End);
  // For a segment without a length t is 0 / 0, a NaN, which fails both comparisons and so gives
  // Start.
  if (t >= 1) return End;
  return t > 0 ? Start + (End - Start) * t : Start;
}

float LineSegment::DistanceToLineSegmentSquared(const Float2& point) const {
  return Float2::DistanceSquared(point, GetNearestPointOnLineSegment(point));
}

float LineSegment::DistanceTo(const LineSegment& segment) const {
  if (IntersectsWith(segment)) return 0;
  // Segments that do not cross are closest at one of their four ends. Touching ends, which the
  // test above leaves out, come to 0 here.
  return std::min(
      {DistanceTo(segment.Start), DistanceTo(segment.End), segment.DistanceTo(Start), segment.DistanceTo(End)});
}

bool LineSegment::IntersectsWith(const LineSegment& segment) const {
  auto separates = [](const LineSegment& line, const Float2& a, const Float2& b) {
    Float2 direction = line.End - line.Start;
    return Float2::ScalarCross(direction, a - line.Start) * Float2::ScalarCross(direction, b - line.Start) < 0;
  };
  return separates(*this, segment.Start, segment.End) && separates(segment, Start, End);
}

bool LineSegment::IntersectsWith(const BoundingBoxN<Float2>& box) const {
  auto corners = GetPolygon(box);
  for (int i = 0; i < 4; i++)
    if (IntersectsWith(LineSegment(corners[i], corners[(i + 1) % 4]))) return true;
  return false;
}

std::optional<Float2> LineSegment::TryGetLineSegmentIntersection(const LineSegment& segment) const {
  Float2 along = End - Start, across = segment.End - segment.Start, between = Start - segment.Start;
  float cross = Float2::ScalarCross(along, across);
  float t = Float2::ScalarCross(across, between) / cross;
  float u = Float2::ScalarCross(along, between) / cross;
  // Parallel segments make cross 0 and the quotients infinite or NaN. The negated test rejects
  // both; t < 0 || t > 1 would let NaN through.
  if (!(t >= 0 && t <= 1 && u >= 0 && u <= 1)) return std::nullopt;
  return along * t + Start;
}

std::optional<Float2> LineSegment::TryGetLineIntersection(const LineN<Float2>& line) const {
  constexpr float tolerance = 0.001f;
  auto crossing = TryGetIntersection(line, LineN<Float2>::FromPoints(Start, End), ParallelLinesTestEpsilon);
  if (!crossing) return std::nullopt;
  float length = Length();
  bool isWithin = Start.DistanceTo(*crossing) - length <= tolerance && End.DistanceTo(*crossing) - length <= tolerance;
  return isWithin ? crossing : std::nullopt;
}

std::optional<LineSegment> LineSegment::TryGetOverlap(const LineSegment& segment1, const LineSegment& segment2) {
  float slope = (segment1.End.Y - segment1.Start.Y) / (segment1.End.X - segment1.Start.X);
  // With a negative slope, y is mirrored, so that each segment runs from the minimum of its bounds to their maximum.
  Float2 mirror(1, slope < 0 ? -1 : 1);
  auto bounds = [&](const LineSegment& segment) {
    return BoundingBoxN(Float2::Modulate(segment.Start, mirror), Float2::Modulate(segment.End, mirror));
  };
  auto box1 = bounds(segment1), box2 = bounds(segment2);
  // Nearly level segments overlap only when they are exactly level and at one height.
  bool isLevel = std::abs(slope) <= 1e-5f;
  if (isLevel && Height(box1.Combine(box2)) > 0) return std::nullopt;
  // For (0, 4)-(4, 0) and (1, 3)-(6, -2) the mirrored boxes share (1, -3) to (4, 0), which is
  // mirrored back to (1, 3)-(4, 0).
  Float2 start = Float2::Maximize(box1.Minimum, box2.Minimum), end = Float2::Minimize(box1.Maximum, box2.Maximum);
  if (!LessEqualByAllComponents(start, end)) return std::nullopt;
  return LineSegment(Float2::Modulate(start, mirror), Float2::Modulate(end, mirror));
}

}  // namespace tessor
