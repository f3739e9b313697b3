#pragma once
#include <vector>

#include "geometry/StreightLine2D.h"
#include "geometry/shapes/tools/Segment2D.h"

// Where lines, segments and circles cross.
// Not used by the planner.
namespace tessor::Geom2D::Intersection {

// Lines count as parallel if the determinant of their directions, in mm², is no larger than this.
constexpr double Epsilon = 0.00001;

// Where two infinite lines cross; NaN if they are parallel.
Point2D Lines(const StreightLine2D& a, const StreightLine2D& b, double eps = Epsilon);
// Where two segments cross; NaN if they don't.
Point2D Segments(const Segment2D& s1, const Segment2D& s2, bool bIncludeEndingPoints, double epsilon = Epsilon);
bool CheckSegments(const Segment2D& s1, const Segment2D& s2, bool bIncludeEndingPoints, double epsilon = Epsilon);

// The points, none to two, where an infinite line meets a circle, in the line's direction.
std::vector<Point2D> CircleAndLine(const Point2D& center, double rSqr, const StreightLine2D& line);
// Where the line enters the circle and where it leaves it; NaN if it misses it.
Point2D CircleAndLineFirst(const Point2D& center, double rSqr, const StreightLine2D& line);
Point2D CircleAndLineLast(const Point2D& center, double rSqr, const StreightLine2D& line);
// Where the line from the segment's P1 through P2 leaves the circle, even if that is outside the segment.
Point2D CircleAndSegment(const Point2D& center, double rSqr, const Segment2D& segment);
// Whether the segment itself meets the circle's outline.
bool CheckCircleAndSegment(const Point2D& center, double rSqr, const Segment2D& segment);

}  // namespace tessor::Geom2D::Intersection
