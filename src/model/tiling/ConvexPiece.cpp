/*
 * Cuts a four-cornered tile along straight lines and measures what is left, keeping the corners in
 * order around the piece.
 */
#include "model/tiling/ConvexPiece.h"

#include <algorithm>
#include <cmath>

namespace tessor {

ConvexPiece::ConvexPiece(const std::array<Point2D, 4>& corners) : _count(corners.size()) {
  std::ranges::copy(corners, _corners.begin());
}

ConvexPiece ConvexPiece::CutAlong(const Geom2D::Line2D& line) const {
  const Vector2D inwards = line.GetNormal(false);
  const auto depth = [&](const Point2D& point) { return (point - line.GetP1()) * inwards; };
  ConvexPiece piece;
  for (size_t i = 0; i < _count; i++) {
    const Point2D &start = _corners[i], &end = _corners[(i + 1) % _count];
    const double from = depth(start), to = depth(end);
    if (from >= 0) piece._corners[piece._count++] = start;
    // With depths of 30 and -10 the side is cut at 30 / 40 of its length. The signs differ, so the
    // divisor is never zero.
    if ((from < 0) != (to < 0)) piece._corners[piece._count++] = start + (end - start) * (from / (from - to));
  }
  return piece;
}

double ConvexPiece::CalculateArea() const {
  double twice = 0;
  // Adds up a fan of triangles from the first corner; fewer than three corners give 0.
  for (size_t i = 2; i < _count; i++) twice += Cross(_corners[i - 1] - _corners[0], _corners[i] - _corners[0]);
  return std::abs(twice) / 2;
}

}  // namespace tessor
