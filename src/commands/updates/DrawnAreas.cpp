#include "commands/updates/DrawnAreas.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <utility>

#include "commands/updates/CorrectedSide.h"
#include "commands/updates/TileStarts.h"
#include "geometry/Convert.h"
#include "model/derived/RegionFrame.h"
#include "model/settings/Tolerances.h"
#include "model/tiling/BaseTilingSchema.h"
#include "model/tiling/RegionPlace.h"
#include "utility/EnumerableExtensions.h"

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
    const auto end = FindEnd(frame, direction, change.Present, change.IsUpright);
    if (before && IsSameSide(frame, RegionFrame(before->Placement.Transform), direction))
      place.Holds[side] = end ? before->Holds[side] : std::nullopt;
    else if (end != AtBlocks || !change.AreRearranged)
      place.Holds[side] = end;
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

// For each area the uppermost of those before it on which it lies. Empty if that is the background. A wrong length can
// have pushed them over each other, so it is asked where they lay before.
std::vector<std::optional<size_t>> FindBelow(const std::vector<Ref<SurfaceRegion>>& areas) {
  const auto getOrigin = [](const Ref<SurfaceRegion>& area) { return area->FormerPlaces.back().Origin.get(); };
  const bool haveOrigins = std::ranges::all_of(areas, getOrigin);
  const auto outlines = SelectArray(areas, [&](const Ref<SurfaceRegion>& area) {
    return haveOrigins ? &getOrigin(area)->Placement.OriginalArea : &area->OriginalArea;
  });
  std::vector<std::optional<size_t>> below(areas.size());
  for (size_t area = 0; area < areas.size(); area++) {
    const Point2D middle = outlines[area]->GetBounds().Center();
    for (size_t i = 0; i < area; i++)
      if (outlines[i]->Contains(middle.X, middle.Y)) below[area] = i;
  }
  return below;
}

// How far an area has to go to lie on the tiles below as before, or `toNearest` such joints. Empty if it cut any tiles,
// or if they are others now.
std::optional<Float2> GetMoveWithTiles(const FormerPlace& before, const SurfaceRegion& tiles, bool toNearest) {
  const std::optional<LaidTiles> present = TileStarts::GetLaidTiles(tiles);
  if (!before.Below || !present || !present->AreStill(*before.Below)) return {};
  const Geom2D::Vector2D move(before.Below->Start, present->Start);
  return ToZelcraftVector(toNearest ? GetSchema(tiles)->GetMoveOfJoints(GetTilingPlace(tiles), move) : move);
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
  const std::optional<Float2> move = GetMoveWithTiles(place, tiles, false);
  return !move || AreNear(move->Length(), 0);
}

// What an area is placed by.
struct AreaChange {
  const SurfaceRegion& Area;
  const FormerPlace& Before;
  const EdgeChange& Edges;
  const CorrectedSide* Side;  // on which it lies, if a length was corrected
  const MovedFrame& Own;
  const std::vector<MovedFrame>& Frames;  // of all areas on the face
  std::optional<Float2> MoveWithTiles;    // below, if the area cuts none
  const MovedFrame* Below = nullptr;      // the area that has these tiles, if it isn't the whole wall
  std::array<std::optional<SurfaceEnd>, 4> Holds = GetHolds(Before, Own.Was, Edges);
};

// Whether a side lies where the tiles below end.
bool EndsWithTiles(const AreaChange& area, size_t side) {
  if (!area.Below) return false;
  const std::vector<SideInLine> sides = GetSidesInLine(area.Own, sidesOfArea[side], {*area.Below});
  return std::ranges::any_of(sides, [](const SideInLine& other) { return !other.IsBeyond; });
}

bool ReplacesTiles(const SurfaceRegion& area) { return area.Start && area.Start->TakesTilesBelow; }

// Whether a side that was put at nothing goes with the tiles below, whose places the area takes. If it has another
// covering and was put at something on the opposite side, people see its size, and not its tiles.
bool GoesWithTiles(const AreaChange& area, size_t side) {
  const bool takesTheirPlaces = !area.Holds[side ^ 1] || ReplacesTiles(area.Area);
  return area.MoveWithTiles && !area.Holds[side] && takesTheirPlaces && !EndsWithTiles(area, side);
}

