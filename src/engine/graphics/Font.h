#pragma once
#include <array>
#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/graphics/Material.h"
#include "math/Float2.h"
#include "utility/Ref.h"

namespace tessor::engine {

struct Glyph {
  float Advance, Width, Height;
  float Top;  // above the baseline
  int Size;
  std::array<Float2, 4> Corners;  // in the atlas: top left, top right, bottom right, bottom left
};

struct PlacedGlyph {
  const engine::Glyph* Glyph;
  Float2 Position;  // its top-left corner; the pen starts at (0, 0), y up
};

// Glyphs in an atlas. They are drawn on first use and never move afterwards.
class Font {
 public:
  explicit Font(std::vector<std::vector<std::uint8_t>> faces);  // the first face that has a character draws it

  const Glyph& Get(char32_t character, int pixels);
  std::vector<PlacedGlyph> Shape(std::string_view text, int pixels);
  float Width(std::string_view text, int pixels);
  float Ascent(int pixels) const;
  float LineHeight(int pixels) const;
  const Ref<Material>& GlyphMaterial() const;
};

}  // namespace tessor::engine
