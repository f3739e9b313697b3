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

  std::array<Point2D, 6> _corners;  // each cut adds one corner at most
  size_t _count = 0;
};

}  // namespace tessor
