/*
 * Reads the way round of a ring from the sign of its signed area; zero and NaN both give Unknown.
 */
#include "geometry/DirectionCalculator.h"
#include "math/vectors/SignedRingArea.h"

namespace tessor::DirectionCalculator {

Directions GetRingBypassDirection(std::span<const Point2D> points) {
  const double area = SignedRingArea(points);
  return area > 0 ? Directions::Counterclockwise : area < 0 ? Directions::Clockwise : Directions::Unknown;
}

}  // namespace tessor::DirectionCalculator
