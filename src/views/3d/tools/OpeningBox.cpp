/*
 * Turns the coordinate space of an opening into the two angles and the centre that place a box in
 * the scene.
 */
#include "views/3d/tools/OpeningBox.h"

#include "model/derived/ApertureExtensions.h"

namespace tessor::OpeningBox {

GeometryTransform GetTransform(const ApertureEditInfo& opening) {
  const CoordinateSpace2d& space = opening.CoordinateSpace;
  GeometryTransform transform;
  // Zero if DirectionX points straight down.
  transform.AngleXPlane = space.DirectionX.AngleTo(-Float3::UnitZ(), space.DirectionY);  // the tilt in a roof slope
  transform.AngleZPlane = Float3::UnitX().AngleTo(space.DirectionY, Float3::UnitZ());
  transform.Position = ApertureExtensions::GetCenter(opening.Size, space);
  return transform;
}

}  // namespace tessor::OpeningBox
