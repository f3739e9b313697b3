/*
 * Builds a turned box from its centre, edge lengths and three angles, and derives its corners and
 * its placed copy.
 */
#include "math/primitives/OrientedBoundingBox.h"

#include "math/vectors/Float4x4.h"
#include "math/vectors/GeometryTransform.h"

namespace tessor {

OrientedBoundingBox::OrientedBoundingBox(const Float3& center, const Float3& scale, const Angle& rotationX,
                                         const Angle& rotationY, const Angle& rotationZ)
    : Center(center), RotationX(rotationX), RotationY(rotationY), RotationZ(rotationZ), Scale(scale) {
  // The order of the factors sets the order of the turns, so they cannot be swapped. Axis is
  // worked out only here: changing an angle later leaves GetVertices on the old directions.
  Float4x4 rotation = Float4x4::RotationX(rotationX.ToRadians()) * Float4x4::RotationY(rotationY.ToRadians()) *
                      Float4x4::RotationZ(rotationZ.ToRadians());
  Axis = {Float3::UnitX().TransformNormal(rotation), Float3::UnitY().TransformNormal(rotation),
          Float3::UnitZ().TransformNormal(rotation)};
}

std::array<Float3, 8> OrientedBoundingBox::GetVertices() const {
  // Scale holds whole edges, so half goes to each side: an unturned box with Center.X 10 and
  // Scale.X 4 reaches from 8 to 12.
  Float3 x = Axis[0] * (Scale.X * 0.5f), y = Axis[1] * (Scale.Y * 0.5f), z = Axis[2] * (Scale.Z * 0.5f);
  return {Center - x - y - z, Center + x - y - z, Center + x + y - z, Center - x + y - z,
          Center - x - y + z, Center + x - y + z, Center + x + y + z, Center - x + y + z};
}

OrientedBoundingBox GetGlobalLocationBoundingBox(const OrientedBoundingBox& box, const GeometryTransform& transform) {
  return {transform.Position + box.Center, transform.Scale * box.Scale, transform.AngleXPlane + box.RotationX,
          transform.AngleYPlane + box.RotationY, transform.AngleZPlane + box.RotationZ};
}

}  // namespace tessor
