/*
 * Treats a lone point as a curve, which opens a path with a move.
 */
#include "geometry/shapes/sweep/Order0.h"

#include <cmath>

#include "geometry/shapes/Rectangle2D.h"
#include "geometry/shapes/sweep/Crossings.h"

namespace tessor::Geom2D {

// Two NaN coordinates count as equal here, unlike with plain ==.
bool Order0::operator==(const Order0& other) const {
  auto same = [](double a, double b) { return a == b || (std::isnan(a) && std::isnan(b)); };
  return same(_x, other._x) && same(_y, other._y);
}

// The comparisons are strict, so a point on the border doesn't count.
bool Order0::AccumulateCrossings(Crossings& c) const {
  return c.GetXLo() < _x && _x < c.GetXHi() && c.GetYLo() < _y && _y < c.GetYHi();
}

void Order0::Enlarge(Rectangle2D& r) const { r.Add(_x, _y); }

PathIteratorSeg Order0::GetSegment(double* coords) const {
  coords[0] = _x;
  coords[1] = _y;
  return PathIteratorSeg::MoveTo;
}

}  // namespace tessor::Geom2D
