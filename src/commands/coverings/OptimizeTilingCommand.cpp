#include "commands/coverings/OptimizeTilingCommand.h"

#include <cmath>

#include "geometry/Convert.h"
#include "model/derived/Surfaces.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/room/Room.h"
#include "model/tiling/BaseTilingSchema.h"
#include "model/tiling/RegionPlace.h"

namespace tessor {
namespace {

// Moves a start point that lies outside the region's width nearer by whole tiles, which leaves the joints in place.
float BringNearer(float x, double regionWidth, const ITilingSchema& schema) {
  // A tolerance in mm: round measures often put the start exactly on one of the limits below, and rounding error must
  // not decide on which side it falls.
  constexpr float rounding = 0.05f;
  if (std::abs(x) <= regionWidth / 2 + rounding) return x;
  const float tile = schema.TileSize().X.ToMM(), joint = schema.InsideDistance().ToMM();
  return x - std::floor((x + rounding) / tile) * (tile + joint);
}

// The start point of the floor's tile pattern, projected onto the wall's `face`: its x relative to `middle`, that of
// the region.
float FollowFloor(float middle, float width, const ITilingSchema& schema, const ConstructionFace& face,
                  const SurfaceRegion& floorTiles, const ConstructionFace& floor) {
  const Point2D start = PatternToFace(GetTilingPlace(floorTiles), {}).Transform(Point2D());
  const Float3 startInRoom = floor.CoordinateSpace.value().ToGlobalSpace(Geom2D::Convert::Cast(start));
  return BringNearer(face.CoordinateSpace.value().Project(startInRoom).X - middle, width, schema);
}

// With this start, the bottom row of a region on a wall has whole tiles, and its joints line up with those of the
// floor's tiles.
Point2D SimpleFollowingOfJoints(const Room& room, const TiledSurfaceRegion& region, const Ref<ConstructionFace>& face) {
  const bool isBackground = face->BackgroundRegion.get() == &region;
  TilingPlace place = GetTilingPlace(region);
  // The rows also go on behind what hides a part of the region.
  place.Outline =
      isBackground ? Area(Surfaces::GetBounds(room, Surfaces::GetSurface(room, face), *face)) : region.OriginalArea;
  const Rectangle2D bounds = place.Outline.GetBounds();
  Point2D start(place.Position.ToMM());
  if (isBackground) start.X = float(bounds.CenterX());  // rounded as the region's position is
  if (const auto schema = As<BaseTilingSchema>(region.TilingSchema))
    start.Y = schema->GetKeyPoint(KeyPoint::BottomMiddle, place).Y;
  const ConstructionFace& floor = *room.Floor->Face;
  if (const auto floorTiles = As<TiledSurfaceRegion>(floor.BackgroundRegion))
    start.X += FollowFloor(float(start.X), float(bounds.Width), *region.TilingSchema, *face, *floorTiles, floor);
  return start;
}

}  // namespace

Point2D GetUsualStart(const Room& room, const TiledSurfaceRegion& region, const Ref<ConstructionFace>& face) {
  const ConstructionFace& floor = *room.Floor->Face;
  if (floor.BackgroundRegion.get() != &region) return SimpleFollowingOfJoints(room, region, face);
  return Surfaces::GetBoundsBetweenWalls(room, *floor.CoordinateSpace).Center();
}

void OptimizeTilingCommand::Prepare() {
  const Ref<TiledSurfaceRegion> tiles = As<TiledSurfaceRegion>(_region);
  _startingPoint = !tiles ? _region->StartingPointOffset
                          : GetTilingPlace(*tiles).StartingAt(GetUsualStart(_room, *tiles, _face)).StartingPointOffset;
}

void OptimizeTilingCommand::Exchange(IUpdatesManager&) { std::swap(_region->StartingPointOffset, _startingPoint); }

}  // namespace tessor
