#include "commands/updates/DrawnAreas.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <utility>

#include "commands/updates/TileStarts.h"
#include "geometry/Convert.h"
#include "model/derived/RegionFrame.h"
#include "model/settings/Tolerances.h"
#include "model/tiling/BaseTilingSchema.h"
#include "model/tiling/RegionPlace.h"

namespace tessor::DrawnAreas {
namespace {

using EdgePart = RegionFrame::EdgePart;

constexpr float SamePlace = 0.05f;  // mm; more than rounding changes

bool AreNear(float a, float b) { return std::abs(a - b) < SamePlace; }

bool AreSame(const SurfaceEdges& a, const SurfaceEdges& b) {
  const auto haveSame = [](const std::vector<LineSegment>& edges, const std::vector<LineSegment>& others) {
    return edges.size() == others.size() && std::ranges::all_of(edges, [&](const LineSegment& edge) {
             return std::ranges::any_of(others, [&](const LineSegment& other) {
               return edge.Start.EpsilonEquals(other.Start, SamePlace) && edge.End.EpsilonEquals(other.End, SamePlace);
             });
           });
  };
  return std::ranges::equal(a, b, haveSame);
}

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

constexpr std::array sidesOfArea{-Float2::UnitX(), Float2::UnitX(), -Float2::UnitY(), Float2::UnitY()};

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

// An area that was drawn or edited by hand. What comes to its sides later only happens to touch them, so a side that
// has stayed holds on to what it did. In a room that was just opened or rearranged, a block can have come later, too.
FormerPlace Place(const SurfaceRegion& area, const EdgeChange& change) {
  FormerPlace place{area, change.Present};
  if (!IsRectangle(area)) return place;
  const RegionFrame frame(area.Transform);
  const FormerPlace* before = area.FormerPlaces.empty() ? nullptr : &area.FormerPlaces.back();
  for (size_t side = 0; side < sidesOfArea.size(); side++) {
    const Float2 direction = sidesOfArea[side];
    if (before && IsSameSide(frame, RegionFrame(before->Placement.Transform), direction)) {
      place.Holds[side] = before->Holds[side];
      continue;
    }
    const auto end = FindEnd(frame, direction, change.Present, change.IsUpright);
    if (end != AtBlocks || !change.AreRearranged) place.Holds[side] = end;
  }
  return place;
}

// An area before and after the change, as far as that is known.
struct MovedFrame {
  RegionFrame Was, Is;
};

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

// How far a side that ends anywhere goes with the others in line: a border ends where the tiles below it do.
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
  const std::vector<EdgePart> former = GetEdgesAlong(was, direction, before.Edges[holds]);
  const std::vector<EdgePart> held = GetEdgesAt(place, former);
  const auto isIn = [](const std::vector<EdgePart>& parts, const EdgePart& part) {
    return std::ranges::any_of(parts, [&](const EdgePart& other) { return AreSame(part, other); });
  };
  for (const EdgePart& part : GetEdgesAlong(was, direction, edges.Unchanged))
    if (isIn(held, part)) return 0;
  const bool canBePushed = holds == AtOpenings || holds == AtBlocks;
  float way = 0, leastMove = canBePushed ? mostCorrected : std::numeric_limits<float>::infinity();
  for (const EdgePart& part : GetEdgesAlong(is, direction, edges.Present[holds])) {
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

// The place in `areas` of the uppermost one that lies below another. Empty if that lies on the background.
std::optional<size_t> FindBelow(const std::vector<Ref<SurfaceRegion>>& areas, size_t area) {
  const Point2D middle = areas[area]->OriginalArea.GetBounds().Center();
  for (size_t i = area; i-- > 0;)
    if (areas[i]->OriginalArea.Contains(middle.X, middle.Y)) return i;
  return {};
}

// How far an area has to go to lie on the tiles below as before. Empty if it cut any, or if they are others now.
std::optional<Float2> GetMoveWithTiles(const FormerPlace& before, const SurfaceRegion& tiles) {
  const std::optional<LaidTiles> present = TileStarts::GetLaidTiles(tiles);
  if (!before.Below || !present || !present->AreStill(*before.Below)) return {};
  return ToZelcraftVector(Geom2D::Vector2D(before.Below->Start, present->Start));
}

// At what the sides of an area stay. If no block was pushed, they have only been found to stand elsewhere, and what
// touched one still does, whichever came first.
std::array<std::optional<SurfaceEnd>, 4> GetHolds(const FormerPlace& before, const RegionFrame& was,
                                                  const EdgeChange& edges) {
  auto holds = before.Holds;
  for (size_t side = 0; side < sidesOfArea.size(); side++)
    if (!holds[side] && !edges.AreBlocksPushed &&
        FindEnd(was, sidesOfArea[side], before.Edges, edges.IsUpright) == AtBlocks)
      holds[side] = AtBlocks;
  return holds;
}

bool LiesOnTilesAsBefore(const FormerPlace& place, const SurfaceRegion& tiles) {
  const std::optional<Float2> move = GetMoveWithTiles(place, tiles);
  return !move || AreNear(move->Length(), 0);
}

// The new placement of `area`, which has `own` of the frames. Each side goes with the first of these that it has:
//  1. what it was put at, or a block that it touches;
//  2. the tiles below, if it lies on a joint of theirs and the area's own tiles took their places. An area with another
//     covering goes with them only if neither side was put at anything: people see its size, and not its tiles;
//  3. the side of another area in line;
//  4. the opposite side, if the area is a border or would vanish.
AffineTransform GetPlacement(const SurfaceRegion& area, const EdgeChange& edges, const MovedFrame& own,
                             const std::vector<MovedFrame>& frames, std::optional<Float2> moveWithTiles) {
  constexpr float widestBorder = 210;  // mm; a row of tiles of 20 cm with its joints. Wider areas are stretched
  const FormerPlace& before = area.FormerPlaces.back();
  AffineTransform placement = before.Placement.Transform;
  const RegionFrame& was = own.Was;
  const auto holds = GetHolds(before, was, edges);
  // Across first, since the height below a slanted edge depends on the width.
  for (size_t side = 0; side < sidesOfArea.size(); side += 2) {
    const RegionFrame is(placement);
    const Float2 axis = sidesOfArea[side + 1];
    const float length = 2 * was.GetPlace(axis);
    const bool areFree = !holds[side] && !holds[side + 1];
    const bool goesWithTiles = moveWithTiles && (areFree || (area.Start && area.Start->TakesTilesBelow));
    const auto getMove = [&](size_t index) {
      const Float2 direction = sidesOfArea[index];
      if (const auto end = holds[index]) return GetMoveWithEdge(was, is, direction, before, *end, edges);
      if (goesWithTiles) return Float2::Dot(was.ToOwnAxes(*moveWithTiles), direction);
      return GetMoveInLine(GetSidesInLine(own, direction, frames));
    };
    float first = getMove(side), last = getMove(side + 1);
    const auto vanishes = [&] { return length + first + last < Tolerances::Unseen; };
    // However narrow, what a shower's tiles have left of a wall up to its corner is no border.
    const bool isAlongWall = edges.IsUpright && !IsUpperOrLower(was, axis);
    const auto isBorder = [&](size_t free, size_t moved) {
      const bool isInCorner = isAlongWall && holds[moved] == AtShell;
      return length < widestBorder &&
             !(isInCorner &&
               std::ranges::any_of(GetSidesInLine(own, sidesOfArea[free], frames), &SideInLine::IsBeyond));
    };
    const auto keepsWidth = [&](size_t free, size_t moved) {
      return !holds[free] && !goesWithTiles && (vanishes() || isBorder(free, moved));
    };
    if (first == 0 && keepsWidth(side, side + 1)) first = -last;
    if (last == 0 && keepsWidth(side + 1, side)) last = -first;
    if (vanishes() || (AreNear(first, 0) && AreNear(last, 0))) continue;
    const Float2 scale = Float2(1, 1) + axis * ((first + last) / length);
    placement = AffineTransform::MultiplyTransform(placement, scale.X, scale.Y, 0,
                                                   Geom2D::Vector2D(is.FromOwnAxes(axis * ((last - first) / 2))));
  }
  return placement;
}

void Remember(std::vector<FormerPlace>& places, FormerPlace present) {
  constexpr size_t mostRemembered = 100;
  std::erase_if(places, [&](const FormerPlace& place) { return AreSame(place.Edges, present.Edges); });
  if (places.size() == mostRemembered) places.erase(places.begin());
  places.push_back(std::move(present));
}

}  // namespace

bool Follow(const std::vector<Ref<SurfaceRegion>>& areas, const EdgeChange& edges, const TiledSurface& face,
            const SurfaceRegion& background) {
  std::vector<std::pair<AffineTransform, Distance2>> before;
  std::vector<const SurfaceRegion*> below;
  for (size_t i = 0; i < areas.size(); i++) {
    before.emplace_back(areas[i]->Transform, areas[i]->StartingPointOffset);
    const std::optional<size_t> area = FindBelow(areas, i);
    below.push_back(area ? areas[*area].get() : &background);
  }

  std::vector<FormerPlace> next;
  std::vector<MovedFrame> frames;
  std::vector<bool> haveComeBack;  // whether the edges are those of an earlier place
  for (const Ref<SurfaceRegion>& area : areas) {
    std::vector<FormerPlace>& places = area->FormerPlaces;
    if (places.empty() || places.back().Placement != *area) places = {Place(*area, edges)};
    const auto known =
        std::ranges::find_if(places, [&](const FormerPlace& place) { return AreSame(place.Edges, edges.Present); });
    haveComeBack.push_back(known != places.end() && &*known != &places.back());
    next.push_back(known != places.end() ? *known : FormerPlace{*area, edges.Present, places.back().Holds});
    frames.push_back({RegionFrame(area->Transform), RegionFrame(next.back().Placement.Transform)});
    static_cast<RegionPlacement&>(*area) = next.back().Placement;
  }

  // An area can go along with one that goes along with another.
  bool isSettled = false;
  for (size_t round = 0; round < areas.size() && !isSettled; round++) {
    isSettled = true;
    for (size_t i = 0; i < areas.size(); i++) {
      SurfaceRegion& area = *areas[i];
      const FormerPlace& last = area.FormerPlaces.back();
      const bool stays = edges.AreRearranged || (haveComeBack[i] && LiesOnTilesAsBefore(next[i], *below[i]));
      const AffineTransform placement =
          stays ? area.Transform : GetPlacement(area, edges, frames[i], frames, GetMoveWithTiles(last, *below[i]));
      if (placement != area.Transform) {
        area.OriginalArea = last.Placement.OriginalArea.InverseTransform(last.Placement.Transform).Transform(placement);
        area.Transform = placement;
        frames[i].Is = RegionFrame(placement);
        isSettled = false;
      }
      TileStarts::Lay(area, face, *below[i]);
    }
  }

  bool isMoved = false;
  for (size_t i = 0; i < areas.size(); i++) {
    isMoved |= before[i] != std::pair(areas[i]->Transform, areas[i]->StartingPointOffset);
    next[i].Placement = *areas[i];
    Remember(areas[i]->FormerPlaces, std::move(next[i]));
  }
  return isMoved;
}

void RememberTilesBelow(const std::vector<Ref<SurfaceRegion>>& areas, const TiledSurface& face,
                        const SurfaceRegion& background, const Area& seen) {
  for (size_t i = 0; i < areas.size(); i++) {
    const std::optional<size_t> below = FindBelow(areas, i);
    const SurfaceRegion& tiles = below ? *areas[*below] : background;
    TileStarts::Tell(*areas[i], face, tiles);
    const Ref<BaseTilingSchema> schema = GetSchema(tiles);
    // Other areas can hide the tiles, but an outline that only runs between those is no joint.
    const TilingPlace place = GetTilingPlace(tiles, below ? tiles.OriginalArea : seen);
    const bool cutsNone = schema && !schema->FindTilesBelow(place, areas[i]->OriginalArea).empty();
    areas[i]->FormerPlaces.back().Below = cutsNone ? TileStarts::GetLaidTiles(tiles) : std::nullopt;
  }
}

bool IsPutAtEnd(const SurfaceRegion& area, Float2 way) {
  constexpr float least = 0.8f;  // the cosine of 37°: one side of the area, also if that is turned
  if (area.FormerPlaces.empty()) return false;
  const RegionFrame frame(area.Transform);
  for (size_t side = 0; side < sidesOfArea.size(); side++)
    if (Float2::Dot(frame.FromOwnAxes(sidesOfArea[side]), way) > least)
      return area.FormerPlaces.back().Holds[side] == AtShell;
  return false;
}

}  // namespace tessor::DrawnAreas
