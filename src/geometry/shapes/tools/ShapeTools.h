#pragma once
#include <limits>
#include <vector>

#include "geometry/Line2DCollection.h"
#include "geometry/Ring.h"
#include "geometry/shapes/Area.h"
#include "geometry/shapes/GeneralPath.h"
#include "geometry/shapes/tools/Segment2D.h"

// Takes outlines apart and measures them. A flatness of NaN leaves curves as they are, any other makes them straight
// lines.
namespace tessor::Geom2D::ShapeTools {

// The straight edges of a shape; curves are left out.
Line2DCollection CreateLinesFromShape(const Shape& shape, const AffineTransform* matrix, double flatness);
std::vector<GeneralPath> SeparateShape(const Shape& shape, double flatness);

// Not used by the planner:
// A shape's segments and closing edges, each a Line2D, QuadCurve2D or CubicCurve2D. With removeEmptyShapes, those whose
// ends are closer than a squared distance of 0.1 are left out.
std::vector<Ref<Shape>> GetSeparatedShapes(const Shape& shape, bool removeEmptyShapes = false);
// The edges of a shape. A quadratic curve gives its chord and a cubic one an error; with skipCurves both are left out.
Segment2DCollection CreateSegmentsFromShape(const Shape& shape, const AffineTransform* matrix, double flatness,
                                            bool skipCurves = false);
Point2DCollection CreatePointsFromShape(const Shape& shape, const AffineTransform* matrix, double flatness);
Point2DCollection CreatePointsFromShape(const Shape& shape, bool skipControlPoints);
// The ring of the shape's first subpath.
Ring ShapeToRing(const Shape& shape);
GeneralPath ConvertPointsToGeneralPath(const Point2DCollection& points, bool closePath);
GeneralPath GetGeneralPathFromShapes(const std::vector<Ref<Shape>>& shapes);
Area GetAreaFromFaces(const std::vector<Ref<Shape>>& shapes);
bool IsAreaContainsCubicCurves(const Area& area);
// The least distance from a corner of the first shape to the outline of the second.
double GetDistanceBetweenShapes(const Shape& shape1, const Shape& shape2);
// Returns the squared distance from the outline; nearestPoint receives the nearest point of the outline.
double CalculateDistance(const Shape& shape, const Point2D& checkPoint, Point2D& nearestPoint);
double GetAreaPtDistSq(const Area& area, const Point2D& point, double linearCoeff);
// The nearest segment of the outline, or none for an empty area; nearestPoint receives the nearest point on it.
Ref<Shape> FindNearestShape(const Area& area, const Point2D& checkPoint, const AffineTransform* matrix,
                            Point2D& nearestPoint);
// These give the first of the nearest elements; NaN or null for an empty list.
Point2D SearchNearestPoint(const Line2DCollection& lines, const Point2D& point);
Point2D SearchNearestPoint(const Point2DCollection& points, const Point2D& point);
const Line2D* SearchNearestLine(const Line2DCollection& lines, const Point2D& checkPoint);
const Segment2D* SearchNearestSegment(const Segment2DCollection& segments, const Point2D& checkPoint);
// The nearer end of the nearest line.
Point2D SearchNearestCornerPoint(const Line2DCollection& lines, const Point2D& point);
void SearchMostDistantPoints(const Point2DCollection& points, Point2D& p1, Point2D& p2);
// The mean of the corners.
Point2D FindCenterOfMass(const Shape& shape);
// The distance from the point to the outline.
double GetInscribedRadius(const Shape& shape, const Point2D& point);
Point2DCollection GetIntersectionPoints(const Shape& shape, const Line2D& line);
Point2DCollection FindShapeSelfIntersections(const Shape& shape);
// The shape scaled and moved to fill the rectangle.
Area FitShapeToBounds(const Shape& shape, const Rectangle2D& bounds);

}  // namespace tessor::Geom2D::ShapeTools
