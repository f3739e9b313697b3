/*
 * Checks how a font shapes and measures text and how it keeps glyphs in its atlas. For the picture
 * test, Draw stacks lines of text on a white page and Stamp darkens that page with glyph pixels
 * read straight from the atlas. The other tests ask the font for widths and single glyphs. The
 * fixture gives each test a new font, so glyphs that one test piles into the atlas take no room
 * from the next.
 */
#include "engine/graphics/Font.h"

#include <gtest/gtest.h>

#include "Picture.h"
#include "engine/Stage.h"
#include "engine/services/Resources.h"
#include "utility/Errors.h"

namespace tessor::engine {
namespace {

class FontTest : public testing::Test {
 protected:
  static std::vector<std::uint8_t> File(const char* name) { return Resource(std::string("fonts/") + name).value(); }

  // Draws each text on a line of its own, dark on white.
  static Texture Draw(Font& font, int width, const std::vector<std::pair<int, std::string>>& lines) {
    // Four pixels stay free above the first line and four below the last; rows count upwards, so
    // the text starts at height - 4.
    float height = 8;
    for (const auto& [size, text] : lines) height += font.LineHeight(size);
    Texture page(width, int(height));
    std::ranges::fill(page.Edit(), Pixel{255, 255, 255, 255});
    float top = height - 4;
    for (const auto& [size, text] : lines) {
      for (const PlacedGlyph& glyph : font.Shape(text, size)) {
        Stamp(page, font, *glyph.Glyph, glyph.Position + Float2(8, top - font.Ascent(size)));
      }
      top -= font.LineHeight(size);
    }
    return page;
  }

  static void Stamp(Texture& page, const Font& font, const Glyph& glyph, Float2 topLeft) {
    const Texture& atlas = *font.GlyphMaterial()->MainTexture;
    // Corner 3 is the lower left one, so the copy runs upwards from there. Scaling both axes by
    // the width works because the atlas is square.
    const Float2 corner = glyph.Corners[3] * float(atlas.Width());
    for (int y = 0; y < int(glyph.Height); ++y) {
      for (int x = 0; x < int(glyph.Width); ++x) {
        // Full ink leaves 15% of the paper: 255 becomes 38. Multiplying lets overlapping glyphs,
        // such as accents, darken each other instead of erasing what lies below.
        const float paper = 1 - atlas.At(int(corner.X) + x, int(corner.Y) + y).W * 0.85f;
        const int column = int(topLeft.X) + x, row = int(topLeft.Y - glyph.Height) + y;
        if (column < 0 || column >= page.Width() || row < 0 || row >= page.Height()) continue;
        Pixel& pixel = page.Edit()[std::size_t(row) * page.Width() + column];
        pixel.R = pixel.G = pixel.B = std::uint8_t(pixel.R * paper);
      }
    }
  }

  Stage _stage{{}};
  Font _font{{File("OpenSans-Regular"), File("DejaVuSans")}};
};

TEST_F(FontTest, DrawsAllScriptsCrisply) {
  ExpectPicture("texts.png", Draw(_font, 560,
                                  {{12, "Wandlänge 2,35 m · Türöffnung 88,5 × 201 cm · AVATAR Typ ffi"},
                                   {14, "Wandlänge 2,35 m · Türöffnung 88,5 × 201 cm · AVATAR Typ ffi"},
                                   {14, "Μήκος τοίχου 2,35 m · Длина стены 2,35 м · Ľubľana Łódź"},
                                   {16, "The quick brown fox jumps over the lazy dog, 0123456789"},
                                   {24, "Tile planner ⌀ 40 → 60 ☑ ✓ e\u0301\u0323"},
                                   {40, "Bathroom & Küche"}}));
}

TEST_F(FontTest, SpacesLettersByTheirPairs) {
  EXPECT_LT(_font.Width("AV", 100), _font.Width("A", 100) + _font.Width("V", 100) - 2);
  // Rounding each advance to whole pixels at size 14 could put four letters off by 2 pixels, which
  // is 20 after the multiplication.
  EXPECT_NEAR(_font.Width("Wall", 14) * 10, _font.Width("Wall", 140), 0.5f) << "widths grow evenly";
  EXPECT_EQ(_font.Width("", 14), 0);
  EXPECT_EQ(_font.Width("a\tb", 14), _font.Width("a b", 14));
  EXPECT_TRUE(_font.Shape("  ", 14).empty());
}

TEST_F(FontTest, KeepsGlyphsInTheirPlace) {
  const Glyph& first = _font.Get(U'A', 20);
  const Glyph copy = first;
  // These 64 Cyrillic letters make the font store many more glyphs; the reference taken before
  // must still point to the same, unchanged glyph.
  for (char32_t character = U'А'; character <= U'я'; ++character) _font.Get(character, 30);
  EXPECT_EQ(&_font.Get(U'A', 20), &first);
  EXPECT_EQ(first.Corners, copy.Corners);
  // 0.71 × 20 is 14.2, kept as whole pixels.
  EXPECT_EQ(first.Top, 14) << "capitals of Open Sans are 0.71 em high";
  EXPECT_EQ(first.Corners[1].X - first.Corners[0].X, first.Width / 2048);
  EXPECT_EQ(_font.Get(U' ', 20).Width, 0);
  EXPECT_EQ(_font.Get(U' ', 20).Advance, 5);
}

TEST_F(FontTest, LeavesBlankWhatHasNoRoomAndSaysSoOnce) {
  for (int size = 600; size < 620; ++size) _font.Get(U'W', size);
  // A glyph without room keeps its advance, so the text around it does not move.
  const Glyph& blank = _font.Get(U'W', 620);
  EXPECT_EQ(blank.Width, 0);
  EXPECT_GT(blank.Advance, 500);
  EXPECT_EQ(_stage.Log.size(), 1u);
  EXPECT_GT(_font.Get(U'i', 12).Height, 0) << "small ones still fit";
  // Sizes that cannot be drawn give an empty glyph, not an exception.
  EXPECT_EQ(_font.Get(U'W', 0).Width, 0);
  EXPECT_EQ(_font.Get(U'W', 100'000'000).Width, 0);
}

TEST_F(FontTest, RefusesWhatIsNoFont) {
  EXPECT_THROW(Font({{1, 2, 3}}), FormatError);
  EXPECT_THROW(Font({}), ArgumentError);
}

}  // namespace
}  // namespace tessor::engine
