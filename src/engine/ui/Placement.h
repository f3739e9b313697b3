#pragma once
#include "engine/Rect.h"
#include "math/vectors/Float2.h"

namespace tessor::engine {

class SceneObject;

// Where one system of units lies in another: moved, turned about z and scaled.
struct Placement {
  Float2 Origin{0, 0}, UnitX{1, 0}, UnitY{0, 1};

  static Placement InParent(const SceneObject& object);  // by its position, turn and scale

  Float2 Apply(Float2 point) const { return Origin + UnitX * point.X + UnitY * point.Y; }
  Rect Apply(const Rect& rect) const;  // the bounds of the rectangle's corners
  Placement Within(const Placement& outer) const;
  Placement Inverse() const;  // everything at the origin when this one is squeezed flat
};

}  // namespace tessor::engine
