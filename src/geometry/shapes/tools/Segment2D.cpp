/*
 * Tests where segments meet each other or a circle, and treats a list of segments as a closed
 * outline. The crossing of two segments is found in two steps: first the crossing point of their
 * infinite lines, then a check of whether that point counts for both segments. Circle tests solve
 * a quadratic for the position along the line, where 0 is the first point and 1 the second.
 */
#include "geometry/shapes/tools/Segment2D.h"

#include <utility>

#include "geometry/shapes/AffineTransform.h"
#include "geometry/shapes/Area.h"
#include "geometry/shapes/CurveMath.h"
#include "geometry/shapes/GeneralPath.h"

namespace tessor::Geom2D {

namespace {

bool IsBetween(double value, double end1, double end2, double tolerance) {
  return Lesser(end1, end2) <= value + tolerance && value - tolerance <= Greater(end1, end2);
}

bool IsInBoxOf(const Segment2D& segment, const Point2D& p, double tolerance) {
  return IsBetween(p.X, segment.P1.X, segment.P2.X, tolerance) && IsBetween(p.Y, segment.P1.Y, segment.P2.Y, tolerance);
}

// Whether the ends of `segment` lie on different sides of `line`, and not on it.
bool CrossesLine(const Segment2D& segment, const Segment2D& line) {
  auto side = [&](const Point2D& p) { return RelativeCCW(line.P1.X, line.P1.Y, line.P2.X, line.P2.Y, p.X, p.Y); };
  return side(segment.P1) * side(segment.P2) < 0;
}

// The line from p1 through p2 is p1 + t (p2 - p1), and meets a circle where A t² + B t + C is 0.
struct CircleEquation {
  double A, B, C;

  // For radius 5 around the origin and a line from (-10, 0) to (10, 0), A = 400, B = -400 and C =
  // 75, so the roots are 0.25 and 0.75, which are the points (-5, 0) and (5, 0).
  CircleEquation(const Point2D& center, double rSqr, const Point2D& p1, const Point2D& p2) {
    const Vector2D along(p1, p2), fromCenter(center, p1);
    A = along.LengthSqr();
    B = 2 * (fromCenter * along);
    C = fromCenter.LengthSqr() - rSqr;
  }
  // NaN if the line misses the circle.
  double NearRoot() const { return (-B - std::sqrt(B * B - 4 * A * C)) / (2 * A); }
  double FarRoot() const { return (-B + std::sqrt(B * B - 4 * A * C)) / (2 * A); }
};

}  // namespace

// Assigns a whole new segment, because swapping only P1 and P2 would leave Vector pointing the old
// way.
void Segment2D::Reverse() { *this = {P2, P1}; }

bool Segment2D::CrossedWith(const Segment2D& l, bool bIncludeEndingPoints) const {
  Point2D crossPoint;
  return CrossedWith(l, crossPoint, bIncludeEndingPoints);
}

bool Segment2D::CrossedWith(const Segment2D& l, Point2D& crossPoint, bool bIncludeEndingPoints, double epselon) const {
  crossPoint = AbsoluteCross(l);
  return MeetsAt(l, crossPoint, bIncludeEndingPoints, epselon);
}

bool Segment2D::MeetsAt(const Segment2D& l, const Point2D& crossPoint, bool bIncludeEndingPoints,
                        double epselon) const {
  if (crossPoint.IsNaN()) return false;
  // The point already lies on both lines, so a box test is enough to place it on the segments.
  if (bIncludeEndingPoints) return IsInBoxOf(*this, crossPoint, epselon) && IsInBoxOf(l, crossPoint, epselon);
  // Here crossPoint and epselon play no part: each segment must have its ends on opposite sides of
  // the other.
  return CrossesLine(*this, l) && CrossesLine(l, *this);
}

Point2D Segment2D::GetIntersectionWithCircle(const Point2D& c, double rSqr, const Point2D& p1, const Point2D& p2) {
  return p1 + Vector2D(p1, p2) * CircleEquation(c, rSqr, p1, p2).FarRoot();
}

bool Segment2D::HasIntersectionWithCircle(double x0, double y0, double r2, double x1, double y1, double x2, double y2) {
  const CircleEquation equation({x0, y0}, r2, {x1, y1}, {x2, y2});
  // A segment this short is treated as a point, which also avoids dividing by an A near zero.
  if (equation.A < 1e-5) return std::abs(equation.C) < 1e-5;
  auto isOnSegment = [](double t) { return 0 <= t && t <= 1; };
  // NaN roots fail both comparisons, so a miss gives false, as does a segment wholly inside the
  // circle, with one root below 0 and the other above 1.
  return isOnSegment(equation.NearRoot()) || isOnSegment(equation.FarRoot());
}

std::string Segment2D::ToString() const { return P1.ToString() + " -> " + P2.ToString(); }

Rectangle2D Segment2DCollection::Bounds() const {
  if (empty()) return {Point2D::NaN(), Point2D::NaN()};
  // Starts from a real point, so that the origin isn't drawn into the box.
  Rectangle2D bounds(front().P1.X, front().P1.Y, 0, 0);
  for (const Segment2D& segment : *this) {
    bounds.Add(segment.P1);
    bounds.Add(segment.P2);
  }
  return bounds;
}

void Segment2DCollection::Transform(const AffineTransform& at) {
  for (Segment2D& segment : *this) segment = {at.Transform(segment.P1), at.Transform(segment.P2)};
}

const Segment2D* Segment2DCollection::GetPrevious(int segIndex) const {
  if (segIndex < 0 || segIndex >= (int)size()) return nullptr;
  // The chain wraps round, so a lone segment is its own neighbour.
  return segIndex == 0 ? &back() : &(*this)[segIndex - 1];
}

const Segment2D* Segment2DCollection::GetNext(int segIndex) const {
  if (segIndex < 0 || segIndex >= (int)size()) return nullptr;
  return segIndex == (int)size() - 1 ? &front() : &(*this)[segIndex + 1];
}

Area Segment2DCollection::ToArea() const {
  GeneralPath path;
  if (!empty()) path.MoveTo(front().P1);
  // Only P2 is read from here on, so a gap before the next P1 is bridged by a straight line.
  for (const Segment2D& segment : *this) path.LineTo(segment.P2);
  return Area(path);
}

}  // namespace tessor::Geom2D
