/*
 * Builds a vector from the first three floats; fewer raise IndexOutOfRangeError.
 */
#include "math/Float3.h"

namespace tessor {

Float3 Float3::Make(std::span<const float> components) {
  if (components.size() < 3) throw IndexOutOfRangeError();
  return {components[0], components[1], components[2]};
}

}  // namespace tessor
