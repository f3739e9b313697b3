/*
 * Finds out how an outline lies around a rectangle. What reaches into the rectangle ends the
 * search, what lies to the right is ignored, and what lies to the left is clipped to the
 * rectangle's heights and goes through Record into a sorted list of winding steps. Curves are
 * first cut into pieces that don't turn back in y, and these pieces call Record themselves.
 * IsEmpty and Covers are meant for the finished list.
 */
#include "geometry/shapes/sweep/Crossings.h"

#include <algorithm>

#include "geometry/shapes/CurveMath.h"
#include "geometry/shapes/PathSegments.h"

namespace tessor::Geom2D {

std::optional<Crossings> Crossings::FindCrossings(const CurveList& curves, double xlo, double ylo, double xhi,
                                                  double yhi) {
  Crossings crossings(PathIteratorWindRule::EvenOdd, xlo, ylo, xhi, yhi);
  if (crossings.AccumulatePieces(curves)) return std::nullopt;
  return crossings;
}

std::optional<Crossings> Crossings::FindCrossings(PathIterator& path, double xlo, double ylo, double xhi, double yhi) {
  Crossings crossings(path.GetWindingRule(), xlo, ylo, xhi, yhi);
  for (const PathSegment& segment : PathSegments(path, true)) {
    const Point2D &start = segment.Start, end = segment.End();
    bool passesThrough = false;
    switch (segment.Kind) {
      case PathIteratorSeg::MoveTo:
        break;
      case PathIteratorSeg::Close:
        // A level line of the path can pass through the rectangle, but a level edge that only closes a subpath is
        // ignored.
        passesThrough = start.Y != end.Y && crossings.AccumulateLine(start.X, start.Y, end.X, end.Y);
        break;
      case PathIteratorSeg::LineTo:
        passesThrough = crossings.AccumulateLine(start.X, start.Y, end.X, end.Y);
        break;
      case PathIteratorSeg::QuadTo:
        passesThrough = crossings.AccumulateQuad(start.X, start.Y, segment.Coords);
        break;
      case PathIteratorSeg::CubicTo:
        passesThrough = crossings.AccumulateCubic(start.X, start.Y, segment.Coords);
        break;
    }
    if (passesThrough) return std::nullopt;
  }
  return crossings;
}

bool Crossings::AccumulatePieces(const CurveList& pieces) {
  // Stops at the first piece that reaches into the rectangle. The record is then incomplete, but
  // FindCrossings drops it.
  return std::any_of(pieces.begin(), pieces.end(),
                     [&](const CurvePtr& piece) { return piece->AccumulateCrossings(*this); });
}

bool Crossings::AccumulateLine(double x0, double y0, double x1, double y1) {
  int direction = Curve::Increasing;
  if (y0 > y1) {
    std::swap(x0, x1);
    std::swap(y0, y1);
    direction = Curve::Decreasing;
  }
  if (_yhi <= y0 || _ylo >= y1 || (x0 >= _xhi && x1 >= _xhi)) return false;
  // A level line to the left spans no height, so there is nothing to record. This must come before
  // xAt is used, which divides by y1 - y0.
  if (y0 == y1) return x0 >= _xlo || x1 >= _xlo;

  auto xAt = [&](double y) { return x0 + ((x1 - x0) * (y - y0)) / (y1 - y0); };
  // With a rectangle from (10, 0) to (20, 10), a line from (0, -10) to (12, 20) has x = 4 at y = 0
  // and x = 8 at y = 10. Both are left of 10, so heights 0 to 10 are recorded.
  const double xstart = y0 < _ylo ? xAt(_ylo) : x0, xend = _yhi < y1 ? xAt(_yhi) : x1;
  if (xstart >= _xhi && xend >= _xhi) return false;
  if (xstart > _xlo || xend > _xlo) return true;
  Record(std::max(y0, _ylo), std::min(y1, _yhi), direction);
  return false;
}

namespace {

// The bounding box of a curve's start (x0, y0), its control points and its end.
struct Hull {
  double Left, Top, Right, Bottom;
  Hull(double x0, double y0, const double* coords, int points) : Left(x0), Top(y0), Right(x0), Bottom(y0) {
    for (int i = 0; i < 2 * points; i += 2) {
      Left = std::min(Left, coords[i]), Right = std::max(Right, coords[i]);
      Top = std::min(Top, coords[i + 1]), Bottom = std::max(Bottom, coords[i + 1]);
    }
  }
  // A hull to the left doesn't count as beside, because its curve still has to be recorded.
  bool IsBeside(const Crossings& c) const { return Bottom < c.GetYLo() || Top > c.GetYHi() || Left > c.GetXHi(); }
};

}  // namespace

bool Crossings::AccumulateQuad(double x0, double y0, const double* coords) {
  if (Hull(x0, y0, coords, 2).IsBeside(*this)) return false;
  CurveList pieces;
  Curve::InsertQuad(pieces, x0, y0, coords);
  return AccumulatePieces(pieces);
}

bool Crossings::AccumulateCubic(double x0, double y0, const double* coords) {
  if (Hull(x0, y0, coords, 3).IsBeside(*this)) return false;
  CurveList pieces;
  Curve::InsertCubic(pieces, x0, y0, coords);
  return AccumulatePieces(pieces);
}

void Crossings::Record(double ystart, double yend, int direction) {
  // Rounding gives stretches that meet the same height, so that AddChange, which compares heights
  // exactly, can merge their steps.
  ystart = Snap(ystart), yend = Snap(yend);
  if (!(ystart < yend)) return;
  AddChange(ystart, direction);
  AddChange(yend, -direction);
}

void Crossings::AddChange(double y, int winding) {
  auto at = std::lower_bound(_changes.begin(), _changes.end(), y, [](const Change& c, double y) { return c.Y < y; });
  if (at == _changes.end() || at->Y != y) at = _changes.insert(at, {y, 0});
  at->Winding += winding;
  // Two steps at one height cancel here whatever their signs: 1 + 1 and -1 - 1 both leave 0. The
  // entry is then erased, which IsEmpty relies on.
  if (_rule == PathIteratorWindRule::EvenOdd) at->Winding %= 2;
  if (at->Winding == 0) _changes.erase(at);
}

bool Crossings::Covers(double ystart, double yend) const {
  ystart = Snap(ystart), yend = Snap(yend);
  if (!(ystart < yend)) return false;
  int winding = 0;
  auto isInside = [&] { return _rule == PathIteratorWindRule::EvenOdd ? winding % 2 != 0 : winding != 0; };
  for (const Change& change : _changes) {
    // Here `winding` still holds for the heights just above this step. With steps +1 at 2, -1 at
    // 4, +1 at 6 and -1 at 8, Covers(2, 8) fails at 6, since the winding has been 0 from 4 on.
    if (change.Y > ystart && !isInside()) return false;
    if (change.Y >= yend) return true;
    winding += change.Winding;
  }
  // The steps ended before yend. As Record adds them in opposite pairs, nothing is inside after
  // the last one.
  return false;
}

}  // namespace tessor::Geom2D
