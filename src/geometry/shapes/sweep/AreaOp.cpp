// Boolean operations on two areas. A scanline runs down over both. Wherever the edges along it change, those that
// border the result below it are linked to those that border it above, until the chains close to rings.
#include "geometry/shapes/sweep/AreaOp.h"

#include <utility>

#include "geometry/shapes/sweep/RingChains.h"
#include "geometry/shapes/sweep/Scanline.h"

namespace tessor::Geom2D {

namespace {

using Edge = Scanline::Edge;

bool IsInResult(AreaOp op, const Winding& winding) {
  const bool inLeft = winding.Left % 2 != 0, inRight = winding.Right % 2 != 0;
  switch (op) {
    case AreaOp::Add:
      return inLeft || inRight;
    case AreaOp::Subtract:
      return inLeft && !inRight;
    case AreaOp::Intersect:
      return inLeft && inRight;
    case AreaOp::ExclusiveOr:
      return inLeft != inRight;
    case AreaOp::NonZeroWinding:
      return winding.Left != 0;
    case AreaOp::EvenOddWinding:
      return inLeft;
  }
  return false;
}

// Chooses which of several coinciding edges becomes the result's outline: the edge that was the outline above the
// scanline already, so that its CurveLink is extended, or else the edge that reaches farthest down.
Edge& ChooseBorder(Edge& first, const Edge& last, BorderSide side) {
  Edge* farthest = &first;
  for (Edge* edge = &first; edge != last.Next; edge = edge->Next) {
    if (edge->End && edge->End->Side == side) return *edge;
    if (edge->Bottom > farthest->Bottom) farthest = edge;
  }
  return *farthest;
}

class Sweeper {
 public:
  Sweeper(AreaOp op, const CurveList& left, const CurveList& right) : _op(op), _scanline(left, right) {}

  CurveList Run() {
    while (_scanline.Advance()) {
      for (const Scanline::Stretch& stretch : _scanline.Changes()) {
        FindBorders(stretch);
        TakeOpenEnds(stretch);
        const auto newEnds = _chains.ResolveLinks(_scanline.Y(), _openEnds, _links);
        for (size_t i = 0; i < _borders.size(); ++i) _borders[i]->End = newEnds[i];
      }
    }
    return _chains.CollectRings();
  }

 private:
  // Collects the edges below the scanline that have the result on one side only.
  void FindBorders(const Scanline::Stretch& stretch) {
    _borders.clear();
    _links.clear();
    bool isInside = IsInResult(_op, stretch.First->After - stretch.First->Step);
    for (Edge *first = stretch.First, *last; first != stretch.Last->Next; first = last->Next) {
      for (last = first; last->CoincidesWithNext;) last = last->Next;
      if (IsInResult(_op, last->After) == isInside) continue;
      isInside = !isInside;
      const BorderSide side = isInside ? BorderSide::Enter : BorderSide::Exit;
      Edge& border = ChooseBorder(*first, *last, side);
      _borders.push_back(&border);
      _links.push_back({border.Piece, _scanline.Y(), _scanline.Y(), side});
    }
  }

  // Collects the open ends of the outlines that run along the edges above the scanline.
  void TakeOpenEnds(const Scanline::Stretch& stretch) {
    _openEnds.clear();
    for (Edge* edge = stretch.First; edge != stretch.Last->Next; edge = edge->NextAbove)
      if (edge->End) _openEnds.push_back(std::exchange(edge->End, nullptr));
  }

  AreaOp _op;
  Scanline _scanline;
  RingChains _chains;
  // What TakeOpenEnds and FindBorders found in the current Scanline::Stretch, from left to right.
  std::vector<ChainEnd*> _openEnds;
  std::vector<Edge*> _borders;
  std::vector<CurveLink> _links;
};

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
