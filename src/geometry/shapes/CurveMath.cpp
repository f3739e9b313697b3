#include "geometry/shapes/CurveMath.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

namespace tessor::Geom2D {

int RelativeCCW(double x1, double y1, double x2, double y2, double px, double py) {
  double dx = x2 - x1, dy = y2 - y1;
  double qx = px - x1, qy = py - y1;
  double side = qx * dy - qy * dx;
  if (side == 0) {
    // The point lies on the infinite line: `side` becomes negative before the segment's start, positive beyond its end,
    // and 0 in between.
    side = qx * dx + qy * dy;
    if (side > 0) side = std::max((qx - dx) * dx + (qy - dy) * dy, 0.0);
  }
  return side < 0 ? -1 : side > 0 ? 1 : 0;
}

bool LinesIntersect(double x1, double y1, double x2, double y2, double x3, double y3, double x4, double y4) {
  return RelativeCCW(x1, y1, x2, y2, x3, y3) * RelativeCCW(x1, y1, x2, y2, x4, y4) <= 0 &&
         RelativeCCW(x3, y3, x4, y4, x1, y1) * RelativeCCW(x3, y3, x4, y4, x2, y2) <= 0;
}

namespace {

// Rounding can make the squared distance of a point on the line slightly negative, and its root NaN. A `square` that is
// NaN already is returned as it is.
double NoLessThanZero(double square) { return square < 0 ? 0 : square; }

}  // namespace

double PtSegDistSq(double x1, double y1, double x2, double y2, double px, double py) {
  double dx = x2 - x1, dy = y2 - y1;
  double qx = px - x1, qy = py - y1;
  double along = qx * dx + qy * dy, projectionSq = 0;
  if (along > 0) {
    // q is now taken from the segment's end. For a point beyond the end `along` turns negative, so projectionSq stays 0
    // and the result is the squared distance from that end.
    qx = dx - qx;
    qy = dy - qy;
    along = qx * dx + qy * dy;
    if (along > 0) projectionSq = along * along / (dx * dx + dy * dy);
  }
  return NoLessThanZero(qx * qx + qy * qy - projectionSq);
}

double PtSegDist(double x1, double y1, double x2, double y2, double px, double py) {
  return std::sqrt(PtSegDistSq(x1, y1, x2, y2, px, py));
}

double PtLineDistSq(double x1, double y1, double x2, double y2, double px, double py) {
  double dx = x2 - x1, dy = y2 - y1;
  double qx = px - x1, qy = py - y1;
  double along = qx * dx + qy * dy;
  return NoLessThanZero(qx * qx + qy * qy - along * along / (dx * dx + dy * dy));
}

double PtLineDist(double x1, double y1, double x2, double y2, double px, double py) {
  return std::sqrt(PtLineDistSq(x1, y1, x2, y2, px, py));
}

int SolveQuadratic(const double* eqn, double* res) {
  double a = eqn[2], b = eqn[1], c = eqn[0];
  if (a == 0) {
    if (b == 0) return -1;
    res[0] = -c / b;
    return 1;
  }
  double d = b * b - 4 * a * c;
  if (d < 0) return 0;
  // b and the root have the same sign here, so nothing cancels out.
  double q = (b + (b < 0 ? -std::sqrt(d) : std::sqrt(d))) * -0.5;
  res[0] = q / a;
  if (q == 0) return 1;
  res[1] = c / q;
  return 2;
}

namespace {

// Refines a root of the cubic next to an end of the parameter range, 0 or 1, until it is certain on which side of that
// end it lies: whether a curve's end counts as a crossing depends on it.
double FindZero(double start, double end, const double* eqn) {
  const double derivative[] = {eqn[1], 2 * eqn[2], 3 * eqn[3]};
  const double startSlope = SolveEqn(derivative, 2, start);
  if (startSlope == 0) return start;

  double t = start, slope = startSlope;
  // Five steps are nearly always enough. The limit only ends a search that rounding sends back and forth for ever.
  for (int steps = 0; steps < 100; ++steps) {
    double y = SolveEqn(eqn, 3, t);
    if (y == 0) return t;
    double step = y / slope;
    if ((t < end && step > 0) || (t > end && step < 0)) return t;
    if (!(t < end || t > end)) {
      double least = std::numeric_limits<double>::denorm_min();
      return step < 0 ? end + least : end - least;
    }
    double next = t - step;
    if (next == t) return t;
    slope = SolveEqn(derivative, 2, next);
    if (startSlope * slope < 0) {
      // The slope has changed its sign, so this step has passed a turning point of the curve.
      bool endIsBetween = start < next ? start < end && end < next : next < end && end < start;
      if (!endIsBetween) return (next + start) * 0.5;
      next = end;
      slope = SolveEqn(derivative, 2, end);
    }
    if (slope == 0) return next;
    t = next;
  }
  return t;
}

}  // namespace

int SolveCubic(const double* eqn, double* res) {
  const double cubic[] = {eqn[0], eqn[1], eqn[2], eqn[3]};
  if (cubic[3] == 0) return SolveQuadratic(cubic, res);

  double a = cubic[2] / cubic[3], b = cubic[1] / cubic[3], c = cubic[0] / cubic[3];
  double q = (a * a - 3 * b) / 9;
  double r = (a * (a * (a + a)) - 9 * a * b + 27 * c) / 54;
  double r2 = r * r, q3 = q * (q * q);
  double shift = a / 3;

  if (r2 < q3) {
    double theta = std::acos(r / std::sqrt(q3));
    double m = -2 * std::sqrt(q);
    res[0] = m * std::cos(theta / 3) - shift;
    res[1] = m * std::cos((theta + 2 * std::numbers::pi) / 3) - shift;
    res[2] = m * std::cos((theta - 2 * std::numbers::pi) / 3) - shift;
    for (int i = 0; i < 3; ++i) {
      if (std::abs(res[i]) < 1e-5) {
        res[i] = FindZero(res[i], 0, cubic);
      } else if (std::abs(res[i] - 1) < 1e-5) {
        res[i] = FindZero(res[i], 1, cubic);
      }
    }
    return 3;
  }
  double u = std::pow(std::abs(r) + std::sqrt(r2 - q3), 1.0 / 3);
  if (!(r < 0)) u = -u;
  double v = u == 0 ? 0 : q / u;
  res[0] = (u + v) - shift;
  return 1;
}

double IntegrateYdX(const std::array<double, 4>& x, const std::array<double, 4>& y) {
  double sum = 0;
  for (int i = 0; i < 4; ++i)
    for (int j = 1; j < 4; ++j) sum += y[i] * x[j] * j / (i + j);
  return sum;
}

namespace {

// Splits a Bézier curve by de Casteljau's algorithm, with `between` as the interpolation. The first points of all rows
// are the control points of `first`, the last points those of `second`.
template <class Between>
void Split(const double* curve, int points, double* first, double* second, Between between) {
  double row[8], firstPart[8], secondPart[8];
  std::copy_n(curve, 2 * points, row);
  for (int count = points; count > 0; --count) {
    std::copy_n(row, 2, firstPart + 2 * (points - count));
    std::copy_n(row + 2 * (count - 1), 2, secondPart + 2 * (count - 1));
    for (int i = 0; i < 2 * (count - 1); ++i) row[i] = between(row[i], row[i + 2]);
  }
  if (first) std::copy_n(firstPart, 2 * points, first);
  if (second) std::copy_n(secondPart, 2 * points, second);
}

double Middle(double a, double b) { return (a + b) * 0.5; }

}  // namespace

void HalveCurve(const double* curve, int points, double* first, double* second) {
  Split(curve, points, first, second, Middle);
}

void SplitCurve(const double* curve, int points, double t, double* first, double* second) {
  Split(curve, points, first, second, [t](double a, double b) { return a + (b - a) * t; });
}

}  // namespace tessor::Geom2D
