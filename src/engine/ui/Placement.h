#pragma once
#include "engine/Rect.h"
#include "math/vectors/Float2.h"

namespace tessor::engine {

class SceneObject;

// A 2D affine transform from one widget's units into another's, or into pixels: translation, rotation and scale.
struct Placement {
  Float2 Origin{0, 0}, UnitX{1, 0}, UnitY{0, 1};

  static Placement InParent(const SceneObject& object);  // from the object's Position, Euler.Z and Scale

  Float2 Apply(Float2 point) const { return Origin + UnitX * point.X + UnitY * point.Y; }
  Rect Apply(const Rect& rect) const;  // the bounds of the rectangle's corners
  Placement Within(const Placement& outer) const;
  Placement Inverse() const;  // maps everything to the origin if this transform is singular
};

}  // namespace tessor::engine
