#pragma once
#include "model/products/Tile.h"
#include "model/text/JsonValues.h"

namespace tessor {

class BaseTilingSchema;

// What the stored forms of all patterns have in common.
namespace TileExtensions {

Json WriteTileMetadata(const Tile::TileMetadata& metadata);
// Takes the object around "Metadata".
Ref<const Tile::TileMetadata> ReadTileMetadata(const Json& object);

Json SerializeTile(const Tile& tile);
Ref<const Tile> DeserializeTile(const Json& object);
// The single tile that the member "Tiles" of a stored pattern holds.
Ref<const Tile> ReadTileOfSchema(const Json& schema);

// Joint, edge distance, angle, seed and banding.
void WriteMeasures(Json& object, const BaseTilingSchema& schema);
void ReadMeasures(const Json& object, BaseTilingSchema& schema);

}  // namespace TileExtensions
}  // namespace tessor
