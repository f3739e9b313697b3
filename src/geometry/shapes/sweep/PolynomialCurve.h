#pragma once
#include "geometry/shapes/CurveMath.h"
#include "geometry/shapes/sweep/CurveWithEnds.h"

namespace tessor::Geom2D {

// What quadratic and cubic pieces have in common: x and y as polynomials of t.
class PolynomialCurve : public CurveWithEnds {
 public:
  double XforY(double y) const override;
  double XforT(double t) const override { return SolveEqn(_xEqn.data(), 3, t); }
  double YforT(double t) const override { return SolveEqn(_yEqn.data(), 3, t); }
  double DXforT(double t, int deriv) const override;
  double DYforT(double t, int deriv) const override;
  double NextVertical(double t0, double t1) const override;
  void Enlarge(Rectangle2D& r) const override;

 protected:
  PolynomialCurve(double x0, double y0, double x1, double y1, double xmin, double xmax, int direction,
                  const std::array<double, 4>& xEqn, const std::array<double, 4>& yEqn)
      : CurveWithEnds(x0, y0, x1, y1, xmin, xmax, direction), _xEqn(xEqn), _yEqn(yEqn) {}
  // The parameter t at which the curve reaches `y`, for a curve whose y polynomial has no cubic term.
  double SolveQuadraticForY(double y) const;
  // Replaces a curve of 3 or 4 points by its part between the parameters t0 and t1.
  static void Cut(double* curve, int points, double t0, double t1);

  std::array<double, 4> _xEqn, _yEqn;
};

}  // namespace tessor::Geom2D
