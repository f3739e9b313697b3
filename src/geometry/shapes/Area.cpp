/*
 * Builds areas from outlines, combines them and answers questions about them, mostly by a sweep
 * over their pieces. A constructor checks the outline's points, cuts it into pieces and sweeps
 * these alone, which leaves closed rings without crossings; Combine sweeps the lists of two areas.
 * The lists from a sweep are stored through SetCurves, which also drops the cached bounds, so the
 * two stay in step. Point and rectangle queries try those bounds before they look at the pieces.
 * AreaIterator turns a list back into a path and puts in the horizontal edges that the rings leave
 * out.
 */
#include "geometry/shapes/Area.h"

#include <algorithm>
#include <cmath>

#include "geometry/GeometryErrors.h"
#include "geometry/shapes/AffineTransform.h"
#include "geometry/shapes/GeneralPath.h"
#include "geometry/shapes/PathSegments.h"
#include "geometry/shapes/sweep/AreaOp.h"
#include "geometry/shapes/sweep/Crossings.h"
#include "geometry/shapes/sweep/Order0.h"

namespace tessor::Geom2D {

namespace {

// Raises an error for a point that isn't finite: a sweep could not put it in order, and would never end.
void RejectInfinitePoints(const PathSegment& segment) {
  // The test is on the value as a float because areas keep single precision: 1e39 is finite as a
  // double, but too large for a float.
  for (int i = 0; i < 2 * PointCount(segment.Kind); ++i)
    if (!std::isfinite(static_cast<float>(segment.Coords[i])))
      throw ArgumentError("An outline has a point that is no number or too far away.");
}

CurveList ReadPieces(PathIterator& path) {
  CurveList pieces;
  for (const PathSegment& segment : PathSegments(path, true)) {
    RejectInfinitePoints(segment);
    const Point2D &start = segment.Start, end = segment.End();
    switch (segment.Kind) {
      case PathIteratorSeg::MoveTo:
        Curve::InsertMove(pieces, end.X, end.Y);
        break;
      case PathIteratorSeg::LineTo:
      case PathIteratorSeg::Close:
        Curve::InsertLine(pieces, start.X, start.Y, end.X, end.Y);
        break;
      case PathIteratorSeg::QuadTo:
        Curve::InsertQuad(pieces, start.X, start.Y, segment.Coords);
        break;
      case PathIteratorSeg::CubicTo:
        Curve::InsertCubic(pieces, start.X, start.Y, segment.Coords);
        break;
    }
  }
  return pieces;
}

// Sweeps one outline against an empty right operand, so that only its winding rule decides what is
// inside. For two nested rings of the same direction the winding number in the inner one is 2:
// non-zero fills it, even-odd leaves a hole.
CurveList Resolve(PathIterator& path) {
  const AreaOp rule =
      path.GetWindingRule() == PathIteratorWindRule::NonZero ? AreaOp::NonZeroWinding : AreaOp::EvenOddWinding;
  return Sweep(rule, ReadPieces(path), {});
}

// Those curves of an outline that decide which points of `box` lie inside it. Sweep counts the curves to the left of a
// point, so those wholly above, below or right of the box can be dropped.
CurveList PiecesThatDecide(const CurveList& pieces, const Rectangle2D& box) {
  constexpr double rounding = 1;  // a margin in mm around `box`, well above its rounding error
  const double top = box.MinY() - rounding, bottom = box.MaxY() + rounding, right = box.MaxX() + rounding;
  CurveList deciding;
  // The pieces kept may no longer form closed rings, so they serve only as the right operand of an
  // Intersect. Right of the box the sweep may still count itself inside them, but it has left the
  // other operand there, and so the result. With Add the row would stay open and raise an error.
  for (const CurvePtr& piece : pieces)
    if (piece->GetYBot() >= top && piece->GetYTop() <= bottom && piece->GetXMin() <= right) deciding.push_back(piece);
  return deciding;
}

// The tolerance, in mm, with which curves are replaced by straight lines when an operation on the exact curves fails.
constexpr double CoarseFlatness = 1;

}  // namespace

Area::Area(const Shape& shape) {
  if (auto* area = dynamic_cast<const Area*>(&shape)) {
    *this = *area;
    return;
  }
  // The second attempt has straight edges only, for which the sweep doesn't limit the number of
  // cut rows. If it fails as well, the error reaches the caller, unlike in Combine.
  try {
    SetCurves(Resolve(*shape.GetPathIterator(nullptr)));
  } catch (const InternalError&) {
    SetCurves(Resolve(*shape.GetPathIterator(nullptr, CoarseFlatness)));
  }
}

Area::Area(double x, double y, double width, double height) : Area(Rectangle2D(x, y, width, height)) {}

Area::Area(const Shape& shape, double flatness) {
  GeneralPath lines;
  lines.Append(*shape.GetPathIterator(nullptr, flatness), false);
  *this = Area(lines);
}

void Area::Add(const Area& rhs) { Combine(AreaOp::Add, rhs); }
void Area::Subtract(const Area& rhs) { Combine(AreaOp::Subtract, rhs); }
void Area::Intersect(const Area& rhs) { Combine(AreaOp::Intersect, rhs); }
void Area::ExclusiveOr(const Area& rhs) { Combine(AreaOp::ExclusiveOr, rhs); }

void Area::Combine(AreaOp op, const Area& rhs) {
  // Sweep returns a complete new list before SetCurves replaces the old one. So a failure leaves
  // this area whole for the second attempt, and rhs may be this same area.
  try {
    // To save time, an intersection drops the edges of rhs that can't affect this area: a tile meets few of a room's
    // sides. This is done for polygons only, since dropping edges could shift the computed crossings of curves.
    const bool isLocal = op == AreaOp::Intersect && IsPolygonal() && rhs.IsPolygonal();
    SetCurves(isLocal ? Sweep(op, Curves(), PiecesThatDecide(rhs.Curves(), GetBounds()))
                      : Sweep(op, Curves(), rhs.Curves()));
  } catch (const Error&) {
    try {
      // Both operands are flattened, since a curve in either one makes the sweep give up after
      // 10,000 cut rows.
      SetCurves(Sweep(op, Area(*this, CoarseFlatness).Curves(), Area(rhs, CoarseFlatness).Curves()));
    } catch (const Error&) {
      // The operation fails on the flattened outlines too, so the area stays as it is.
    }
  }
}

// The reference holds only until the area gets other curves, since the list may be freed then.
const CurveList& Area::Curves() const {
  static const CurveList none;
  return _curves ? *_curves : none;
}

void Area::SetCurves(CurveList curves) {
  // An empty list is stored as null, so that Equals finds two empty areas equal by their pointers
  // alone. Copies may share the old list, so it is replaced and not changed.
  _curves = curves.empty() ? nullptr : std::make_shared<const CurveList>(std::move(curves));
  _cachedBounds.reset();
}

void Area::Linearize(double flatness) { *this = Area(*this, flatness); }

bool Area::IsPolygonal() const {
  return std::all_of(Curves().begin(), Curves().end(), [](const CurvePtr& piece) { return piece->GetOrder() < 2; });
}

bool Area::IsRectangular() const {
  const CurveList& curves = Curves();
  if (curves.empty()) return true;
  // Horizontal edges aren't stored, so a rectangle has three pieces. One from (0, 0) to (10, 5)
  // consists of the ring's start, the side at x = 0 and the side at x = 10, both from y = 0 to 5.
  if (curves.size() != 3) return false;
  auto isVertical = [](const Curve& c) { return c.GetOrder() == 1 && c.GetXTop() == c.GetXBot(); };
  return isVertical(*curves[1]) && isVertical(*curves[2]) && curves[1]->GetYTop() == curves[2]->GetYTop() &&
         curves[1]->GetYBot() == curves[2]->GetYBot();
}

bool Area::IsSingular() const { return GetMoveToQuantity() <= 1; }

// Each ring begins with one piece of order 0. Holes are rings too: a square with one hole gives 2.
int Area::GetMoveToQuantity() const {
  return static_cast<int>(
      std::count_if(Curves().begin(), Curves().end(), [](const CurvePtr& piece) { return piece->GetOrder() == 0; }));
}

Rectangle2D Area::GetBounds() const {
  if (!_cachedBounds) {
    _cachedBounds.emplace();
    // Starts from a point of the outline, since growing the default rectangle would take in the
    // origin: an area from (5, 5) to (8, 9) would get bounds from (0, 0).
    if (!IsEmpty()) *_cachedBounds = Rectangle2D(Curves().front()->GetX0(), Curves().front()->GetY0(), 0, 0);
    for (const CurvePtr& piece : Curves()) piece->Enlarge(*_cachedBounds);
  }
  return *_cachedBounds;
}

Rectangle2D Area::GetLinearizedBounds() const { return ToGeneralPath().GetLinearizedBounds(); }

bool Area::Contains(double x, double y) const {
  if (!GetBounds().Contains(x, y)) return false;
  int crossings = 0;
  for (const CurvePtr& piece : Curves()) crossings += piece->CrossingsFor(x, y);
  // Parity is enough as rings don't cross: a point in a hole is enclosed by two rings, which makes
  // the count even.
  return crossings % 2 != 0;
}

bool Area::Contains(double x, double y, double w, double h) const {
  if (w < 0 || h < 0 || !GetBounds().Contains(x, y, w, h)) return false;
  auto crossings = Crossings::FindCrossings(Curves(), x, y, x + w, y + h);
  return crossings && crossings->Covers(y, y + h);
}

bool Area::Intersects(double x, double y, double w, double h) const {
  if (w < 0 || h < 0 || !GetBounds().Intersects(x, y, w, h)) return false;
  auto crossings = Crossings::FindCrossings(Curves(), x, y, x + w, y + h);
  // No result from FindCrossings counts as an overlap here, but as not contained in Contains.
  return !crossings || !crossings->IsEmpty();
}

bool Area::ApproximateContains(const Point2D& p, double eps) const {
  if (Contains(p)) return true;
  // For p = (10, 10) and eps = 1 the square runs from 9.5 to 10.5 both ways. With eps = 0 it has
  // no height, so it is empty and Contains alone decides.
  Area square(p.X - eps * 0.5, p.Y - eps * 0.5, eps, eps);
  square.Intersect(*this);
  return !square.IsEmpty();
}

bool Area::Equals(const Area& other) const {
  // Areas that share a list need no sweep. If the sweep gets stuck on curves, Calculate returns
  // this area's own pieces, so a non-empty area then counts as different.
  return _curves == other._curves || Calculate(AreaOp::ExclusiveOr, Curves(), other.Curves()).empty();
}

bool Area::OptimizedEquals(const Area& other) const {
  return std::equal(Curves().begin(), Curves().end(), other.Curves().begin(), other.Curves().end(),
                    [](const CurvePtr& a, const CurvePtr& b) {
                      if (a->GetOrder() != b->GetOrder()) return false;
                      if (a->GetOrder() == 0) return static_cast<const Order0&>(*a) == static_cast<const Order0&>(*b);
                      if (a->GetYTop() != b->GetYTop() || a->GetYBot() != b->GetYBot()) return false;
                      YRange range{a->GetYTop(), a->GetYBot()};
                      // Pieces without height count as different, as they leave no range to
                      // compare.
                      return range.Top < range.Bottom && a->CompareTo(*b, range) == 0;
                    });
}

Area Area::TransformSingle(const AffineTransform& transform) const { return transform.CreateTransformedArea(*this); }

Area Area::Transform(const AffineTransform& transform) const {
  // The call chained last acts on the points first. With Width 2, Angle 0 and OffsetX 10, x = 3
  // becomes 6 and then 16; InverseTransform takes off the 10 first and then halves.
  return TransformSingle(AffineTransform::GetTranslateInstance(transform.Offset())
                             .Rotate(transform.Angle())
                             .Scale(transform.Width(), transform.Height()));
}

Area Area::InverseTransform(const AffineTransform& transform) const {
  // Width and Height must not be 0 here.
  return TransformSingle(AffineTransform::GetScaleInstance(1 / transform.Width(), 1 / transform.Height())
                             .Rotate(-transform.Angle())
                             .Translate(-transform.OffsetX(), -transform.OffsetY()));
}

Area Area::Translate(double tx, double ty) const {
  return TransformSingle(AffineTransform::GetTranslateInstance(tx, ty));
}

Area Area::Scale(double sx, double sy) const { return TransformSingle(AffineTransform::GetScaleInstance(sx, sy)); }

void Area::Normalize() {
  Rectangle2D bounds = GetBounds();
  *this = Translate(-bounds.MinX(), -bounds.MinY());
}

namespace {

class AreaIterator : public PathIterator {
 public:
  // The iterator shares ownership of the list, so it can go on after the area has changed or gone.
  // The transform is only pointed to and must outlive it.
  AreaIterator(std::shared_ptr<const CurveList> curves, const AffineTransform* transform)
      : _curves(std::move(curves)), _transform(transform) {}

