/*
 * Swaps clockwise and counterclockwise, keeps Unknown, and throws for a number outside the enum,
 * which a cast can produce.
 */
#include "math/vectors/Directions.h"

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

}  // namespace tessor
