#pragma once
#include <string>

#include "math/measurements/Distance.h"
#include "model/products/CatalogMetadata.h"
#include "utility/Ref.h"

namespace tessor {

enum class PriceUnits {
  Undefined = 0,
  Piece = 1,
  SqMeter = 2,
  LinMeter = 3,
  Set = 4,
  Board = 5,
  SqFoot = 6,
  LinFoot = 7
};

// One tile type of a catalogue, with the size in which it is laid.
struct Tile {
  struct TileMetadata : IPreviewableMetadata {
    PrevievableItemInfo GetInfo() const override { return {ObjectID, BrandID}; }

    std::string ObjectID;  // the identity of a tile type
    std::string BrandID;
    std::string SeriesID;
    int TileVariantsCount = 0;  // pictures of the tile, among which the laying picks
    MultilingualStringContainer TileType;
    std::string Price;
    PriceUnits PriceUnit = PriceUnits::Undefined;
    float FormatWidth = 0, FormatHeight = 0;  // nominal, as the catalogue prints it
    std::string FormatFull;
    MultilingualStringContainer ColorName, MaterialName, UsageArea, Destination, Style, Surface;
  };

  Ref<const TileMetadata> Metadata;
  Distance Width;
  Distance Height;
};

// Whether two tiles are the same product: the same number by the same maker, in the same size and at the same price. A
// project keeps the tiles with which it was made, so a newer catalogue can have another size or price under the same
// number. Maps keyed by tiles compare the pointers instead.
bool SameTile(const Ref<const Tile>& a, const Ref<const Tile>& b);

}  // namespace tessor
