#include "commands/updates/AreaChange.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "commands/updates/CorrectedSide.h"
#include "model/settings/Tolerances.h"

namespace tessor::DrawnAreas {
namespace {

using EdgePart = RegionFrame::EdgePart;

constexpr std::array sidesOfArea{-Float2::UnitX(), Float2::UnitX(), -Float2::UnitY(), Float2::UnitY()};

bool AreNear(float a, float b) { return std::abs(a - b) < SamePlace; }

bool AreSame(const EdgePart& a, const EdgePart& b) {
  return a.RunsBack == b.RunsBack && AreNear(a.Places.Min, b.Places.Min) && AreNear(a.Places.Max, b.Places.Max);
}

// The edges along a side, wherever they lie in its direction. What only meets an end of the side counts, too: above a
// door, an area ends where the sides of the door do.
std::vector<EdgePart> GetEdgesAlong(const RegionFrame& frame, Float2 direction, const std::vector<LineSegment>& edges,
                                    float leastInCommon = -Tolerances::Touching) {
  std::vector<EdgePart> parts;
  for (const LineSegment& edge : edges)
    if (const auto part = frame.GetPartAt(direction, edge, leastInCommon); part && part->RunsAlongSide)
      parts.push_back(*part);
  return parts;
}

bool IsAt(float place, const EdgePart& part) {
  return place > part.Places.Min - Tolerances::Touching && place < part.Places.Max + Tolerances::Touching;
}

// The edges on which a side at `place` lies. One that sticks out beyond all of them lies on the last, unless that is
// where the opposite side lies.
std::vector<EdgePart> GetEdgesAt(float place, std::vector<EdgePart> parts) {
  const float opposite = Tolerances::Touching - place;
  float last = opposite;
  for (const EdgePart& part : parts) last = std::max(last, part.Places.Max);
  const float seenPlace = last > opposite ? std::min(place, last) : place;
  std::erase_if(parts, [&](const EdgePart& part) { return !IsAt(seenPlace, part); });
  return parts;
}

// Whether any of the edges on which the side lies has so much in common with it that it was put there. People tile
// rooms to one height all around, which is often that of the door. So only an edge that is about as wide as the area,
// such as that of a bath, tells how high it is.
bool IsHeld(const RegionFrame& frame, Float2 direction, const std::vector<LineSegment>& edges, bool isHeight) {
  constexpr float leastShare = 0.75f;
  const std::vector<EdgePart> held = GetEdgesAt(frame.GetPlace(direction), GetEdgesAlong(frame, direction, edges));
  if (!isHeight) return !held.empty();
  const float width = 2 * frame.GetPlace(direction.CwOrt());
  return std::ranges::any_of(GetEdgesAlong(frame, direction, edges, leastShare * width), [&](const EdgePart& wide) {
    return std::ranges::any_of(held, [&](const EdgePart& edge) { return AreSame(edge, wide); });
  });
}

// Whether a side of an area on a wall is rather its upper or lower one, also if the area is turned.
bool IsUpperOrLower(const RegionFrame& frame, Float2 direction) {
  constexpr float steep = 0.7f;  // the sine of 44°
  return std::abs(frame.FromOwnAxes(direction).Y) > steep;
}

bool IsSameSide(const RegionFrame& a, const RegionFrame& b, Float2 direction) {
  const float way = Float2::Dot(b.GetPoint(direction) - a.GetPoint(direction), a.FromOwnAxes(direction));
  return AreNear(way, 0) && AreNear((a.Angle - b.Angle) * a.Size.Length(), 0);
}

// At what a side of an area lies. What goes on behind the others comes first.
std::optional<SurfaceEnd> FindEnd(const RegionFrame& frame, Float2 direction, const SurfaceEdges& edges,
                                  bool isUpright) {
  const bool isHeight = isUpright && IsUpperOrLower(frame, direction);
  for (const SurfaceEnd end : {AtShell, AtSeams, AtOpenings, AtBlocks})
    if (IsHeld(frame, direction, edges[end], isHeight && end != AtShell)) return end;
  return {};
}

// A side of another area that is in line with one of an area, and touches it.
struct SideInLine {
  float Move;     // in the direction of the area's side
  bool IsBeyond;  // whether the other area begins where this one ends
};

std::vector<SideInLine> GetSidesInLine(const MovedFrame& own, Float2 direction, const std::vector<MovedFrame>& frames) {
  const RegionFrame& frame = own.Was;
  std::vector<SideInLine> sides;
  for (const MovedFrame& other : frames) {
    if (&other == &own) continue;
    for (const Float2 otherSide : sidesOfArea) {
      const Float2 half = otherSide.CwOrt();
      const LineSegment line(other.Was.GetPoint(otherSide - half), other.Was.GetPoint(otherSide + half));
      const std::vector<EdgePart> parts = GetEdgesAlong(frame, direction, {line});
      if (parts.empty() || !IsAt(frame.GetPlace(direction), parts.front())) continue;
      const Float2 move = frame.ToOwnAxes(other.Is.GetPoint(otherSide) - other.Was.GetPoint(otherSide));
      sides.push_back({Float2::Dot(move, direction), parts.front().RunsBack});
    }
  }
  return sides;
}

// How far a side that was put at nothing goes with the others in line: a border ends where the tiles below it do.
float GetMoveInLine(const std::vector<SideInLine>& sides) {
  const auto moved = std::ranges::find_if(sides, [](const SideInLine& side) { return !AreNear(side.Move, 0); });
  return moved != sides.end() ? moved->Move : 0;
}

// How far a side that lies on an edge goes with it. `was` is the area's frame before, and `is` that with which the side
// is placed.
float GetMoveWithEdge(const RegionFrame& was, const RegionFrame& is, Float2 direction, const FormerPlace& before,
                      SurfaceEnd holds, const EdgeChange& edges) {
  // Whoever pushes a block or an opening further arranges the room anew, and doesn't correct a measure.
  constexpr float mostCorrected = 200;  // mm
  const float place = was.GetPlace(direction);
  // Where another face has come to lie beside this one, the surface goes on, but the face still ends there.
  const SurfaceEnd kind = holds == AtShell ? AtSeams : holds;
  const std::vector<EdgePart> former = GetEdgesAlong(was, direction, before.Edges[kind]);
  const std::vector<EdgePart> held = GetEdgesAt(place, former);
  const auto isIn = [](const std::vector<EdgePart>& parts, const EdgePart& part) {
    return std::ranges::any_of(parts, [&](const EdgePart& other) { return AreSame(part, other); });
  };
  for (const EdgePart& part : GetEdgesAlong(was, direction, edges.Unchanged))
    if (isIn(held, part)) return 0;
  const bool canBePushed = holds == AtOpenings || holds == AtBlocks;
  float way = 0, leastMove = canBePushed ? mostCorrected : std::numeric_limits<float>::infinity();
  for (const EdgePart& part : GetEdgesAlong(is, direction, edges.Present[kind])) {
    if (isIn(held, part)) return 0;
    if (isIn(former, part)) continue;
    for (const EdgePart& edge : held) {
      const float move = part.Places.Max - edge.Places.Max;
      if (edge.RunsBack != part.RunsBack || std::abs(move) >= leastMove) continue;
      leastMove = std::abs(move);
      way = IsAt(place, edge) ? part.Places.Max - place : move;  // what sticks out goes on to do so
    }
  }
  return way;
}

// Whether a side lies where the tiles below end.
bool EndsWithTiles(const AreaChange& area, size_t side) {
  if (!area.Below) return false;
  const std::vector<SideInLine> sides = GetSidesInLine(area.Own, sidesOfArea[side], {*area.Below});
  return std::ranges::any_of(sides, [](const SideInLine& other) { return !other.IsBeyond; });
}

bool ReplacesTiles(const SurfaceRegion& area) { return area.Start && area.Start->TakesTilesBelow; }

// Whether the area is as narrow as a border from this side to the opposite one.
bool IsNarrow(const AreaChange& area, size_t side) {
  constexpr float widest = 210;  // mm; a row of tiles of 20 cm with its joints. Wider areas are stretched
  return 2 * area.Own.Was.GetPlace(sidesOfArea[side]) < widest;
}

// Whether a side that was put at nothing goes with the tiles below, whose places the area takes. If it has another
// covering and was put at something on the opposite side, people see its size, and not its tiles. If it was put at
// nothing there either, a border stays at the edge where the tiles below it end.
bool GoesWithTiles(const AreaChange& area, size_t side) {
  if (!area.MoveWithTiles || area.Holds[side] || EndsWithTiles(area, side)) return false;
  const size_t opposite = side ^ 1;
  if (area.Holds[opposite]) return ReplacesTiles(area.Area);
  return !IsNarrow(area, side) || !EndsWithTiles(area, opposite);
}

// Whether the side is placed along with all others of a wall that was corrected. If the area is turned, all its sides
// are.
bool GoesWithWall(const AreaChange& area, size_t side) {
  constexpr float leastTurned = 0.1f;  // the sine of 6°
  return area.Side && std::abs(area.Own.Was.FromOwnAxes(sidesOfArea[side]).X) > leastTurned;
}

// How far a side moves outwards. One that was put at nothing goes with the tiles below, if the area takes their places.
// On a wall that was corrected, all others are placed together. Else they go with what they were put at, or with a
// block that they touch, or with the side of another area in line.
float GetMove(const AreaChange& area, size_t side, const RegionFrame& is) {
  const Float2 direction = sidesOfArea[side];
  const RegionFrame& was = area.Own.Was;
  if (GoesWithTiles(area, side)) return Float2::Dot(was.ToOwnAxes(*area.MoveWithTiles), direction);
  if (GoesWithWall(area, side))
    return area.Side->GetMove({&area.Before, &area.Edges.Present}, was.FromOwnAxes(direction));
  if (const auto end = area.Holds[side]) return GetMoveWithEdge(was, is, direction, area.Before, *end, area.Edges);
  return GetMoveInLine(GetSidesInLine(area.Own, direction, area.Frames));
}

// Whether the area keeps its width and goes along where the side opposite to `free` has moved.
bool IsBorder(const AreaChange& area, size_t free) {
  if (!IsNarrow(area, free)) return false;
  const RegionFrame& was = area.Own.Was;
  const Float2 direction = sidesOfArea[free];
  // However narrow, what a shower's tiles have left of a wall up to its corner is no border.
  const bool isInCorner = area.Edges.IsUpright && !IsUpperOrLower(was, direction) && area.Holds[free ^ 1] == AtShell;
  return !isInCorner || std::ranges::none_of(GetSidesInLine(area.Own, direction, area.Frames), &SideInLine::IsBeyond);
}

}  // namespace

FormerPlace Place(const SurfaceRegion& area, const EdgeChange& change) {
  FormerPlace place{area, change.Present};
  if (!IsRectangle(area)) return place;
  const RegionFrame frame(area.Transform);
  const FormerPlace* before = area.FormerPlaces.empty() ? nullptr : &area.FormerPlaces.back();
  for (size_t side = 0; side < sidesOfArea.size(); side++) {
    const Float2 direction = sidesOfArea[side];
    const auto end = FindEnd(frame, direction, change.Present, change.IsUpright);
    if (before && IsSameSide(frame, RegionFrame(before->Placement.Transform), direction))
      place.Holds[side] = end ? before->Holds[side] : std::nullopt;
    else if (end != AtBlocks || !change.AreRearranged)
      place.Holds[side] = end;
  }
  return place;
}

std::array<std::optional<SurfaceEnd>, 4> GetHolds(const FormerPlace& before, const RegionFrame& was,
                                                  const EdgeChange& edges) {
  auto holds = before.Holds;
  for (size_t side = 0; side < sidesOfArea.size(); side++)
    if (!holds[side] && !edges.AreBlocksPushed &&
        FindEnd(was, sidesOfArea[side], before.Edges, edges.IsUpright) == AtBlocks)
      holds[side] = AtBlocks;
  return holds;
}

AffineTransform GetPlacement(const AreaChange& area) {
  AffineTransform placement = area.Before.Placement.Transform;
  // Across first, since the height below a slanted edge depends on the width.
  for (size_t side = 0; side < sidesOfArea.size(); side += 2) {
    const RegionFrame is(placement);
    const Float2 axis = sidesOfArea[side + 1];
    const float length = 2 * area.Own.Was.GetPlace(axis);
    float first = GetMove(area, side, is), last = GetMove(area, side + 1, is);
    const auto vanishes = [&] { return length + first + last < Tolerances::Unseen; };
    const auto keepsWidth = [&](size_t free) {
      return !area.Holds[free] && !GoesWithTiles(area, free) && !GoesWithWall(area, free) &&
             (vanishes() || IsBorder(area, free));
    };
    if (first == 0 && keepsWidth(side)) first = -last;
    if (last == 0 && keepsWidth(side + 1)) last = -first;
    if (vanishes() || (AreNear(first, 0) && AreNear(last, 0))) continue;
    const Float2 scale = Float2(1, 1) + axis * ((first + last) / length);
    placement = AffineTransform::MultiplyTransform(placement, scale.X, scale.Y, 0,
                                                   Geom2D::Vector2D(is.FromOwnAxes(axis * ((last - first) / 2))));
  }
  return placement;
}

AffineTransform GetPlacementAmongTiles(const AreaChange& area) {
  const AffineTransform& placement = area.Before.Placement.Transform;
  if (!area.MoveWithTiles || !ReplacesTiles(area.Area)) return placement;
  const Float2 move = area.Own.Was.ToOwnAxes(*area.MoveWithTiles);
  for (size_t side = 0; side < sidesOfArea.size(); side++) {
    const Float2 direction = sidesOfArea[side];
    if (AreNear(Float2::Dot(move, direction), 0)) continue;
    if (area.Holds[side] || !GetSidesInLine(area.Own, direction, area.Frames).empty()) return placement;
  }
  return AffineTransform::MultiplyTransform(placement, 1, 1, 0, Geom2D::Vector2D(*area.MoveWithTiles));
}

std::array<std::optional<float>, 2> GetMovesWithTiles(const AreaChange& area) {
  std::array<std::optional<float>, 2> moves;
  for (size_t side = 0; side < sidesOfArea.size(); side++) {
    const float way = area.Own.Was.FromOwnAxes(sidesOfArea[side]).X;
    if (std::abs(way) > 0.99f && GoesWithTiles(area, side)) moves[way > 0] = area.MoveWithTiles->X;
  }
  return moves;
}

}  // namespace tessor::DrawnAreas
