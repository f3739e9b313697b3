#include "geometry/Convert.h"

namespace tessor::Geom2D::Convert {

BoundingBoxN<Float2> ToBoundingBox(const Rectangle2D& rectangle) {
  return {Cast(rectangle.Min()), Cast(rectangle.Max())};
}

Rectangle2D ToRectangle(const BoundingBoxN<Float2>& box) { return {Cast(box.Minimum), Cast(box.Maximum)}; }

}  // namespace tessor::Geom2D::Convert
