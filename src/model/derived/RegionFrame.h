#pragma once
#include <optional>

#include "geometry/shapes/AffineTransform.h"
#include "math/numbers/Range.h"
#include "math/primitives/LineSegment.h"
#include "math/vectors/Float2Extensions.h"

namespace tessor {

struct SurfaceRegion;

// The rectangle of a region's placement on its face, in mm.
struct RegionFrame {
  explicit RegionFrame(const AffineTransform& placement);

  // An edge of the surface as far as it lies before or behind a side of the region. `direction` leads to that side,
  // along one of the region's own axes; the places are measured in it from the middle of the region.
  struct EdgePart {
    Range<float> Places;
    bool RunsAlongSide;  // nearly: rooms are out of square
    bool RunsBack;       // which tells two edges apart that have the surface on different sides
  };
  // Empty for an edge that lies beside the side. One that only meets an end of the side, so that both have less than
  // `leastInCommon` in common, does so, too.
  std::optional<EdgePart> GetPartAt(Float2 direction, const LineSegment& edge, float leastInCommon) const;
  // How far the side lies from the middle of the region.
  float GetPlace(Float2 direction) const { return std::abs(Float2::Dot(Size, direction)) / 2; }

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

// Whether a region fills its frame.
bool IsRectangle(const SurfaceRegion& region);

}  // namespace tessor
