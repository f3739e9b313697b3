#pragma once
#include <array>
#include <string>

#include "geometry/shapes/SegmentShape.h"

namespace tessor::Geom2D {

// A cubic Bézier segment.
class CubicCurve2D : public SegmentShape {
 public:
  double CtrlX1 = 0, CtrlY1 = 0, CtrlX2 = 0, CtrlY2 = 0;

  CubicCurve2D() = default;
  CubicCurve2D(double x1, double y1, double ctrlx1, double ctrly1, double ctrlx2, double ctrly2, double x2, double y2)
      : SegmentShape(x1, y1, x2, y2), CtrlX1(ctrlx1), CtrlY1(ctrly1), CtrlX2(ctrlx2), CtrlY2(ctrly2) {}
  CubicCurve2D(const Point2D& p1, const Point2D& cp1, const Point2D& cp2, const Point2D& p2)
      : CubicCurve2D(p1.X, p1.Y, cp1.X, cp1.Y, cp2.X, cp2.Y, p2.X, p2.Y) {}
  Ref<Shape> Copy() const override { return New<CubicCurve2D>(*this); }
  // The control points of the curve from a to d through b at t = 1/3 and c at t = 2/3.
  static std::array<Point2D, 2> FindControlPoints(const Point2D& a, const Point2D& b, const Point2D& c,
                                                  const Point2D& d);

  Point2D GetCtrlP1() const override { return {CtrlX1, CtrlY1}; }
  void SetCtrlP1(const Point2D& p) override { CtrlX1 = p.X, CtrlY1 = p.Y; }
  Point2D GetCtrlP2() const override { return {CtrlX2, CtrlY2}; }
  void SetCtrlP2(const Point2D& p) override { CtrlX2 = p.X, CtrlY2 = p.Y; }
  Vector2D GetN1() const override;
  Vector2D GetN2() const override;

  // How far the control points lie from the chord.
  double GetFlatnessSq() const;
  double GetFlatness() const;
  // The two halves; either may be this curve.
  void Subdivide(CubicCurve2D& left, CubicCurve2D& right) const;

  void MoveToVector(const Vector2D& vector) override;
  void ApplyTransformation(const AffineTransform& transform) override;

  // Of the control points too.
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
