/*
 * Cuts a footprint down to where a sloping surface is below a given height.
 */
#include "views/constraints/LowRoof.h"

#include <vector>

#include "geometry/shapes/tools/AreaTools.h"

namespace tessor {

Area GetLowPart(Area footprint, const RoofSurface& surface, float height) {
  // With the foot at 1000, a rise of 0.5 and a height of 2000, the low part reaches 2000 uphill.
  const float reach = (height - surface.FootHeight) / surface.Rise;
  const Float2 end = surface.Foot + surface.Uphill * reach, start = end - surface.Uphill * (2 * FarAway);
  const Float2 aside = surface.Uphill.CwOrt() * FarAway;
  footprint.Intersect(
      Geom2D::AreaTools::FromPolygonPoints(std::vector{start - aside, end - aside, end + aside, start + aside}));
  return footprint;
}

}  // namespace tessor
