/*
 * Measures polygons given as lists of corners, tests what lies inside them and derives new
 * outlines. Sides come from GetSegments or from a pair of indices that wraps round at the end. The
 * even-odd tests flip a flag at each side they meet, so the ring's direction doesn't matter to
 * them, while the ScalePolygon that takes a distance depends on it. Nothing is kept between calls.
 */
#include "math/polygons/PolygonTools.h"

#include <algorithm>

#include "math/primitives/RayExtensions.h"
#include "math/vectors/SignedRingArea.h"
#include "utility/EnumerableExtensions.h"
#include "utility/Errors.h"

namespace tessor::PolygonTools {
namespace {

// Twice the area of the triangle that a side forms with the origin, positive when it runs counterclockwise.
double Cross(double x1, double y1, double x2, double y2) { return x1 * y2 - x2 * y1; }

// Whether a ray from the point to the right meets the side. One of the side's ends belongs to it, the other doesn't.
bool RayMeetsSide(Float2 point, Float2 a, Float2 b) {
  // An end exactly at the ray's height counts as below it, so a ray through a corner where the
  // outline passes upwards is counted once. Level sides drop out, which keeps the divisor from
  // being 0. For a = (0, 0), b = (4, 2) and the point (1, 1), the side is met at x = 2, and 1 < 2
  // holds.
  return (a.Y > point.Y) != (b.Y > point.Y) && point.X < (b.X - a.X) * (point.Y - a.Y) / (b.Y - a.Y) + a.X;
}

// This works one way only: `other` must lie within `segment`, not the reverse.
bool LiesAlong(const LineSegment& segment, const LineSegment& other) {
  return segment.ContainsPoint(other.Start, 0.001f) && segment.ContainsPoint(other.End, 0.001f);
}

bool IsNearEnd(Float2 point, const LineSegment& segment, float epsilon) {
  return point.DistanceTo(segment.Start) < epsilon || point.DistanceTo(segment.End) < epsilon;
}

Float2 OutwardNormal(Float2 from, Float2 to) { return (to - from).Normalize().CcwOrt(); }

}  // namespace

std::vector<LineSegment> GetSegments(std::span<const Float2> points, bool cycle) {
  std::vector<LineSegment> segments;
  if (points.empty()) return segments;
  segments.reserve(points.size());
  for (size_t i = 1; i < points.size(); i++) segments.emplace_back(points[i - 1], points[i]);
  // A single point gives one side of zero length, and two points give the way there and back.
  if (cycle) segments.emplace_back(points.back(), points.front());
  return segments;
}

std::vector<Float2> WithoutRepeatedPoints(std::vector<Float2> points) {
  // std::unique compares direct neighbours only, so the loop below handles the seam of the ring.
  // (0, 0), (0, 0), (1, 0), (0, 0) becomes (0, 0), (1, 0).
  points.erase(std::unique(points.begin(), points.end()), points.end());
  while (points.size() > 1 && points.back() == points.front()) points.pop_back();
  return points;
}

float GetArea(std::span<const Float2> points) { return float(std::abs(SignedRingArea(points))); }

Float2 ComputeCentroid(std::span<const Float2> polygon) {
  if (polygon.empty()) throw IndexOutOfRangeError();
  // Measured from a corner, so that the digits of a polygon far from the origin don't cancel out.
  const double x0 = polygon[0].X, y0 = polygon[0].Y;
  // Sums the centroids of the triangles between the first corner and each side, weighted by their
  // signed area; the division by 3 is left to the end. The closing side touches the first corner
  // and adds nothing. For the square from (0, 0) to (2, 2), twiceArea is 8 and sumX is 24, so x is
  // 24 / (3 * 8) = 1.
  double twiceArea = 0, sumX = 0, sumY = 0;
  for (size_t i = 1; i < polygon.size(); i++) {
    double x1 = polygon[i - 1].X - x0, y1 = polygon[i - 1].Y - y0, x2 = polygon[i].X - x0, y2 = polygon[i].Y - y0;
    double cross = Cross(x1, y1, x2, y2);
    twiceArea += cross;
    sumX += (x1 + x2) * cross;
    sumY += (y1 + y2) * cross;
  }
  // One or two points end up here as well, and would otherwise divide by 0.
  if (twiceArea == 0) return Float2::NaN();
  return {float(x0 + sumX / (3 * twiceArea)), float(y0 + sumY / (3 * twiceArea))};
}

bool ContainsPoint(std::span<const Float2> polygon, Float2 point) {
  bool inside = false;
  // j trails i by one corner and starts at the last. For an empty polygon it wraps round, but is
  // never used.
  for (size_t i = 0, j = polygon.size() - 1; i < polygon.size(); j = i++)
    if (RayMeetsSide(point, polygon[i], polygon[j])) inside = !inside;
  return inside;
}

bool ContainsPoint(std::span<const Distance2> polygon, Distance2 point) {
  return ContainsPoint(Distance2::ToNativeArray(polygon), point.ToNativeUnits());
}

bool ContainsPoint2(std::span<const Float2> polygon, Float2 point) {
  const Ray<Float2> down{point, {0, -1}};
  bool inside = false;
  for (const LineSegment& side : GetSegments(polygon, true))
    if (!Float2::IsNaN(LineSegmentIntersection(down, side))) inside = !inside;
  return inside;
}

bool ContainsPoint(std::span<const Float2> polygon, Float2 point, float epsilon) {
  // The sides are checked first, since the even-odd test alone knows no tolerance.
  for (size_t i = 0, j = polygon.size() - 1; i < polygon.size(); j = i++)
    if (LineSegment(polygon[j], polygon[i]).ContainsPoint(point, epsilon)) return true;
  return ContainsPoint(polygon, point);
}

bool ContainsPolygon(std::span<const Float2> enclosingPolygon, std::span<const Float2> polygon, float epsilon) {
  const auto sides = GetSegments(polygon, true);
  for (const LineSegment& outer : GetSegments(enclosingPolygon, true)) {
    for (const LineSegment& side : sides) {
      auto crossing = outer.TryGetLineSegmentIntersection(side);
      // Sides that run along each other share points without crossing, so they are passed over.
      if (!crossing || LiesAlong(outer, side)) continue;
      if (!IsNearEnd(*crossing, side, epsilon) && !IsNearEnd(*crossing, outer, epsilon)) return false;
    }
  }
  return true;
}

std::vector<Float2> ScalePolygon(Float2 center, std::span<const Float2> points, float scaleFactor) {
  return SelectArray(points, [&](Float2 point) { return point + (point - center) * scaleFactor; });
}

std::vector<Range<float>> FindPartsInside(std::span<const LineSegment> sides, Float2 start, Float2 direction) {
  std::vector<float> borders;
  for (const LineSegment& side : sides) {
    // The signs of `before` and `after` tell on which side of the line the two ends lie. They
    // differ where a border is added, so before - after isn't 0. With -1 and 3, the line is met at
    // -1 / -4 = 0.25 of the side.
    const Float2 from = side.Start - start, to = side.End - start;
    const float before = Float2::Dot(from, direction.CwOrt()), after = Float2::Dot(to, direction.CwOrt());
    if ((before < 0) != (after < 0))
      borders.push_back(Float2::Dot(Float2::Lerp(from, to, before / (before - after)), direction));
  }
  std::ranges::sort(borders);
  std::vector<Range<float>> parts;
  // Closed rings cross the line an even number of times, so the sorted borders enter and leave by
  // turns: 1, 3, 5, 8 gives 1 to 3 and 5 to 8. Holes need no special case.
  for (size_t i = 0; i + 1 < borders.size(); i += 2) parts.push_back({borders[i], borders[i + 1]});
  return parts;
}

std::vector<Float2> ScalePolygon(std::span<const Float2> points, float distance) {
  std::vector<Float2> moved;
  moved.reserve(points.size());
  const size_t count = points.size();
  for (size_t i = 0; i < count; i++) {
    Float2 before = OutwardNormal(points[(i + count - 1) % count], points[i]);
    Float2 after = OutwardNormal(points[i], points[(i + 1) % count]);
    // The corner moves to where the two moved sides meet. `spread` is 0 where the sides turn straight back, and 2 where
    // they run straight on.
    float spread = 1 + before * after;
    // Dividing by `spread` makes the corner move by exactly `distance` along both normals. With
    // normals (1, 0) and (0, 1) and a distance of 2, spread is 1 and the corner moves by (2, 2).
    moved.push_back(spread < 1e-6f ? points[i] : points[i] + (before + after) * (distance / spread));
  }
  return moved;
}

}  // namespace tessor::PolygonTools
