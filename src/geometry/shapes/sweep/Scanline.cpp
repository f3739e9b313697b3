#include "geometry/shapes/sweep/Scanline.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "geometry/shapes/sweep/Order1.h"

namespace tessor::Geom2D {

namespace {

constexpr double Infinity = std::numeric_limits<double>::infinity();
constexpr int MostCutsOfACurve = 10'000;

}  // namespace

bool Scanline::ByX::operator()(double x, const Place& place) const { return x < place.Holder->Piece->XforY(*Y); }

Scanline::Scanline(const CurveList& left, const CurveList& right) : _y(-Infinity) {
  _starts.reserve(left.size() + right.size());
  AddStarts(left, false);
  AddStarts(right, true);
  std::ranges::stable_sort(_starts, [](const Start& a, const Start& b) {
    return a.Y != b.Y ? a.Y < b.Y : a.X < b.X || (std::isnan(b.X) && !std::isnan(a.X));
  });
  std::ranges::reverse(_starts);

  // Two edges at infinity stand at the left and the right, so that every real edge has both neighbours.
  static const Order1 leftMargin(-Infinity, -Infinity, -Infinity, Infinity, Curve::Increasing);
  static const Order1 rightMargin(Infinity, -Infinity, Infinity, Infinity, Curve::Decreasing);
  _edges.reserve(_starts.size() + 2);
  Edge &first = _edges.emplace_back(leftMargin, Winding()), &last = _edges.emplace_back(rightMargin, Winding());
  first.Next = first.NextAbove = &last;
  last._previous = &first;
  first._place = _places.insert({&first});
}

void Scanline::AddStarts(const CurveList& pieces, bool isRight) {
  for (const CurvePtr& piece : pieces) {
    // Curves without an extent in y make no edge: the Order0 that starts a ring, and any whose ends were moved to one
    // y.
    const double top = piece->GetYTop();
    if (!(top < piece->GetYBot())) continue;
    const int direction = piece->GetDirection();
    _starts.push_back({top, piece->GetXTop(), piece.get(), isRight ? Winding{0, direction} : Winding{direction, 0}});
  }
}

bool Scanline::Advance() {
  ForgetChanges();
  _y = NextStop();
  if (_y == Infinity) return false;
  RemoveEndedEdges();
  InsertStartingEdges();
  RestoreOrder();
  FindStretches();
  return true;
}

void Scanline::ForgetChanges() {
  for (Edge* edge : _changed) {
    edge->NextAbove = edge->Next;
    edge->_isChanged = false;
  }
  _changed.clear();
  _changes.clear();
}

double Scanline::NextStop() const {
  return std::min({_starts.empty() ? Infinity : _starts.back().Y, _ends.empty() ? Infinity : _ends.top().Y,
                   _crossings.empty() ? Infinity : _crossings.top().Y});
}

void Scanline::RemoveEndedEdges() {
  for (; !_ends.empty() && _ends.top().Y <= _y; _ends.pop()) {
    Edge& edge = *_ends.top().Of;
    edge._previous->Next = edge.Next;
    edge.Next->_previous = edge._previous;
    _places.erase(edge._place);
    _unsettled.push_back(edge._previous);
  }
}

// Inserts each new edge by its x alone. RestoreOrder then corrects the order of edges that start in the same place.
void Scanline::InsertStartingEdges() {
  for (; !_starts.empty() && _starts.back().Y <= _y; _starts.pop_back()) {
    const Start& start = _starts.back();
    const auto nextPlace = _places.upper_bound(start.X);
    Edge &previous = *std::prev(nextPlace)->Holder, &edge = _edges.emplace_back(*start.Piece, start.Step);
    edge._place = _places.insert(nextPlace, {&edge});
    edge._previous = &previous;
    edge.Next = previous.Next;
    previous.Next = edge.Next->_previous = &edge;
    _ends.push({edge.Bottom, &edge});
    _unsettled.push_back(&edge);
    _unsettled.push_back(&previous);
  }
}

// Sorts the edges from left to right again. Compares only edges that have just become neighbours or that cross at the
// scanline's y, until none are out of order.
void Scanline::RestoreOrder() {
  for (; !_crossings.empty() && _crossings.top().Y <= _y; _crossings.pop())
    if (Edge* edge = _crossings.top().Of; edge->_orderLimit <= _y) _unsettled.push_back(edge);

  while (!_unsettled.empty()) {
    Edge &edge = *_unsettled.back(), &next = *edge.Next;
    _unsettled.pop_back();
    if (edge.Bottom <= _y) continue;
    MarkChanged(edge);
    MarkChanged(next);
    if (edge._before != &next || edge._orderLimit <= _y) Compare(edge, next);
  }
}

// Puts two neighbouring edges in left-to-right order. If that order may change further down, queues that y in
// _crossings, so that the scanline stops there.
void Scanline::Compare(Edge& edge, Edge& next) {
  const double bottom = std::min(edge.Bottom, next.Bottom);
  YRange range{_y, bottom};
  // Whichever way round two edges are passed, CompareTo is called on the one with the higher address. Otherwise
  // rounding could put each to the right of the other, and they would swap for ever.
  const int order =
      &edge > &next ? edge.Piece->CompareTo(*next.Piece, range) : -next.Piece->CompareTo(*edge.Piece, range);
  if (order > 0) Swap(edge, next);

  Edge& first = order > 0 ? next : edge;
  first.CoincidesWithNext = order == 0;
  first._before = first.Next;
  first._orderLimit = range.Bottom;
  if (!(range.Bottom < bottom)) return;
  _crossings.push({range.Bottom, &first});
  // Only curves have their crossings counted, to stop an endless sweep: two straight edges cross once at most.
  for (Edge* cut : {&edge, &next})
    if (cut->Piece->GetOrder() > 1 && ++cut->_cuts > MostCutsOfACurve) throw PruneEdgesCyclingException();
}

void Scanline::Swap(Edge& edge, Edge& next) {
  Edge &before = *edge._previous, &after = *next.Next;
  before.Next = edge._previous = &next;
  next.Next = after._previous = &edge;
  next._previous = &before;
  edge.Next = &after;
  std::swap(edge._place->Holder, next._place->Holder);
  std::swap(edge._place, next._place);
  _unsettled.push_back(&edge);
  _unsettled.push_back(&before);
}

void Scanline::MarkChanged(Edge& edge) {
  if (!std::exchange(edge._isChanged, true)) _changed.push_back(&edge);
}

void Scanline::FindStretches() {
  for (size_t i = 0; i < _changed.size(); ++i) {
    Edge& edge = *_changed[i];
    if (edge.CoincidesWithNext) MarkChanged(*edge.Next);
    if (edge._previous && edge._previous->CoincidesWithNext) MarkChanged(*edge._previous);
  }
  auto isFirst = [](const Edge* edge) { return !edge->_previous || !edge->_previous->_isChanged; };
  for (Edge* edge : _changed)
    if (isFirst(edge)) _changes.push_back({edge, edge});

  // Sorts the stretches from left to right. A wrong order from rounding does no harm: UpdateWindings then only makes a
  // Stretch cover more edges than it needs to.
  auto liesBefore = [this](const Stretch& a, const Stretch& b) {
    const double x = a.First->Piece->XforY(_y), other = b.First->Piece->XforY(_y);
    return x < other || (std::isnan(other) && !std::isnan(x));
  };
  std::ranges::sort(_changes, liesBefore);
  for (Stretch& stretch : _changes)
    if (isFirst(stretch.First)) stretch.Last = &UpdateWindings(*stretch.First);
  std::erase_if(_changes, [&](const Stretch& stretch) { return !isFirst(stretch.First); });
}

// Updates the winding numbers of the edges after `first` for as long as they change, and returns the last edge of that
// run (a Stretch). A horizontal side of an outline has no Edge, but changes the winding numbers of all edges that it
// crosses, so the edges at its two ends fall into one run.
Scanline::Edge& Scanline::UpdateWindings(Edge& first) {
  Edge* last = &first;
  for (Edge* edge = first.Next; edge; last = edge, edge = edge->Next) {
    const Winding after = last->After + edge->Step;
    if (!edge->_isChanged && after == edge->After) break;
    edge->After = after;
    MarkChanged(*edge);
  }
  return *last;
}

}  // namespace tessor::Geom2D
