/*
 * Describes a region by the rectangle of its placement, and measures edges of the surface against
 * its sides after turning them into the region's own axes.
 */
#include "model/derived/RegionFrame.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "geometry/Convert.h"
#include "model/elements/SurfaceRegion.h"
#include "model/settings/Tolerances.h"

namespace tessor {

RegionFrame::RegionFrame(const AffineTransform& placement)
    : Size(float(placement.Width()), float(placement.Height())),
      Angle(float(placement.Angle())),
      Center(ToZelcraftVector(placement.Offset())) {}

std::optional<RegionFrame::EdgePart> RegionFrame::GetPartAt(Float2 direction, const LineSegment& edge,
                                                            float leastInCommon) const {
  constexpr float slant = 0.4f;  // the sine of 23°
  const Float2 along = direction.CwOrt();
  const float half = std::abs(Float2::Dot(Size, along)) / 2;
  Float2 start = ToOwnAxes(edge.Start - Center), end = ToOwnAxes(edge.End - Center);
  const bool runsBack = Float2::Dot(start, along) > Float2::Dot(end, along);
  // With the ends ordered along the side, the code below can rely on first <= last.
  if (runsBack) std::swap(start, end);
  const float first = Float2::Dot(start, along), last = Float2::Dot(end, along);
  // With half = 200 and leastInCommon = 10, an edge that starts at 195 is dropped, as it starts
  // beyond 190.
  if (last < leastInCommon - half || first > half - leastInCommon) return {};

  const auto getPlace = [&](float at) {
    // The lower limit on the divisor avoids a division by zero for an edge square to the side,
    // where first equals last. If the edge ends before the side does, the clamp uses the edge's
    // own end, not a point on its extension.
    const float share = (at - first) / std::max(last - first, Tolerances::Rounding);
    return Float2::Dot(Float2::Lerp(start, end, std::clamp(share, 0.0f, 1.0f)), direction);
  };
  const auto [least, most] = std::minmax({getPlace(-half), getPlace(half)});
  return EdgePart{{least, most}, std::abs(Float2::Dot(end - start, direction)) < slant * edge.Length(), runsBack};
}

// A turned rectangle has rounded corners, so it is known by its size: nothing else fills its frame.
bool IsRectangle(const SurfaceRegion& region) {
  constexpr double least = 0.9999;
  const AffineTransform& placement = region.Transform;
  // A frame of 1000 by 1000 mm may lack just under 100 mm²; a frame without area doesn't pass.
  return region.OriginalArea.CalculateArea() > least * placement.Width() * placement.Height();
}

}  // namespace tessor
