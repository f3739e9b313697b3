#pragma once
#include <cstdint>
#include <string>

// How the maker packs a type of tile, and how much of it an order takes.
// Not used by the planner.
namespace tessor {

struct TilePackingInfo {
  std::uint32_t PackingID = 0;
  std::uint32_t BoxPerPalette = 0, PiecesPerBox = 0;
  float PiecesPerM2 = 0, KgPerBox = 0, KgPerM2 = 0, M2PerBox = 0, LbsPerBox = 0;
  std::int32_t BoxPerPallet = 0;  // a value of its own, not an alias of BoxPerPalette
  std::string NumberOfTiles;
  std::int32_t ReusedTiles = 0;
  float Amount = 0, AmountToOrder = 0;
  std::string PriceSingle;
};

}  // namespace tessor
