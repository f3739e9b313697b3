/*
 * Converts tiles and the measures of a tiling schema to JSON and back, for the schemas to build
 * their own records from. A tile's record holds its size beside a nested "Metadata" object, whose
 * fields are listed once and visited by either a writer or a reader. A stored schema keeps its
 * tile in an array, of which exactly one entry is accepted.
 */
#include "model/tiling/TileExtensions.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "model/settings/InputLimits.h"
#include "model/tiling/BaseTilingSchema.h"
#include "utility/Errors.h"

namespace tessor::TileExtensions {

using namespace JsonExtensions;

namespace {

// The members of a tile's record in the order in which they are written. `Metadata` may be const.
template <class Metadata, class Field>
void ForEachField(Metadata& tile, Field&& field) {
  // Saving and loading both run through this list, so a field added here is handled in both
  // directions. Renaming a key makes the reader look for a name that earlier records don't have.
  field("ObjectID", tile.ObjectID);
  field("Name", tile.Name);
  field("BrandID", tile.BrandID);
  field("Brand", tile.ManufacturerName);
  field("SeriesID", tile.SeriesID);
  field("Series", tile.SeriesName);
  field("OrderNumber", tile.OrderNumber);
  field("Description", tile.Description);
  field("TileType", tile.TileType);
  field("PriceUnit", tile.PriceUnit);
  field("FormatFull", tile.FormatFull);
  field("FormatHeight", tile.FormatHeight);
  field("FormatWidth", tile.FormatWidth);
  field("VariantCount", tile.TileVariantsCount);
  field("Price", tile.Price);
  field("ColorName", tile.ColorName);
  field("MaterialName", tile.MaterialName);
  field("UsageArea", tile.UsageArea);
  field("Destination", tile.Destination);
  field("Style", tile.Style);
  field("Surface", tile.Surface);
}

// The using declaration is needed because the overload below would otherwise hide the inherited
// ones. The same goes for the reader.
struct TileFieldWriter : FieldWriter {
  using FieldWriter::operator();
  // The unit is stored as its number, so renumbering PriceUnits would change the meaning of stored
  // records.
  void operator()(const char* key, PriceUnits value) const { Object[key] = int(value); }
};

struct TileFieldReader : FieldReader {
  using FieldReader::operator();
  void operator()(const char* key, PriceUnits& value) const {
    const int unit = ReadInt(Object, key);
    // A number outside the enum becomes Undefined instead of an unnamed value. This relies on
    // LinFoot being the highest unit, so one added after it has to become the new limit.
    value = unit >= 0 && unit <= int(PriceUnits::LinFoot) ? PriceUnits(unit) : PriceUnits::Undefined;
  }
};

}  // namespace

Json WriteTileMetadata(const Tile::TileMetadata& metadata) {
  Json object;
  ForEachField(metadata, TileFieldWriter{{object}});
  return object;
}

Ref<const Tile::TileMetadata> ReadTileMetadata(const Json& object) {
  const auto metadata = New<Tile::TileMetadata>();
  ForEachField(*metadata, TileFieldReader{{Member(object, "Metadata")}});
  // A larger stored count is lowered to the limit, and the tile still loads.
  metadata->TileVariantsCount = std::min(metadata->TileVariantsCount, InputLimits::MostTileVariants);
  return metadata;
}

Json SerializeTile(const Tile& tile) {
  Json object;
  object["Metadata"] = WriteTileMetadata(*tile.Metadata);
  WriteLength(object, "width", tile.Width);
  WriteLength(object, "height", tile.Height);
  return object;
}

Ref<const Tile> DeserializeTile(const Json& object) {
  // The whole record is passed on, as ReadTileMetadata looks up "Metadata" itself.
  return New<Tile>(Tile{ReadTileMetadata(object), ReadLength(object, "width"), ReadLength(object, "height")});
}

Ref<const Tile> ReadTileOfSchema(const Json& schema) {
  const Json& tiles = Member(schema, "Tiles");
  // The array test is needed besides the empty one: a JSON number or string has size 1 and would
  // get as far as tiles[0].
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

// The keys must match those of WriteMeasures. Both schemas are constructed with default distances,
// so they don't hold their stored measures until this has run.
void ReadMeasures(const Json& object, BaseTilingSchema& schema) {
  schema.SetInsideDistance(ReadLength(object, "insideDistance"));
  schema.SetOutsideDistance(ReadLength(object, "outsideDistance"));
  schema.SetAngle(ReadAngle(object, "angle"));
  schema.SetRandomizationSeed(ReadInt(object, "randomizationSeed"));
  schema.SetBanding(ReadInt(object, "banding"));
}

}  // namespace tessor::TileExtensions
