#pragma once
#include <span>
#include <vector>

#include "geometry/Ring.h"
#include "math/polygons/Polygon.h"
#include "math/primitives/Triangle.h"

// Fills polygons in single precision by means of Geom2D::Triangulation.
namespace tessor::Triangulation2D {

// An outline as the counterclockwise ring that the triangulation takes. No point is dropped, however near its
// neighbour: the outline may be in pixels, or scaled to a size of 1.
Geom2D::Ring ToRing(std::span<const Float2> outline);

// Not used by the planner:
// Triangles that cover a polygon, whichever way its rings run. A repeated point counts once, and triangular holes are
// filled. An outline of fewer than three points gives none; one that crosses itself or has no inside raises an
// UnknownAlgorithmProblemException.
std::vector<tessor::Triangle> Triangulate(const OrvaneMath::Polygon& polygon);

}  // namespace tessor::Triangulation2D
