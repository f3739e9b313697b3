/*
 * Turns many points about one shared centre by handing each to the RotateAround for a single
 * point.
 */
#include "math/vectors/VectorExtensions.h"

#include "utility/EnumerableExtensions.h"

namespace tessor {

std::vector<Float2> RotateAround(std::span<const Float2> items, const Float2& point, float radians) {
  return SelectArray(items, [&](const Float2& item) { return RotateAround(item, point, radians); });
}

}  // namespace tessor
