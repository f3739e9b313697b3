#pragma once
#include "model/products/Tile.h"
#include "model/text/JsonValues.h"

namespace tessor {

class BaseTilingSchema;

// The JSON helpers that all tiling schemas share for saving and loading.
namespace TileExtensions {

Json WriteTileMetadata(const Tile::TileMetadata& metadata);
// `object` is the JSON object that has the member "Metadata", not that member itself.
Ref<const Tile::TileMetadata> ReadTileMetadata(const Json& object);

Json SerializeTile(const Tile& tile);
Ref<const Tile> DeserializeTile(const Json& object);
// The single tile that the member "Tiles" of a stored pattern holds.
Ref<const Tile> ReadTileOfSchema(const Json& schema);

// These write and read a schema's joint width, edge distance, angle, seed and banding.
void WriteMeasures(Json& object, const BaseTilingSchema& schema);
void ReadMeasures(const Json& object, BaseTilingSchema& schema);

}  // namespace TileExtensions
}  // namespace tessor
