/*
 * Finds the nearest point of a line or an arc by taking the nearest point of the infinite line or
 * the full circle, and falling back to an end where that point lies outside the piece.
 * SelectNearestPoint makes the final choice.
 */
#include <algorithm>
#include <cmath>
#include <numbers>

#include "geometry/shapes/tools/ArcTools.h"
#include "geometry/shapes/tools/RingTools.h"

namespace tessor::Geom2D::RingTools {

// On a tie, or if the first distance is NaN, point2 is returned.
Point2D SelectNearestPoint(const Point2D& sourcePoint, const Point2D& point1, const Point2D& point2) {
  return point1.DistanceSqr(sourcePoint) < point2.DistanceSqr(sourcePoint) ? point1 : point2;
}

bool IsPointBelongToLine(const Line2D& line, const Point2D& pt, double eps) {
  auto isBetween = [](double value, double a, double b) { return std::min(a, b) <= value && value <= std::max(a, b); };
  // The cross product is zero along the whole infinite line, so the box keeps `pt` between the
  // ends. For a horizontal or vertical line the box is flat, and eps gives no slack across it.
  return isBetween(pt.X, line.X1, line.X2) && isBetween(pt.Y, line.Y1, line.Y2) &&
         std::abs(Cross(pt - line.GetP1(), line.GetVector(false))) < eps;
}

Point2D FindNearestPoint(const Line2D& line, const Point2D& point) {
  const Point2D projection = line.GetProjection(point);
  if (projection.IsNaN()) return line.GetP1();
  // A projection less than 1 beyond an end is kept: for a line from (0, 0) to (10, 0), the point
  // (10.5, 3) gives (10.5, 0), but (12, 3) gives (10, 0).
  if (line.PtSegDist(projection) < 1) return projection;
  return SelectNearestPoint(point, line.GetP1(), line.GetP2());
}

Point2D FindNearestPoint(const Arc2D& arc, const Point2D& point) {
  if (point.IsNaN()) return Point2D::NaN();
  Point2D crossing1, crossing2;
  ShapeTools::CalculateIntersectionPointsArcWithLine(StreightLine2D(point, arc.Center()), arc, crossing1, crossing2);
  // If `point` is the arc's centre, there is no line and no crossing; an end of the arc is then as near as any point.
  Point2D nearest = SelectNearestPoint(point, arc.GetP1(), arc.GetP2());
  for (const Point2D& crossing : {crossing1, crossing2}) {
    const Vector2D radius(arc.Center(), crossing);
    // Y is negated so that angles grow from the X axis towards negative Y: a crossing straight
    // above the centre, at smaller Y, is at 90 degrees.
    const bool isOnArc = arc.ContainsAngle(std::atan2(-radius.Y, radius.X) * 180 / std::numbers::pi);
    if (isOnArc) nearest = SelectNearestPoint(point, crossing, nearest);
  }
  return nearest;
}

}  // namespace tessor::Geom2D::RingTools
