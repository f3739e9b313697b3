/*
 * Measures the gap between flat boxes, and lists or transforms the corners of boxes in space.
 */
#include "math/primitives/BoundingBoxExtensions.h"

#include "math/measurements/Distance.h"

namespace tessor {

Distance DistanceTo(const BoundingBoxN<Float2>& box, const BoundingBoxN<Float2>& other) {
  auto gap = [](float min, float max, float otherMin, float otherMax) {
    if (otherMax < min) return min - otherMax;
    return otherMin > max ? otherMin - max : 0;
  };
  // The gaps on the two axes form a vector, and its length is the distance: 3 and 4 give 5.
  return Distance::FromNativeUnits(Float2::Map(gap, box.Minimum, box.Maximum, other.Minimum, other.Maximum).Length());
}

std::array<Float3, 8> GetCorners(const BoundingBoxN<Float3>& box) {
  const Float3 &min = box.Minimum, &max = box.Maximum;
  return {{{min.X, max.Y, max.Z},
           max,
           {max.X, min.Y, max.Z},
           {min.X, min.Y, max.Z},
           {min.X, max.Y, min.Z},
           {max.X, max.Y, min.Z},
           {max.X, min.Y, min.Z},
           min}};
}

BoundingBoxN<Float3> Transform(const BoundingBoxN<Float3>& box, const Float4x4& transform) {
  // The constructor sorts the two results on each axis, so Minimum doesn't exceed Maximum even if
  // the transform mirrors the box.
  return {box.Minimum.TransformCoordinate(transform), box.Maximum.TransformCoordinate(transform)};
}

}  // namespace tessor
