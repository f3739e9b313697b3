// The members of AffineTransform that move whole shapes. They stand apart because the shapes themselves are built on
// AffineTransform.
#include "geometry/shapes/AffineTransform.h"
#include "geometry/shapes/Area.h"
#include "geometry/shapes/GeneralPath.h"

namespace tessor::Geom2D {

GeneralPath AffineTransform::CreateTransformedShape(const Shape& shape) const {
  auto path = shape.GetPathIterator(this);
  GeneralPath transformed(path->GetWindingRule());
  transformed.Append(*path, false);
  return transformed;
}

Area AffineTransform::CreateTransformedArea(const Area& area) const {
  try {
    return Area(CreateTransformedShape(area));
  } catch (const Error&) {
    return {};
  }
}

}  // namespace tessor::Geom2D
