#include "geometry/shapes/sweep/RingChains.h"

#include <algorithm>
#include <utility>

#include "geometry/GeometryErrors.h"
#include "geometry/shapes/sweep/Order0.h"

namespace tessor::Geom2D {

using enum BorderSide;

bool CurveLink::Absorb(const CurveLink& other) {
  if (Piece != other.Piece || Side != other.Side || Bottom < other.Top || Top > other.Bottom) return false;
  Top = std::min(Top, other.Top);
  Bottom = std::max(Bottom, other.Bottom);
  return true;
}

namespace {

// The next step of ResolveLinks. OfEnds: the two leftmost ChainEnds are joined to each other. OfLinks: the two leftmost
// CurveLinks start a new chain. If neither is set, the leftmost link is added to the leftmost end.
struct Pairing {
  bool OfEnds, OfLinks;
};

bool RegionGoesOn(std::span<ChainEnd* const> ends, std::span<const CurveLink> links) {
  return ends.size() > 1 && links.size() > 1 && ends[0]->Side == Enter && ends[0]->Last().Piece == links[0].Piece &&
         ends[1]->Last().Piece == links[1].Piece;
}

Pairing FindPairing(std::span<ChainEnd* const> ends, std::span<const CurveLink> links) {
  if (ends.empty() || links.empty()) return {links.empty(), ends.empty()};
  const bool hasNextEnd = ends.size() > 1, hasNextLink = links.size() > 1, isEntering = ends[0]->Side == Enter;
  if ((!hasNextEnd && !hasNextLink) || RegionGoesOn(ends, links)) return {};

  // Two ChainEnds at the same x meet in a tip where a part of the resulting area ends; two CurveLinks at the same x
  // form a tip where one starts.
  const double endX = ends[0]->GetX(), linkX = links[0].GetXTop();
  const Pairing tips{isEntering && hasNextEnd && endX == ends[1]->GetX(),
                     isEntering && hasNextLink && linkX == links[1].GetXTop()};
  if (tips.OfEnds || tips.OfLinks) return tips;

  // Regions that only touch in a corner stay apart.
  auto liesBefore = [&](double x, double limit) { return x < limit || (x == limit && isEntering); };
  return {hasNextEnd && endX < linkX && liesBefore(ends[1]->GetX(), linkX),
          hasNextLink && linkX < endX && liesBefore(links[1].GetXTop(), endX)};
}

}  // namespace

// Continues the open chains with the `links` that start at the height `y`, and returns the new open ends. Ends that no
// link continues are joined in pairs, and links that continue no end start a new chain.
std::span<ChainEnd* const> RingChains::ResolveLinks(double y, std::span<ChainEnd* const> ends,
                                                    std::span<const CurveLink> links) {
  if (ends.size() % 2 != links.size() % 2) throw InternalError("An outline isn't closed.");
  for (ChainEnd* end : ends) end->Last().Bottom = y;
  _newEnds.clear();
  while (!ends.empty() || !links.empty()) {
    const Pairing pairing = FindPairing(ends, links);
    if (pairing.OfEnds) {
      Join(*ends[0], *ends[1]);
      ends = ends.subspan(2);
    }
    if (pairing.OfLinks) {
      StartChain(links[0], links[1]);
      links = links.subspan(2);
    }
    if (!pairing.OfEnds && !pairing.OfLinks) {
      AddLink(*ends[0], links[0]);
      ends = ends.subspan(1);
      links = links.subspan(1);
    }
  }
  return _newEnds;
}

void RingChains::AddLink(ChainEnd& end, const CurveLink& link) {
  _newEnds.push_back(&end);
  if (end.Last().Absorb(link)) return;
  CurveLink* added = &_links.emplace_back(link);
  if (end.Side == Enter) {
    end.Tail = end.Tail->Next = added;
  } else {
    added->Next = end.Head;
    end.Head = added;
  }
}

void RingChains::StartChain(const CurveLink& link, const CurveLink& next) {
  auto addEnd = [this](const CurveLink& first) {
    CurveLink* added = &_links.emplace_back(first);
    return _newEnds.emplace_back(&_ends.emplace_back(ChainEnd{added, added, nullptr, first.Side}));
  };
  ChainEnd *end = addEnd(link), *partner = addEnd(next);
  end->Partner = partner;
  partner->Partner = end;
}

// Joins the entering end of one chain to the exiting end of another one, or of the same one, which makes a ring.
void RingChains::Join(ChainEnd& end, ChainEnd& next) {
  if (!end.Partner || !next.Partner) throw InternalError("ChainEnd linked more than once!");
  if (end.Side == next.Side) throw InternalError("Linking chains of the same type!");
  ChainEnd& enter = end.Side == Enter ? end : next;
  ChainEnd& exit = end.Side == Enter ? next : end;
  ChainEnd& otherEnter = *std::exchange(exit.Partner, nullptr);
  ChainEnd& otherExit = *std::exchange(enter.Partner, nullptr);

  enter.Tail->Next = exit.Head;
  enter.Tail = exit.Tail;
  if (&otherExit == &exit) {
    _rings.push_back(enter.Head);
    return;
  }
  // The joined chain now runs between the two remaining ends. Its links are put in front of otherEnter's if they start
  // higher up, and else behind otherExit's, because the finished ring is to start at its top.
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

CurveList RingChains::CollectRings() const {
  CurveList curves;
  curves.reserve(_rings.size() + _links.size());
  for (const CurveLink* head : _rings) {
    curves.push_back(New<Order0>(head->GetXTop(), head->Top));
    CurveLink stretch = *head;
    for (const CurveLink* link = head->Next; link; link = link->Next) {
      if (stretch.Absorb(*link)) continue;
      curves.push_back(stretch.GetSubCurve());
      stretch = *link;
    }
    curves.push_back(stretch.GetSubCurve());
  }
  return curves;
}

}  // namespace tessor::Geom2D