  // Entering edges run down and exiting ones up, so the winding number returns to 0 after each
  // stretch inside, and both rules give the same region.
  PathIteratorWindRule GetWindingRule() const override { return PathIteratorWindRule::NonZero; }
  bool IsDone() const override { return !_needsJoin && !At(_index); }

  void Next() override {
    if (_needsJoin) {
      _needsJoin = false;
      return;
    }
    const Curve* last = At(_index);
    const Curve* next = At(++_index);
    // The rectangle from (0, 0) to (10, 5) gives a move to (0, 0), a line to (0, 5), a connecting
    // line to (10, 5), a line to (10, 0) and a Close. After the last piece the Close is still due,
    // which is why IsDone looks at this flag too.
    _needsJoin =
        last && !(next && next->GetOrder() > 0 && last->GetX1() == next->GetX0() && last->GetY1() == next->GetY0());
  }

  PathIteratorSeg CurrentSegment(double* coords) const override {
    const Curve* curve = At(_index);
    PathIteratorSeg kind = PathIteratorSeg::LineTo;
    if (_needsJoin) {
      // The next piece starts another ring, or there is none, so this ring ends. A Close has no
      // points to fill in or transform.
      if (!curve || curve->GetOrder() == 0) return PathIteratorSeg::Close;
      coords[0] = curve->GetX0();
      coords[1] = curve->GetY0();
    } else if (curve) {
      kind = curve->GetSegment(coords);
    } else {
      throw NoSuchElementException("area iterator out of bounds");
    }
    if (_transform) _transform->Transform(coords, coords, PointCount(kind));
    return kind;
  }

 private:
  // Gives null past the end, so that Next can look one piece ahead, and for an empty area, whose
  // iterator is done at once.
  const Curve* At(size_t index) const { return _curves && index < _curves->size() ? (*_curves)[index].get() : nullptr; }

  std::shared_ptr<const CurveList> _curves;
  const AffineTransform* _transform;
  size_t _index = 0;
  // Whether a connecting line or a Close is due before the curve at _index. An Area stores no horizontal edges, so a
  // curve may not start where the previous one ended.
  bool _needsJoin = false;
};

}  // namespace

std::unique_ptr<PathIterator> Area::GetPathIterator(const AffineTransform* at) const {
  return std::make_unique<AreaIterator>(_curves, at);
}

GeneralPath Area::ToGeneralPath() const { return GeneralPath(*this); }

std::string Area::ToString() const { return "Area; Bounds: " + GetBounds().ToString(); }

}  // namespace tessor::Geom2D
