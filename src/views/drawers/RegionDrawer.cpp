/*
 * Turns the transform of a rectangular region into corner points. The transform's offset serves as
 * the centre: an upright rectangle is built around it first, then each corner is turned about that
 * same point.
 */
#include "views/drawers/RegionDrawer.h"

#include "geometry/shapes/AffineTransform.h"
#include "math/primitives/BoundingBoxExtensions.h"
#include "math/vectors/Float2Extensions.h"

namespace tessor::RegionDrawer {

Float2 GetCenter(const AffineTransform& transform) {
  return {static_cast<float>(transform.OffsetX()), static_cast<float>(transform.OffsetY())};
}

std::vector<Float2> GetRectangleRegionPolygon(const AffineTransform& transform) {
  std::vector<Float2> corners = GetUnrotatedRectangleRegionPolygon(transform);
  const float angle = static_cast<float>(transform.Angle());
  // The corners are still upright here, so the angle must be applied just once. Turning about the
  // centre keeps the region in place.
  for (Float2& corner : corners) corner = RotateAround(corner, GetCenter(transform), angle);
  return corners;
}

std::vector<Float2> GetUnrotatedRectangleRegionPolygon(const AffineTransform& transform) {
  const Float2 size(static_cast<float>(transform.Width()), static_cast<float>(transform.Height()));
  const auto corners = GetPolygon(BoundingBoxN<Float2>::Inflate(GetCenter(transform), size));
  return {corners.begin(), corners.end()};
}

}  // namespace tessor::RegionDrawer
