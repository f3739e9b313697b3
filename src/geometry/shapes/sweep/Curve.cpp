/*
 * Turns path segments into the pieces that areas are made of, and finds how outlines cross a ray
 * or pass a rectangle. The Insert functions round a segment, cut a curve where it turns back in y,
 * and store the pieces from top to bottom, with the path's direction as a sign. CrossingsForPath
 * needs no pieces: it adds up signed crossings of the segments as they are. AccumulateCrossings is
 * how a stored piece reports itself to Crossings.
 */
#include "geometry/shapes/sweep/Curve.h"

#include <algorithm>
#include <span>

#include "geometry/shapes/CurveMath.h"
#include "geometry/shapes/PathSegments.h"
#include "geometry/shapes/sweep/Crossings.h"
#include "geometry/shapes/sweep/Order0.h"
#include "geometry/shapes/sweep/Order1.h"
#include "geometry/shapes/sweep/Order2.h"
#include "geometry/shapes/sweep/Order3.h"
#include "utility/NumberText.h"

namespace tessor::Geom2D {

namespace {

// Reverses a curve that is given as an array of points, each an x and a y.
void Reverse(double* curve, int points) {
  for (int i = 0, j = points - 1; i < j; ++i, --j) std::swap_ranges(curve + 2 * i, curve + 2 * i + 2, curve + 2 * j);
}

// The values of t between 0 and 1 at which the curve's y has a minimum or maximum, in ascending order.
std::vector<double> FindTurnsInY(const double* curve, int points) {
  double steps[3] = {};  // the differences in y between successive control points
  for (int i = 0; i < points - 1; ++i) steps[i] = curve[2 * i + 3] - curve[2 * i + 1];
  // If no control point lies higher than the one before, y can't turn back. This also spares the
  // solver a curve that is level throughout.
  if (std::all_of(steps, steps + points - 1, [](double step) { return step >= 0; })) return {};

  // The coefficients of the derivative of y, constant term first and without its constant factor,
  // which doesn't move the roots. Heights 0, 20, 10 give steps 20 and -10, so 20 - 30t = 0 and the
  // turn is at t = 2/3.
  const double quadratic[] = {steps[0], steps[1] - steps[0], 0};
  const double cubic[] = {steps[0], (steps[1] - steps[0]) * 2, steps[0] + (steps[2] - steps[1] - steps[1])};
  double roots[2];
  int count = SolveQuadratic(points == 3 ? quadratic : cubic, roots);

  std::vector<double> turns;
  for (int i = 0; i < count; ++i)
    if (roots[i] > 0 && roots[i] < 1) turns.push_back(roots[i]);
  // InsertCurve cuts from the start onwards and needs the turns in this order.
  std::sort(turns.begin(), turns.end());
  return turns;
}

void InsertCurve(CurveList& curves, double x0, double y0, const double* coords, int points) {
  double curve[8] = {Snap(x0), Snap(y0)};
  std::transform(coords, coords + 2 * (points - 1), curve + 2, Snap);
  const int direction = curve[2 * points - 1] < curve[1] ? Curve::Decreasing : Curve::Increasing;
  // Turned this way, a curve whose ends differ in height gives the same pieces whichever way the
  // path runs through it.
  if (direction == Curve::Decreasing) Reverse(curve, points);

  const size_t first = curves.size();
  double done = 0;
  for (double turn : FindTurnsInY(curve, points)) {
    double piece[8];
    // `curve` keeps only the rest after each cut, so the next turn must be converted to that
    // rest's own parameter. After a cut at 0.25, a turn at 0.5 lies at 0.25 / 0.75 = 1/3 of what
    // is left.
    SplitCurve(curve, points, (turn - done) / (1 - done), piece, curve);
    Curve::InsertPiece(curves, piece, points, direction);
    done = turn;
  }
  Curve::InsertPiece(curves, curve, points, direction);
  // The pieces of a reversed curve were added from the path's end to its start. Only those are put
  // back in path order, not what the list held before.
  if (direction == Curve::Decreasing) std::reverse(curves.begin() + first, curves.end());
}

}  // namespace

void Curve::InsertMove(CurveList& curves, double x, double y) { curves.push_back(New<Order0>(Snap(x), Snap(y))); }

void Curve::InsertLine(CurveList& curves, double x0, double y0, double x1, double y1) {
  double ends[] = {Snap(x0), Snap(y0), Snap(x1), Snap(y1)};
  // Increasing is right for a line towards larger y. For the other way InsertPiece swaps the ends
  // and negates the direction.
  InsertPiece(curves, ends, 2, Increasing);
}

void Curve::InsertQuad(CurveList& curves, double x0, double y0, const double* coords) {
  InsertCurve(curves, x0, y0, coords, 3);
}

void Curve::InsertCubic(CurveList& curves, double x0, double y0, const double* coords) {
  InsertCurve(curves, x0, y0, coords, 4);
}

void Curve::InsertPiece(CurveList& curves, double* c, int points, int direction) {
  const double start = c[1], end = c[2 * points - 1];
  // Written so that NaN is dropped along with level pieces.
  if (!(start < end || start > end)) return;
  if (start > end) {
    Reverse(c, points);
    direction = -direction;
  }
  if (points == 2) {
    curves.push_back(New<Order1>(c[0], c[1], c[2], c[3], direction));
  } else if (points == 3) {
    curves.push_back(New<Order2>(c[0], c[1], c[2], c[3], c[4], c[5], direction));
  } else {
    curves.push_back(New<Order3>(c[0], c[1], c[2], c[3], c[4], c[5], c[6], c[7], direction));
  }
}

int Curve::CrossingsForPath(PathIterator& path, double x, double y) {
  int crossings = 0;
  for (const PathSegment& segment : PathSegments(path, true)) {
    const Point2D &start = segment.Start, end = segment.End();
    switch (segment.Kind) {
      case PathIteratorSeg::MoveTo:
        break;
      case PathIteratorSeg::LineTo:
      case PathIteratorSeg::Close:
        crossings += CrossingsForLine(x, y, start.X, start.Y, end.X, end.Y);
        break;
      case PathIteratorSeg::QuadTo:
        crossings += CrossingsForQuad(x, y, start.X, start.Y, segment.Coords);
        break;
      case PathIteratorSeg::CubicTo:
        crossings += CrossingsForCubic(x, y, start.X, start.Y, segment.Coords);
        break;
    }
  }
  return crossings;
}

int Curve::CrossingsForLine(double x, double y, double x0, double y0, double x1, double y1) {
  // Swapping the ends changes only the sign, so the rest can assume y0 <= y1.
  if (y0 > y1) return -CrossingsForLine(x, y, x1, y1, x0, y0);
  // The top end counts and the bottom end doesn't, so a ray through the joint of two descending
  // lines crosses just one of them. A level line always returns here, before the division by y1 -
  // y0.
  if (y >= y1 || y < y0 || (x >= x0 && x >= x1)) return 0;
  return x < (x1 - x0) * ((y - y0) / (y1 - y0)) + x0 ? 1 : 0;
}

namespace {

// Where a polynomial that rises or falls from t0 to t1 passes 0.
double FindSignChange(const double* eqn, double t0, double t1) {
  const bool isRising = SolveEqn(eqn, 3, t0) < SolveEqn(eqn, 3, t1);
  // Each round halves the interval and keeps the sign change within it. After 50 rounds an
  // interval of length 1 is down to about 1e-15.
  for (int i = 0; i < 50; ++i) {
    const double t = (t0 + t1) / 2;
    ((SolveEqn(eqn, 3, t) > 0) == isRising ? t1 : t0) = t;
  }
  return t1;
}

int CrossingsForCurve(double x, double y, std::span<const double> xs, std::span<const double> ys,
                      const std::array<double, 4>& xEqn, const std::array<double, 4>& yEqn) {
  auto [left, right] = std::minmax_element(xs.begin(), xs.end());
  auto [top, bottom] = std::minmax_element(ys.begin(), ys.end());
  if (y < *top || y >= *bottom || x >= *right) return 0;
  const double y0 = ys.front(), y1 = ys.back();
  // The whole curve lies to the right, so crossings back and forth cancel out and only the heights
  // of the two ends matter.
  if (x < *left) return y0 <= y && y < y1 ? 1 : y1 <= y && y < y0 ? -1 : 0;

  // Between two turning points the ray is crossed once if their heights lie on different sides of it. A point exactly
  // at the ray's height counts as lying on the side of smaller y, so that a crossing at the joint of two segments isn't
  // counted twice.
  const double heights[] = {yEqn[0] - y, yEqn[1], yEqn[2], yEqn[3]};
  const double slopes[] = {yEqn[1], 2 * yEqn[2], 3 * yEqn[3]};
  double ends[3];
  // A negative count from the solver is taken as no turns.
  const int turns = std::max(SolveQuadratic(slopes, ends), 0);
  if (turns == 2 && ends[0] > ends[1]) std::swap(ends[0], ends[1]);
  // The curve's end closes the last stretch, which is why `ends` has room for one more than the
  // two possible turns.
  ends[turns] = 1;

  int crossings = 0;
  double start = 0;
  bool isPast = y0 > y;
  for (double end : std::span(ends, turns + 1)) {
    if (!(end > start && end <= 1)) continue;
    // At the curve's end y1 itself is compared, not the polynomial's value, which may be slightly
    // off. The next segment starts from the same y and so decides alike. For heights 0, 20, 0 and
    // a ray at y = 5, the curve is past the ray at t = 0.5, where its height is 10, and no longer
    // at t = 1: one crossing each way.
    const bool isEndPast = end == 1 ? y1 > y : SolveEqn(heights, 3, end) > 0;
    if (isEndPast != isPast) {
      const double t = FindSignChange(heights, start, end);
      if (x < SolveEqn(xEqn.data(), 3, t)) crossings += isEndPast ? 1 : -1;
    }
    start = end;
    isPast = isEndPast;
  }
  return crossings;
}

}  // namespace

int Curve::CrossingsForQuad(double x, double y, double x0, double y0, const double* c) {
  const double xs[] = {x0, c[0], c[2]}, ys[] = {y0, c[1], c[3]};
  return CrossingsForCurve(x, y, xs, ys, CurveEquation(x0, c[0], c[2]), CurveEquation(y0, c[1], c[3]));
}

int Curve::CrossingsForCubic(double x, double y, double x0, double y0, const double* c) {
  const double xs[] = {x0, c[0], c[2], c[4]}, ys[] = {y0, c[1], c[3], c[5]};
  return CrossingsForCurve(x, y, xs, ys, CurveEquation(x0, c[0], c[2], c[4]), CurveEquation(y0, c[1], c[3], c[5]));
}

int Curve::CrossingsFor(double x, double y) const {
  if (!(y >= GetYTop() && y < GetYBot() && x < GetXMax())) return 0;
  // XforY is needed only if x lies within the extent of the piece.
  return x < GetXMin() || x < XforY(y) ? 1 : 0;
}

bool Curve::AccumulateCrossings(Crossings& c) const {
  if (c.GetXHi() <= GetXMin() || c.GetYLo() >= GetYBot() || c.GetYHi() <= GetYTop()) return false;
  const double ystart = std::max(GetYTop(), c.GetYLo()), yend = std::min(GetYBot(), c.GetYHi());
  const double tend = TforY(yend);
  // Only the ends and the extremes of x are sampled. The curve passes through the rectangle if a sample lies inside it,
  // or if there are samples both left and right of it.
  bool wasLeft = false, wasRight = false;
  for (double t = TforY(ystart);; t = NextVertical(t, tend)) {
    double x = XforT(t);
    (x < c.GetXHi() ? wasLeft : wasRight) = true;
    // With a rectangle from x = 10 to 20, a sample at 15 is inside, and samples at 5 and 25 mean
    // that the piece runs across. Samples at 5 and 8 let the loop go on.
    if ((x > c.GetXLo() && x < c.GetXHi()) || (wasLeft && wasRight)) return true;
    if (t >= tend) break;
  }
  // All samples were then at or left of the rectangle's left side. A piece to the right leaves no
  // record.
  if (wasLeft) c.Record(ystart, yend, GetDirection());
  return false;
}

std::string Curve::ToString() const {
  auto point = [](double x, double y) {
    return "(" + NumberText::Shortest(x) + ", " + NumberText::Shortest(y) + "), ";
  };
  // D stands for a path that runs towards larger y, U for the opposite.
  return "Curve[" + std::to_string(GetOrder()) + ", " + point(GetX0(), GetY0()) + ControlPointString() +
         point(GetX1(), GetY1()) + (_direction == Increasing ? "D]" : "U]");
}

}  // namespace tessor::Geom2D
