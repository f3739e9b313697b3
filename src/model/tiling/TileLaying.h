#pragma once
#include "model/tiling/RegionOutline.h"
#include "model/tiling/SingleTile.h"
#include "model/tiling/TileRow.h"

namespace tessor {

// Cuts tiles of one size to a region. Along its outline and around its holes a strip of the edge distance stays free.
class TileCutter {
 public:
  TileCutter(const Area& region, Distance edgeDistance, const Vector2D& tileSize);

  RegionOutline::Part PartInside(const TileTransfrom& tile) const { return _outline.PartInside(tile, _tileSize); }
  // How much of the rectangle around the row's tiles `first` to `last` lies inside the region. If the result is Whole
  // or None, it holds for each of these tiles, and they needn't be tested one by one.
  RegionOutline::Part PartInside(const TileRow& row, std::int64_t first, std::int64_t last) const;
  // The part of the tile that lies inside the region; empty if that piece is too small to be cut.
  Area GetTileArea(const TileTransfrom& tile) const;

 private:
  Area _covered;
  RegionOutline _outline;
  Vector2D _tileSize;
};

// How the pictures of a tile type are spread over its pieces. The same seed always gives the same result.
struct TileVariants {
  int Seed;
  int Count;
  bool HaveSquarePitch;  // whether tiles repeat at equal steps both ways, so that one also fits when turned by 90°
};

std::vector<SingleTile> GetSingleTiles(const TilePattern& pattern, const TilingPlace& place, Distance edgeDistance,
                                       const TileVariants& variants, bool generateTextureCoordinates);

}  // namespace tessor
