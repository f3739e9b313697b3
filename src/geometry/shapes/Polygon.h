#pragma once
#include <optional>
#include <span>
#include <vector>

#include "geometry/shapes/Rectangle2D.h"

namespace tessor::Geom2D {

// A closed polygon, inside by the even-odd rule.
class Polygon : public Shape {
 public:
  Polygon() = default;
  explicit Polygon(std::span<const Float2> points);
  Ref<Shape> Copy() const override { return New<Polygon>(*this); }

  void AddPoint(double x, double y);
  void Translate(double deltaX, double deltaY);
  const std::vector<Point2D>& Points() const { return _points; }

  Rectangle2D GetBounds() const override;
  using Shape::Contains;
  using Shape::Intersects;
  bool Contains(double x, double y) const override;
  bool Contains(double x, double y, double w, double h) const override;
  bool Intersects(double x, double y, double w, double h) const override;

  std::unique_ptr<PathIterator> GetPathIterator(const AffineTransform* at) const override;
  std::unique_ptr<PathIterator> GetPathIterator(const AffineTransform* at, double) const override {
    return GetPathIterator(at);
  }

 private:
  std::vector<Point2D> _points;
  mutable std::optional<Rectangle2D> _bounds;
};

}  // namespace tessor::Geom2D
