#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "geometry/shapes/AffineTransform.h"
#include "geometry/shapes/Line2D.h"
#include "model/tiling/TilePattern.h"

namespace tessor {

// The numbers of some tiles of a row that follow each other, from First up to End.
struct TileRun {
  std::int64_t First, End;
};

// A row of tiles: one element of a pattern, repeated at intervals of Step. The tiles are numbered from First up to End.
struct TileRow {
  std::int64_t First, End;
  // In the pattern's axes: the element's centre, the way from there to tile 0, and the way to each next tile.
  Point2D Centre;
  Vector2D Offset, Step;
  AffineTransform PatternToFace;
  Vector2D XAxis;  // of each tile, in the face's plane

  TileTransfrom Tile(std::int64_t number) const {
    return {PatternToFace.Transform(Centre + (Offset + double(number) * Step)), XAxis};
  }

  // The tiles of this size through which an edge runs. The run is empty if the edge crosses the row between two tiles.
  struct Cut {
    TileRun Tiles;
    const Geom2D::Line2D* Edge;
  };
  // Lists the edges that cross the row, as if it had no ends.
  std::vector<Cut> FindCuts(const std::vector<Geom2D::Line2D>& edges, const Vector2D& tileSize) const;
};

// The tiles of TryCalculateTilesPositionList in the same order, without working out where each of them lies.
std::optional<std::vector<TileRow>> TryCalculateTileRows(const TilePattern& pattern, const TilingPlace& place);

}  // namespace tessor
