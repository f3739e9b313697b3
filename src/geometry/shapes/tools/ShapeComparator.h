#pragma once

namespace tessor::Geom2D {
class Shape;
}

namespace tessor::Geom2D::ShapeComparator {

// Whether two outlines adjoin: a straight edge of one runs along a straight edge of the other.
bool IsAjusted(const Shape& shape1, const Shape& shape2);

}  // namespace tessor::Geom2D::ShapeComparator
