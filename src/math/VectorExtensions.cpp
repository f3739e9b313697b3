/*
 * Rotates each point through the overload for a single one, keeping the order and leaving the
 * input unchanged.
 */
#include "math/VectorExtensions.h"

namespace tessor {

std::vector<Float2> RotateAround(std::span<const Float2> items, const Float2& point, float radians) {
  std::vector<Float2> rotated;
  rotated.reserve(items.size());
  for (const Float2& item : items) rotated.push_back(RotateAround(item, point, radians));
  return rotated;
}

}  // namespace tessor
