#pragma once
#include "math/vectors/Angle.h"
#include "math/vectors/Float3.h"

namespace tessor {

// The placement of a piece of geometry: scaled, turned about the three axes and moved.
struct GeometryTransform {
  Angle AngleXPlane;
  Angle AngleYPlane;
  Angle AngleZPlane;  // about the upward axis
  Float3 Position;    // mm
  Float3 Scale{1, 1, 1};

  bool operator==(const GeometryTransform&) const = default;

  // Adds angles and positions and multiplies scales: neither operand turns or stretches the other's position.
  friend GeometryTransform operator+(const GeometryTransform& a, const GeometryTransform& b) {
    return {a.AngleXPlane + b.AngleXPlane, a.AngleYPlane + b.AngleYPlane, a.AngleZPlane + b.AngleZPlane,
            a.Position + b.Position, a.Scale * b.Scale};
  }
};

}  // namespace tessor