// Whether the side is placed along with all others of a wall that was corrected. If the area is turned, all its sides
// are.
bool GoesWithWall(const AreaChange& area, size_t side) {
  constexpr float leastTurned = 0.1f;  // the sine of 6°
  return area.Side && std::abs(area.Own.Was.FromOwnAxes(sidesOfArea[side]).X) > leastTurned;
}

// How far a side moves outwards. One that ends anywhere goes with the tiles below, if the area takes their places. On a
// wall that was corrected, all others are placed together. Else they go with what they were put at, or with a block
// that they touch, or with the side of another area in line.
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
  constexpr float widest = 210;  // mm; a row of tiles of 20 cm with its joints. Wider areas are stretched
  const RegionFrame& was = area.Own.Was;
  const Float2 direction = sidesOfArea[free];
  if (2 * was.GetPlace(direction) >= widest) return false;
  // However narrow, what a shower's tiles have left of a wall up to its corner is no border.
  const bool isInCorner = area.Edges.IsUpright && !IsUpperOrLower(was, direction) && area.Holds[free ^ 1] == AtShell;
  return !isInCorner || std::ranges::none_of(GetSidesInLine(area.Own, direction, area.Frames), &SideInLine::IsBeyond);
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

// If something has come or gone, areas stay. But tiles among others that have moved would be cut, such as a decor, and
// go to the nearest joints if nothing is in the way.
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

void Remember(std::vector<FormerPlace>& places, FormerPlace present) {
  constexpr size_t mostRemembered = 100;
  std::erase_if(places, [&](const FormerPlace& place) { return AreSame(place.Edges, present.Edges); });
  if (places.size() >= mostRemembered) places.erase(places.begin());
  places.push_back(std::move(present));
}

// Lets all areas in one plane remember where they lay before any length was corrected. If something was drawn since,
// that is where they lie now.
void RememberOrigins(const std::vector<CoveredFace>& plane) {
  std::vector<FormerPlace*> places;
  for (const CoveredFace& face : plane)
    for (const Ref<SurfaceRegion>& area : face.Areas) places.push_back(&area->FormerPlaces.back());
  if (std::ranges::all_of(places, [](const FormerPlace* place) { return bool(place->Origin); })) return;
  for (FormerPlace* place : places) {
    place->Origin.reset();
    place->Origin = std::make_shared<FormerPlace>(*place);
  }
}

// The place that an area had while its surface had these edges. Null if there is none.
const FormerPlace* FindPlace(const SurfaceRegion& area, const SurfaceEdges& edges) {
  const auto place =
      std::ranges::find_if(area.FormerPlaces, [&](const FormerPlace& former) { return AreSame(former.Edges, edges); });
  return place != area.FormerPlaces.end() ? &*place : nullptr;
}

// Whether areas have to be placed anew along a side. They haven't if all of them go back to where they were while it
// had these edges, or if a wall has come in line with it: by that, it hasn't grown.
bool IsSideCorrected(const std::vector<CoveredFace>& plane) {
  bool isKnown = true;
  for (const CoveredFace& face : plane)
    for (const Ref<SurfaceRegion>& area : face.Areas) {
      const SurfaceEdges &before = area->FormerPlaces.back().Origin->Edges, &present = face.Edges.Present;
      if (before[AtShell].empty() || present[AtShell].empty() ||
          (face.Edges.AreRearranged && present[AtSeams].size() > before[AtSeams].size()))
        return false;
      isKnown = isKnown && FindPlace(*area, present);
    }
  return !isKnown;
}

// How far the first and the last side of an area go along a wall with the tiles below, if they do.
std::array<std::optional<float>, 2> GetMovesWithTiles(const AreaChange& area) {
  std::array<std::optional<float>, 2> moves;
  for (size_t side = 0; side < sidesOfArea.size(); side++) {
    const float way = area.Own.Was.FromOwnAxes(sidesOfArea[side]).X;
    if (std::abs(way) > 0.99f && GoesWithTiles(area, side)) moves[way > 0] = area.MoveWithTiles->X;
  }
  return moves;
}

