#pragma once
#include <deque>
#include <span>
#include <vector>

#include "geometry/shapes/sweep/Curve.h"

namespace tessor::Geom2D {

// On which side of an edge the result of a sweep lies. Its outline runs down an entering edge and up an exiting one.
enum class BorderSide { Enter = Curve::Increasing, Exit = Curve::Decreasing };

// A stretch of a piece that borders the result of a sweep, and the link that follows it along the outline.
struct CurveLink {
  const Curve* Piece;
  double Top, Bottom;
  BorderSide Side;
  CurveLink* Next = nullptr;

  double GetXTop() const { return Piece->XforY(Top); }
  // Extends this link by `other` if that continues it on the same piece, and says whether it did.
  bool Absorb(const CurveLink& other);
  CurvePtr GetSubCurve() const { return Piece->GetSubCurve(Top, Bottom, static_cast<int>(Side)); }
};

// An open end of a ring in the making. A chain of links has two: the outline runs down to the entering one, where it
// goes on, and starts at the exiting one.
struct ChainEnd {
  CurveLink *Head, *Tail;
  ChainEnd* Partner;  // the other end of the chain
  BorderSide Side;

  CurveLink& Last() const { return Side == BorderSide::Enter ? *Tail : *Head; }
  double GetX() const { return Last().Piece->XforY(Last().Bottom); }
};

// Links the borders that a sweep finds to chains, until these close to rings.
class RingChains {
 public:
  // Connects `ends`, the open ends of the chains that come down to the height y, with `links`, which start there. Both
  // lists run from left to right. Returns for each link the ChainEnd that now holds it.
  std::span<ChainEnd* const> ResolveLinks(double y, std::span<ChainEnd* const> ends, std::span<const CurveLink> links);
  // The finished rings, in the order in which they were closed.
  CurveList CollectRings() const;

 private:
  void AddLink(ChainEnd& end, const CurveLink& link);
  void StartChain(const CurveLink& link, const CurveLink& next);
  void Join(ChainEnd& end, ChainEnd& next);

  std::deque<CurveLink> _links;
  std::deque<ChainEnd> _ends;
  std::vector<ChainEnd*> _newEnds;
  std::vector<const CurveLink*> _rings;
};

}  // namespace tessor::Geom2D
