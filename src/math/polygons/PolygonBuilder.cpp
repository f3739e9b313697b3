/*
 * Builds a rectangle's four corners by turning their offsets from the centre and only then adding
 * the centre; the Distance2 overload does the same work in native units and converts the result
 * back.
 */
#include "math/polygons/PolygonBuilder.h"

#include "math/vectors/Float2Extensions.h"

namespace tessor {

std::vector<Float2> PolygonBuilder::MakeRectangle(Float2 center, Float2 size, Angle rotation) {
  const Float2 half = size / 2;
  std::vector<Float2> corners;
  for (Float2 corner : {Float2(half.X, -half.Y), half, Float2(-half.X, half.Y), -half})
    corners.push_back(center + Rotate(corner, rotation));
  return corners;
}

std::vector<Distance2> PolygonBuilder::MakeRectangle(Distance2 center, Distance2 size, Angle rotation) {
  return Distance2::FromNativeArray(MakeRectangle(center.ToNativeUnits(), size.ToNativeUnits(), rotation));
}

}  // namespace tessor
