/*
 * Turns outlines into points, rings and separate paths and back, and measures or rescales them.
 * Most functions walk the outline through PathSegments, where the flatness decides whether curves
 * arrive whole or as straight lines. The centre and the distance between shapes are computed from
 * the points gathered that way, so they are approximate for curves. Nothing is kept between calls.
 */
#include "geometry/shapes/tools/ShapeTools.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "geometry/shapes/PathSegments.h"

namespace tessor::Geom2D::ShapeTools {

Point2DCollection CreatePointsFromShape(const Shape& shape, const AffineTransform* matrix, double flatness) {
  Point2DCollection points;
  for (const PathSegment& segment : PathSegments(shape, matrix, flatness))
    for (int i = 0; i < PointCount(segment.Kind); ++i) points.push_back(segment.PointAt(i));
  return points;
}

Point2DCollection CreatePointsFromShape(const Shape& shape, bool skipControlPoints) {
  if (!skipControlPoints) return CreatePointsFromShape(shape, nullptr, std::numeric_limits<double>::quiet_NaN());
  Point2DCollection ends;
  for (const PathSegment& segment : PathSegments(shape))
    if (segment.Kind != PathIteratorSeg::Close) ends.push_back(segment.End());
  return ends;
}

std::vector<GeneralPath> SeparateShape(const Shape& shape, double flatness) {
  std::vector<GeneralPath> paths;
  GeneralPath current;
  for (const PathSegment& segment : PathSegments(shape, nullptr, flatness)) {
    const bool isMove = segment.Kind == PathIteratorSeg::MoveTo;
    // A MoveTo belongs to the path it starts, so the finished path is stored before the segment is
    // added. A Close belongs to the path it ends, so there the path is stored afterwards.
    if (isMove && !current.IsEmpty()) paths.push_back(std::exchange(current, {}));
    current.Add(segment.Kind, segment.Coords);
    if (segment.Kind == PathIteratorSeg::Close && !current.IsEmpty()) paths.push_back(std::exchange(current, {}));
  }
  return paths;
}

Ring ShapeToRing(const Shape& shape) {
  Ring ring;
  for (const PathSegment& segment : PathSegments(shape, nullptr, 1)) {
    // Stopping here keeps the closing edge from adding the start point a second time.
    if (segment.Kind == PathIteratorSeg::Close) break;
    ring.Add(segment.End());
  }
  return ring;
}

GeneralPath ConvertPointsToGeneralPath(const Point2DCollection& points, bool closePath) {
  GeneralPath path;
  for (const Point2D& p : points) {
    if (path.IsEmpty()) {
      path.MoveTo(p);
    } else {
      path.LineTo(p);
    }
  }
  if (closePath) path.ClosePath();
  return path;
}

bool IsAreaContainsCubicCurves(const Area& area) {
  return std::any_of(area.Curves().begin(), area.Curves().end(),
                     [](const CurvePtr& piece) { return piece->GetOrder() == 3; });
}

Area FitShapeToBounds(const Shape& shape, const Rectangle2D& bounds) {
  if (bounds.IsEmpty()) throw ArgumentError("wrong bounds specified", "bounds");
  const Rectangle2D own = shape.GetBounds();
  if (own.IsEmpty()) throw ArgumentError("The shape has no width or no height.", "shape");
  Area area(shape);
  area.Normalize();
  // Each axis has its own factor, so proportions can change: 50 x 20 fitted to 100 x 100 is scaled
  // by 2 and 5. Moving comes last, since scaling would also multiply the offset.
  return area.Scale(bounds.Width / own.Width, bounds.Height / own.Height).Translate(bounds.MinX(), bounds.MinY());
}

Point2D FindCenterOfMass(const Shape& shape) {
  Point2DCollection points = CreatePointsFromShape(shape, nullptr, 5);
  // A start point repeated at the end would count twice. For a square from (0, 0) to (10, 10) it
  // would pull the mean from (5, 5) to (4, 4).
  if (points.size() > 1 && points.front() == points.back()) points.pop_back();
  if (points.empty()) return Point2D::NaN();
  Vector2D sum;
  for (const Point2D& p : points) sum = sum + Vector2D(p);
  return (sum / (double)points.size()).GetPoint();
}

double GetDistanceBetweenShapes(const Shape& shape1, const Shape& shape2) {
  // Returned as it is if the first shape has no points. Swapping the shapes can change the result,
  // since only corners of the first are measured.
  double least = std::numeric_limits<double>::max();
  for (const Point2D& corner : CreatePointsFromShape(shape1, nullptr, 5))
    least = std::min(least, shape2.GetDistanceFromPoint(corner));
  return least;
}

}  // namespace tessor::Geom2D::ShapeTools
