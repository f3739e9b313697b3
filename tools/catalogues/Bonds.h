#pragma once
#include <string>
#include <vector>

#include "engine/graphics/Texture.h"
#include "math/vectors/Float2.h"

namespace tessor {

// A laying pattern of oblong tiles that lie lengthwise and crosswise in turn. Lengths are in mm.
struct Bond {
  // `kind` is "herringbone" or "basket". The tile's longer side is along x.
  static Bond Make(const std::string& kind, Float2 nominalSize, float joint);

  struct Tile {
    Float2 Centre;
    bool IsUpright;
  };
  Float2 TileSize;
  float Joint;
  std::vector<Tile> Tiles;  // the unit that repeats by Step1 and Step2; the first lies at the origin
  Float2 Step1, Step2;

  // Draws a square of the pattern, `side` pixels wide, from the picture of one tile.
  Ref<engine::Texture> Draw(const engine::Texture& tile, int side) const;
};

}  // namespace tessor
