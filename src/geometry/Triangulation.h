#pragma once
#include <cstdint>
#include <vector>

#include "geometry/IndexedRing.h"
#include "geometry/Point2D.h"
#include "math/primitives/Triangle.h"

namespace tessor {
struct CoordinateSpace2d;
struct TriangleMesh;
}  // namespace tessor

namespace tessor::Geom2D {

class IndexedTriangleCollection;
class RingCollection;
struct Ring;

// A triangle as three positions in a list of points. Those that Triangulate makes run counterclockwise.
struct IndexedTriangle {
  int32_t P1, P2, P3;

  // Not used by the planner:
  // Whether p lies strictly inside, whichever way the corners run. These are taken from the collection's Points.
  bool Contains(const Point2D& p, const IndexedTriangleCollection& triangles) const;
  // Whether p3 lies left of the line from p1 to p2, seen with y pointing down.
  static bool IsOnLeftHalfPlane(const Point2D& p1, const Point2D& p2, const Point2D& p3) {
    return Cross(p2 - p1, p1 - p3) > 0;
  }
};

// Triangles together with the points that they share.
class IndexedTriangleCollection : public std::vector<IndexedTriangle> {
 public:
  std::vector<Point2D> Points;

  // The number of points of a ring and of all rings inside it.
  static size_t GetSize(const Ring& ring);
  // Appends the points of the ring to Points, before those of its inner rings.
  IndexedRing AddRing(const Ring& ring);

  // The triangles laid on a plane in the room, facing where its normal points.
  TriangleMesh ToMesh3d(const CoordinateSpace2d& space) const;

  // Not used by the planner:
  IndexedRingCollection AddRings(const RingCollection& rings);

 private:
  IndexedRing AddPoints(const Ring& ring, int32_t& index);
};

namespace Triangulation {

using Triangle = tessor::TriangleOf<Point2D>;
using TriangleCollection = std::vector<Triangle>;

// Triangles that cover the rings without their holes, but with the islands in these. The directions must be those of
// Ring::Normalise. Rings without an area are left out, with all that lies inside them.
IndexedTriangleCollection Triangulate(const RingCollection& rings);
// These add the triangles to `result`. An IndexedRing must be one that `result` has made.
void Triangulate(const RingCollection& rings, IndexedTriangleCollection& result);
void Triangulate(const Ring& ring, IndexedTriangleCollection& result);
void Triangulate(const IndexedRing& ring, IndexedTriangleCollection& result);

// Not used by the planner:
IndexedTriangleCollection Triangulate(const Ring& ring);

}  // namespace Triangulation
}  // namespace tessor::Geom2D
