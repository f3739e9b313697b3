#pragma once
#include <array>

// The arithmetic that curves, paths and lines share.
namespace tessor::Geom2D {

// The smaller and the larger number, or NaN if either is NaN, which std::min and std::max don't promise.
constexpr double Lesser(double a, double b) { return a < b || a != a ? a : b; }
constexpr double Greater(double a, double b) { return a > b || a != a ? a : b; }

// Rounds to single precision. Curves keep their coordinates so, and a point that has to meet a curve must be rounded
// alike.
constexpr double Snap(double coordinate) { return static_cast<float>(coordinate); }

// The distance from a point to the segment 1-2, or to the infinite line through 1 and 2 (NaN where 1 and 2 are the same
// point).
double PtSegDistSq(double x1, double y1, double x2, double y2, double px, double py);
double PtSegDist(double x1, double y1, double x2, double y2, double px, double py);

// The real roots of eqn[0] + eqn[1] t + eqn[2] t² (+ eqn[3] t³), unsorted, in res, which may be the same array. They
// return how many there are, or -1 for a constant equation. A double root of a quadratic is written twice; of a cubic
// it may be missing.
int SolveQuadratic(const double* eqn, double* res);

// The value of eqn[0] + eqn[1] t + eqn[2] t² + …, up to the power `order`.
constexpr double SolveEqn(const double* eqn, int order, double t) {
  double value = eqn[order];
  while (order > 0) value = value * t + eqn[--order];
  return value;
}

// The coefficients, as SolveEqn takes them, of the x or the y of a quadratic or cubic Bézier curve as a polynomial of
// t.
constexpr std::array<double, 4> CurveEquation(double c0, double cp, double c1) {
  return {c0, cp + cp - c0 - c0, c0 - cp - cp + c1, 0};
}
constexpr std::array<double, 4> CurveEquation(double c0, double cp0, double cp1, double c1) {
  return {c0, (cp0 - c0) * 3, (cp1 - cp0 - cp0 + c0) * 3, c1 - (cp1 - cp0) * 3 - c0};
}

// The integral of y dx along a curve whose x and y are given as by CurveEquation.
double IntegrateYdX(const std::array<double, 4>& x, const std::array<double, 4>& y);

// These take a curve as an array: start, control point or points, end, each an x and a y.

// Halves a curve of 3 or 4 points. Either half may be null, and both may overlap the source.
void HalveCurve(const double* curve, int points, double* first, double* second);
// Cuts a curve of 3 or 4 points at t. Either part may be null, and both may overlap the source.
void SplitCurve(const double* curve, int points, double t, double* first, double* second);

// Not used by the planner:
// The side of a point seen along the line from (x1, y1) to (x2, y2), with y pointing up: -1 left, 1 right. On the line
// itself it is -1 before the start, 1 beyond the end and 0 between them.
int RelativeCCW(double x1, double y1, double x2, double y2, double px, double py);
// Whether the segments 1-2 and 3-4 cross, touch or overlap.
bool LinesIntersect(double x1, double y1, double x2, double y2, double x3, double y3, double x4, double y4);
double PtLineDistSq(double x1, double y1, double x2, double y2, double px, double py);
double PtLineDist(double x1, double y1, double x2, double y2, double px, double py);
int SolveCubic(const double* eqn, double* res);

}  // namespace tessor::Geom2D
