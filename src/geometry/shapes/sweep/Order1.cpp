/*
 * Evaluates, compares and cuts straight pieces, which are stored from top to bottom while the
 * direction only tells which end the outline reaches first. Comparing two lines yields their order
 * and may shorten the range to the part where that order holds. Other kinds of curves go to the
 * general comparison in Curve.
 */
#include "geometry/shapes/sweep/Order1.h"

#include <algorithm>
#include <cmath>

#include "geometry/GeometryErrors.h"
#include "geometry/shapes/Rectangle2D.h"
#include "geometry/shapes/sweep/Crossings.h"

namespace tessor::Geom2D {

Order1::Order1(double x0, double y0, double x1, double y1, int direction)
    : CurveWithEnds(x0, y0, x1, y1, std::min(x0, x1), std::max(x0, x1), direction) {}

// The ends are returned exactly, so that pieces which meet there don't drift apart by rounding.
// This also keeps y == _y0 on a horizontal line from dividing by zero.
double Order1::XforY(double y) const {
  if (_x0 == _x1 || y == _y0) return _x0;
  if (y == _y1) return _x1;
  return _x0 + ((_x1 - _x0) * (y - _y0)) / (_y1 - _y0);
}

double Order1::TforY(double y) const { return (y - _y0) / (_y1 - _y0); }
double Order1::XforT(double t) const { return _x0 + (_x1 - _x0) * t; }
double Order1::YforT(double t) const { return _y0 + (_y1 - _y0) * t; }
double Order1::DXforT(double t, int deriv) const { return deriv == 0 ? XforT(t) : deriv == 1 ? _x1 - _x0 : 0; }
double Order1::DYforT(double t, int deriv) const { return deriv == 0 ? YforT(t) : deriv == 1 ? _y1 - _y0 : 0; }

void Order1::Enlarge(Rectangle2D& r) const {
  r.Add(_x0, _y0);
  r.Add(_x1, _y1);
}

bool Order1::AccumulateCrossings(Crossings& c) const { return c.AccumulateLine(GetX0(), GetY0(), GetX1(), GetY1()); }

int Order1::CompareTo(const Curve& that, YRange& range) const {
  if (that.GetOrder() != 1) return Curve::CompareTo(that, range);
  if (range.Bottom <= range.Top) return 1;
  const auto& other = static_cast<const Order1&>(that);
  range.Bottom = std::min({range.Bottom, _y1, other._y1});
  if (range.Bottom <= range.Top) throw InternalError("The pieces don't reach into the range they are compared in.");

  // The result is 0 only if both lines are vertical at the same x.
  if (_xmax <= other._xmin) return _xmin == other._xmax ? 0 : -1;
  if (_xmin >= other._xmax) return 1;

  // Whether two lines cross is decided by their x at the top and the bottom of the range. Where they meet in an end, or
  // one was cut from the other, a computed crossing would come from rounding alone and leave a sliver.
  const double tolerance = 1e-13 * std::max({-_xmin, _xmax, -other._xmin, other._xmax});
  auto sideAt = [&](double y) {
    const double distance = XforY(y) - other.XforY(y);
    return distance < -tolerance ? -1 : distance > tolerance ? 1 : 0;
  };
  // These heights bound the part both lines share, which can extend beyond the range at either
  // end.
  const int above = sideAt(std::max(_y0, other._y0)), below = sideAt(std::min(_y1, other._y1));
  // Without a change of side there is no crossing. If the lines touch at one end, the other end
  // decides.
  if (above * below >= 0) return above != 0 ? above : below;

  const double dxa = _x1 - _x0, dya = _y1 - _y0;
  const double dxb = other._x1 - other._x0, dyb = other._y1 - other._y0;
  // For lines from (0, 0) to (10, 10) and from (10, 0) to (0, 10) this is -1000 / -200 = 5. A
  // range from 0 to 10 is then cut at 5, and the result is -1.
  const double crossing =
      (dyb * (dya * (_x0 - other._x0)) - dyb * (dxa * _y0) + dya * (dxb * other._y0)) / (dya * dxb - dxa * dyb);
  // The lines have already changed sides above the range, so the lower order holds throughout it.
  if (crossing <= range.Top) return below;
  if (crossing < range.Bottom) range.Bottom = crossing;
  return above;
}

CurvePtr Order1::GetReversedCurve() const { return New<Order1>(_x0, _y0, _x1, _y1, -GetDirection()); }

CurvePtr Order1::GetSubCurve(double ystart, double yend, int direction) const {
  if (ystart == _y0 && yend == _y1) return GetWithDirection(direction);
  return New<Order1>(XforY(ystart), ystart, XforY(yend), yend, direction);
}

PathIteratorSeg Order1::GetSegment(double* coords) const {
  coords[0] = GetX1();
  coords[1] = GetY1();
  return PathIteratorSeg::LineTo;
}

}  // namespace tessor::Geom2D
