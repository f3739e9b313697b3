#include "views/3d/tools/OpeningBox.h"

namespace tessor::OpeningBox {

Float3 GetCenter(const ApertureEditInfo& opening) {
  const CoordinateSpace2d& space = opening.CoordinateSpace;
  const Float3 size = opening.Size.ToMM();
  return space.OriginNative + (space.DirectionY * size.X + space.Normal * size.Y + space.DirectionX * size.Z) / 2;
}

GeometryTransform GetTransform(const ApertureEditInfo& opening) {
  const CoordinateSpace2d& space = opening.CoordinateSpace;
  GeometryTransform transform;
  transform.AngleXPlane = space.DirectionX.AngleTo(-Float3::UnitZ(), space.DirectionY);  // in a roof slope
  transform.AngleZPlane = Float3::UnitX().AngleTo(space.DirectionY, Float3::UnitZ());
  transform.Position = GetCenter(opening);
  return transform;
}

}  // namespace tessor::OpeningBox
