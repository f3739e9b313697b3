#include "geometry/Triangulation2D.h"

#include "geometry/Convert.h"
#include "geometry/Ring.h"
#include "geometry/Triangulation.h"

namespace tessor::Triangulation2D {

std::vector<tessor::Triangulation::Triangle> Triangulate(const OrvaneMath::Polygon& polygon) {
  // The polygon may be scaled to a size of 1, where Ring::Add would take neighbours for one point.
  Geom2D::Ring ring{{polygon.Path.begin(), polygon.Path.end()}, {}};
  for (const auto& hole : polygon.Holes)
    if (hole.size() > 3) ring.InnerRings.push_back({{hole.begin(), hole.end()}, {}});
  ring.Normalise();

  const auto triangles = Geom2D::Triangulation::Triangulate(ring);
  auto corner = [&](int32_t index) { return Geom2D::Convert::Cast(triangles.Points[index]); };
  std::vector<tessor::Triangulation::Triangle> result;
  for (const auto& [p1, p2, p3] : triangles) result.push_back({corner(p1), corner(p2), corner(p3)});
  return result;
}

}  // namespace tessor::Triangulation2D
