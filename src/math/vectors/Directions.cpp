#include "math/vectors/Directions.h"

#include "math/vectors/Float2.h"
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
  if (points.size() < 3) return Directions::Unknown;
  float twiceArea = 0;
  Float2 previous = points.back();
  for (const Float2& point : points) {
    twiceArea += (previous.X + point.X) * (point.Y - previous.Y);
    previous = point;
  }
  return twiceArea > 0 ? Directions::Counterclockwise : twiceArea < 0 ? Directions::Clockwise : Directions::Unknown;
}

}  // namespace tessor
