#pragma once
#include <span>

#include "geometry/Ring.h"

namespace tessor::Geom2D {
class Arc2D;
class Area;
class GeneralPath;
class Line2D;
class Segment2DCollection;
class Shape;
struct PathIterator;
}  // namespace tessor::Geom2D

// Outlines as rings of points, which is how they are triangulated and drawn.
namespace tessor::Geom2D::RingTools {

// The closed rings of a shape, its curves as straight lines within the flatness: the outer rings counterclockwise, each
// with its holes clockwise inside, and so on. With isCorrectionNeeded, rings that cross themselves or each other are
// taken apart first.
RingCollection ShapeToRings(const Shape& shape, double flatness, bool isCorrectionNeeded = false);
// Like ShapeToRings, but the rings keep the path's order and direction, and holes are not nested in their outlines.
RingCollection ShapeToRingCollection(const Shape& shape, double flatness);
// Whether every point of partToTest lies inside sourcePart or on its outline.
bool IsInternalPart(const Ring& sourcePart, const Ring& partToTest, double flatness);

// The area that a path encloses, in mm²: positive for the outlines of an Area, negative for its holes.
double CalculateShapeArea(PathIterator& path);
double CalculateShapeArea(const Area& area);

// Not used by the planner:
double AreaBy3Points(const Point2D& p1, const Point2D& p2, const Point2D& p3);
// Removes each point that makes a triangle of less than minArea with its neighbours.
void RemoveRepeatingPoints(Point2DCollection& points, bool checkLastPoint, double minArea = 5);
// Removes the nearly collinear points from each ring of the area and unites the rings, which fills the holes.
Area RemoveRepeatingPoints(const Area& area);
// The closed path through the ring's points; empty if one of them is NaN.
GeneralPath RingToGeneralPath(const Ring& ring);
Area RingToArea(const Ring& ring);
// Whether the point lies in the segment's box, and its distance from the line times the segment's length is below eps.
bool IsPointBelongToLine(const Line2D& line, const Point2D& pt, double eps);
// The nearest point of a segment, or of the infinite line as long as that lies within 1 mm of the segment.
Point2D FindNearestPoint(const Line2D& line, const Point2D& point);
// The nearest point of an arc, taken as a piece of a circle.
Point2D FindNearestPoint(const Arc2D& arc, const Point2D& point);
Point2D SelectNearestPoint(const Point2D& sourcePoint, const Point2D& point1, const Point2D& point2);
// The ring with the nearest edge; null if there is none.
const Ring* GetNearestRing(std::span<const Ring> rings, const Point2D& position);
// These join loose segments to rings: the largest ring of all, or the outer ring of each connected part.
Ring GetLargestRing(const Segment2DCollection& segments);
RingCollection GetOutterRings(const Segment2DCollection& segments);

}  // namespace tessor::Geom2D::RingTools
