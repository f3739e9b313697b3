#pragma once
#include "geometry/shapes/Shape.h"

namespace tessor::Geom2D {

// A line or a curve from (X1, Y1) to (X2, Y2).
class SegmentShape : public Shape, public ShapePart {
 public:
  double X1 = 0, Y1 = 0, X2 = 0, Y2 = 0;

  Point2D GetP1() const override { return {X1, Y1}; }
  void SetP1(const Point2D& p) override { X1 = p.X, Y1 = p.Y; }
  Point2D GetP2() const override { return {X2, Y2}; }
  void SetP2(const Point2D& p) override { X2 = p.X, Y2 = p.Y; }
  // The unit normals at both ends, on the right of the direction.
  Vector2D GetN1() const override;
  Vector2D GetN2() const override;

  void MoveToVector(const Vector2D& vector) override;
  void ApplyTransformation(const AffineTransform& transform) override;

  // The bounds include the control points.
  Rectangle2D GetBounds() const override;

  // The kind of segment and its points after the start, as a PathIterator gives them.
  virtual PathIteratorSeg GetSegment(double* coords) const = 0;
  using Shape::GetPathIterator;
  std::unique_ptr<PathIterator> GetPathIterator(const AffineTransform* at) const override;

 protected:
  SegmentShape() = default;
  SegmentShape(double x1, double y1, double x2, double y2) : X1(x1), Y1(y1), X2(x2), Y2(y2) {}
};

}  // namespace tessor::Geom2D
