#pragma once
#include "geometry/shapes/tools/AreaTools.h"
#include "model/elements/SurfaceRegion.h"
#include "model/products/Tile.h"
#include "model/tiling/ModuleTilingSchema.h"
#include "model/tiling/RegionPlace.h"
#include "model/tiling/SimpleTilingSchema.h"

namespace tessor {

inline Ref<const Tile> MakeTile(float width, float height, int variants = 1) {
  const auto metadata = New<Tile::TileMetadata>();
  metadata->ObjectID = "42";
  metadata->TileVariantsCount = variants;
  return New<Tile>(Tile{metadata, Distance::FromMM(width), Distance::FromMM(height)});
}

inline Ref<SimpleTilingSchema> MakeSchema(float width, float height, float joint = 0, float edge = 0,
                                          int variants = 1) {
  return New<SimpleTilingSchema>(MakeTile(width, height, variants), Distance::FromMM(joint), Distance::FromMM(edge));
}

// A herringbone pattern of 300 × 100 mm tiles.
inline Ref<ModuleTilingSchema> MakeHerringbone() {
  const auto module = New<TileModule>();
  module->Vector1 = {100, 100};
  module->Vector2 = {300, -300};
  module->Elements.resize(2);
  module->Elements[0].Position = {0, 0};
  // The second tile stands on end to the right of the first. Position is its corner before it is turned about its
  // centre.
  module->Elements[1].Position = {200, -100};
  module->Elements[1].Angle = Angle::FromDegrees(90);
  return New<ModuleTilingSchema>(module, MakeTile(300, 100), Distance(), Distance());
}

// The same tiles with joints between them. The pattern starts in the middle of the first tile.
inline Ref<const TileModule> MakeHerringboneModule(float joint) {
  const float length = 300 + joint, width = 100 + joint;
  const auto module = New<TileModule>();
  module->Vector1 = {width, width};
  module->Vector2 = {length, -length};
  module->JointSize = joint;
  module->Elements.resize(2);
  module->Elements[0].Position = Float2(length, width) / 2;
  module->Elements[1].Position = {length + width / 2, width - length / 2};
  module->Elements[1].Angle = Angle::FromDegrees(90);
  return module;
}

// A region to lay tiles in: its outline, position and rotation on the face, and the tiling's start point.
struct TestRegion {
  Area Outline;
  Distance2 Start = {}, Position = {};
  float Rotation = 0;

  TileList Lay(ITilingSchema& schema, bool withTextures = false) const {
    return schema.CalculateTiles(*schema.Tiles()[0], Outline, Rotation, Start, Position, withTextures);
  }
};

// The StartingPointOffset with which a region without doorways has a whole tile at this point of its bounds.
inline Distance2 GetStartAtKeyPoint(const TiledSurfaceRegion& region, KeyPoint point) {
  const TilingPlace place = GetTilingPlace(region);
  return place.StartingAt(As<BaseTilingSchema>(region.TilingSchema)->GetKeyPoint(point, place)).StartingPointOffset;
}

inline double SumAreas(const std::vector<SingleTile>& pieces) {
  double sum = 0;
  for (const SingleTile& piece : pieces) sum += piece.Tile().CalculateArea();
  return sum;
}

}  // namespace tessor
