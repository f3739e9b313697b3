#include "math/vectors/Directions.h"

#include "math/vectors/Float2.h"
#include "math/vectors/SignedRingArea.h"
#include "utility/Errors.h"

namespace tessor {

Directions DirectionCalculator::Flip(Directions dir) {
  switch (dir) {
    case Directions::Clockwise:
      return Directions::Counterclockwise;
    case Directions::Counterclockwise:
      return Directions::Clockwise;
    case Directions::Unknown:
      return Directions::Unknown;
  }
  throw ArgumentError("Unexpected value", "dir");
}

Directions DirectionCalculator::GetRingBypassDirection(std::span<const Float2> points) {
  const double area = SignedRingArea(points);
  return area > 0 ? Directions::Counterclockwise : area < 0 ? Directions::Clockwise : Directions::Unknown;
}

}  // namespace tessor
