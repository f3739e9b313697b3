#pragma once
#include "geometry/shapes/Shape.h"
#include "utility/Errors.h"

// Describes the border that a shape is to get.
// Not used by the planner.
namespace tessor::Geom2D {

// How two strips of a border meet.
enum class CornerType { Streight, FirstCoverFollowed, FollowedCoverFirst, Cut, Rounded };

// A shape with the width of the border around it, in millimetres.
struct ShapeOutline {
  ShapeOutline(Ref<Geom2D::Shape> shape, double value) : Shape(std::move(shape)), OutlineValue(value) {
    if (!Shape) throw ArgumentNullError("shape");
  }

  // Always raises an error: ShapeScaler is what computes such borders.
  [[noreturn]] void OutlineShape() const { throw NotImplementedError(); }

  Ref<Geom2D::Shape> Shape;
  double OutlineValue;
  Geom2D::CornerType CornerType = Geom2D::CornerType::Streight;
};

}  // namespace tessor::Geom2D
