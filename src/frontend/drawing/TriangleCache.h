#pragma once
#include <vector>

#include "geometry/Ring.h"
#include "geometry/Triangulation.h"
#include "math/vectors/Float2.h"

namespace tessor {

// Caches the triangulation of one outline. It is reused while the outline is only moved and scaled, as by pan and zoom.
class TriangleCache {
 public:
  // Returns the triangles that fill `outline`, as three consecutive corners each.
  std::vector<Float2> GetBodyTriangles(const Geom2D::RingCollection& outline);

 private:
  Geom2D::Point2DCollection _outline;  // the points from which _triangles was made
  Geom2D::IndexedTriangleCollection _triangles;
};

}  // namespace tessor
