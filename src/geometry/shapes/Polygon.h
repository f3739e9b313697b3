#pragma once
#include <span>
#include <vector>

#include "geometry/shapes/Shape.h"

namespace tessor::Geom2D {

// A closed polygon, inside by the even-odd rule.
class Polygon : public Shape {
 public:
  Polygon() = default;
  explicit Polygon(std::span<const Float2> points);
  Ref<Shape> Copy() const override { return New<Polygon>(*this); }

  // The bounds of a polygon without points are (0, 0, 0, 0).
  Rectangle2D GetBounds() const override;
  std::unique_ptr<PathIterator> GetPathIterator(const AffineTransform* at) const override;
  std::unique_ptr<PathIterator> GetPathIterator(const AffineTransform* at, double) const override {
    return GetPathIterator(at);
  }

  // Not used by the planner:
  void AddPoint(double x, double y) { _points.emplace_back(x, y); }
  void Translate(double deltaX, double deltaY);
  const std::vector<Point2D>& Points() const { return _points; }

 private:
  std::vector<Point2D> _points;
};

}  // namespace tessor::Geom2D