// The areas on a face while they are placed anew. If a length was corrected, that is from where they lay before any
// was. If something has come or gone, it is from where they lay while the edges were as they are now, if they were.
struct ChangedAreas {
  ChangedAreas(const CoveredFace& face, bool isCorrected)
      : Face(face), IsRearranged(face.Edges.AreRearranged && !isCorrected), Below(FindBelow(face.Areas)) {
    for (const Ref<SurfaceRegion>& area : face.Areas) {
      const FormerPlace& last = area->FormerPlaces.back();
      const FormerPlace* known = IsRearranged ? FindPlace(*area, face.Edges.Present) : nullptr;
      From.push_back(known ? *known : isCorrected ? *last.Origin : last);
      const RegionFrame frame(From.back().Placement.Transform);
      Frames.push_back({frame, frame});
    }
  }

  const SurfaceRegion& GetTilesBelow(size_t area) const {
    return *(Below[area] ? Face.Areas[*Below[area]] : Face.Background);
  }
  AreaChange Describe(size_t area, const CorrectedSide* side) const {
    return {*Face.Areas[area],
            From[area],
            Face.Edges,
            side,
            Frames[area],
            Frames,
            GetMoveWithTiles(From[area], GetTilesBelow(area), IsRearranged),
            Below[area] ? &Frames[*Below[area]] : nullptr};
  }

  const CoveredFace& Face;
  const bool IsRearranged;                         // so that nothing tells what an edge has become
  const std::vector<std::optional<size_t>> Below;  // the area on which each lies, if any
  std::vector<FormerPlace> From;
  std::vector<MovedFrame> Frames;
};

// Where an area would begin and end along its face if it stayed in its place in the room.
Range<float> GetPlacesInRoom(const FormerPlace& before, const TiledSurface& face) {
  const Geom2D::Rectangle2D bounds = before.Placement.OriginalArea.GetBounds();
  const float move = face.Plane && before.Plane ? face.Plane->Project(before.Plane->OriginNative).X : 0;
  return {float(bounds.MinX()) + move, float(bounds.MaxX()) + move};
}

// The lowest areas are placed first. `lowest` is the side by which they were: then others can go with their tiles, but
// never push them.
CorrectedSide Measure(const std::vector<CoveredFace>& plane, const CorrectedSide* lowest) {
  std::vector<CorrectedSide::Area> areas;
  for (const CoveredFace& face : plane) {
    const ChangedAreas changed(face, true);
    for (size_t i = 0; i < face.Areas.size(); i++) {
      const FormerPlace& before = *face.Areas[i]->FormerPlaces.back().Origin;
      CorrectedSide::Area area{&before, &face.Edges.Present, GetPlacesInRoom(before, face.Surface)};
      const bool isLowest = !changed.Below[i];
      if (isLowest && lowest)
        area.Moves = {-lowest->GetMove(area, -Float2::UnitX()), lowest->GetMove(area, Float2::UnitX())};
      else if (isLowest || lowest)
        area.Moves = GetMovesWithTiles(changed.Describe(i, nullptr));
      areas.push_back(area);
    }
  }
  return CorrectedSide(areas);
}

