#pragma once
#include <vector>

#include "geometry/StreightLine2D.h"
#include "geometry/shapes/Arc2D.h"
#include "geometry/shapes/Line2D.h"

// Arcs, circles and straight lines.
// Not used by the planner.
namespace tessor::Geom2D::ShapeTools {

// Replaces cubic curves that are nearly circular by arcs, and joins neighbouring arcs of one circle.
std::vector<Ref<Shape>> ApproximateCubicCurvesWithArcs(const std::vector<Ref<Shape>>& shapes);

// Where the line crosses the whole circle of an arc; both points are NaN if it doesn't.
void CalculateIntersectionPointsArcWithLine(const StreightLine2D& line, const Arc2D& arc, Point2D& p1, Point2D& p2);
// Where the whole circles of two arcs cross; the points are not finite if they don't.
void CalculateIntersectionPointsArc2D(const Arc2D& arc1, const Arc2D& arc2, Point2D& p1, Point2D& p2);

// Whether the angle is within 0.05 degrees of 0, 90, 180, 270 or 360, or of their negatives.
bool IsStraigthAngle(double angle);
// Whether both have the same sign, and the magnitude of value1 exceeds that of value2 by less than eps.
bool IsNumberCloseTo(double value1, double value2, double eps);
bool AreLinesParallel(const Line2D& line1, const Line2D& line2);
bool AreLinesOrthogonal(const Line2D& line1, const Line2D& line2);
// The distance from the start of line1, at a right angle to it, to line2; NaN if that way never meets line2.
double GetDistanceBetweenParallelLines(const Line2D& line1, const Line2D& line2);
// The gap between segments that lie side by side; for others the distance from the nearer end of line2 to line1.
double GetDistanceBetweenLinesWithBoundPoints(const Line2D& line1, const Line2D& line2);
// Extends `line` in both directions to the borders of `fitBounds`; NaN if it misses that rectangle.
Line2D ExtendLineToFitRectangle(const Line2D& line, const Rectangle2D& fitBounds);

}  // namespace tessor::Geom2D::ShapeTools
