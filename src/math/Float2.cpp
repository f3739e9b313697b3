/*
 * Builds a vector from the first two floats, ignoring extras; fewer raise ArgumentError.
 */
#include "math/Float2.h"

namespace tessor {

Float2 Float2::Make(std::span<const float> components) {
  if (components.size() < 2) throw ArgumentError("Invalid number of components for Float2 make");
  return {components[0], components[1]};
}

}  // namespace tessor
