// A scanline runs from smaller y to larger y, in rows so thin that the edges in a row don't change their order in x. In
// each row the stretches of the edges that border the result are linked to those of the row above, until they close to
// rings.
#include "geometry/shapes/AreaOp.h"

#include <algorithm>
#include <cmath>
#include <deque>
#include <limits>

#include "geometry/GeometryErrors.h"
#include "geometry/shapes/Order0.h"

namespace tessor::Geom2D {

namespace {

// On which side of an edge the result lies. The outline of the result runs down an entering edge and up an exiting one.
enum Side { Ignore = 0, Enter = Curve::Increasing, Exit = Curve::Decreasing };

// Curves that hardly part can cut a sweep into endless thin rows.
class PruneEdgesCyclingException : public InternalError {
 public:
  PruneEdgesCyclingException() : InternalError("Cycling in PruneEdges !!") {}
};

struct Edge {
  Edge(const Curve& piece, bool isRight)
      : Piece(&piece), IsRight(isRight), Top(piece.GetYTop()), Bottom(piece.GetYBot()), XTop(piece.GetXTop()) {}

  const Curve* Piece;
  bool IsRight;  // of the right operand
  double Top, Bottom, XTop;

  // Edges that coincide in the row have the same number, others 0.
  int Group = 0;
  // The last row in which this edge bordered the result.
  Side BorderSide = Ignore;
  double BorderBottom = 0;
  // The last comparison, which holds down to its limit.
  const Edge* ComparedTo = nullptr;
  int Order = 0;
  double OrderLimit = 0;

  bool Borders(double y, Side side) const { return BorderSide == side && y <= BorderBottom; }
};

// Where a scanline is on its way through a row, from left to right.
class RowPosition {
 public:
  explicit RowPosition(AreaOp op) : _op(op) {}

  void Cross(const Edge& edge) {
    if (edge.IsRight) {
      _inRight = !_inRight;
    } else {
      _inLeft = !_inLeft;
      _winding += edge.Piece->GetDirection();
    }
  }
  bool IsInResult() const {
    switch (_op) {
      case AreaOp::Add:
        return _inLeft || _inRight;
      case AreaOp::Subtract:
        return _inLeft && !_inRight;
      case AreaOp::Intersect:
        return _inLeft && _inRight;
      case AreaOp::ExclusiveOr:
        return _inLeft != _inRight;
      case AreaOp::NonZeroWinding:
        return _winding != 0;
      case AreaOp::EvenOddWinding:
        return _inLeft;
    }
    return false;
  }

 private:
  AreaOp _op;
  bool _inLeft = false, _inRight = false;
  int _winding = 0;
};

// A stretch of a piece that borders the result, and what follows it along the outline.
struct Link {
  const Curve* Piece;
  double Top, Bottom;
  Side LinkSide;
  Link* Next = nullptr;

  double XTop() const { return Piece->XforY(Top); }
  double XBottom() const { return Piece->XforY(Bottom); }
  // Takes in a stretch that continues this one.
  bool Absorb(const Link& other) {
    if (Piece != other.Piece || LinkSide != other.LinkSide || Bottom < other.Top || Top > other.Bottom) return false;
    Top = std::min(Top, other.Top);
    Bottom = std::max(Bottom, other.Bottom);
    return true;
  }
};

// An open end of a ring in the making. A chain of links has two: the outline runs down to the entering one, where it
// goes on, and starts at the exiting one.
struct ChainEnd {
  Link* Head;
  Link* Tail;
  ChainEnd* Partner;  // the other end of the chain
  Side EndSide;       // Ignore once it has been joined

  Link& Last() { return EndSide == Enter ? *Tail : *Head; }
  double X() { return Last().XBottom(); }
};

class Sweeper {
 public:
  Sweeper(AreaOp op, const CurveList& left, const CurveList& right) : _op(op) {
    AddEdges(left, false);
    AddEdges(right, true);
    std::stable_sort(_edges.begin(), _edges.end(), [](const Edge& a, const Edge& b) {
      return a.Top != b.Top ? a.Top < b.Top : a.XTop < b.XTop || (std::isnan(b.XTop) && !std::isnan(a.XTop));
    });
  }

