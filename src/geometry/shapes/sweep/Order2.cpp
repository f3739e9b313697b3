/*
 * Builds, inverts and cuts quadratic pieces. The constructor keeps y from turning back between the
 * ends, and TforY and the cutting rely on this to find one parameter for a height.
 */
#include "geometry/shapes/sweep/Order2.h"

#include <algorithm>

#include "utility/NumberText.h"

namespace tessor::Geom2D {

namespace {

double Between(double low, double value, double high) { return value < low ? low : value > high ? high : value; }

}  // namespace

// The y equation and _cy0 must use the same clamped height, or cut pieces would stray from the
// curve that is evaluated.
Order2::Order2(double x0, double y0, double cx0, double cy0, double x1, double y1, int direction)
    : PolynomialCurve(x0, y0, x1, y1, std::min({x0, x1, cx0}), std::max({x0, x1, cx0}), direction,
                      CurveEquation(x0, cx0, x1), CurveEquation(y0, Between(y0, cy0, y1), y1)),
      _cx0(cx0),
      _cy0(Between(y0, cy0, y1)) {}

double Order2::TforY(double y) const {
  if (y == _y0) return 0;
  if (y == _y1) return 1;
  return SolveQuadraticForY(y);
}

CurvePtr Order2::GetReversedCurve() const { return New<Order2>(_x0, _y0, _cx0, _cy0, _x1, _y1, -GetDirection()); }

// The requested heights replace those computed by Cut, so that neighbouring parts meet at exactly
// the same y.
CurvePtr Order2::GetSubCurve(double ystart, double yend, int direction) const {
  if (ystart == _y0 && yend == _y1) return GetWithDirection(direction);
  double part[] = {_x0, _y0, _cx0, _cy0, _x1, _y1};
  Cut(part, 3, TforY(ystart), TforY(yend));
  return New<Order2>(part[0], ystart, part[2], part[3], part[4], yend, direction);
}

// A single control point serves both directions, so only the end depends on the direction.
PathIteratorSeg Order2::GetSegment(double* coords) const {
  coords[0] = _cx0;
  coords[1] = _cy0;
  coords[2] = GetX1();
  coords[3] = GetY1();
  return PathIteratorSeg::QuadTo;
}

std::string Order2::ControlPointString() const {
  return "(" + NumberText::Shortest(_cx0) + ", " + NumberText::Shortest(_cy0) + "), ";
}

}  // namespace tessor::Geom2D
