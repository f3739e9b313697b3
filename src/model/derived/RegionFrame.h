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

  // The part of an edge of the surface that lies before or behind one side of the region.
  struct EdgePart {
    Range<float> Places;  // how far it is from the middle of the region, measured towards the side
    bool RunsAlongSide;   // nearly: rooms are out of square
    bool RunsBack;        // which tells two edges apart that have the surface on different sides
  };
  // `direction` leads from the middle of the region to the side, along one of the region's own axes. Empty for an edge
  // that lies beside the side, or before less than `leastInCommon` of it, as one does that only meets its end.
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
