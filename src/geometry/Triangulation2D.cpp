/*
 * Bridges single-precision outlines and polygons to the double-precision triangulation. Each
 * outline loses its repeated points and becomes a normalised ring, holes become inner rings, and
 * the resulting index triples are turned back into triangles of points.
 */
#include "geometry/Triangulation2D.h"

#include <functional>

#include "geometry/Convert.h"
#include "geometry/Triangulation.h"
#include "math/numbers/AlgorithmProblemException.h"
#include "utility/EnumerableExtensions.h"

namespace tessor::Triangulation2D {

Geom2D::Ring ToRing(std::span<const Float2> outline) {
  Geom2D::Ring ring{{outline.begin(), outline.end()}, {}};
  ring.Normalise();
  return ring;
}

std::vector<tessor::Triangle> Triangulate(const OrvaneMath::Polygon& polygon) {
  auto distinctRing = [](const std::vector<Float2>& points) { return ToRing(Distinct(points, std::identity())); };
  Geom2D::Ring ring = distinctRing(polygon.Path);
  if (ring.Points.size() < 3) return {};
  for (const auto& points : polygon.Holes)
    if (Geom2D::Ring hole = distinctRing(points); hole.Points.size() > 3) ring.InnerRings.push_back(std::move(hole));
  // Each hole was normalised as an outline of its own, so the whole is normalised again to give
  // the holes the direction that inner rings need.
  ring.Normalise();

  const auto triangles = Geom2D::Triangulation::Triangulate(ring);
  if (triangles.empty() || ring.SelfCross())
    throw UnknownAlgorithmProblemException("Mesh triangulation failed for some reason. Check input data!");
  // The indices count positions in the collection's own Points, not in ring.Points.
  auto corner = [&](int32_t index) { return ToZelcraftPoint(triangles.Points[index]); };
  std::vector<tessor::Triangle> result;
  for (const auto& [p1, p2, p3] : triangles) result.push_back({corner(p1), corner(p2), corner(p3)});
  return result;
}

}  // namespace tessor::Triangulation2D
