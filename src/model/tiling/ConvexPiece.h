#pragma once
#include <array>
#include <span>

#include "geometry/shapes/Line2D.h"

namespace tessor {

// What a straight cut or two leave of a tile.
class ConvexPiece {
 public:
  explicit ConvexPiece(const std::array<Point2D, 4>& corners);

  // The part on the right of the line, which is the side on which a region lies of its edges.
  ConvexPiece CutAlong(const Geom2D::Line2D& line) const;

  double CalculateArea() const;
  std::span<const Point2D> Corners() const { return {_corners.data(), _count}; }

 private:
  ConvexPiece() = default;

  // A cut adds one corner. Where it runs along a side, rounding can make it cross that side several times, and so add
  // up to half as many corners as there were.
  std::array<Point2D, 9> _corners;
  size_t _count = 0;
};

}  // namespace tessor
