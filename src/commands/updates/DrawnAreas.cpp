#include "commands/updates/DrawnAreas.h"

#include <algorithm>
#include <utility>

#include "commands/updates/CorrectedSide.h"
#include "commands/updates/TileStarts.h"
#include "geometry/Convert.h"
#include "model/tiling/BaseTilingSchema.h"
#include "model/tiling/RegionPlace.h"
#include "utility/EnumerableExtensions.h"

namespace tessor::DrawnAreas {
namespace {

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

bool LiesOnTilesAsBefore(const FormerPlace& place, const SurfaceRegion& tiles) {
  const std::optional<Float2> move = GetMoveWithTiles(place, tiles, false);
  return !move || move->Length() < SamePlace;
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
  const float move = TileStarts::GetMoveInRoom(before.Plane, face.Plane).value_or(Float2()).X;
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
