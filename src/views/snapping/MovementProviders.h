#pragma once
#include <optional>
#include <vector>

#include "math/primitives/LineN.h"
#include "math/vectors/Float2.h"
#include "views/snapping/SnappingPrimitive.h"

namespace tessor {

struct SnappedPoint;

// How a dragged thing can move, and so how one of its points can reach a target. Coordinates are in millimetres of the
// view's plane.
struct ISnapMovementProvider {
  virtual ~ISnapMovementProvider() = default;
  // The movement that brings `point` to the primitive; empty if that is farther than `distance`.
  virtual std::optional<Float2> TrySnapPoint(Float2 point, const SnappingPrimitive& primitive,
                                             float distance) const = 0;
  // The movements that snap `first` and `other` to their primitives at once, each given as the movement of
  // `other.Point`.
  virtual std::vector<Float2> TryCombineSnappings(const SnappedPoint& first, const SnappedPoint& other, float distance,
                                                  float epsilon) const = 0;
  // The movement of the pointer that moves the point by `delta`.
  virtual Float2 TransformDelta(Float2 point, Float2 delta) const = 0;
};

// Lets the dragged element move in any direction.
class FreeMovementProvider : public ISnapMovementProvider {
 public:
  std::optional<Float2> TrySnapPoint(Float2 point, const SnappingPrimitive& primitive, float distance) const override;
  std::vector<Float2> TryCombineSnappings(const SnappedPoint& first, const SnappedPoint& other, float distance,
                                          float epsilon) const override;
  Float2 TransformDelta(Float2, Float2 delta) const override { return delta; }
};

// Lets the dragged element move only along a line, as the size handle of a side does.
class AlongLineMovementProvider : public ISnapMovementProvider {
 public:
  AlongLineMovementProvider(Float2 startPoint, Float2 direction) : _line(startPoint, direction) {}
  std::optional<Float2> TrySnapPoint(Float2 point, const SnappingPrimitive& primitive, float distance) const override;
  std::vector<Float2> TryCombineSnappings(const SnappedPoint& first, const SnappedPoint& other, float distance,
                                          float epsilon) const override;
  Float2 TransformDelta(Float2, Float2 delta) const override { return delta; }

 private:
  LineN<Float2> _line;
};

// Lets the dragged element turn about a centre, by the angle that the pointer moves around it.
class RotatingMovementProvider : public ISnapMovementProvider {
 public:
  RotatingMovementProvider(Float2 center, Float2 mousePosition) : _center(center), _mousePosition(mousePosition) {}
  std::optional<Float2> TrySnapPoint(Float2 point, const SnappingPrimitive& primitive, float distance) const override;
  std::vector<Float2> TryCombineSnappings(const SnappedPoint& first, const SnappedPoint& other, float distance,
                                          float epsilon) const override;
  Float2 TransformDelta(Float2 point, Float2 delta) const override;

 private:
  Float2 _center, _mousePosition;
};

}  // namespace tessor
