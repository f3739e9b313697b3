// Outlines as separate segments, and what is measured from those.
#include <cmath>
#include <limits>

#include "geometry/shapes/CubicCurve2D.h"
#include "geometry/shapes/PathSegments.h"
#include "geometry/shapes/QuadCurve2D.h"
#include "geometry/shapes/tools/AreaTools.h"
#include "geometry/shapes/tools/RingTools.h"
#include "geometry/shapes/tools/ShapeTools.h"

namespace tessor::Geom2D::ShapeTools {

namespace {

// A closing edge falls into the default branch and becomes a Line2D back to the start of its
// subpath. So would a MoveTo, which draws nothing, so callers have to skip that kind first.
Ref<Shape> ToShape(const PathSegment& segment) {
  switch (segment.Kind) {
    case PathIteratorSeg::QuadTo:
      return New<QuadCurve2D>(segment.Start, segment.PointAt(0), segment.PointAt(1));
    case PathIteratorSeg::CubicTo:
      return New<CubicCurve2D>(segment.Start, segment.PointAt(0), segment.PointAt(1), segment.PointAt(2));
    default:
      return New<Line2D>(segment.Start, segment.End());
  }
}

}  // namespace

std::vector<Ref<Shape>> GetSeparatedShapes(const Shape& shape, bool removeEmptyShapes) {
  std::vector<Ref<Shape>> shapes;
  for (const PathSegment& segment : PathSegments(shape)) {
    if (segment.Kind == PathIteratorSeg::MoveTo) continue;
    if (!removeEmptyShapes || segment.Start.DistanceSqr(segment.End()) > 0.1) shapes.push_back(ToShape(segment));
  }
  return shapes;
}

Line2DCollection CreateLinesFromShape(const Shape& shape, const AffineTransform* matrix, double flatness) {
  Line2DCollection lines;
  for (const PathSegment& segment : PathSegments(shape, matrix, flatness))
    if (segment.IsStraight()) lines.Add(segment.Start, segment.End());
  return lines;
}

Segment2DCollection CreateSegmentsFromShape(const Shape& shape, const AffineTransform* matrix, double flatness,
                                            bool skipCurves) {
  Segment2DCollection segments;
  for (const PathSegment& segment : PathSegments(shape, matrix, flatness)) {
    // Curves have to be skipped before the next check, or a cubic one would raise the error even
    // with skipCurves.
    if (segment.Kind == PathIteratorSeg::MoveTo || (skipCurves && !segment.IsStraight())) continue;
    if (segment.Kind == PathIteratorSeg::CubicTo) throw NotImplementedError();
    segments.Add(segment.Start, segment.End());
  }
  return segments;
}

GeneralPath GetGeneralPathFromShapes(const std::vector<Ref<Shape>>& shapes) {
  GeneralPath path;
  // NaN stands for "no previous end", so the first piece starts a subpath of its own. After that,
  // a piece continues the subpath only if it starts exactly where the one before it ended.
  Point2D end = Point2D::NaN();
  for (const Ref<Shape>& shape : shapes) {
    const auto part = As<ShapePart>(shape);
    if (!part) throw InvalidCastError();
    path.Append(*shape, part->GetP1() == end);
    end = part->GetP2();
  }
  return path;
}

Area GetAreaFromFaces(const std::vector<Ref<Shape>>& shapes) {
  GeneralPath path;
  // Unlike in GetGeneralPathFromShapes, each piece is joined to the one before it even across a
  // gap. The list must therefore follow the outline in order.
  for (const Ref<Shape>& shape : shapes) path.Append(*shape, true);
  return Area(path);
}

namespace {

// The first of the nearest elements; null for an empty list.
template <class List, class DistanceOf>
auto FindNearest(const List& list, DistanceOf distanceOf) -> const typename List::value_type* {
  const typename List::value_type* nearest = nullptr;
  double least = std::numeric_limits<double>::max();
  for (const auto& element : list) {
    const double distance = distanceOf(element);
    // Written this way, the test also skips a distance of NaN, and on a tie it keeps the earlier
    // element. A list whose distances are all NaN thus gives null as well.
    if (!(distance < least)) continue;
    least = distance;
    nearest = &element;
  }
  return nearest;
}

}  // namespace

// The result points into `lines`, so it is valid only as long as that list lives and isn't
// changed.
const Line2D* SearchNearestLine(const Line2DCollection& lines, const Point2D& checkPoint) {
  return FindNearest(lines, [&](const Line2D& line) { return line.PtSegDistSq(checkPoint); });
}

const Segment2D* SearchNearestSegment(const Segment2DCollection& segments, const Point2D& checkPoint) {
  return FindNearest(segments, [&](const Segment2D& segment) { return segment.DistanceSegSqr(checkPoint); });
}

Point2D SearchNearestPoint(const Line2DCollection& lines, const Point2D& point) {
  const Line2D* line = SearchNearestLine(lines, point);
  return line ? RingTools::FindNearestPoint(*line, point) : Point2D::NaN();
}

Point2D SearchNearestPoint(const Point2DCollection& points, const Point2D& point) {
  if (point.IsNaN()) throw ArgumentError("point can't be NaN", "point");
  return points.GetNearestPointTo(point);
}

Point2D SearchNearestCornerPoint(const Line2DCollection& lines, const Point2D& point) {
  // The line is chosen first and its end second, so another line may have a nearer end. For the
  // point (40, 1), a line from (0, 0) to (100, 0) wins over one from (40, 5) to (40, 50), and the
  // result is (0, 0), although (40, 5) is nearer.
  const Line2D* line = SearchNearestLine(lines, point);
  return line ? RingTools::SelectNearestPoint(point, line->GetP1(), line->GetP2()) : Point2D::NaN();
}

void SearchMostDistantPoints(const Point2DCollection& points, Point2D& p1, Point2D& p2) {
  const Point2DCollection ends = points.GetMostDistantPoints();
  p1 = ends.empty() ? Point2D::NaN() : ends.front();
  p2 = ends.empty() ? Point2D::NaN() : ends.back();
}

double CalculateDistance(const Shape& shape, const Point2D& checkPoint, Point2D& nearestPoint) {
  // If the shape gives no line, this value is returned and nearestPoint stays NaN.
  // FindNearestShape relies on that to pass over such a segment.
  double least = std::numeric_limits<double>::max();
  nearestPoint = Point2D::NaN();
  for (const Line2D& line : CreateLinesFromShape(shape, nullptr, 1)) {
    const Point2D nearest = RingTools::FindNearestPoint(line, checkPoint);
    const double distance = nearest.DistanceSqr(checkPoint);
    if (!(distance < least)) continue;
    least = distance;
    nearestPoint = nearest;
  }
  return least;
}

double GetAreaPtDistSq(const Area& area, const Point2D& point, double linearCoeff) {
  double least = std::numeric_limits<double>::max();
  for (const Line2D& line : CreateLinesFromShape(area, nullptr, linearCoeff)) {
    const double distance = line.PtSegDistSq(point);
    // std::min would keep the old value and so hide a NaN. It is reported as 0 instead, as if the
    // point lay on the outline.
    if (std::isnan(distance)) return 0;
    least = std::min(least, distance);
  }
  return least;
}

Ref<Shape> FindNearestShape(const Area& area, const Point2D& checkPoint, const AffineTransform* matrix,
                            Point2D& nearestPoint) {
  Ref<Shape> nearest;
  double least = std::numeric_limits<double>::max();
  nearestPoint = Point2D::NaN();
  const Area cleaned = AreaTools::CleanShape(area);
  // The matrix is applied to the outline but not to checkPoint, so checkPoint must already be in
  // the transformed coordinates. The returned segment and nearestPoint are in those too.
  for (const PathSegment& segment : PathSegments(cleaned, matrix)) {
    if (segment.Kind == PathIteratorSeg::MoveTo) continue;
    const Ref<Shape> shape = ToShape(segment);
    Point2D point;
    // The distance is measured to the segment made into straight lines, while the segment that is
    // returned keeps its curve. On a curve, nearestPoint can therefore lie slightly off it.
    const double distance = CalculateDistance(*shape, checkPoint, point);
    if (!(distance < least)) continue;
    least = distance;
    nearest = shape;
    nearestPoint = point;
  }
  return nearest;
}

double GetInscribedRadius(const Shape& shape, const Point2D& point) {
  if (point.IsNaN()) throw ArgumentError("Point can't be NaN", "point");
  // With a flatness of 10 curves are followed only roughly, so the radius is approximate near
  // them. A shape without lines gives NaN.
  return SearchNearestPoint(CreateLinesFromShape(shape, nullptr, 10), point).Distance(point);
}

Point2DCollection GetIntersectionPoints(const Shape& shape, const Line2D& line) {
  Point2DCollection points;
  for (const Line2D& edge : CreateLinesFromShape(shape, nullptr, 1)) {
    if (!edge.IntersectsLine(line)) continue;
    const Point2D crossing = edge.CalculateCrossPoint(line);
    // Nothing removes duplicates, so a line through a corner can give that point once for each of
    // the two edges.
    if (!crossing.IsNaN()) points.push_back(crossing);
  }
  return points;
}

Point2DCollection FindShapeSelfIntersections(const Shape& shape) {
  // Edges that meet at their ends are neighbours, and don't count as crossing.
  auto meet = [](const Line2D& a, const Line2D& b) {
    // Ends count as meeting when they are less than 1 apart, which tolerates small gaps between
    // neighbours.
    for (const Point2D& end : {a.GetP1(), a.GetP2()})
      if (end.DistanceSqr(b.GetP1()) < 1 || end.DistanceSqr(b.GetP2()) < 1) return true;
    return false;
  };
  Point2DCollection points;
  const Line2DCollection edges = CreateLinesFromShape(shape, nullptr, 1);
  for (size_t i = 0; i < edges.size(); ++i) {
    // Starting after i tests each pair once and no edge against itself. The work grows with the
    // square of the edge count: 100 edges make 4950 pairs.
    for (size_t j = i + 1; j < edges.size(); ++j) {
      if (meet(edges[i], edges[j]) || !edges[i].IntersectsLine(edges[j])) continue;
      const Point2D crossing = edges[i].CalculateCrossPoint(edges[j]);
      if (!crossing.IsNaN()) points.push_back(crossing);
    }
  }
  return points;
}

}  // namespace tessor::Geom2D::ShapeTools
