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
bool CheckSegments(const Segment2D& s1, const Segment2D& s2, bool bIncludeEndingPoints, double epsilon = Epsilon);

// None, one or two points of an infinite line, in its direction.
std::vector<Point2D> CircleAndLine(const Point2D& center, double rSqr, const StreightLine2D& line);
// Where the line enters the circle and where it leaves it; NaN if it misses it.
Point2D CircleAndLineFirst(const Point2D& center, double rSqr, const StreightLine2D& line);
Point2D CircleAndLineLast(const Point2D& center, double rSqr, const StreightLine2D& line);
// Where the segment leaves the circle, even beyond its ends.
Point2D CircleAndSegment(const Point2D& center, double rSqr, const Segment2D& segment);
// The segment itself meets the circle's outline.
bool CheckCircleAndSegment(const Point2D& center, double rSqr, const Segment2D& segment);

}  // namespace tessor::Geom2D::Intersection
