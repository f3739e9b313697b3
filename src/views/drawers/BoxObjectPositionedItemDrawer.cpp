/*
 * Computes the outlines of a box that is given by its centre and its full size. The outline from
 * above is lifted to the bottom and the top of the box, and both the elevation polygon and the
 * pick depth are derived from these corners, so all of them follow the same outline.
 */
#include "views/drawers/BoxObjectPositionedItemDrawer.h"

#include <algorithm>

#include "math/polygons/ConvexHull.h"
#include "math/polygons/PolygonBuilder.h"
#include "math/primitives/CoordinateSpace2d.h"
#include "model/elements/BoxObjectPositionInfo.h"

namespace tessor::BoxObjectPositionedItemDrawer {

std::vector<Float2> GetUnrotatedPolygon(const BoxObjectPositionInfo& position) {
  return PolygonBuilder::MakeRectangle(position.Location.XY().ToMM(), position.Scale.XY().ToMM());
}

std::vector<Distance3> GetPoints3D(const BoxObjectPositionInfo& position) {
  const Distance halfHeight = position.Scale.Z * 0.5f;
  std::vector<Distance3> points;
  for (const Distance height : {position.Location.Z - halfHeight, position.Location.Z + halfHeight})
    for (const Distance2& corner : GetTopViewPolygon(position)) points.emplace_back(corner, height);
  return points;
}

std::vector<Distance2> GetWallViewPolygon(const BoxObjectPositionInfo& position, const CoordinateSpace2d& targetSpace) {
  const std::vector<Float3> corners = Distance3::ToMmArray(GetPoints3D(position));
  return Distance2::FromNativeArray(ConvexHull::CalculateConvexHull(targetSpace.Project(corners)));
}

Distance GetPickDepth(const BoxObjectPositionInfo& position, const CoordinateSpace2d& plane) {
  // Starting at 0 means that a box wholly behind the plane has no depth. Corners between 50 and
  // 600 mm in front of it give 600. The normal must have length 1 and point into the room.
  float depth = 0;
  for (const Distance3& corner : GetPoints3D(position))
    depth = std::max(depth, Float3::Dot(corner.ToMM() - plane.OriginNative, plane.Normal));
  return Distance::FromMM(depth);
}

}  // namespace tessor::BoxObjectPositionedItemDrawer
