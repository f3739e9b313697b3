// What a transform makes of whole shapes, apart from its arithmetic, which the shapes themselves are built on.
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
