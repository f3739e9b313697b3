#pragma once
#include <span>
#include <vector>

#include "geometry/Line2DCollection.h"
#include "model/tiling/TilePattern.h"

namespace tessor {

// The edges of a region and of its holes as straight lines, which tell quickly what lies inside.
class RegionOutline {
 public:
  // How far the straight lines may deviate from a curve. Two regions with a common curve each follow it by themselves,
  // so this must be well below the width of the joint between them.
  static constexpr double Flatness = 0.2;  // mm

  explicit RegionOutline(const Area& region);

  const Geom2D::Line2DCollection& Edges() const { return _edges; }
  bool Contains(const Point2D& point) const;

  enum class Part { None, Cut, Whole };
  // How much of a tile lies inside the region. An overlap or overhang within Tolerances::Rounding doesn't count.
  Part PartInside(const TileTransfrom& tile, const Vector2D& size) const;

  // The pieces of the line inside the region, except those of 0.1 mm or less and those that run along an edge.
  std::vector<Geom2D::Line2D> Clip(const Geom2D::Line2D& line) const;

 private:
  // A spatial index: the region is divided into horizontal bands, each listing the edges that reach into it, so that a
  // tile is tested against few edges.
  using Band = std::vector<Geom2D::Line2D>;
  size_t BandAt(double y) const;
  std::span<const Band> BandsBetween(double top, double bottom) const;

  Geom2D::Line2DCollection _edges;
  std::vector<Band> _bands;
  double _top, _bandsPerMm;
};

}  // namespace tessor
