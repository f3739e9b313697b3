#pragma once
#include "geometry/shapes/Area.h"

// Not used by the planner.
namespace tessor::Geom2D {

// Something whose outline can be edited, with the origin and the x axis by which that outline is placed.
struct IShapeEditable {
  virtual ~IShapeEditable() = default;
  virtual Area Shape() const = 0;
  virtual Point2D Origin() const = 0;
  virtual Vector2D OrtX() const = 0;
};

}  // namespace tessor::Geom2D
