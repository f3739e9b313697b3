#pragma once
#include <array>
#include <string>

#include "geometry/shapes/SegmentShape.h"

namespace tessor::Geom2D {

// A cubic Bézier segment. It encloses the region between itself and its chord.
class CubicCurve2D : public SegmentShape {
 public:
  double CtrlX1 = 0, CtrlY1 = 0, CtrlX2 = 0, CtrlY2 = 0;

  CubicCurve2D() = default;
  CubicCurve2D(double x1, double y1, double ctrlx1, double ctrly1, double ctrlx2, double ctrly2, double x2, double y2)
      : SegmentShape(x1, y1, x2, y2), CtrlX1(ctrlx1), CtrlY1(ctrly1), CtrlX2(ctrlx2), CtrlY2(ctrly2) {}
  CubicCurve2D(const Point2D& p1, const Point2D& cp1, const Point2D& cp2, const Point2D& p2)
      : CubicCurve2D(p1.X, p1.Y, cp1.X, cp1.Y, cp2.X, cp2.Y, p2.X, p2.Y) {}
  explicit CubicCurve2D(const std::array<double, 8>& c)
      : CubicCurve2D(c[0], c[1], c[2], c[3], c[4], c[5], c[6], c[7]) {}
  std::array<double, 8> ToArray() const;
  Ref<Shape> Copy() const override { return New<CubicCurve2D>(*this); }

  Point2D GetCtrlP1() const override { return {CtrlX1, CtrlY1}; }
  void SetCtrlP1(const Point2D& p) override { CtrlX1 = p.X, CtrlY1 = p.Y; }
  Point2D GetCtrlP2() const override { return {CtrlX2, CtrlY2}; }
  void SetCtrlP2(const Point2D& p) override { CtrlX2 = p.X, CtrlY2 = p.Y; }

  // GetFlatnessSq and Subdivide for a curve in the layout of ToArray. Either half may be null, and both may overlap the
  // source.
  static double GetFlatnessSq(const double* curve);

  PathIteratorSeg GetSegment(double* coords) const override;

  // Not used by the planner:
  // The control points of the curve from a to d through b at t = 1/3 and c at t = 2/3.
  static std::array<Point2D, 2> FindControlPoints(const Point2D& a, const Point2D& b, const Point2D& c,
                                                  const Point2D& d);
  // The flatness is how far the control points lie from the chord.
  double GetFlatnessSq() const;
  double GetFlatness() const;
  // Writes the two halves of the curve; either may be this curve itself.
  void Subdivide(CubicCurve2D& left, CubicCurve2D& right) const;
  static void Subdivide(const double* curve, double* left, double* right);
  std::string ToString() const;
};

}  // namespace tessor::Geom2D
