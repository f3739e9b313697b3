/*
 * Builds, applies, chains and inverts 2D transforms, in which UnitX and UnitY are the images of
 * the two unit vectors.
 */
#include "engine/ui/Placement.h"

#include <algorithm>
#include <cmath>

#include "engine/SceneObject.h"
#include "math/vectors/MathHelper.h"

namespace tessor::engine {

Placement Placement::InParent(const SceneObject& object) {
  Placement placement{{object.Position.X, object.Position.Y}, {object.Scale.X, 0}, {0, object.Scale.Y}};
  if (object.Euler.Z != 0) {
    const float angle = MathHelper::ToRadians(object.Euler.Z), sine = std::sin(angle), cosine = std::cos(angle);
    placement.UnitX = Float2(cosine, sine) * object.Scale.X;
    placement.UnitY = Float2(-sine, cosine) * object.Scale.Y;
  }
  return placement;
}

Rect Placement::Apply(const Rect& rect) const {
  const Float2 corner = Apply(Float2(rect.X, rect.Y)), right = UnitX * rect.Width, up = UnitY * rect.Height;
  // Sides that point left or down move the corner: a right.X of -4 shifts the left edge by -4 and
  // adds 4 to the width.
  return {corner.X + std::min(right.X, 0.0f) + std::min(up.X, 0.0f),
          corner.Y + std::min(right.Y, 0.0f) + std::min(up.Y, 0.0f), std::abs(right.X) + std::abs(up.X),
          std::abs(right.Y) + std::abs(up.Y)};
}

Placement Placement::Within(const Placement& outer) const {
  // The units are directions, so they take the outer rotation and scale but not its origin.
  return {outer.Apply(Origin), outer.UnitX * UnitX.X + outer.UnitY * UnitX.Y,
          outer.UnitX * UnitY.X + outer.UnitY * UnitY.Y};
}

Placement Placement::Inverse() const {
  // The determinant, which is 0 when a scale is 0.
  const float area = Float2::ScalarCross(UnitX, UnitY);
  if (area == 0) return {{0, 0}, {0, 0}, {0, 0}};
  Placement inverse{{0, 0}, Float2(UnitY.Y, -UnitX.Y) / area, Float2(-UnitY.X, UnitX.X) / area};
  // Apply must run while the inverse's origin is still zero, so that it yields only the rotated
  // and scaled Origin, whose negative maps Origin back to zero.
  inverse.Origin = -inverse.Apply(Origin);
  return inverse;
}

}  // namespace tessor::engine
