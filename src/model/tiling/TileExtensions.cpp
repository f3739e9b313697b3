#include "model/tiling/TileExtensions.h"

#include <nlohmann/json.hpp>

#include "model/tiling/BaseTilingSchema.h"
#include "utility/Errors.h"

namespace tessor::TileExtensions {

using namespace JsonExtensions;

Json SerializeTile(const Tile& tile) {
  Json object;
  object["Metadata"] = WriteTileMetadata(*tile.Metadata);
  WriteLength(object, "width", tile.Width);
  WriteLength(object, "height", tile.Height);
  return object;
}

Ref<const Tile> DeserializeTile(const Json& object) {
  return New<Tile>(Tile{ReadTileMetadata(object), ReadLength(object, "width"), ReadLength(object, "height")});
}

Ref<const Tile> ReadOnlyTile(const Json& schema) {
  const Json& tiles = Member(schema, "Tiles");
  if (!tiles.is_array() || tiles.empty()) throw FormatError("The tiling schema has no tile.");
  if (tiles.size() > 1) throw InvalidOperationError("Simple tiling schema can only contain 1 tile");
  return DeserializeTile(tiles[0]);
}

void WriteMeasures(Json& object, const BaseTilingSchema& schema) {
  WriteLength(object, "insideDistance", schema.InsideDistance());
  WriteLength(object, "outsideDistance", schema.OutsideDistance());
  WriteAngle(object, "angle", schema.Angle());
  object["randomizationSeed"] = schema.RandomizationSeed();
  object["banding"] = schema.Banding();
}

void ReadMeasures(const Json& object, BaseTilingSchema& schema) {
  schema.SetInsideDistance(ReadLength(object, "insideDistance"));
  schema.SetOutsideDistance(ReadLength(object, "outsideDistance"));
  schema.SetAngle(ReadAngle(object, "angle"));
  schema.SetRandomizationSeed(ReadInt(object, "randomizationSeed"));
  schema.SetBanding(ReadInt(object, "banding"));
}

}  // namespace tessor::TileExtensions
