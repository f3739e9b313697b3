#pragma once
#include "geometry/shapes/AffineTransform.h"
#include "math/vectors/Float2Extensions.h"
#include "views/drawers/RegionDrawer.h"

namespace tessor {

// The rectangle of a region's placement on its face, in mm.
struct RegionFrame {
  explicit RegionFrame(const AffineTransform& placement)
      : Size(float(placement.Width()), float(placement.Height())),
        Angle(float(placement.Angle())),
        Center(RegionDrawer::GetCenter(placement)) {}

  // A point of the frame; `multipliers` are in half widths and half heights from the centre.
  Float2 GetPoint(Float2 multipliers) const {
    return Center + FromOwnAxes({multipliers.X * Size.X / 2, multipliers.Y * Size.Y / 2});
  }
  Float2 FromOwnAxes(Float2 direction) const { return Rotate(direction, Angle); }
  Float2 ToOwnAxes(Float2 direction) const { return Rotate(direction, -Angle); }

  Float2 Size;
  float Angle;  // radians
  Float2 Center;
};

}  // namespace tessor
