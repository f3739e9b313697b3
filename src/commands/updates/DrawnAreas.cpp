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
constexpr size_t WholeSurface = 0;  // its place in SurfaceEdges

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

// The edges on which a side at `place` lies. One that sticks out beyond all of them lies on the last.
std::vector<EdgePart> GetEdgesAt(float place, std::vector<EdgePart> parts) {
  float last = -place;
  for (const EdgePart& part : parts) last = std::max(last, part.Places.Max);
  const float seenPlace = last > -place ? std::min(place, last) : place;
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

// An area that is new to its surface. What comes to its sides later only happens to touch them.
FormerPlace Place(const SurfaceRegion& area, const EdgeChange& change) {
  FormerPlace place{area, change.Present, {}};
  if (!IsRectangle(area)) return place;
  const RegionFrame frame(area.Transform);
  for (size_t side = 0; side < sidesOfArea.size(); side++) {
    const Float2 direction = sidesOfArea[side];
    const bool isHeight = change.IsUpright && IsUpperOrLower(frame, direction);
    for (size_t i = change.Present.size(); i-- > 0;)
      if (IsHeld(frame, direction, change.Present[i], isHeight && i != WholeSurface)) place.Holds[side] = i;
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
                      size_t holds, const EdgeChange& edges) {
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
  float way = 0, leastMove = holds == WholeSurface ? std::numeric_limits<float>::infinity() : mostCorrected;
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

Float2 GetWayFromTiles(const RegionPlacement& tiles, Float2 place) {
  return place - ToZelcraftPoint(PatternToFace(GetTilingPlace(tiles, {}), {}).Transform(Point2D()));
}

// Whether no edge holds a side or the one opposite, which is the next.
bool IsFree(const FormerPlace& place, size_t side) { return !place.Holds[side] && !place.Holds[side + 1]; }

// `own` is one of `frames`.
AffineTransform GetPlacement(const FormerPlace& before, const EdgeChange& edges, const MovedFrame& own,
                             const std::vector<MovedFrame>& frames, Float2 moveWithTiles) {
  constexpr float widestBorder = 210;  // mm; a row of tiles of 20 cm with its joints. Wider areas are stretched
  AffineTransform placement = before.Placement.Transform;
  const RegionFrame& was = own.Was;
  // Across first, since the height below a slanted edge depends on the width.
  for (size_t side = 0; side < sidesOfArea.size(); side += 2) {
    const RegionFrame is(placement);
    const auto getMove = [&](size_t index) {
      const Float2 direction = sidesOfArea[index];
      const std::optional<size_t> holds = before.Holds[index];
      return holds ? GetMoveWithEdge(was, is, direction, before, *holds, edges)
                   : GetMoveInLine(GetSidesInLine(own, direction, frames));
    };
    float first = getMove(side), last = getMove(side + 1);
    const Float2 axis = sidesOfArea[side + 1];
    const float alongAxis = Float2::Dot(was.ToOwnAxes(moveWithTiles), axis);
    if (IsFree(before, side) && !AreNear(alongAxis, 0)) first = -alongAxis, last = alongAxis;
    const float length = 2 * was.GetPlace(axis);
    // However narrow, what a shower's tiles have left of a wall up to its corner is no border.
    const bool isAlongWall = edges.IsUpright && !IsUpperOrLower(was, axis);
    const auto isBorder = [&](size_t free, size_t moved) {
      const bool isInCorner = isAlongWall && before.Holds[moved] == WholeSurface;
      return length < widestBorder && !before.Holds[free] &&
             !(isInCorner &&
               std::ranges::any_of(GetSidesInLine(own, sidesOfArea[free], frames), &SideInLine::IsBeyond));
    };
    if (first == 0 && isBorder(side, side + 1)) first = -last;
    if (last == 0 && isBorder(side + 1, side)) last = -first;
    if (length + first + last < Tolerances::Unseen || (AreNear(first, 0) && AreNear(last, 0))) continue;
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

bool Follow(const std::vector<Ref<SurfaceRegion>>& areas, const EdgeChange& edges, const SurfaceRegion& background) {
  std::vector<FormerPlace> next;
  std::vector<MovedFrame> frames;
  std::vector<size_t> following;
  for (const Ref<SurfaceRegion>& area : areas) {
    std::vector<FormerPlace>& places = area->FormerPlaces;
    if (places.empty()) places.push_back(Place(*area, edges));
    // What has moved the tiles without notice has also ended the history of their places.
    if (places.back().Placement != *area) places = {{*area, places.back().Edges, places.back().Holds}};
    const auto known =
        std::ranges::find_if(places, [&](const FormerPlace& place) { return AreSame(place.Edges, edges.Present); });
    if (known == places.end() && !edges.AreRearranged) following.push_back(next.size());
    next.push_back(known != places.end() ? *known : FormerPlace{*area, edges.Present, places.back().Holds});
    frames.push_back({RegionFrame(area->Transform), RegionFrame(next.back().Placement.Transform)});
  }

  // How far an area has to go to lie on the tiles below as before.
  const auto getMoveWithTiles = [&](size_t i) {
    const std::optional<Float2> way = areas[i]->FormerPlaces.back().FromTiles;
    const std::optional<size_t> below = FindBelow(areas, i);
    if (!way || (!below && !GetSchema(background))) return Float2();
    const RegionPlacement& tiles = below ? next[*below].Placement : static_cast<const RegionPlacement&>(background);
    return *way - GetWayFromTiles(tiles, frames[i].Was.Center);
  };

  // An area can go along with one that goes along with another.
  bool isSettled = false;
  for (size_t round = 0; round < areas.size() && !isSettled; round++) {
    isSettled = true;
    for (const size_t i : following) {
      const AffineTransform placement =
          GetPlacement(areas[i]->FormerPlaces.back(), edges, frames[i], frames, getMoveWithTiles(i));
      if (placement == next[i].Placement.Transform) continue;
      next[i].Placement = TileStarts::Place(*areas[i], placement);
      frames[i].Is = RegionFrame(placement);
      isSettled = false;
    }
  }

  bool isMoved = false;
  for (size_t i = 0; i < areas.size(); i++) {
    isMoved |= next[i].Placement != *areas[i];
    static_cast<RegionPlacement&>(*areas[i]) = next[i].Placement;
    Remember(areas[i]->FormerPlaces, std::move(next[i]));
  }
  return isMoved;
}

void RememberTilesBelow(const std::vector<Ref<SurfaceRegion>>& areas, const SurfaceRegion& background) {
  for (size_t i = 0; i < areas.size(); i++) {
    const std::optional<size_t> below = FindBelow(areas, i);
    const SurfaceRegion& tiles = below ? *areas[*below] : background;
    const Ref<BaseTilingSchema> schema = GetSchema(tiles);
    FormerPlace& place = areas[i]->FormerPlaces.back();
    place.FromTiles.reset();
    const bool canFollow = IsFree(place, 0) || IsFree(place, 2);
    if (canFollow && schema && !schema->FindTilesBelow(GetTilingPlace(tiles), areas[i]->OriginalArea).empty())
      place.FromTiles = GetWayFromTiles(tiles, RegionFrame(areas[i]->Transform).Center);
  }
}

}  // namespace tessor::DrawnAreas
