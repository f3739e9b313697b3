#pragma once
#include <array>

#include "math/vectors/Angle.h"
#include "math/vectors/Float3.h"

namespace tessor {

struct GeometryTransform;

// A box in space that is turned about x, then y, then z.
struct OrientedBoundingBox {
  Float3 Center;
  Angle RotationX, RotationY, RotationZ;
  Float3 Scale;                // the lengths of the edges
  std::array<Float3, 3> Axis;  // the directions of the edges, of length 1

  OrientedBoundingBox(const Float3& center, const Float3& scale, const Angle& rotation)
      : OrientedBoundingBox(center, scale, Angle(), Angle(), rotation) {}
  OrientedBoundingBox(const Float3& center, const Float3& scale, const Angle& rotationX, const Angle& rotationY,
                      const Angle& rotationZ);

  // The corners: the lower four and then the upper four, each counterclockwise from the minimum as seen from above.
  std::array<Float3, 8> GetVertices() const;
  // The box with each edge longer by `factor`, which is a length despite its name.
  OrientedBoundingBox GrowBy(float factor) const {
    return {Center, Scale + Float3(factor), RotationX, RotationY, RotationZ};
  }
};

// The box of an object that is placed by `transform`. The box's centre is only moved, not turned or scaled about the
// object's origin.
OrientedBoundingBox GetGlobalLocationBoundingBox(const OrientedBoundingBox& box, const GeometryTransform& transform);

}  // namespace tessor
