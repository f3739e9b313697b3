#pragma once
#include "geometry/shapes/tools/AreaTools.h"
#include "model/products/Tile.h"
#include "model/tiling/ModuleTilingSchema.h"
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

// Tiles of three to one that stand at right angles to each other.
inline Ref<ModuleTilingSchema> MakeHerringbone() {
  const auto module = New<TileModule>();
  module->Vector1 = {100, 100};
  module->Vector2 = {300, -300};
  module->Elements.resize(2);
  module->Elements[0].Position = {0, 0};
  // Lies on end right of the first one: its corner before it is turned about its centre.
  module->Elements[1].Position = {200, -100};
  module->Elements[1].Angle = Angle::FromDegrees(90);
  return New<ModuleTilingSchema>(module, MakeTile(300, 100), Distance(), Distance());
}

// A region of a face with its axes, and a start in these.
struct TestRegion {
  Area Outline;
  Distance2 Start = {}, Position = {};
  float Rotation = 0;

  TileList Lay(ITilingSchema& schema, bool withTextures = false) const {
    return schema.CalculateTiles(*schema.Tiles()[0], Outline, Rotation, Start, Position, withTextures);
  }
};

inline double SumAreas(const std::vector<SingleTile>& pieces) {
  double sum = 0;
  for (const SingleTile& piece : pieces) sum += piece.Tile.CalculateArea();
  return sum;
}

}  // namespace tessor
