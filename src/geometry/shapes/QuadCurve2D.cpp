/*
 * Measures, halves and emits a quadratic curve. The members work on the six numbers of ToArray,
 * start, control point and end, and pass them to the static versions.
 */
#include "geometry/shapes/QuadCurve2D.h"

#include <algorithm>

#include "geometry/shapes/CurveMath.h"

namespace tessor::Geom2D {

Point2D QuadCurve2D::FindControlPoint(const Point2D& p1, const Point2D& p2, const Point2D& p3) {
  // The curve is made to pass p2 at the parameter t, which is the share of p1-p2 in the length of the polyline
  // p1-p2-p3.
  const double before = p1.Distance(p2), t = before / (before + p2.Distance(p3)), u = 1 - t;
  return (Vector2D(p2 - p1 * (u * u) - p3 * (t * t)) / (2 * t * u)).GetPoint();
}

std::array<double, 6> QuadCurve2D::ToArray() const { return {X1, Y1, CtrlX, CtrlY, X2, Y2}; }

double QuadCurve2D::GetFlatnessSq(const double* curve) {
  return PtSegDistSq(curve[0], curve[1], curve[4], curve[5], curve[2], curve[3]);
}

double QuadCurve2D::GetFlatnessSq() const { return GetFlatnessSq(ToArray().data()); }
double QuadCurve2D::GetFlatness() const { return std::sqrt(GetFlatnessSq()); }

void QuadCurve2D::Subdivide(const double* curve, double* left, double* right) { HalveCurve(curve, 3, left, right); }

void QuadCurve2D::Subdivide(QuadCurve2D& left, QuadCurve2D& right) const {
  // Both halves are finished before either is assigned, so this curve may be one of the targets.
  std::array<double, 6> first, second;
  Subdivide(ToArray().data(), first.data(), second.data());
  left = QuadCurve2D(first);
  right = QuadCurve2D(second);
}

PathIteratorSeg QuadCurve2D::GetSegment(double* coords) const {
  // Skips the start point, which the path already has from its previous segment.
  std::copy_n(ToArray().data() + 2, 4, coords);
  return PathIteratorSeg::QuadTo;
}

std::string QuadCurve2D::ToString() const {
  return "Quard{" + GetP1().ToString() + " - " + GetCtrlPt().ToString() + " - " + GetP2().ToString() + "}";
}

}  // namespace tessor::Geom2D
