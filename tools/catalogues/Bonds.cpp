/*
 * Describes laying patterns by a small group of tiles and two steps that repeat it, and draws
 * them. Make builds the group, with the joint included in all spacings. Draw then goes backwards
 * from each pixel: FindOnTile tells which spot of a tile lies there, and the tile's picture gives
 * the colour.
 */
#include "Bonds.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "utility/Errors.h"

namespace tessor {
namespace {

// A tile of 200 x 100 without joints puts the upright one at (150, -50), with steps (100, 100) and
// (200, -200). They span 40000, the area of both tiles.
Bond MakeHerringbone(Float2 size, float joint) {
  const float length = size.X + joint, width = size.Y + joint;
  return {size,
          joint,
          {{{0, 0}, false}, {Float2(length + width, width - length) / 2, true}},
          {width, width},
          {length, -length}};
}

// The tiles are a little narrower than their nominal size, so that those side by side make a square with their joints.
Bond MakeBasketWeave(Float2 size, float joint) {
  // For 300 x 100 with a joint of 5, three tiles share a length of 305, so each gets 101.67 with
  // its joint and 96.67 without.
  const float count = std::round(size.X / size.Y), length = size.X + joint, width = length / count;
  Bond bond{{size.X, width - joint}, joint, {}, {length, length}, {length, -length}};
  for (float i = 0; i < count; i++) {
    bond.Tiles.push_back({{0, i * width}, false});
    bond.Tiles.push_back({{(length + width) / 2 + i * width, (length - width) / 2}, true});
  }
  return bond;
}

// The point's coordinates on the tile that it hits, from 0 to 1; nothing if it lies in a joint.
std::optional<Float2> FindOnTile(const Bond& bond, Float2 point) {
  const auto cross = [](Float2 a, Float2 b) { return a.X * b.Y - a.Y * b.X; };
  // Solving for the steps by cross products gives only the nearest repeat. A long tile can reach
  // over several short steps, so its neighbours are tried as well.
  const float cell = cross(bond.Step1, bond.Step2), reach = std::ceil(bond.TileSize.X / bond.TileSize.Y);
  for (const Bond::Tile& tile : bond.Tiles) {
    const Float2 away = point - tile.Centre;
    const float column = std::round(cross(away, bond.Step2) / cell), row = std::round(cross(bond.Step1, away) / cell);
    for (float i = -reach; i <= reach; i++)
      for (const float j : {-1, 0, 1}) {
        Float2 place = away - bond.Step1 * (column + i) - bond.Step2 * (row + j);
        if (tile.IsUpright) std::swap(place.X, place.Y);
        place = {place.X / bond.TileSize.X + 0.5f, place.Y / bond.TileSize.Y + 0.5f};
        // Excluding 1 keeps the pixel index in Draw below the picture's width and height.
        if (std::min(place.X, place.Y) >= 0 && std::max(place.X, place.Y) < 1) return place;
      }
  }
  return std::nullopt;
}

}  // namespace

Bond Bond::Make(const std::string& kind, Float2 nominalSize, float joint) {
  if (kind == "herringbone") return MakeHerringbone(nominalSize, joint);
  if (kind == "basket") return MakeBasketWeave(nominalSize, joint);
  throw FormatError("Unknown bond: " + kind);
}

Ref<engine::Texture> Bond::Draw(const engine::Texture& tile, int side) const {
  constexpr engine::Pixel Grout{102, 102, 102, 255};
  const int fine = 2 * side;  // supersampled, for smooth joints
  // In a basket weave, Step1 + Step2 is (2 * length, 0), so the picture shows one whole period.
  const float shown = 2 * (TileSize.X + Joint);
  engine::Texture picture(fine, fine);
  const auto pixels = picture.Edit();
  for (int y = 0; y < fine; ++y)
    for (int x = 0; x < fine; ++x) {
      const auto place = FindOnTile(*this, Float2(float(x), float(y)) * (shown / float(fine)) - TileSize / 2);
      pixels[size_t(y) * fine + x] = place ? tile.Pixels()[size_t(place->Y * float(tile.Height())) * tile.Width() +
                                                           size_t(place->X * float(tile.Width()))]
                                           : Grout;
    }
  return picture.Resized(side, side);
}

}  // namespace tessor
