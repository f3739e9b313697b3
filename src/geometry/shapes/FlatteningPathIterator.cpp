/*
 * Replaces each curve of a source path by short lines and passes the other segments through.
 * ReadSegment takes a segment from the source and puts a curve on the _pending stack, and
 * EmitPiece halves the top piece until it can stand as one line. Next empties that stack before it
 * moves the source on. The constructor reads the first segment, so CurrentSegment can be called at
 * once.
 */
#include "geometry/shapes/FlatteningPathIterator.h"

#include <algorithm>
#include <cmath>

#include "geometry/GeometryErrors.h"
#include "geometry/shapes/CubicCurve2D.h"
#include "geometry/shapes/CurveMath.h"
#include "geometry/shapes/QuadCurve2D.h"

namespace tessor::Geom2D {

FlatteningPathIterator::FlatteningPathIterator(std::unique_ptr<PathIterator> src, double flatness, int limit)
    : _src(std::move(src)), _flatnessSqr(flatness * flatness), _limit(limit) {
  if (flatness < 0) throw ArgumentError("flatness must be >= 0");
  if (limit < 0) throw ArgumentError("limit must be >= 0");
  ReadSegment();
}

double FlatteningPathIterator::GetFlatness() const { return std::sqrt(_flatnessSqr); }

void FlatteningPathIterator::Next() {
  // _kind stays QuadTo or CubicTo while pieces are left, which tells EmitPiece how many points
  // they have.
  if (!_pending.empty()) return EmitPiece();
  _src->Next();
  ReadSegment();
}

PathIteratorSeg FlatteningPathIterator::CurrentSegment(double* coords) const {
  if (_done) throw NoSuchElementException("flattening iterator out of bounds");
  if (_kind == PathIteratorSeg::Close) return _kind;
  coords[0] = _x;
  coords[1] = _y;
  return _kind == PathIteratorSeg::MoveTo ? _kind : PathIteratorSeg::LineTo;
}

void FlatteningPathIterator::ReadSegment() {
  _done = _src->IsDone();
  if (_done) return;
  // A segment's coordinates lack its start, so the current point is put in front of them.
  Piece curve{{_x, _y}, 0};
  _kind = _src->CurrentSegment(curve.Coords + 2);
  switch (_kind) {
    case PathIteratorSeg::MoveTo:
      _startX = curve.Coords[2];
      _startY = curve.Coords[3];
      [[fallthrough]];
    case PathIteratorSeg::LineTo:
      _x = curve.Coords[2];
      _y = curve.Coords[3];
      break;
    // A segment that follows a Close without a MoveTo starts from here.
    case PathIteratorSeg::Close:
      _x = _startX;
      _y = _startY;
      break;
    case PathIteratorSeg::QuadTo:
    case PathIteratorSeg::CubicTo:
      _pending.push_back(curve);
      EmitPiece();
  }
}

// Halves the next piece of the curve until its first part is flat, and keeps the second halves in _pending for later.
void FlatteningPathIterator::EmitPiece() {
  bool isQuad = _kind == PathIteratorSeg::QuadTo;
  auto flatnessSq = [isQuad](const double* curve) {
    return isQuad ? QuadCurve2D::GetFlatnessSq(curve) : CubicCurve2D::GetFlatnessSq(curve);
  };

  Piece piece = _pending.back();
  _pending.pop_back();
  // The comparison is strict, so a flatness of 0 halves everything down to the limit: with a limit
  // of 2, a curve becomes four lines. A NaN flatness also keeps halving until the limit ends the
  // loop.
  while (piece.Halvings < _limit && !(flatnessSq(piece.Coords) < _flatnessSqr)) {
    Piece rest;
    rest.Halvings = ++piece.Halvings;
    HalveCurve(piece.Coords, isQuad ? 3 : 4, piece.Coords, rest.Coords);
    _pending.push_back(rest);
  }
  const double* end = piece.Coords + (isQuad ? 4 : 6);
  _x = end[0];
  _y = end[1];
}

}  // namespace tessor::Geom2D