  CurveList Run() {
    while (StartRow()) {
      OrderEdges();
      FindLinks();
      JoinLinks();
      _row.Top = _row.Bottom;
    }
    CloseChains();
    return CollectRings();
  }

 private:
  void AddEdges(const CurveList& pieces, bool isRight);
  bool StartRow();
  void OrderEdges();
  int Compare(Edge& edge, Edge& other);
  void FindLinks();
  Edge& ChooseBorder(size_t first, size_t last, Side side);
  void JoinLinks();
  void Continue(ChainEnd& end, const Link& link);
  void StartChain(const Link& link, const Link& next);
  void Join(ChainEnd& end, ChainEnd& next);
  void CloseChains();
  CurveList CollectRings() const;

  AreaOp _op;
  std::vector<Edge> _edges;
  size_t _nextEdge = 0;        // the first one that the scanline hasn't reached
  std::vector<Edge*> _active;  // those in the row, from left to right
  YRange _row{-std::numeric_limits<double>::infinity(), 0};
  bool _hasCurves = false;
  int _cutRows = 0;  // those that ended before any edge did

  std::vector<Link> _rowLinks;
  std::vector<ChainEnd*> _chains, _oldChains;  // the open ends, from left to right
  std::vector<const Link*> _rings;
  std::deque<Link> _links;
  std::deque<ChainEnd> _ends;
};

void Sweeper::AddEdges(const CurveList& pieces, bool isRight) {
  // Ring starts have no height, and neither has a piece whose ends were moved together.
  for (const CurvePtr& piece : pieces) {
    if (!(piece->GetYTop() < piece->GetYBot())) continue;
    _edges.emplace_back(*piece, isRight);
    _hasCurves |= piece->GetOrder() > 1;
  }
}

// Finds the edges of the next row, if there is one.
bool Sweeper::StartRow() {
  std::erase_if(_active, [this](const Edge* edge) { return edge->Bottom <= _row.Top; });
  if (_active.empty()) {
    if (_nextEdge == _edges.size()) return false;
    if (_edges[_nextEdge].Top > _row.Top) CloseChains();
    _row.Top = _edges[_nextEdge].Top;
  }
  for (; _nextEdge < _edges.size() && _edges[_nextEdge].Top <= _row.Top; ++_nextEdge) {
    Edge& edge = _edges[_nextEdge];
    // Only about the right place, so that sorting has little left to do.
    auto liesBefore = [this](double x, const Edge* other) { return x < other->Piece->XforY(_row.Top); };
    _active.insert(std::upper_bound(_active.begin(), _active.end(), edge.XTop, liesBefore), &edge);
  }
  _row.Bottom = _nextEdge < _edges.size() ? _edges[_nextEdge].Top : std::numeric_limits<double>::infinity();
  for (const Edge* edge : _active)
    if (edge->Bottom < _row.Bottom) _row.Bottom = edge->Bottom;
  return true;
}

// Sorts the edges of the row by inserting each, since few change places from row to row. The row ends where the order
// does.
void Sweeper::OrderEdges() {
  const double bottom = _row.Bottom;
  int groups = 0;
  for (size_t i = 0; i < _active.size(); ++i) {
    Edge* edge = _active[i];
    edge->Group = 0;
    size_t place = i;
    for (; place > 0; --place) {
      Edge* previous = _active[place - 1];
      int order = Compare(*edge, *previous);
      if (order == 0) {
        if (previous->Group == 0) previous->Group = ++groups;
        edge->Group = previous->Group;
      }
      if (order >= 0) break;
      _active[place] = previous;
    }
    _active[place] = edge;
  }
  // Straight edges cross once at most, so a sweep over them always ends.
  if (_row.Bottom < bottom && _hasCurves && ++_cutRows > 10'000) throw PruneEdgesCyclingException();
}

int Sweeper::Compare(Edge& edge, Edge& other) {
  auto known = [this](const Edge& a, const Edge& b) { return a.ComparedTo == &b && _row.Top < a.OrderLimit; };
  int order;
  double limit;
  if (known(edge, other)) {
    order = edge.Order;
    limit = edge.OrderLimit;
  } else if (known(other, edge)) {
    order = -other.Order;
    limit = other.OrderLimit;
  } else {
    YRange range{_row.Top, std::min(edge.Bottom, other.Bottom)};
    order = edge.Piece->CompareTo(*other.Piece, range);
    limit = range.Bottom;
    edge.ComparedTo = &other;
    edge.Order = order;
    edge.OrderLimit = limit;
  }
  if (limit < _row.Bottom) _row.Bottom = limit;
  return order;
}

void Sweeper::FindLinks() {
  _rowLinks.clear();
  RowPosition position(_op);
  for (size_t first = 0, last = 0; first < _active.size(); first = last) {
    const int group = _active[first]->Group;
    const bool wasInResult = position.IsInResult();
    do {
      position.Cross(*_active[last++]);
    } while (last < _active.size() && group != 0 && _active[last]->Group == group);
    if (position.IsInResult() == wasInResult) continue;

    const Side side = wasInResult ? Exit : Enter;
    Edge& border = ChooseBorder(first, last, side);
    border.BorderSide = side;
    border.BorderBottom = _row.Bottom;
    _rowLinks.push_back({border.Piece, _row.Top, _row.Bottom, side});
  }
  if (_rowLinks.size() % 2 != 0) throw InternalError("An outline isn't closed.");
}

// Of edges that coincide: the one that bordered the result in the row above, so that its stretch goes on, or else the
// one that reaches farthest.
Edge& Sweeper::ChooseBorder(size_t first, size_t last, Side side) {
  Edge* farthest = _active[first];
  for (size_t i = first; i < last; ++i) {
    if (_active[i]->Borders(_row.Top, side)) return *_active[i];
    if (_active[i]->Bottom > farthest->Bottom) farthest = _active[i];
  }
  return *farthest;
}

// Walks the open ends above the row and the links in it side by side. Ends that have nothing to go on with are joined
// to each other, links that continue nothing start a new chain; both come in pairs.
void Sweeper::JoinLinks() {
  _oldChains.swap(_chains);
  _chains.clear();
  size_t c = 0, l = 0;
  while (c < _oldChains.size() || l < _rowLinks.size()) {
    ChainEnd* end = c < _oldChains.size() ? _oldChains[c] : nullptr;
    ChainEnd* nextEnd = c + 1 < _oldChains.size() ? _oldChains[c + 1] : nullptr;
    const Link* link = l < _rowLinks.size() ? &_rowLinks[l] : nullptr;
    const Link* nextLink = l + 1 < _rowLinks.size() ? &_rowLinks[l + 1] : nullptr;
    if (nextEnd && nextLink && c % 2 == 0 && l % 2 == 0 && end->Last().Piece == link->Piece &&
        nextEnd->Last().Piece == nextLink->Piece) {
      // Most of a region just goes on.
      Continue(*end, *link);
      Continue(*nextEnd, *nextLink);
      c += 2, l += 2;
      continue;
    }
    bool joinEnds = !link, joinLinks = !end;
    if (end && link) {
      const double endX = end->X(), linkX = link->XTop();
      // Both edges of a region meet where it ends or starts in a point.
      joinEnds = c % 2 == 0 && nextEnd && endX == nextEnd->X();
      joinLinks = l % 2 == 0 && nextLink && linkX == nextLink->XTop();
      if (!joinEnds && !joinLinks) {
        auto liesBefore = [](double x, double limit, size_t index) {
          return x < limit || (x == limit && index % 2 == 0);
        };
        joinEnds = nextEnd && endX < linkX && liesBefore(nextEnd->X(), linkX, c);
        joinLinks = nextLink && linkX < endX && liesBefore(nextLink->XTop(), endX, l);
      }
    }
    if (joinEnds) {
      if (!nextEnd) throw InternalError("An open end is left over.");
      Join(*end, *nextEnd);
      c += 2;
    }
    if (joinLinks) {
      if (!nextLink) throw InternalError("A link is left over.");
      StartChain(*link, *nextLink);
      l += 2;
    }
    if (!joinEnds && !joinLinks) {
      Continue(*end, *link);
      ++c, ++l;
    }
  }
}

void Sweeper::Continue(ChainEnd& end, const Link& link) {
  _chains.push_back(&end);
  if (end.Last().Absorb(link)) return;
  Link* added = &_links.emplace_back(link);
  if (end.EndSide == Enter) {
    end.Tail = end.Tail->Next = added;
  } else {
    added->Next = end.Head;
    end.Head = added;
  }
}

void Sweeper::StartChain(const Link& link, const Link& next) {
  ChainEnd* ends[2];
  for (int i : {0, 1}) {
    Link* added = &_links.emplace_back(i == 0 ? link : next);
    ends[i] = &_ends.emplace_back(ChainEnd{added, added, nullptr, added->LinkSide});
    _chains.push_back(ends[i]);
  }
  ends[0]->Partner = ends[1];
  ends[1]->Partner = ends[0];
}

// Joins the entering end of one chain to the exiting end of another one, or of the same one, which makes a ring.
void Sweeper::Join(ChainEnd& end, ChainEnd& next) {
  if (end.EndSide == Ignore || next.EndSide == Ignore) throw InternalError("ChainEnd linked more than once!");
  if (end.EndSide == next.EndSide) throw InternalError("Linking chains of the same type!");
  ChainEnd& enter = end.EndSide == Enter ? end : next;
  ChainEnd& exit = end.EndSide == Enter ? next : end;
  enter.EndSide = exit.EndSide = Ignore;

  enter.Tail->Next = exit.Head;
  enter.Tail = exit.Tail;
  if (enter.Partner == &exit) {
    _rings.push_back(enter.Head);
    return;
  }
  // What is joined lies between the two ends that are left. It goes to the one that keeps the highest link in front,
  // where the ring will start.
  ChainEnd& otherEnter = *exit.Partner;
  ChainEnd& otherExit = *enter.Partner;
  otherEnter.Partner = &otherExit;
  otherExit.Partner = &otherEnter;
  if (enter.Head->Top < otherEnter.Head->Top) {
    enter.Tail->Next = otherEnter.Head;
    otherEnter.Head = enter.Head;
  } else {
    otherExit.Tail->Next = enter.Head;
    otherExit.Tail = enter.Tail;
  }
}

void Sweeper::CloseChains() {
  for (size_t i = 0; i + 1 < _chains.size(); i += 2) Join(*_chains[i], *_chains[i + 1]);
  _chains.clear();
}

CurveList Sweeper::CollectRings() const {
  CurveList curves;
  for (const Link* head : _rings) {
    curves.push_back(New<Order0>(head->XTop(), head->Top));
    Link stretch = *head;
    auto add = [&] { curves.push_back(stretch.Piece->GetSubCurve(stretch.Top, stretch.Bottom, stretch.LinkSide)); };
    for (const Link* link = head->Next; link; link = link->Next) {
      if (stretch.Absorb(*link)) continue;
      add();
      stretch = *link;
    }
    add();
  }
  return curves;
}

}  // namespace

CurveList Sweep(AreaOp op, const CurveList& left, const CurveList& right) { return Sweeper(op, left, right).Run(); }

CurveList Calculate(AreaOp op, const CurveList& left, const CurveList& right) {
  try {
    return Sweep(op, left, right);
  } catch (const PruneEdgesCyclingException&) {
    return left;
  }
}

}  // namespace tessor::Geom2D
