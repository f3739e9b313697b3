#pragma once
#include "math/polygons/Polygon.h"
#include "math/primitives/Triangle.h"

namespace tessor::Triangulation2D {

// Triangles that cover a polygon, whichever way its rings run. Triangular holes are filled.
std::vector<tessor::Triangulation::Triangle> Triangulate(const OrvaneMath::Polygon& polygon);

}  // namespace tessor::Triangulation2D
