#pragma once
#include <cstddef>

namespace tessor {

// The area within a ring of points, which have an X and a Y: positive if the ring runs counterclockwise with y up.
// It is summed in double precision and from the first point, so that no digits cancel out far from the origin.
template <class Points>
double SignedRingArea(const Points& ring) {
  double twiceArea = 0;
  for (std::size_t i = 2; i < ring.size(); ++i) {
    const double x = ring[0].X, y = ring[0].Y;
    twiceArea += (ring[i - 1].X - x) * (ring[i].Y - y) - (ring[i - 1].Y - y) * (ring[i].X - x);
  }
  return twiceArea / 2;
}

}  // namespace tessor
