#pragma once
#include <vector>

#include "geometry/StreightLine2D.h"
#include "geometry/shapes/tools/Segment2D.h"

// Where lines, segments and circles cross.
namespace tessor::Geom2D::Intersection {

// By the determinant of the two directions, in mm².
constexpr double Epsilon = 0.00001;

// Of infinite lines; NaN if they are parallel.
Point2D Lines(const StreightLine2D& a, const StreightLine2D& b, double eps = Epsilon);
// NaN if the segments don't meet.
Point2D Segments(const Segment2D& s1, const Segment2D& s2, bool bIncludeEndingPoints, double epsilon = Epsilon);
// None, one or two points of an infinite line, in its direction.
std::vector<Point2D> CircleAndLine(const Point2D& center, double rSqr, const StreightLine2D& line);

}  // namespace tessor::Geom2D::Intersection
