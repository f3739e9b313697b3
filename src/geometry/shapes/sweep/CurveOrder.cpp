// Curve::CompareTo: which of two Curves lies on the left. Short chords of the curves tell at which y they may cross,
// but the side is always decided by their x at a given y, so that curves which touch or run very close get the same
// answer each time.
#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

#include "geometry/shapes/sweep/Curve.h"

namespace tessor::Geom2D {

namespace {

// -1 if a lies left of b at that height, 1 if right, 0 if they are too close to tell.
int SideAt(const Curve& a, const Curve& b, double y) {
  // The rounding error of XforY grows with the curve's largest |x|, even at a y where x itself is near 0.
  const double tolerance = 1e-10 * std::max({-a.GetXMin(), a.GetXMax(), -b.GetXMin(), b.GetXMax()});
  const double distance = a.XforY(y) - b.XforY(y);
  return distance < -tolerance ? -1 : distance > tolerance ? 1 : 0;
}

double HeightAt(const YRange& range, double share) { return std::lerp(range.Top, range.Bottom, share); }

// Compares the curves at ten heights, which is enough: different cubic curves have nine points in common at most.
bool Coincide(const Curve& a, const Curve& b, const YRange& range) {
  for (int i = 0; i < 10; ++i)
    if (SideAt(a, b, HeightAt(range, (i + 0.5) / 10)) != 0) return false;
  return true;
}

// A point (X, Y) on a Curve, with the curve parameter T at which it lies.
struct PiecePoint {
  double T, X, Y;
  PiecePoint(const Curve& piece, double t) : T(t), X(piece.XforT(t)), Y(piece.YforT(t)) {}
};

// A part of a Curve that is monotonic in x as well as in y.
struct Span {
  const Curve& Piece;
  PiecePoint Top, Bottom;

  double XMin() const { return std::min(Top.X, Bottom.X); }
  double XMax() const { return std::max(Top.X, Bottom.X); }
  // Whether the span is short enough to be taken as straight.
  bool IsShort() const { return Bottom.T - Top.T <= 0.001; }
  // The two halves of the span. A short span isn't halved, and is returned twice.
  std::array<Span, 2> Halves() const {
    if (IsShort()) return {*this, *this};
    PiecePoint middle(Piece, (Top.T + Bottom.T) * 0.5);
    return {Span{Piece, Top, middle}, Span{Piece, middle, Bottom}};
  }
};

// Splits the part of `piece` within `range` where it turns back in x, and calls `visit` with each Span.
void ForEachSpan(const Curve& piece, const YRange& range, auto visit) {
  const double end = piece.TforY(range.Bottom);
  for (PiecePoint top(piece, piece.TforY(range.Top)); top.T < end;) {
    const PiecePoint turn(piece, piece.NextVertical(top.T, end));
    visit(Span{piece, top, turn});
    top = turn;
  }
}

void CrossChords(const Span& a, const Span& b, std::vector<double>& heights) {
  const double ax = a.Bottom.X - a.Top.X, ay = a.Bottom.Y - a.Top.Y;
  const double bx = b.Bottom.X - b.Top.X, by = b.Bottom.Y - b.Top.Y;
  const double dx = b.Top.X - a.Top.X, dy = b.Top.Y - a.Top.Y;
  const double det = ay * bx - ax * by;
  if (det == 0) return;
  // The chords are extended a little, or a crossing at the end of one might slip through between it and the next.
  auto isOnChord = [](double along) { return along >= -1e-6 && along <= 1 + 1e-6; };
  const double alongB = (ax * dy - ay * dx) / det, alongA = (dy * bx - dx * by) / det;
  if (isOnChord(alongA) && isOnChord(alongB)) heights.push_back(a.Top.Y + ay * alongA);
}

// Adds to `heights` each y at which the two spans cross. The spans are halved until their chords can stand for them.
void FindIntersect(const Span& a, const Span& b, std::vector<double>& heights) {
  if (a.Bottom.Y < b.Top.Y || a.Top.Y > b.Bottom.Y || a.XMin() > b.XMax() || a.XMax() < b.XMin()) return;
  if (a.IsShort() && b.IsShort()) return CrossChords(a, b, heights);
  const auto aHalves = a.Halves(), bHalves = b.Halves();
  for (int i = 0; i < (a.IsShort() ? 1 : 2); ++i)
    for (int j = 0; j < (b.IsShort() ? 1 : 2); ++j) FindIntersect(aHalves[i], bHalves[j], heights);
}

// The ends of the range and the heights in it near which the pieces may cross, from the top down.
std::vector<double> DivideAtCrossings(const Curve& a, const Curve& b, const YRange& range) {
  std::vector<double> heights;
  ForEachSpan(a, range, [&](const Span& ofA) {
    ForEachSpan(b, range, [&](const Span& ofB) { FindIntersect(ofA, ofB, heights); });
  });
  std::erase_if(heights, [&](double y) { return !(y > range.Top && y < range.Bottom); });
  heights.insert(heights.end(), {range.Top, range.Bottom});
  std::ranges::sort(heights);
  return heights;
}

// The first height at which a is no longer on `side` of b. It must be on that side at the top of the range, and not at
// the bottom.
double FindCrossing(const Curve& a, const Curve& b, int side, YRange range) {
  while (true) {
    const double y = (range.Top + range.Bottom) * 0.5;
    if (!(y > range.Top && y < range.Bottom)) return range.Bottom;
    ((a.XforY(y) - b.XforY(y)) * side > 0 ? range.Top : range.Bottom) = y;
  }
}

}  // namespace

int Curve::CompareTo(const Curve& that, YRange& range) const {
  range.Bottom = std::min({range.Bottom, GetYBot(), that.GetYBot()});
  if (GetXMax() <= that.GetXMin()) return GetXMin() == that.GetXMax() ? 0 : -1;
  if (GetXMin() >= that.GetXMax()) return 1;
  if (Coincide(*this, that, range)) return 0;

  // Samples both curves from the top down. `order` is the first side on which this curve is found, and the range is cut
  // where it changes to the other side.
  const std::vector<double> heights = DivideAtCrossings(*this, that, range);
  int order = SideAt(*this, that, range.Top);
  double lastSeen = range.Top;
  for (size_t i = 1; i < heights.size(); ++i) {
    for (double share : {0.3, 0.7, 1.0}) {
      const double y = HeightAt({heights[i - 1], heights[i]}, share);
      const int side = SideAt(*this, that, y);
      if (side == 0) continue;
      if (side == -order) {
        range.Bottom = FindCrossing(*this, that, order, {lastSeen, y});
        return order;
      }
      order = side;
      lastSeen = y;
    }
  }
  return order;
}

}  // namespace tessor::Geom2D
