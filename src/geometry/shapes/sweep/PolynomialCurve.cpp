#include "geometry/shapes/sweep/PolynomialCurve.h"

#include "geometry/shapes/Rectangle2D.h"

namespace tessor::Geom2D {

double PolynomialCurve::XforY(double y) const {
  if (y == _y0) return _x0;
  if (y == _y1) return _x1;
  return XforT(TforY(y));
}

namespace {

double DerivativeAt(const std::array<double, 4>& eqn, int deriv, double t) {
  switch (deriv) {
    case 0:
      return SolveEqn(eqn.data(), 3, t);
    case 1:
      return (3 * eqn[3] * t + 2 * eqn[2]) * t + eqn[1];
    case 2:
      return 6 * eqn[3] * t + 2 * eqn[2];
    case 3:
      return 6 * eqn[3];
  }
  return 0;
}

// Writes the roots of the polynomial's derivative to `turns`, in any order, and returns their number, at most two.
int FindTurns(const std::array<double, 4>& eqn, double* turns) {
  const double derivative[] = {eqn[1], 2 * eqn[2], 3 * eqn[3]};
  return SolveQuadratic(derivative, turns);
}

}  // namespace

double PolynomialCurve::DXforT(double t, int deriv) const { return DerivativeAt(_xEqn, deriv, t); }
double PolynomialCurve::DYforT(double t, int deriv) const { return DerivativeAt(_yEqn, deriv, t); }

double PolynomialCurve::NextVertical(double t0, double t1) const {
  double turns[2];
  int count = FindTurns(_xEqn, turns);
  for (int i = 0; i < count; ++i)
    if (turns[i] > t0 && turns[i] < t1) t1 = turns[i];
  return t1;
}

void PolynomialCurve::Enlarge(Rectangle2D& r) const {
  r.Add(_x0, _y0);
  double turns[2];
  int count = FindTurns(_xEqn, turns);
  for (int i = 0; i < count; ++i)
    if (turns[i] > 0 && turns[i] < 1) r.Add(XforT(turns[i]), YforT(turns[i]));
  r.Add(_x1, _y1);
}

double PolynomialCurve::SolveQuadraticForY(double y) const {
  const double eqn[] = {_yEqn[0] - y, _yEqn[1], _yEqn[2]};
  double roots[2];
  int count = SolveQuadratic(eqn, roots);
  for (int i = 0; i < count; ++i)
    if (roots[i] >= 0 && roots[i] <= 1) return roots[i];
  // Rounding can push the root just outside 0 to 1, or leave none if the curve ends horizontally: take the nearer end.
  return y - _y0 < _y1 - y ? 0 : 1;
}

void PolynomialCurve::Cut(double* curve, int points, double t0, double t1) {
  if (t1 < 1) SplitCurve(curve, points, t1, curve, nullptr);
  if (t0 > 0) SplitCurve(curve, points, t0 / t1, nullptr, curve);
}

}  // namespace tessor::Geom2D
