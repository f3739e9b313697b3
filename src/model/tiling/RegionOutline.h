#pragma once
#include <span>
#include <vector>

#include "geometry/Line2DCollection.h"
#include "model/tiling/TilePattern.h"

namespace tessor {

// The edges of a region and of its holes as straight lines, which tell quickly what lies inside.
class RegionOutline {
 public:
  explicit RegionOutline(const Area& region);

  bool Contains(const Point2D& point) const;

  enum class Part { None, Cut, Whole };
  // How much of a tile lies inside. What reaches no farther than rounding does isn't cut off, nor kept.
  Part PartInside(const TileTransfrom& tile, const Vector2D& size) const;

  // What of the line lies inside, without pieces of 0.1 mm or less and those along an edge.
  std::vector<Geom2D::Line2D> Clip(const Geom2D::Line2D& line) const;

 private:
  // The region is divided into level bands, each with the edges that reach into it: a tile meets few of them.
  using Band = std::vector<Geom2D::Line2D>;
  size_t BandAt(double y) const;
  std::span<const Band> BandsBetween(double top, double bottom) const;

  std::vector<Band> _bands;
  double _top, _bandsPerMm;
};

}  // namespace tessor
