#pragma once
#include <string>

#include "geometry/shapes/SegmentShape.h"

namespace tessor::Geom2D {

// A quadratic Bézier segment.
class QuadCurve2D : public SegmentShape {
 public:
  double CtrlX = 0, CtrlY = 0;

  QuadCurve2D() = default;
  QuadCurve2D(double x1, double y1, double ctrlx, double ctrly, double x2, double y2)
      : SegmentShape(x1, y1, x2, y2), CtrlX(ctrlx), CtrlY(ctrly) {}
  QuadCurve2D(const Point2D& p1, const Point2D& ctrlPt, const Point2D& p2)
      : QuadCurve2D(p1.X, p1.Y, ctrlPt.X, ctrlPt.Y, p2.X, p2.Y) {}
  Ref<Shape> Copy() const override { return New<QuadCurve2D>(*this); }
  // The control point of the curve from p1 to p3 through p2.
  static Point2D FindControlPoint(const Point2D& p1, const Point2D& p2, const Point2D& p3);

  Point2D GetCtrlPt() const { return {CtrlX, CtrlY}; }
  Point2D GetCtrlP1() const override { return GetCtrlPt(); }
  void SetCtrlP1(const Point2D& p) override { CtrlX = p.X, CtrlY = p.Y; }
  Vector2D GetN1() const override;
  Vector2D GetN2() const override;

  // How far the control point lies from the chord.
  double GetFlatnessSq() const;
  double GetFlatness() const;
  // The two halves; either may be this curve.
  void Subdivide(QuadCurve2D& left, QuadCurve2D& right) const;

  void MoveToVector(const Vector2D& vector) override;
  void ApplyTransformation(const AffineTransform& transform) override;

  // Of the control point too.
  Rectangle2D GetBounds() const override;
  // The region between the curve and its chord.
  using Shape::Contains;
  using Shape::Intersects;
  bool Contains(double x, double y) const override;
  bool Contains(double x, double y, double w, double h) const override;
  bool Intersects(double x, double y, double w, double h) const override;

  using Shape::GetPathIterator;
  std::unique_ptr<PathIterator> GetPathIterator(const AffineTransform* at) const override;

  std::string ToString() const;
};

}  // namespace tessor::Geom2D
