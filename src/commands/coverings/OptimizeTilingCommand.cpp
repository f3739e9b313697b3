#include "commands/coverings/OptimizeTilingCommand.h"

#include <cmath>

#include "geometry/Convert.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/room/Room.h"
#include "model/tiling/BaseTilingSchema.h"

namespace tessor {
namespace {

TilingPlace GetPlace(const SurfaceRegion& region) {
  const Geom2D::Vector2D position = region.Transform.Offset();
  return {region.FinalArea, Angle::FromRadians(float(region.Transform.Angle())),
          Distance2::FromMM(ToZelcraftVector(position)), region.StartingPointOffset};
}

// Brings a start far away nearer by whole tiles, which leaves the joints where they are.
float BringNearer(float x, double regionWidth, const ITilingSchema& schema) {
  if (std::abs(x) <= regionWidth / 2) return x;
  const float tile = schema.TileSize().X.ToMM(), joint = schema.InsideDistance().ToMM();
  return x - std::floor(x / tile) * (tile + joint);
}

// How far along the wall the pattern of the floor starts.
float FollowFloor(const TilingPlace& place, const ITilingSchema& schema, const ConstructionFace& face,
                  const SurfaceRegion& floorTiles, const ConstructionFace& floor) {
  const Point2D start = PatternToFace(GetPlace(floorTiles), {}).Transform(Point2D());
  const Float3 startInRoom = floor.CoordinateSpace.value().ToGlobalSpace(Geom2D::Convert::Cast(start));
  const float x = face.CoordinateSpace.value().Project(startInRoom).X - place.Position.X.ToMM();
  return BringNearer(x, place.Outline.GetBounds().Width, schema);
}

Distance2 GetStartingPoint(const TiledSurfaceRegion& region, const ConstructionFace& face,
                           const ConstructionFace& floor) {
  const TilingPlace place = GetPlace(region);
  Point2D start(place.Position.ToMM());
  if (const auto schema = As<BaseTilingSchema>(region.TilingSchema))
    start.Y = schema->GetKeyPoint(KeyPoint::BottomMiddle, place).Y;
  if (const auto floorTiles = As<TiledSurfaceRegion>(floor.BackgroundRegion))
    start.X += FollowFloor(place, *region.TilingSchema, face, *floorTiles, floor);
  return place.StartingAt(start).StartingPointOffset;
}

}  // namespace

void OptimizeTilingCommand::Exchange(IUpdatesManager&) {
  if (!_startingPoint) {
    const Ref<TiledSurfaceRegion> tiles = As<TiledSurfaceRegion>(_region);
    const ConstructionFace& floor = *_room.Floor->Face;
    const bool isFloor = floor.BackgroundRegion == _region;
    _startingPoint = tiles && !isFloor ? GetStartingPoint(*tiles, *_face, floor) : _region->StartingPointOffset;
  }
  std::swap(_region->StartingPointOffset, *_startingPoint);
}

}  // namespace tessor
