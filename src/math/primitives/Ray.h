#pragma once
#include "math/vectors/ComponentVector.h"

namespace tessor {

// The half-line Origin + Direction * s for s >= 0. The direction may have any length.
template <IVector T>
struct Ray {
  T Origin, Direction;
};

}  // namespace tessor
