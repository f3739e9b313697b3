/*
 * Solves for a parameter along the first line, in Lines for two lines and in CircleAndLine for a
 * line and a circle. The other functions filter or pick from these results, or leave the question
 * to Segment2D. A missing crossing is NaN, or an empty list from CircleAndLine.
 */
#include "geometry/shapes/tools/Intersection.h"

#include <cmath>

namespace tessor::Geom2D::Intersection {

Point2D Lines(const StreightLine2D& a, const StreightLine2D& b, double eps) {
  const Vector2D along(a.P1, a.P2), other(b.P1, b.P2);
  const double determinant = along * other.Normal();
  // The negated test also turns away a NaN determinant.
  if (!(std::abs(determinant) > eps)) return Point2D::NaN();
  // The normal's sign cancels out. For a from (0, 0) to (4, 0) and b from (1, -1) to (1, 1) the
  // quotient is 1/4, which gives (1, 0).
  return a.P1 + along * (Vector2D(a.P1, b.P1) * other.Normal() / determinant);
}

Point2D Segments(const Segment2D& s1, const Segment2D& s2, bool bIncludeEndingPoints, double epsilon) {
  // Parallel segments give NaN here even if they overlap, and the result is then NaN whatever
  // MeetsAt answers.
  const Point2D crossing = Lines(s1, s2, epsilon);
  return s1.MeetsAt(s2, crossing, bIncludeEndingPoints, epsilon) ? crossing : Point2D::NaN();
}

bool CheckSegments(const Segment2D& s1, const Segment2D& s2, bool bIncludeEndingPoints, double epsilon) {
  return !Segments(s1, s2, bIncludeEndingPoints, epsilon).IsNaN();
}

std::vector<Point2D> CircleAndLine(const Point2D& center, double rSqr, const StreightLine2D& line) {
  const Vector2D along(line.P1, line.P2), toStart(center, line.P1);
  const double a = along.LengthSqr(), halfB = along * toStart;
  const double discriminant = halfB * halfB - a * (toStart.LengthSqr() - rSqr);
  // A line whose two points coincide has a == 0 and would lead to a division by zero below.
  if (!(discriminant >= 0) || a == 0) return {};
  const double root = std::sqrt(discriminant);
  if (root == 0) return {line.P1 + along * (-halfB / a)};
  // As a is positive, the smaller parameter comes first; CircleAndLineFirst and CircleAndLineLast
  // rely on this order. For rSqr 25 around (0, 0) and the line from (-10, 3) to (0, 3), the
  // parameters are 0.6 and 1.4, so the points are (-4, 3) and (4, 3).
  return {line.P1 + along * ((-halfB - root) / a), line.P1 + along * ((-halfB + root) / a)};
}

Point2D CircleAndLineFirst(const Point2D& center, double rSqr, const StreightLine2D& line) {
  const std::vector<Point2D> points = CircleAndLine(center, rSqr, line);
  return points.empty() ? Point2D::NaN() : points.front();
}

Point2D CircleAndLineLast(const Point2D& center, double rSqr, const StreightLine2D& line) {
  const std::vector<Point2D> points = CircleAndLine(center, rSqr, line);
  return points.empty() ? Point2D::NaN() : points.back();
}

Point2D CircleAndSegment(const Point2D& center, double rSqr, const Segment2D& segment) {
  return Segment2D::GetIntersectionWithCircle(center, rSqr, segment.P1, segment.P2);
}

bool CheckCircleAndSegment(const Point2D& center, double rSqr, const Segment2D& segment) {
  const Point2D &p1 = segment.P1, &p2 = segment.P2;
  return Segment2D::HasIntersectionWithCircle(center.X, center.Y, rSqr, p1.X, p1.Y, p2.X, p2.Y);
}

}  // namespace tessor::Geom2D::Intersection
