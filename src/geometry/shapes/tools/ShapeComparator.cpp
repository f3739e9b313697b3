#include "geometry/shapes/tools/ShapeComparator.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "geometry/shapes/PathSegments.h"
#include "geometry/shapes/Rectangle2D.h"

namespace tessor::Geom2D::ShapeComparator {

namespace {

constexpr double Epsilon = 1e-5;     // how much the slopes of two adjoining edges may differ
constexpr double Shift = 1;          // mm; how far apart two adjoining edges may lie
constexpr double JointOverlap = 10;  // mm; two edges must overlap by twice this length to adjoin

// A straight edge on the line w = Slope u + Offset, where u runs along the axis that the edge follows and w across it.
struct Edge {
  bool IsVertical;
  double Slope, Offset, Start, End;

  Edge(const Point2D& p1, const Point2D& p2, bool isVertical) : IsVertical(isVertical) {
    const int u = isVertical ? 1 : 0, w = 1 - u;
    Slope = (p2[w] - p1[w]) / (p2[u] - p1[u]);
    Offset = p1[w] - Slope * p1[u];
    Start = std::min(p1[u], p2[u]) + JointOverlap;
    End = std::max(p1[u], p2[u]) - JointOverlap;
  }

  bool LiesAlong(const Edge& other) const {
    return IsVertical == other.IsVertical && std::abs(Slope - other.Slope) <= Epsilon &&
           std::abs(Offset - other.Offset) <= Shift && End >= other.Start && Start <= other.End;
  }
};

std::vector<Edge> GetStraightEdges(const Shape& shape) {
  std::vector<Edge> edges;
  for (const PathSegment& segment : PathSegments(shape)) {
    if (!segment.IsStraight()) continue;
    const Point2D end = segment.End();
    const double width = std::abs(end.X - segment.Start.X), height = std::abs(end.Y - segment.Start.Y);
    if (std::max(width, height) <= Shift) continue;
    edges.emplace_back(segment.Start, end, width <= height);
    // An edge at 45 degrees is listed both as vertical and as horizontal, since rounding could make it either.
    if (std::abs(std::abs(edges.back().Slope) - 1) < Epsilon) edges.emplace_back(segment.Start, end, width > height);
  }
  return edges;
}

}  // namespace

bool IsAjusted(const Shape& shape1, const Shape& shape2) {
  Rectangle2D bounds1 = shape1.GetBounds(), bounds2 = shape2.GetBounds();
  bounds1.Enlarge(Shift / 2);
  bounds2.Enlarge(Shift / 2);
  if (!bounds1.Intersects(bounds2)) return false;

  const std::vector<Edge> edges1 = GetStraightEdges(shape1), edges2 = GetStraightEdges(shape2);
  return std::any_of(edges1.begin(), edges1.end(), [&](const Edge& edge1) {
    return std::any_of(edges2.begin(), edges2.end(), [&](const Edge& edge2) { return edge1.LiesAlong(edge2); });
  });
}

}  // namespace tessor::Geom2D::ShapeComparator
