// How two pieces lie beside each other.
#include <algorithm>
#include <array>
#include <cmath>

#include "geometry/shapes/Curve.h"

namespace tessor::Geom2D {

namespace {

bool FairlyClose(double a, double b) { return a == b || std::abs(a - b) < std::max(std::abs(a), std::abs(b)) * 1e-10; }

// A point of a piece and its parameter.
struct PiecePoint {
  double T, X, Y;
  PiecePoint(const Curve& piece, double t) : T(t), X(piece.XforT(t)), Y(piece.YforT(t)) {}
};

// The parameter of a height, or the first one from there on that doesn't lie above the top of a range.
double ParameterWithin(const Curve& piece, double y, double top) {
  double t0 = piece.TforY(y);
  if (!(piece.YforT(t0) < top)) return t0;
  double t1 = 1;
  while (true) {
    double t = (t0 + t1) * 0.5;
    if (t == t0 || t == t1) return t1;
    (piece.YforT(t) < top ? t0 : t1) = t;
  }
}

// How far down two pieces coincide that do so at the top of the range.
double FindPartingHeight(const Curve& a, const Curve& b, const YRange& range) {
  auto coincideAt = [&](double y) { return FairlyClose(a.XforY(y), b.XforY(y)); };
  const double least = std::max(std::max(std::abs(range.Top), std::abs(range.Bottom)) * 1e-14, 1e-300);
  const double most = std::min(least * 1e13, (range.Bottom - range.Top) * 0.1);
  double y = range.Top;
  for (double step = least; y + step <= range.Bottom; step = std::min(2 * step, most)) {
    if (coincideAt(y + step)) {
      y += step;
      continue;
    }
    for (step *= 0.5; y + step > y; step *= 0.5)
      if (coincideAt(y + step)) y += step;
    return y;
  }
  return range.Bottom;
}

// A part of a piece that goes one way in x as well as in y.
struct Span {
  const Curve& Piece;
  PiecePoint Top, Bottom;

  double XMin() const { return std::min(Top.X, Bottom.X); }
  double XMax() const { return std::max(Top.X, Bottom.X); }
  // So short that it is as good as straight.
  bool IsShort() const { return Bottom.T - Top.T <= 0.001; }
  // Both halves, or twice the whole of a short one.
  std::array<Span, 2> Halves() const {
    if (IsShort()) return {*this, *this};
    PiecePoint middle(Piece, (Top.T + Bottom.T) * 0.5);
    return {Span{Piece, Top, middle}, Span{Piece, middle, Bottom}};
  }
};

// Moves the bottom of the range up to where the chords of two short spans cross; false if they don't within it.
bool CrossChords(const Span& a, const Span& b, YRange& range) {
  double ax = a.Bottom.X - a.Top.X, ay = a.Bottom.Y - a.Top.Y;
  double bx = b.Bottom.X - b.Top.X, by = b.Bottom.Y - b.Top.Y;
  double dx = b.Top.X - a.Top.X, dy = b.Top.Y - a.Top.Y;
  double det = ay * bx - ax * by;
  if (det == 0) return false;
  double alongB = (ax * dy - ay * dx) / det, alongA = (dy * bx - dx * by) / det;
  if (!(alongA >= 0 && alongA <= 1 && alongB >= 0 && alongB <= 1)) return false;

  double y = (a.Piece.YforT(a.Top.T + (a.Bottom.T - a.Top.T) * alongA) +
              b.Piece.YforT(b.Top.T + (b.Bottom.T - b.Top.T) * alongB)) *
             0.5;
  if (!(y > range.Top && y <= range.Bottom)) return false;
  range.Bottom = y;
  return true;
}

// The same for spans of any length: the uppermost crossing.
bool FindIntersect(const Span& a, const Span& b, YRange& range) {
  if (a.Bottom.Y < b.Top.Y || a.Top.Y > b.Bottom.Y || a.XMin() > b.XMax() || a.XMax() < b.XMin()) return false;
  if (a.IsShort() && b.IsShort()) return CrossChords(a, b, range);
  auto aHalves = a.Halves(), bHalves = b.Halves();
  for (int i = 0; i < (a.IsShort() ? 1 : 2); ++i)
    for (int j = 0; j < (b.IsShort() ? 1 : 2); ++j)
      if (FindIntersect(aHalves[i], bHalves[j], range)) return true;
  return false;
}

// Moves the bottom of the range up to where the pieces cross, or to where one of them turns back in x, if that comes
// first.
void EndAtCrossing(const Curve& a, const Curve& b, YRange& range) {
  const double aEnd = ParameterWithin(a, range.Bottom, range.Top), bEnd = ParameterWithin(b, range.Bottom, range.Top);
  PiecePoint aTop(a, ParameterWithin(a, range.Top, range.Top)), bTop(b, ParameterWithin(b, range.Top, range.Top));
  while (aTop.T < aEnd && bTop.T < bEnd) {
    PiecePoint aTurn(a, a.NextVertical(aTop.T, aEnd)), bTurn(b, b.NextVertical(bTop.T, bEnd));
    if (FindIntersect({a, aTop, aTurn}, {b, bTop, bTurn}, range)) return;
    // Computed heights of the ends would differ from the range's by their rounding.
    double turn = std::min(aTurn.T < aEnd ? aTurn.Y : range.Bottom, bTurn.T < bEnd ? bTurn.Y : range.Bottom);
    if (turn > range.Top) {
      range.Bottom = turn;
      return;
    }
    if (aTurn.Y < bTurn.Y) {
      aTop = aTurn;
    } else {
      bTop = bTurn;
    }
  }
}

}  // namespace

int Curve::CompareTo(const Curve& that, YRange& range) const {
  range.Bottom = std::min({range.Bottom, GetYBot(), that.GetYBot()});
  if (GetXMax() <= that.GetXMin()) return GetXMin() == that.GetXMax() ? 0 : -1;
  if (GetXMin() >= that.GetXMax()) return 1;

  if (FairlyClose(XforY(range.Top), that.XforY(range.Top))) {
    double parting = FindPartingHeight(*this, that, range);
    if (parting > range.Top) {
      range.Bottom = parting;
      return 0;
    }
  }
  EndAtCrossing(*this, that, range);
  double middle = (range.Top + range.Bottom) * 0.5;
  double x = XforY(middle), otherX = that.XforY(middle);
  return x < otherX ? -1 : x > otherX ? 1 : 0;
}

}  // namespace tessor::Geom2D
