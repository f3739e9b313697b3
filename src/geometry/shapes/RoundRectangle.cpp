/*
 * Produces the outline of a rectangle with rounded corners from a constant table. The table holds
 * factors instead of coordinates, so the iterator only scales each entry by the frame and the
 * limited arc sizes when its segment is asked for.
 */
#include "geometry/shapes/RoundRectangle.h"

#include <iterator>

#include "geometry/shapes/CurveMath.h"
#include "geometry/shapes/Ellipse2D.h"
#include "geometry/shapes/IndexedPathIterator.h"
#include "geometry/shapes/Rectangle2D.h"

namespace tessor::Geom2D {

namespace {

// A point of the outline, given by factors: its x is X + OfWidth * Width + OfArcWidth * ArcWidth, and its y likewise.
struct OutlinePoint {
  double OfWidth, OfArcWidth, OfHeight, OfArcHeight;
};

// Only the first PointCount(Kind) points are used; the others stay zero.
struct OutlineSegment {
  PathIteratorSeg Kind;
  OutlinePoint Points[3];
};

// A corner spans half the arc size, and its control points lie the share QuarterControl of that
// half away from its ends. This is what remains up to the rectangle's side, as a share of the
// whole arc size.
constexpr double Near = (1 - Ellipse2D::QuarterControl) / 2;

// The outline starts along the left side towards larger y, and goes all the way round.
constexpr OutlineSegment Outline[] = {
    {PathIteratorSeg::MoveTo, {{0, 0, 0, 0.5}}},
    {PathIteratorSeg::LineTo, {{0, 0, 1, -0.5}}},
    {PathIteratorSeg::CubicTo, {{0, 0, 1, -Near}, {0, Near, 1, 0}, {0, 0.5, 1, 0}}},
    {PathIteratorSeg::LineTo, {{1, -0.5, 1, 0}}},
    {PathIteratorSeg::CubicTo, {{1, -Near, 1, 0}, {1, 0, 1, -Near}, {1, 0, 1, -0.5}}},
    {PathIteratorSeg::LineTo, {{1, 0, 0, 0.5}}},
    {PathIteratorSeg::CubicTo, {{1, 0, 0, Near}, {1, -Near, 0, 0}, {1, -0.5, 0, 0}}},
    {PathIteratorSeg::LineTo, {{0, 0.5, 0, 0}}},
    {PathIteratorSeg::CubicTo, {{0, Near, 0, 0}, {0, 0, 0, Near}, {0, 0, 0, 0.5}}},
    {PathIteratorSeg::Close, {}},
};

class RoundRectIterator : public IndexedPathIterator {
 public:
  RoundRectIterator(const RoundRectangle& r, const AffineTransform* at)
      : IndexedPathIterator("roundrect iterator", r.Width < 0 || r.Height < 0 ? 0 : std::size(Outline), at),
        _frame(r.GetFrame()),
        _arcWidth(Lesser(r.Width, std::abs(r.ArcWidth))),
        _arcHeight(Lesser(r.Height, std::abs(r.ArcHeight))) {}

 private:
  // For the frame (0, 0, 10, 6) with arcs of 4 by 2, the path starts at (0, 1), runs to (0, 5) and
  // curves to (2, 6). A Close has no points, so coords stays as it was.
  PathIteratorSeg GetSegment(int index, double* coords) const override {
    const OutlineSegment& segment = Outline[index];
    for (int i = 0; i < PointCount(segment.Kind); ++i) {
      const OutlinePoint& p = segment.Points[i];
      coords[2 * i] = _frame.X + p.OfWidth * _frame.Width + p.OfArcWidth * _arcWidth;
      coords[2 * i + 1] = _frame.Y + p.OfHeight * _frame.Height + p.OfArcHeight * _arcHeight;
    }
    return segment.Kind;
  }

  Rectangle2D _frame;
  double _arcWidth, _arcHeight;
};

}  // namespace

std::unique_ptr<PathIterator> RoundRectangle::GetPathIterator(const AffineTransform* at) const {
  return std::make_unique<RoundRectIterator>(*this, at);
}

}  // namespace tessor::Geom2D
