#pragma once
#include <vector>

#include "geometry/StreightLine2D.h"
#include "geometry/shapes/Arc2D.h"
#include "geometry/shapes/Line2D.h"

// Arcs, circles and straight lines.
namespace tessor::Geom2D::ShapeTools {

// Cubic curves that are nearly arcs of a circle become such, and neighbouring arcs of one circle become one.
std::vector<Ref<Shape>> ApproximateCubicCurvesWithArcs(const std::vector<Ref<Shape>>& shapes);

// With the whole circle of an arc; both points are NaN if there is no crossing.
void CalculateIntersectionPointsArcWithLine(const StreightLine2D& line, const Arc2D& arc, Point2D& p1, Point2D& p2);
// Not finite if the circles don't meet.
void CalculateIntersectionPointsArc2D(const Arc2D& arc1, const Arc2D& arc2, Point2D& p1, Point2D& p2);

// Within 0.05 degrees of a quarter turn, from 0 to 360.
bool IsStraigthAngle(double angle);
// Of the same sign, and value1 larger by less than eps.
bool IsNumberCloseTo(double value1, double value2, double eps);
bool AreLinesParallel(const Line2D& line1, const Line2D& line2);
bool AreLinesOrthogonal(const Line2D& line1, const Line2D& line2);
// From the start of line1 straight across to line2; NaN if it isn't there.
double GetDistanceBetweenParallelLines(const Line2D& line1, const Line2D& line2);
// Between segments side by side the gap, else from the nearer end of line2 to line1.
double GetDistanceBetweenLinesWithBoundPoints(const Line2D& line1, const Line2D& line2);
// From border to border; NaN if the line misses the rectangle.
Line2D ExtendLineToFitRectangle(const Line2D& line, const Rectangle2D& fitBounds);

}  // namespace tessor::Geom2D::ShapeTools
