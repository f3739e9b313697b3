#include "commands/updates/UsualStart.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "commands/updates/TileStarts.h"
#include "model/derived/Surfaces.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/Wall.h"
#include "model/room/Room.h"
#include "model/settings/Tolerances.h"
#include "model/tiling/BaseTilingSchema.h"
#include "model/tiling/RegionPlace.h"

namespace tessor {
namespace {

// Without the joint.
float GetColumnWidth(const BaseTilingSchema& tiles) {
  const Vector2D alongTile = DirectionAt(tiles.Angle());
  const Float2 size = tiles.TileSize().ToMM();
  return std::abs(alongTile.X) < std::abs(alongTile.Y) ? size.Y : size.X;  // as they lie
}

// Moves a start point that lies outside the region's width nearer by whole tiles, which leaves the joints in place.
float BringNearer(float x, double regionWidth, const BaseTilingSchema& tiles) {
  // A tolerance in mm: round measures often put the start exactly on one of the limits below, and rounding error must
  // not decide on which side it falls.
  constexpr float rounding = 0.05f;
  if (std::abs(x) <= regionWidth / 2 + rounding) return x;
  const float tile = GetColumnWidth(tiles);
  return x - std::floor((x + rounding) / tile) * (tile + tiles.InsideDistance().ToMM());
}

// With this start, the bottom row of a region on a wall has whole tiles, and the centre of one of its columns meets
// that of a floor tile, if there are any.
Point2D SimpleFollowingOfJoints(const Room& room, const SurfaceRegion& region, const Ref<ConstructionFace>& face,
                                const BaseTilingSchema& tiles, const std::optional<LaidTiles>& floorTiles) {
  const bool isBackground = face->BackgroundRegion.get() == &region;
  TilingPlace place = GetTilingPlace(region);
  // The rows also go on behind what hides a part of the region.
  place.Outline =
      isBackground ? Area(Surfaces::GetBounds(room, Surfaces::GetSurface(room, face), *face)) : region.OriginalArea;
  const Rectangle2D bounds = place.Outline.GetBounds();
  Point2D start(place.Position.ToMM());
  if (isBackground) start.X = float(bounds.CenterX());  // rounded as the region's position is
  start.Y = tiles.GetKeyPoint(KeyPoint::BottomMiddle, place).Y;
  if (floorTiles) start.X += BringNearer(float(floorTiles->Start.X - start.X), bounds.Width, tiles);
  return start;
}

// The middle of the first column in an area that was drawn from joint to joint of other tiles, if whole columns fill
// it.
std::optional<double> FindFirstOfWholeColumns(const Room& room, const SurfaceRegion& area,
                                              const Ref<ConstructionFace>& face, const BaseTilingSchema& tiles) {
  const Ref<TiledSurfaceRegion> below = GetTilesBelow(room, area, face);
  if (!below || below->FinalArea.IsEmpty()) return {};  // in a project that is being opened, nothing is cut yet
  if (GetSchema(*below)->FindTilesBelow(GetTilingPlace(*below), area.OriginalArea).empty()) return {};
  TilingPlace place = GetTilingPlace(area);
  place.Outline = area.OriginalArea;
  const double first = tiles.GetKeyPoint(KeyPoint::BottomLeft, place).X,
               last = tiles.GetKeyPoint(KeyPoint::BottomRight, place).X;
  const double joint = tiles.JointWidth().ToMM(), rest = std::remainder(last - first, GetColumnWidth(tiles) + joint);
  // The last column may be cut by the gaps that tiles keep from the sides of their area.
  const double most = joint + Tolerances::Touching, gaps = 2 * tiles.OutsideDistance().ToMM();
  return -most - gaps < rest && rest < most ? std::optional(first) : std::nullopt;
}

bool WereLaidBeforeFloor(const SurfaceRegion& region, const ConstructionFace& face) {
  return As<Wall>(face.Parent.Get()) && region.Start && region.Start->HadBareFloor;
}

}  // namespace

Ref<TiledSurfaceRegion> GetTilesBelow(const Room& room, const SurfaceRegion& area, const Ref<ConstructionFace>& face) {
  if (face->BackgroundRegion.get() == &area) return {};
  const Point2D middle = area.OriginalArea.GetBounds().Center();
  Ref<SurfaceRegion> below;
  for (const Ref<SurfaceRegion>& region : Surfaces::GetRegions(room, face)) {
    if (region.get() == &area) break;
    if (!below || region->OriginalArea.Contains(middle.X, middle.Y)) below = region;
  }
  return As<TiledSurfaceRegion>(below);
}

std::optional<Point2D> FindPlaceOfTilesBelow(const Room& room, const SurfaceRegion& area,
                                             const Ref<ConstructionFace>& face, const BaseTilingSchema& tiles) {
  const Ref<TiledSurfaceRegion> below = GetTilesBelow(room, area, face);
  if (!below) return {};
  TilingPlace place = GetTilingPlace(area);
  place.Outline = area.OriginalArea;
  return tiles.FindPlaceAmong(*GetSchema(*below), GetTilingPlace(*below), place);
}

Point2D GetUsualStart(const Room& room, const SurfaceRegion& region, const Ref<ConstructionFace>& face,
                      const BaseTilingSchema& tiles) {
  const ConstructionFace& floor = *room.Floor->Face;
  if (floor.BackgroundRegion.get() == &region)
    return Surfaces::GetBoundsBetweenWalls(room, *floor.CoordinateSpace).Center();
  if (const auto place = FindPlaceOfTilesBelow(room, region, face, tiles)) return *place;
  Point2D start = SimpleFollowingOfJoints(room, region, face, tiles, TileStarts::FindFloorTiles(room, *face));
  if (const auto column = FindFirstOfWholeColumns(room, region, face, tiles)) start.X = *column;
  return start;
}

bool HasUsualStart(const Room& room, const SurfaceRegion& region, const Ref<ConstructionFace>& face) {
  const Ref<BaseTilingSchema> tiles = GetSchema(region);
  const Point2D start = GetStartOnFace(region);
  const auto isAt = [&](const Point2D& point) { return start.Distance(point) < Tolerances::Touching; };
  return isAt(GetUsualStart(room, region, face, *tiles)) ||
         (WereLaidBeforeFloor(region, *face) && isAt(SimpleFollowingOfJoints(room, region, face, *tiles, {})));
}

}  // namespace tessor
