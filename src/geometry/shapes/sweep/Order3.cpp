/*
 * Handles cubic pieces, where finding the parameter for a height is the costly step. TforY tries
 * the ends and its cache first, then solves the equation by formula, polishes the estimate and
 * falls back on plain bisection. Cutting a piece uses the parameters found this way.
 */
#include "geometry/shapes/sweep/Order3.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "geometry/GeometryErrors.h"
#include "utility/NumberText.h"

namespace tessor::Geom2D {

// The cache starts out with the top end, which is a correct answer, so it needs no mark for empty
// entries.
Order3::Order3(double x0, double y0, double cx0, double cy0, double cx1, double cy1, double x1, double y1,
               int direction)
    : PolynomialCurve(x0, y0, x1, y1, std::min({x0, x1, cx0, cx1}), std::max({x0, x1, cx0, cx1}), direction,
                      CurveEquation(x0, cx0, cx1, x1), CurveEquation(y0, std::max(cy0, y0), std::min(cy1, y1), y1)),
      _cx0(cx0),
      _cy0(std::max(cy0, y0)),
      _cx1(cx1),
      _cy1(std::min(cy1, y1)),
      _lastAnswers{{0, y0}, {0, y0}, {0, y0}} {}

double Order3::TforY(double y) const {
  if (y == _y0) return 0;
  if (y == _y1) return 1;
  for (const Answer& answer : _lastAnswers)
    if (y == answer.Y) return answer.T;
  if (y < _y0 || y > _y1) {
    throw InternalError("bad y (" + NumberText::Shortest(y) + ", " + NumberText::Shortest(_y0) + "=>" +
                        NumberText::Shortest(_y1) + ")");
  }
  // The cubic formulas divide by _yEqn[3], so a curve without that term must take the quadratic
  // way.
  double t = _yEqn[3] == 0 ? SolveQuadraticForY(y) : SolveCubicForY(y);
  // Moves the two newer answers back one place and drops the oldest.
  std::copy_backward(_lastAnswers, _lastAnswers + 2, _lastAnswers + 3);
  _lastAnswers[0] = {t, y};
  return t;
}

// Finds the parameter t at which the curve reaches `y` by Cardano's formulas, and refines the roots numerically.
double Order3::SolveCubicForY(double y) const {
  double a = _yEqn[2] / _yEqn[3], b = _yEqn[1] / _yEqn[3], c = (_yEqn[0] - y) / _yEqn[3];
  double q = (a * a - b * 3) / 9;
  double r = (c * 27 + (a * (a * (a + a)) - b * (a * 9))) / 54;
  double r2 = r * r, q3 = q * (q * q);
  double shift = a / 3;

  double t = -1;
  // Here the equation has three real roots, and q must be positive, so both square roots are
  // defined. The roots are tried in turn until Refine accepts one.
  if (r2 < q3) {
    double theta = std::acos(r / std::sqrt(q3));
    double m = std::sqrt(q) * -2;
    for (double turn : {0.0, 2 * std::numbers::pi, -2 * std::numbers::pi}) {
      t = Refine(y, m * std::cos((theta + turn) / 3) - shift);
      if (t >= 0) break;
    }
  } else {
    // u gets the sign opposite to r, so that the sum under the root doesn't cancel out. For y = t
    // * t * t and a height of 0.125, r is -0.0625 and q is 0, so u = 0.5, v = 0 and t = 0.5.
    double u = std::pow(std::abs(r) + std::sqrt(r2 - q3), 1.0 / 3);
    if (!(r < 0)) u = -u;
    double v = u == 0 ? 0 : q / u;
    t = Refine(y, (u + v) - shift);
  }
  return t < 0 ? Bisect(y) : t;
}

// The parameter near the estimate t at which the curve's y equals `target`, or a negative number if there is none. Uses
// Newton's method, and bisection once that fails.
double Order3::Refine(double target, double t) const {
  // Estimates slightly outside 0 to 1 are let through because rounding may have put them there.
  // The negated test also turns away NaN.
  if (!(t >= -0.1 && t <= 1.1)) return -1;
  double y = YforT(t);
  // t0 and t1 enclose the root as long as y grows with t, and each step below narrows them.
  double t0 = y < target ? t : 0, t1 = y < target ? 1 : t;
  bool useNewton = true;
  while (y < target || y > target) {
    double next;
    if (useNewton) {
      double slope = DYforT(t, 1);
      next = t + (target - y) / slope;
      // A flat slope, a step out of the bracket or a step that changes nothing ends Newton's
      // method for good.
      if (slope == 0 || next >= t1 || next <= t0 || next == t) {
        useNewton = false;
        continue;
      }
    } else {
      next = (t0 + t1) * 0.5;
      // No double is left between the two bounds, so t is as close as it can get.
      if (next == t0 || next == t1) break;
    }
    t = next;
    y = YforT(t);
    (y < target ? t0 : t1) = t;
  }
  return t > 1 ? -1 : t;
}

// Needs no estimate, but assumes that y grows with t. It ends when y matches or the midpoint falls
// on a bound.
double Order3::Bisect(double target) const {
  double t0 = 0, t1 = 1;
  while (true) {
    double t = (t0 + t1) * 0.5;
    if (t == t0 || t == t1) return t;
    double y = YforT(t);
    if (y < target) {
      t0 = t;
    } else if (y > target) {
      t1 = t;
    } else {
      return t;
    }
  }
}

CurvePtr Order3::GetReversedCurve() const {
  return New<Order3>(_x0, _y0, _cx0, _cy0, _cx1, _cy1, _x1, _y1, -GetDirection());
}

CurvePtr Order3::GetSubCurve(double ystart, double yend, int direction) const {
  if (ystart <= _y0 && yend >= _y1) return GetWithDirection(direction);
  double part[] = {_x0, _y0, _cx0, _cy0, _cx1, _cy1, _x1, _y1};
  // Heights at or beyond an end are given 0 or 1 directly, since TforY throws for those outside
  // the curve.
  Cut(part, 4, ystart <= _y0 ? 0 : TforY(ystart), yend >= _y1 ? 1 : TforY(yend));
  return New<Order3>(part[0], ystart, part[2], part[3], part[4], part[5], part[6], yend, direction);
}

// The getters swap the control points along with the ends when the direction isn't Increasing.
PathIteratorSeg Order3::GetSegment(double* coords) const {
  coords[0] = GetCX0();
  coords[1] = GetCY0();
  coords[2] = GetCX1();
  coords[3] = GetCY1();
  coords[4] = GetX1();
  coords[5] = GetY1();
  return PathIteratorSeg::CubicTo;
}

std::string Order3::ControlPointString() const {
  auto point = [](double x, double y) {
    return "(" + NumberText::Shortest(x) + ", " + NumberText::Shortest(y) + "), ";
  };
  return point(GetCX0(), GetCY0()) + point(GetCX1(), GetCY1());
}

}  // namespace tessor::Geom2D
