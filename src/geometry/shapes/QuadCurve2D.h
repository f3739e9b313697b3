#pragma once
#include <array>
#include <string>

#include "geometry/shapes/SegmentShape.h"

namespace tessor::Geom2D {

// A quadratic Bézier segment. It encloses the region between itself and its chord.
class QuadCurve2D : public SegmentShape {
 public:
  double CtrlX = 0, CtrlY = 0;

  QuadCurve2D() = default;
  QuadCurve2D(double x1, double y1, double ctrlx, double ctrly, double x2, double y2)
      : SegmentShape(x1, y1, x2, y2), CtrlX(ctrlx), CtrlY(ctrly) {}
  QuadCurve2D(const Point2D& p1, const Point2D& ctrlPt, const Point2D& p2)
      : QuadCurve2D(p1.X, p1.Y, ctrlPt.X, ctrlPt.Y, p2.X, p2.Y) {}
  explicit QuadCurve2D(const std::array<double, 6>& c) : QuadCurve2D(c[0], c[1], c[2], c[3], c[4], c[5]) {}
  std::array<double, 6> ToArray() const;
  Ref<Shape> Copy() const override { return New<QuadCurve2D>(*this); }

  Point2D GetCtrlPt() const { return {CtrlX, CtrlY}; }
  Point2D GetCtrlP1() const override { return GetCtrlPt(); }
  void SetCtrlP1(const Point2D& p) override { CtrlX = p.X, CtrlY = p.Y; }

  // GetFlatnessSq and Subdivide for a curve in the layout of ToArray. Either half may be null, and both may overlap the
  // source.
  static double GetFlatnessSq(const double* curve);

  PathIteratorSeg GetSegment(double* coords) const override;

  // Not used by the planner:
  // The control point of the curve from p1 to p3 through p2.
  static Point2D FindControlPoint(const Point2D& p1, const Point2D& p2, const Point2D& p3);
  // The flatness is how far the control point lies from the chord.
  double GetFlatnessSq() const;
  double GetFlatness() const;
  // Writes the two halves of the curve; either may be this curve itself.
  void Subdivide(QuadCurve2D& left, QuadCurve2D& right) const;
  static void Subdivide(const double* curve, double* left, double* right);
  std::string ToString() const;
};

}  // namespace tessor::Geom2D
