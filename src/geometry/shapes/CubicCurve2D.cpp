/*
 * Computes the measurements, halves and path form of a cubic segment by way of one flat array,
 * start, two control points, end, each an x and a y. The member functions flatten the curve with
 * ToArray and pass it to the static ones or copy from it, so they all depend on that order.
 */
#include "geometry/shapes/CubicCurve2D.h"

#include <algorithm>

#include "geometry/shapes/CurveMath.h"

namespace tessor::Geom2D {

std::array<Point2D, 2> CubicCurve2D::FindControlPoints(const Point2D& a, const Point2D& b, const Point2D& c,
                                                       const Point2D& d) {
  auto control = [](const Point2D& end, const Point2D& near, const Point2D& far, const Point2D& otherEnd) {
    // This solves the curve's equations at t = 1/3 and 2/3 for the control point next to `end`. In
    // one coordinate, 0, 1, 2, 3 give (18 - 18 + 6) / 6 = 1.
    return ((end * -5 + near * 18 - far * 9 + otherEnd * 2) / 6).GetPoint();
  };
  // The second point comes from the same formula with the curve reversed.
  return {control(a, b, c, d), control(d, c, b, a)};
}

std::array<double, 8> CubicCurve2D::ToArray() const { return {X1, Y1, CtrlX1, CtrlY1, CtrlX2, CtrlY2, X2, Y2}; }

double CubicCurve2D::GetFlatnessSq(const double* curve) {
  // Distances are to the chord as a segment, so a control point beyond an end counts from that
  // end.
  return Greater(PtSegDistSq(curve[0], curve[1], curve[6], curve[7], curve[2], curve[3]),
                 PtSegDistSq(curve[0], curve[1], curve[6], curve[7], curve[4], curve[5]));
}

double CubicCurve2D::GetFlatnessSq() const { return GetFlatnessSq(ToArray().data()); }
double CubicCurve2D::GetFlatness() const { return std::sqrt(GetFlatnessSq()); }

void CubicCurve2D::Subdivide(const double* curve, double* left, double* right) { HalveCurve(curve, 4, left, right); }

void CubicCurve2D::Subdivide(CubicCurve2D& left, CubicCurve2D& right) const {
  // Both halves are complete here before either is assigned, since `left` or `right` may be this
  // curve.
  std::array<double, 8> first, second;
  Subdivide(ToArray().data(), first.data(), second.data());
  left = CubicCurve2D(first);
  right = CubicCurve2D(second);
}

PathIteratorSeg CubicCurve2D::GetSegment(double* coords) const {
  // The start point is left out, so `coords` needs room for six numbers.
  std::copy_n(ToArray().data() + 2, 6, coords);
  return PathIteratorSeg::CubicTo;
}

std::string CubicCurve2D::ToString() const {
  return "Cubic{" + GetP1().ToString() + " - " + GetCtrlP1().ToString() + " - " + GetCtrlP2().ToString() + " - " +
         GetP2().ToString() + "}";
}

}  // namespace tessor::Geom2D
