/*
 * Keeps a polygon as a plain list of corners and derives its bounds and outline from them on
 * request. The outline is one subpath: a MoveTo to the first point, a LineTo to each further one,
 * and a Close as the extra last segment.
 */
#include "geometry/shapes/Polygon.h"

#include "geometry/shapes/IndexedPathIterator.h"
#include "geometry/shapes/Rectangle2D.h"
#include "math/vectors/Float2.h"

namespace tessor::Geom2D {

namespace {

class PolygonPathIterator : public IndexedPathIterator {
 public:
  PolygonPathIterator(const std::vector<Point2D>& points, const AffineTransform* at)
      : IndexedPathIterator("polygon iterator", static_cast<int>(points.size()) + 1, at), _points(points) {}

  PathIteratorWindRule GetWindingRule() const override { return PathIteratorWindRule::EvenOdd; }

 private:
  PathIteratorSeg GetSegment(int index, double* coords) const override {
    if (index == static_cast<int>(_points.size())) return PathIteratorSeg::Close;
    coords[0] = _points[index].X;
    coords[1] = _points[index].Y;
    return index == 0 ? PathIteratorSeg::MoveTo : PathIteratorSeg::LineTo;
  }

  // Refers to the polygon's own list, so the polygon must outlive the iterator and keep its number
  // of points meanwhile.
  const std::vector<Point2D>& _points;
};

}  // namespace

Polygon::Polygon(std::span<const Float2> points) : _points(points.begin(), points.end()) {}

void Polygon::Translate(double deltaX, double deltaY) {
  for (Point2D& p : _points) p = p + Vector2D(deltaX, deltaY);
}

Rectangle2D Polygon::GetBounds() const {
  if (_points.empty()) return {};
  // Starts at the first point, because a default rectangle would draw (0, 0) into the bounds.
  // Points (2, 3) and (5, 7) give (2, 3, 3, 4).
  Rectangle2D bounds(_points[0].X, _points[0].Y, 0, 0);
  for (const Point2D& p : _points) bounds.Add(p);
  return bounds;
}

std::unique_ptr<PathIterator> Polygon::GetPathIterator(const AffineTransform* at) const {
  return std::make_unique<PolygonPathIterator>(_points, at);
}

}  // namespace tessor::Geom2D
