#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/graphics/Material.h"
#include "math/vectors/Float2.h"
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

// Glyphs in an atlas. They are drawn on first use and never move afterwards. Sizes are pixels of the em square.
class Font {
 public:
  explicit Font(std::vector<std::vector<std::uint8_t>> faces);  // the first face that has a character draws it
  ~Font();
  Font(const Font&) = delete;
  Font& operator=(const Font&) = delete;

  // For texts that place one character after the other: the quad begins at the pen, the advance is whole pixels.
  const Glyph& Get(char32_t character, int pixels);
  // One line with kerning and ligatures. Positions are whole pixels; fractions of the pen are drawn into the glyphs.
  std::vector<PlacedGlyph> Shape(std::string_view text, int pixels);
  float Width(std::string_view text, int pixels);  // to the pen's end, for Shape

  float Ascent(int pixels) const;  // from the baseline to the line's top
  float LineHeight(int pixels) const;
  const Ref<Material>& GlyphMaterial() const;

 private:
  struct State;
  std::unique_ptr<State> _state;
};

}  // namespace tessor::engine
