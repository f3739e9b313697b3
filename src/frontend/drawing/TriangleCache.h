#pragma once
#include <vector>

#include "geometry/Ring.h"
#include "geometry/Triangulation.h"
#include "math/vectors/Float2.h"

namespace tessor {

// The triangles that fill one outline. They are kept while it is only moved and scaled, as pans and zooms do.
class TriangleCache {
 public:
  // The three corners of each triangle in turn.
  std::vector<Float2> GetBodyTriangles(const Geom2D::RingCollection& outline);

 private:
  Geom2D::Point2DCollection _outline;  // of which the triangles were made
  Geom2D::IndexedTriangleCollection _triangles;
};

}  // namespace tessor
