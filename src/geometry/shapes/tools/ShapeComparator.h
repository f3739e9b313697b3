#pragma once

namespace tessor::Geom2D {
class Shape;
}

namespace tessor::Geom2D::ShapeComparator {

// Two outlines have straight edges that lie side by side.
bool IsAjusted(const Shape& shape1, const Shape& shape2);

}  // namespace tessor::Geom2D::ShapeComparator
