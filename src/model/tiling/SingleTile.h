#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "geometry/shapes/Area.h"
#include "math/vectors/Angle.h"
#include "math/vectors/Float2.h"

namespace tessor {

// One laid piece: a tile cut to its region.
struct SingleTile {
  Area Tile;  // in the face's plane, mm
  // The piece in triangles, filled when texture coordinates are asked for: three indices a triangle, and a texture
  // coordinate for each point.
  std::vector<Float2> Points, UVs;
  std::vector<uint32_t> Triangles;
  Angle TileRotation;
  int TileVariantIndex = 0;  // which of the tile's pictures it shows
};

// Shared with the schema's cache, which may be laid anew while a caller still walks the pieces.
using TileList = std::shared_ptr<const std::vector<SingleTile>>;

}  // namespace tessor
