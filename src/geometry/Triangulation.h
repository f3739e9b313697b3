#pragma once
#include <cstdint>
#include <vector>

#include "geometry/Point2D.h"

namespace tessor {
struct CoordinateSpace2d;
struct TriangleMesh;
}  // namespace tessor

namespace tessor::Geom2D {

class RingCollection;
struct Ring;

// Three positions in a list of points, counterclockwise.
struct IndexedTriangle {
  int32_t P1, P2, P3;
};

class IndexedTriangleCollection : public std::vector<IndexedTriangle> {
 public:
  std::vector<Point2D> Points;

  // On a plane in the room, facing where its normal points.
  TriangleMesh ToMesh3d(const CoordinateSpace2d& space) const;
};

namespace Triangulation {

// Triangles that cover the rings without their holes, but with the islands in these. The directions must be those of
// Ring::Normalise. Rings without an area are left out, with all that lies inside them.
IndexedTriangleCollection Triangulate(const RingCollection& rings);
IndexedTriangleCollection Triangulate(const Ring& ring);

}  // namespace Triangulation
}  // namespace tessor::Geom2D
