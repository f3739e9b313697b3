#pragma once
#include <string>
#include <vector>

#include "engine/graphics/Texture.h"
#include "math/vectors/Float2.h"

namespace tessor {

// Oblong tiles that are sold to be laid lengthwise and crosswise in turn. Lengths are mm.
struct Bond {
  // "herringbone" or "basket". The tile lies on its longer side.
  static Bond Make(const std::string& kind, Float2 nominalSize, float joint);

  struct Tile {
    Float2 Centre;
    bool IsUpright;
  };
  Float2 TileSize;
  float Joint;
  std::vector<Tile> Tiles;  // that repeat; the first one lies at the origin
  Float2 Step1, Step2;

  // A square of the pattern, laid from this picture of a tile.
  Ref<engine::Texture> Draw(const engine::Texture& tile, int side) const;
};

}  // namespace tessor
