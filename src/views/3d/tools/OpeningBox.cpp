#include "views/3d/tools/OpeningBox.h"

#include "model/derived/ApertureExtensions.h"

namespace tessor::OpeningBox {

Float3 GetCenter(const ApertureEditInfo& opening) {
  const BlockCornerPoints corners = ApertureExtensions::GetCorners(opening.Size, opening.CoordinateSpace);
  return Float3::Lerp(corners.LeftTopFront, corners.RightBottomBack, 0.5f);
}

GeometryTransform GetTransform(const ApertureEditInfo& opening) {
  const CoordinateSpace2d& space = opening.CoordinateSpace;
  GeometryTransform transform;
  transform.AngleXPlane = space.DirectionX.AngleTo(-Float3::UnitZ(), space.DirectionY);  // the tilt in a roof slope
  transform.AngleZPlane = Float3::UnitX().AngleTo(space.DirectionY, Float3::UnitZ());
  transform.Position = GetCenter(opening);
  return transform;
}

}  // namespace tessor::OpeningBox
