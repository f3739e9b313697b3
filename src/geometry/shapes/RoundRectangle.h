#pragma once
#include "geometry/shapes/RectangularShape.h"

namespace tessor::Geom2D {

// A rectangle whose corners are quarters of an ellipse of ArcWidth by ArcHeight. The signs of these two are ignored,
// and they are limited to the rectangle's size.
// Not used by the planner.
class RoundRectangle : public RectangularShape {
 public:
  double ArcWidth = 0, ArcHeight = 0;

  RoundRectangle() = default;
  RoundRectangle(double x, double y, double w, double h, double arcw, double arch)
      : RectangularShape(x, y, w, h), ArcWidth(arcw), ArcHeight(arch) {}
  Ref<Shape> Copy() const override { return New<RoundRectangle>(*this); }

  using Shape::GetPathIterator;
  std::unique_ptr<PathIterator> GetPathIterator(const AffineTransform* at) const override;
};

}  // namespace tessor::Geom2D
