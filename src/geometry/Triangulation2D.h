#pragma once
#include "math/Polygon.h"
#include "math/Triangle.h"

namespace tessor::Triangulation2D {

// Triangles that cover a polygon, whichever way its rings run. Triangular holes are filled.
std::vector<Triangulation::Triangle> Triangulate(const OrvaneMath::Polygon& polygon);

}  // namespace tessor::Triangulation2D
