#pragma once
#include "geometry/shapes/RectangularShape.h"

namespace tessor::Geom2D {

// The ellipse that fills an axis-aligned rectangle. Points on its outline count as outside.
class Ellipse2D : public RectangularShape {
 public:
  // How far the control points of a quarter circle of radius 1 lie from its ends.
  static constexpr double QuarterControl = 0.5522847498307933;

  Ellipse2D() = default;
  Ellipse2D(double x, double y, double w, double h) : RectangularShape(x, y, w, h) {}
  // The ellipse in the rectangle between two opposite corners.
  Ellipse2D(const Point2D& p1, const Point2D& p2) { SetFrameFromDiagonal(p1, p2); }
  // A circle.
  Ellipse2D(const Point2D& center, double radius)
      : Ellipse2D(center.X - radius, center.Y - radius, 2 * radius, 2 * radius) {}
  Ref<Shape> Copy() const override { return New<Ellipse2D>(*this); }

  using Shape::Contains;
  using Shape::Intersects;
  bool Contains(double x, double y) const override;
  bool Contains(double x, double y, double w, double h) const override;
  bool Intersects(double x, double y, double w, double h) const override;

  using Shape::GetPathIterator;
  std::unique_ptr<PathIterator> GetPathIterator(const AffineTransform* at) const override;
};

}  // namespace tessor::Geom2D