// Returns whether any area or its tiles have moved.
bool Move(const CoveredFace& face, const CorrectedSide* side) {
  const std::vector<Ref<SurfaceRegion>>& areas = face.Areas;
  const EdgeChange& edges = face.Edges;
  ChangedAreas changed(face, side != nullptr);
  std::vector<std::pair<AffineTransform, Distance2>> before;
  std::vector<FormerPlace> next;
  std::vector<bool> haveComeBack;  // whether the edges are those of an earlier place
  for (size_t i = 0; i < areas.size(); i++) {
    before.emplace_back(areas[i]->Transform, areas[i]->StartingPointOffset);
    const FormerPlace &last = areas[i]->FormerPlaces.back(), &from = changed.From[i];
    const FormerPlace* known = side ? nullptr : FindPlace(*areas[i], edges.Present);
    haveComeBack.push_back(known && known != &last);
    next.push_back(known ? *known : FormerPlace{from.Placement, edges.Present, from.Holds});
    if (side) next.back().Origin = last.Origin;
    static_cast<RegionPlacement&>(*areas[i]) = next.back().Placement;
    changed.Frames[i].Is = RegionFrame(areas[i]->Transform);
  }

  // An area can go along with one that goes along with another.
  bool isSettled = false;
  for (size_t round = 0; round < areas.size() && !isSettled; round++) {
    isSettled = true;
    for (size_t i = 0; i < areas.size(); i++) {
      SurfaceRegion& area = *areas[i];
      const SurfaceRegion& below = changed.GetTilesBelow(i);
      const bool stays = !side && haveComeBack[i] && LiesOnTilesAsBefore(next[i], below);
      const auto getPlacement = changed.IsRearranged ? GetPlacementAmongTiles : GetPlacement;
      const AffineTransform placement = stays ? area.Transform : getPlacement(changed.Describe(i, side));
      if (placement != area.Transform) {
        const RegionPlacement& was = changed.From[i].Placement;
        area.OriginalArea = was.OriginalArea.InverseTransform(was.Transform).Transform(placement);
        area.Transform = placement;
        changed.Frames[i].Is = RegionFrame(placement);
        isSettled = false;
      }
      TileStarts::Lay(area, face.Surface, below);
    }
  }

  bool isMoved = false;
  for (size_t i = 0; i < areas.size(); i++) {
    isMoved |= before[i] != std::pair(areas[i]->Transform, areas[i]->StartingPointOffset);
    next[i].Placement = *areas[i];
    next[i].Plane = face.Surface.Plane;
    // An area that went to the nearest joints is no longer as far from its origin as the tiles from theirs. And from an
    // origin at which it cut tiles, it can't go with them.
    const SurfaceRegion& below = changed.GetTilesBelow(i);
    const bool cutTiles = !changed.From[i].Below && GetSchema(below);
    if (changed.IsRearranged && (cutTiles || !LiesOnTilesAsBefore(changed.From[i], below))) next[i].Origin.reset();
    Remember(areas[i]->FormerPlaces, std::move(next[i]));
  }
  return isMoved;
}

// Places all areas along a side that was corrected. Returns for each face whether any area or its tiles have moved.
std::vector<bool> MoveAlongSide(const std::vector<CoveredFace>& plane) {
  constexpr int mostRounds = 5;  // an area can lie on one that lies on another
  const CorrectedSide lowest = Measure(plane, nullptr);
  std::vector<bool> areMoved = SelectArray(plane, [&](const CoveredFace& face) { return Move(face, &lowest); });
  bool isSettled = false;
  for (int round = 0; round < mostRounds && !isSettled; round++) {
    const CorrectedSide side = Measure(plane, &lowest);
    isSettled = true;
    for (size_t i = 0; i < plane.size(); i++)
      if (Move(plane[i], &side)) areMoved[i] = true, isSettled = false;
  }
  return areMoved;
}

}  // namespace

std::vector<bool> Follow(const std::vector<CoveredFace>& plane) {
  for (const CoveredFace& face : plane)
    for (const Ref<SurfaceRegion>& area : face.Areas)
      if (std::vector<FormerPlace>& places = area->FormerPlaces; places.empty() || places.back().Placement != *area)
        places = {Place(*area, face.Edges)};
  if (!plane.empty() && plane.front().Edges.AreLengthsCorrected && plane.front().Edges.IsUpright) {
    RememberOrigins(plane);
    if (IsSideCorrected(plane)) return MoveAlongSide(plane);
  }
  return SelectArray(plane, [](const CoveredFace& face) { return Move(face, nullptr); });
}

void RememberTilesBelow(const std::vector<Ref<SurfaceRegion>>& areas, const TiledSurface& face,
                        const SurfaceRegion& background, const Area& seen) {
  const auto areasBelow = FindBelow(areas);
  for (size_t i = 0; i < areas.size(); i++) {
    const std::optional<size_t> below = areasBelow[i];
    const SurfaceRegion& tiles = below ? *areas[*below] : background;
    TileStarts::Note(*areas[i], face, tiles);
    const Ref<BaseTilingSchema> schema = GetSchema(tiles);
    // Other areas can hide the tiles, but an outline that only runs between those is no joint.
    const TilingPlace place = GetTilingPlace(tiles, below ? tiles.OriginalArea : seen);
    const bool cutsNone = schema && !schema->FindTilesBelow(place, areas[i]->OriginalArea).empty();
    areas[i]->FormerPlaces.back().Below = cutsNone ? TileStarts::GetLaidTiles(tiles) : std::nullopt;
  }
}

}  // namespace tessor::DrawnAreas
