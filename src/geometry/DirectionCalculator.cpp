#include "geometry/DirectionCalculator.h"

namespace tessor::DirectionCalculator {

Directions GetRingBypassDirection(std::span<const Point2D> points) {
  if (points.size() < 3) return Directions::Unknown;
  double twiceArea = 0;
  const Point2D* previous = &points.back();
  for (const Point2D& p : points) {
    twiceArea += (p.X + previous->X) * (p.Y - previous->Y);
    previous = &p;
  }
  return twiceArea > 0 ? Directions::Counterclockwise : twiceArea < 0 ? Directions::Clockwise : Directions::Unknown;
}

}  // namespace tessor::DirectionCalculator
