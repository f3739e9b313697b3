/*
 * Turns an outline into filling triangles and repeats the costly triangulation only if the
 * outline's shape has changed. The rings are flattened to one list of points, and the bounding
 * boxes of the stored and the new list give a scale and a shift. If these carry each stored point
 * onto its new one, the stored triangles are placed with them; otherwise the outline is
 * triangulated anew and stored.
 */
#include "frontend/drawing/TriangleCache.h"

#include <algorithm>
#include <cmath>

#include "geometry/Convert.h"

namespace tessor {
namespace {

using Geom2D::Point2DCollection;

void AppendPoints(const Geom2D::RingCollection& rings, Point2DCollection& points) {
  for (const Geom2D::Ring& ring : rings) {
    points.insert(points.end(), ring.Points.begin(), ring.Points.end());
    AppendPoints(ring.InnerRings, points);
  }
}

// A transform that only scales along the axes and translates.
struct Placement {
  double ScaleX = 1, ScaleY = 1, X = 0, Y = 0;
  Point2D operator()(const Point2D& p) const { return {p.X * ScaleX + X, p.Y * ScaleY + Y}; }
};

struct Extent {
  explicit Extent(const Point2DCollection& points) {
    for (const Point2D& p : points) {
      MinX = std::min(MinX, p.X), MaxX = std::max(MaxX, p.X);
      MinY = std::min(MinY, p.Y), MaxY = std::max(MaxY, p.Y);
    }
  }
  double MinX = INFINITY, MaxX = -INFINITY, MinY = INFINITY, MaxY = -INFINITY;
};

// Boxes of x from 10 to 20 and from 30 to 50 give a scale of 2 and a shift of 30 - 10 * 2 = 10, so
// 15 goes to 40. A box without width or height gives NaN, which fails each comparison in
// IsPlacedAt and so leads to a new triangulation.
Placement PlacementBetween(const Extent& from, const Extent& to) {
  const double scaleX = (to.MaxX - to.MinX) / (from.MaxX - from.MinX);
  const double scaleY = (to.MaxY - to.MinY) / (from.MaxY - from.MinY);
  return {scaleX, scaleY, to.MinX - from.MinX * scaleX, to.MinY - from.MinY * scaleY};
}

bool IsPlacedAt(const Point2DCollection& from, const Point2DCollection& to, const Placement& placement) {
  constexpr double tolerance = 0.001;  // pixels
  return std::ranges::equal(from, to, [&](const Point2D& a, const Point2D& b) {
    const Point2D placed = placement(a);
    return std::abs(placed.X - b.X) < tolerance && std::abs(placed.Y - b.Y) < tolerance;
  });
}

}  // namespace

std::vector<Float2> TriangleCache::GetBodyTriangles(const Geom2D::RingCollection& outline) {
  Point2DCollection points;
  AppendPoints(outline, points);
  Placement placement = PlacementBetween(Extent(_outline), Extent(points));
  if (!IsPlacedAt(_outline, points, placement)) {
    _triangles = Geom2D::Triangulation::Triangulate(outline);
    // Replaced only here, so rounding errors do not add up over many reuses.
    _outline = std::move(points);
    placement = {};
  }

  std::vector<Float2> corners;
  corners.reserve(3 * _triangles.size());
  for (const Geom2D::IndexedTriangle& triangle : _triangles)
    for (const int index : {triangle.P1, triangle.P2, triangle.P3})
      corners.push_back(Geom2D::Convert::Cast(placement(_triangles.Points[std::size_t(index)])));
  return corners;
}

}  // namespace tessor
