#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "geometry/shapes/Area.h"
#include "math/vectors/Angle.h"
#include "math/vectors/Float2.h"
#include "model/tiling/TilePattern.h"

namespace tessor {

// One laid piece: a tile cut to its region. A floor has thousands of whole tiles, so a whole tile keeps only where it
// lies, and works out its outline and its texture coordinates when asked.
struct SingleTile {
  // What a piece of any shape has to keep. The lists are filled only when texture coordinates are asked for.
  struct Cut {
    Area Tile;
    std::vector<Float2> Points = {}, UVs = {};
    std::vector<uint32_t> Triangles = {};
    bool IsWhole = false;  // see TileCutter::IsWhole
  };

  SingleTile(const TileTransfrom& place, const Vector2D& size, Angle rotation, int tileVariantIndex);  // a whole tile
  SingleTile(Cut cut, Angle rotation, int tileVariantIndex);

  double CalculateArea() const;  // the size of Tile() in mm², without building that outline
  bool IsWhole() const { return !_cut || _cut->IsWhole; }

  // The piece in triangles: three indices into Points() a triangle, and a texture coordinate for each point.
  std::span<const Float2> Points() const { return _cut ? std::span<const Float2>(_cut->Points) : _corners; }
  std::span<const uint32_t> Triangles() const;
  std::vector<Float2> UVs() const;

  Angle TileRotation;
  int TileVariantIndex;  // which of the tile's pictures it shows

  // Not used by the planner:
  Area Tile() const;  // in the face's plane, mm
  // Each replaces one member and leaves the others as they are, so a whole tile becomes a Cut.
  void SetTile(Area outline);
  void SetUVs(std::vector<Float2> coordinates);

 private:
  Cut ToCut() const;

  std::shared_ptr<const Cut> _cut;  // null for a whole tile, which the members below describe
  TileTransfrom _place;
  Vector2D _size;
  std::array<Float2, 4> _corners;
};

// Shared with the schema's cache, which may be laid anew while a caller still walks the pieces.
using TileList = std::shared_ptr<const std::vector<SingleTile>>;

// The outline of a whole tile.
Area GetWholeTileArea(const TileTransfrom& tile, const Vector2D& size);
// Where these points of the face lie in the picture of a tile, if the picture is turned by `turn` on the tile.
std::vector<Float2> GenerateTextureCoordinates(std::span<const Float2> points, const TileTransfrom& tile,
                                               const Vector2D& size, Angle turn);

}  // namespace tessor
