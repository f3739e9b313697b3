#pragma once
#include <deque>
#include <span>
#include <vector>

#include "geometry/shapes/sweep/Curve.h"

namespace tessor::Geom2D {

// Whether a scan line, going from left to right, enters or exits the resulting area at an edge. The area's outline runs
// down an entering edge and up an exiting one.
enum class BorderSide { Enter = Curve::Increasing, Exit = Curve::Decreasing };

// The part of the curve `Piece` between the heights Top and Bottom, which borders the area that a sweep computes. Next
// is the link that follows along that area's outline.
struct CurveLink {
  const Curve* Piece;
  double Top, Bottom;
  BorderSide Side;
  CurveLink* Next = nullptr;

  double GetXTop() const { return Piece->XforY(Top); }
  // Extends this link by `other` if that continues it on the same curve (`Piece`). Returns whether it did.
  bool Absorb(const CurveLink& other);
  CurvePtr GetSubCurve() const { return Piece->GetSubCurve(Top, Bottom, static_cast<int>(Side)); }
};

// One of the two open ends of a chain of CurveLinks that isn't closed to a ring yet. The outline starts at the end
// whose Side is Exit, and runs to the end whose Side is Enter.
struct ChainEnd {
  CurveLink *Head, *Tail;
  ChainEnd* Partner;  // the other end of the chain
  BorderSide Side;

  CurveLink& Last() const { return Side == BorderSide::Enter ? *Tail : *Head; }
  double GetX() const { return Last().Piece->XforY(Last().Bottom); }
};

// Joins the CurveLinks that a sweep finds into chains, and the chains into the closed rings of the resulting area.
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
