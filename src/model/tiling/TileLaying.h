#pragma once
#include "model/tiling/RegionOutline.h"
#include "model/tiling/SingleTile.h"
#include "model/tiling/TileRow.h"

namespace tessor {

// Cuts tiles of one size to a region. Along its outline and around its holes a strip of the edge distance stays free.
class TileCutter {
 public:
  TileCutter(const Area& region, Distance edgeDistance, const TilePattern& pattern);

  RegionOutline::Part PartInside(const TileTransfrom& tile) const { return _outline.PartInside(tile, _tileSize); }
  // What is laid of the tile: its parts inside the region, but for those that are left to the joint.
  Area GetTileArea(const TileTransfrom& tile) const;
  // Whether this piece of the tile is laid as a whole tile, because the joints take up what is missing: nobody cuts
  // half a millimetre off.
  bool IsWhole(const TileTransfrom& tile, const Area& piece) const;

  // Some tiles of a row that follow each other, with the edges of the region that run through each of them. Tiles
  // without an edge are all whole, or all outside the region.
  struct Stretch {
    TileRun Tiles;
    std::vector<const Geom2D::Line2D*> Edges;
  };
  // Divides the row into stretches. Tiles that aren't listed lie outside the region.
  std::vector<Stretch> Divide(const TileRow& row) const;

  struct PieceSize {
    double Area = 0;   // 0 for no piece
    Vector2D Lengths;  // along the tile's axes
    bool IsWhole = false;
  };
  // The size of GetTileArea, for a tile through which just these edges run.
  PieceSize MeasureTile(const TileTransfrom& tile, std::span<const Geom2D::Line2D* const> edges) const;

 private:
  PieceSize Measure(const TileTransfrom& tile, double area, const Rectangle2D& bounds) const;
  // The least length, along the X axis of `piece`, of what is laid as a whole tile, because the joint takes up the
  // rest. A border as high as its tiles consists of whole ones, too: there, the free strips on both sides take it up.
  double GetLeastOfWhole(double tileLength, double length, const TileTransfrom& piece) const;
  // Whether a part of a tile is no wider than a joint, and so left to it: nobody can cut such strips. `bounds` are
  // those along the tile's axes.
  bool IsLeftToJoint(double area, const Rectangle2D& bounds) const;
  // Whether the region ends where a piece of this length does.
  bool EndsOnBothSides(const TileTransfrom& piece, double length) const;

  Area _covered;
  RegionOutline _outline;
  Vector2D _tileSize;
  double _joint, _strips;  // how much a whole tile may lack beside a joint, and between the free strips of a border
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
