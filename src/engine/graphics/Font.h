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

// The metrics of one rendered character in pixels, and its place in the font's atlas.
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

// A typeface with its fallback faces. Each glyph is rendered into an atlas texture on first use and never moves there
// afterwards. Sizes are pixels of the em square.
class Font {
 public:
  explicit Font(std::vector<std::vector<std::uint8_t>> faces);  // the first face that has a character draws it
  ~Font();
  Font(const Font&) = delete;
  Font& operator=(const Font&) = delete;

  // The glyph of one character, for callers that lay out text themselves, without kerning. The glyph's left edge is at
  // the pen position, and its Advance is whole pixels.
  const Glyph& Get(char32_t character, int pixels);
  // Lays out one line with kerning and ligatures. Positions are whole pixels; the fraction of the pen's position is
  // rendered into the glyph.
  std::vector<PlacedGlyph> Shape(std::string_view text, int pixels);
  float Width(std::string_view text, int pixels);  // how far Shape advances the pen for this text

  float Ascent(int pixels) const;  // from the baseline to the line's top
  float LineHeight(int pixels) const;
  const Ref<Material>& GlyphMaterial() const;

 private:
  struct State;
  std::unique_ptr<State> _state;
};

}  // namespace tessor::engine
