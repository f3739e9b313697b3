/*
 * Turns text into glyph bitmaps in one atlas texture and into the positions at which to draw them.
 * HarfBuzz shapes a line run by run, a run being a stretch of text that one face draws, and
 * FreeType renders the resulting glyphs. Font::Shape passes through both libraries, Get goes
 * straight to FreeType with a single character, and Width stops after the shaping. Both drawing
 * paths end in State::Draw, whose map remembers a glyph by face, index, size and subpixel step, so
 * that each combination is rendered and packed at most once.
 */
#include "engine/graphics/Font.h"

#include <ft2build.h>
#include <hb-ot.h>
#include <hb.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <tuple>

#include "engine/Log.h"
#include "engine/graphics/ShelfPacker.h"
#include "utility/Errors.h"
#include "utility/Owned.h"
#include "utility/Text.h"
#include FT_FREETYPE_H
#include FT_OUTLINE_H

namespace tessor::engine {
namespace {

constexpr int AtlasSize = 2048;
constexpr int SubpixelSteps = 4;  // positions of a glyph within a pixel
constexpr float FixedUnits = 64;  // FreeType and HarfBuzz count 64ths of a pixel
constexpr int LargestSize = AtlasSize;

// One font file, opened in both libraries. Neither copies the bytes, so File is declared first and
// destroyed last. Moving a Face is fine, because a moved vector keeps its bytes at the same
// address.
struct Face {
  std::vector<std::uint8_t> File;
  Owned<std::remove_pointer_t<FT_Face>, FT_Done_Face> Outlines;
  Owned<hb_font_t, hb_font_destroy> Shapes;

  Face(FT_Library library, std::vector<std::uint8_t> file) : File(std::move(file)) {
    FT_Face outlines = nullptr;
    if (FT_New_Memory_Face(library, File.data(), FT_Long(File.size()), 0, &outlines) != 0 ||
        !FT_IS_SCALABLE(outlines)) {
      throw FormatError("The font cannot be read.");
    }
    Outlines.reset(outlines);
    const auto* bytes = reinterpret_cast<const char*>(File.data());
    const Owned<hb_blob_t, hb_blob_destroy> blob(
        hb_blob_create(bytes, unsigned(File.size()), HB_MEMORY_MODE_READONLY, nullptr, nullptr));
    const Owned<hb_face_t, hb_face_destroy> shapes(hb_face_create(blob.get(), 0));
    // The font holds its own reference to the face, and the face to the blob, so the local owners
    // can let go of theirs.
    Shapes.reset(hb_font_create(shapes.get()));
  }

  bool Has(char32_t character) const { return FT_Get_Char_Index(Outlines.get(), character) != 0; }
  // Converts the font's design units to pixels: 1900 units at 2048 units per em and 16 pixels give
  // 14.84, which Ascent rounds up to 15.
  float PerEm(int units, int pixels) const { return float(units) * pixels / Outlines->units_per_EM; }
};

// Whether the character is a combining mark, such as an accent, which belongs to the character before it.
bool IsCombining(char32_t character) {
  return hb_unicode_general_category(hb_unicode_funcs_get_default(), character) ==
         HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK;
}

// Index is the glyph's number within the face, not a character. Subpixel runs from 0 to
// SubpixelSteps - 1, so one glyph can take up to four places in the atlas at each size.
struct GlyphKey {
  int Face;
  unsigned Index;
  int Size, Subpixel;
  auto operator<=>(const GlyphKey&) const = default;
};

struct DrawnGlyph : Glyph {
  float Left = 0;  // negative when the glyph begins left of the pen
};

struct ShapedGlyph {
  int Face;
  unsigned Index;
  Float2 Pen;
};

struct ShapedText {
  std::vector<ShapedGlyph> Glyphs;
  float Width = 0;
};

}  // namespace

struct Font::State {
  // Declared before Faces, so that the faces are closed before the library that they belong to.
  Owned<std::remove_pointer_t<FT_Library>, FT_Done_FreeType> Library;
  std::vector<Face> Faces;
  // A map keeps its entries in place when it grows. The references from Get and the pointers in
  // PlacedGlyph rely on that.
  std::map<GlyphKey, DrawnGlyph> Glyphs;
  ShelfPacker Packer{AtlasSize, AtlasSize};
  Ref<Texture> Atlas = New<Texture>(AtlasSize, AtlasSize, false);
  Ref<engine::Material> Material = New<engine::Material>();
  bool Full = false;

  int FaceOf(char32_t character) const;
  ShapedText Shape(std::string_view text, int pixels) const;
  void ShapeRun(std::u32string_view run, int face, int pixels, ShapedText& text) const;
  const DrawnGlyph& Draw(const GlyphKey& key);
  void CopyIntoAtlas(const FT_Bitmap& picture, ShelfPacker::Place place, int left);
};

Font::Font(std::vector<std::vector<std::uint8_t>> faces) : _state(std::make_unique<State>()) {
  if (faces.empty()) throw ArgumentError("A font has at least one face.", "faces");
  FT_Library library = nullptr;
  if (FT_Init_FreeType(&library) != 0) throw InvalidOperationError("Fonts cannot be drawn.");
  // Owned from here on, so that the library is released if one of the faces below throws.
  _state->Library.reset(library);
  for (std::vector<std::uint8_t>& file : faces) _state->Faces.emplace_back(library, std::move(file));
  std::ranges::fill(_state->Atlas->Edit(), Pixel{255, 255, 255, 0});  // white, so that edges don't darken
  _state->Material->Shader = "2D/Texture";
  _state->Material->MainTexture = _state->Atlas;
}

Font::~Font() = default;

// The index of the first face that has the character. If none has it, face 0 draws it as an empty box.
int Font::State::FaceOf(char32_t character) const {
  const auto face = std::ranges::find_if(Faces, [character](const Face& one) { return one.Has(character); });
  return face == Faces.end() ? 0 : int(face - Faces.begin());
}

const Glyph& Font::Get(char32_t character, int pixels) {
  const int face = _state->FaceOf(character);
  return _state->Draw({face, FT_Get_Char_Index(_state->Faces[face].Outlines.get(), character), pixels, 0});
}

std::vector<PlacedGlyph> Font::Shape(std::string_view text, int pixels) {
  std::vector<PlacedGlyph> placed;
  for (const ShapedGlyph& glyph : _state->Shape(text, pixels).Glyphs) {
    const int steps = int(std::lround(glyph.Pen.X * SubpixelSteps));
    // Division that rounds down for negative positions too, so that the subpixel step is never
    // negative. A pen at 2.3 is 9 steps: pixel 2, step 1. A pen at -0.3 is -1 step: pixel -1, step
    // 3.
    const int whole = steps >= 0 ? steps / SubpixelSteps : -((SubpixelSteps - 1 - steps) / SubpixelSteps);
    const DrawnGlyph& drawn = _state->Draw({glyph.Face, glyph.Index, pixels, steps - whole * SubpixelSteps});
    // Spaces and glyphs that could not be drawn have no width and are left out. The pen has
    // already moved past them in the shaping.
    if (drawn.Width > 0) placed.push_back({&drawn, {whole + drawn.Left, std::round(glyph.Pen.Y) + drawn.Top}});
  }
  return placed;
}

float Font::Width(std::string_view text, int pixels) { return _state->Shape(text, pixels).Width; }

float Font::Ascent(int pixels) const {
  const Face& face = _state->Faces.front();
  return std::ceil(face.PerEm(face.Outlines->ascender, pixels));
}

float Font::LineHeight(int pixels) const {
  const Face& face = _state->Faces.front();
  return std::ceil(face.PerEm(face.Outlines->height, pixels));
}

const Ref<Material>& Font::GlyphMaterial() const { return _state->Material; }

ShapedText Font::State::Shape(std::string_view text, int pixels) const {
  std::u32string characters = ToUtf32(text);
  // Control characters such as tabs and line breaks become spaces, since the text is laid out as a
  // single line.
  std::ranges::replace_if(
      characters, [](char32_t character) { return character < U' '; }, U' ');

  ShapedText result;
  for (std::size_t begin = 0, end = 0; begin < characters.size(); begin = end) {
    const int face = FaceOf(characters[begin]);
    // Takes at least one character, so the outer loop always advances. A combining mark stays in
    // the run of its base character even if another face would draw it, because HarfBuzz can only
    // place it on a base in the same run. Kerning and ligatures likewise don't reach across runs.
    do {
      ++end;
    } while (end < characters.size() && (IsCombining(characters[end]) || FaceOf(characters[end]) == face));
    ShapeRun(std::u32string_view(characters).substr(begin, end - begin), face, pixels, result);
  }
  return result;
}

void Font::State::ShapeRun(std::u32string_view run, int face, int pixels, ShapedText& text) const {
  const Owned<hb_buffer_t, hb_buffer_destroy> buffer(hb_buffer_create());
  hb_buffer_add_codepoints(buffer.get(), reinterpret_cast<const hb_codepoint_t*>(run.data()), int(run.size()), 0, -1);
  hb_buffer_guess_segment_properties(buffer.get());
  hb_font_t* font = Faces[face].Shapes.get();
  // The font object is shared by all sizes, so the scale has to be set before each shaping. At 16
  // pixels it is 1024, which makes the positions below come out in 64ths of a pixel.
  hb_font_set_scale(font, int(pixels * FixedUnits), int(pixels * FixedUnits));
  hb_shape(font, buffer.get(), nullptr, 0);

  unsigned count = 0;
  const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer.get(), &count);
  const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer.get(), &count);
  for (unsigned i = 0; i < count; ++i) {
    const Float2 offset(positions[i].x_offset / FixedUnits, positions[i].y_offset / FixedUnits);
    // After shaping, codepoint holds a glyph index. The offset moves only this glyph, while the
    // advance moves the pen for all that follow, including later runs, as text.Width carries over.
    // An advance of 600 is 9.375 pixels.
    text.Glyphs.push_back({face, glyphs[i].codepoint, Float2(text.Width, 0) + offset});
    text.Width += positions[i].x_advance / FixedUnits;
  }
}

const DrawnGlyph& Font::State::Draw(const GlyphKey& key) {
  const auto [entry, isNew] = Glyphs.try_emplace(key);
  DrawnGlyph& glyph = entry->second;
  // A new entry starts zeroed and is in the map before anything can fail. A glyph that fails below
  // therefore stays blank and is not tried again.
  if (!isNew) return glyph;
  glyph.Size = key.Size;

  const FT_Face face = Faces[key.Face].Outlines.get();
  // Light hinting: heights fit the pixels, widths stay as designed.
  if (key.Size < 1 || key.Size > LargestSize || FT_Set_Pixel_Sizes(face, 0, key.Size) != 0 ||
      FT_Load_Glyph(face, key.Index, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0) {
    return glyph;
  }
  FT_GlyphSlot slot = face->glyph;
  glyph.Advance = std::round(float(slot->linearHoriAdvance) / 65536);
  // Shifts the outline before it is rendered, by 16 64ths for each step: step 3 moves it 0.75
  // pixels to the right. This needs an outline, hence FT_LOAD_NO_BITMAP above.
  FT_Outline_Translate(&slot->outline, FT_Pos(key.Subpixel * FixedUnits / SubpixelSteps), 0);
  if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) != 0 || slot->bitmap.width == 0) return glyph;

  // The glyph's bitmap is padded on the left, so that it begins at the pen unless it overhangs to the left.
  const int left = std::max(slot->bitmap_left, 0), width = left + int(slot->bitmap.width),
            height = int(slot->bitmap.rows);
  const std::optional<ShelfPacker::Place> place = Packer.Add(width, height);
  if (!place) {
    // Warns once per font. The glyph keeps its advance but has no width, and smaller glyphs may
    // still find a place later.
    if (!std::exchange(Full, true)) Log(LogLevel::Warning, "There is no room for more characters: some stay blank.");
    return glyph;
  }
  CopyIntoAtlas(slot->bitmap, *place, left);
  // With 7 columns, a bitmap_left of 2 gives a width of 9 and Left 0, while a bitmap_left of -1
  // gives a width of 7 and Left -1.
  glyph.Left = float(std::min(slot->bitmap_left, 0));
  glyph.Top = float(slot->bitmap_top);
  glyph.Width = float(width);
  glyph.Height = float(height);
  const Float2 low = Float2(float(place->X), float(place->Y)) / AtlasSize;
  const Float2 high = Float2(float(place->X + width), float(place->Y + height)) / AtlasSize;
  // The atlas has its lowest row first, so high.Y is the top of the glyph. A 16 by 32 glyph at
  // (512, 1024) spans 0.25 to 0.2578 across and 0.5 to 0.5156 up.
  glyph.Corners = {Float2(low.X, high.Y), high, Float2(high.X, low.Y), low};
  return glyph;
}

void Font::State::CopyIntoAtlas(const FT_Bitmap& picture, ShelfPacker::Place place, int left) {
  const int height = int(picture.rows);
  const std::span<Pixel> rows = Atlas->EditRows(place.Y, height);
  for (int y = 0; y < height; ++y) {
    // FreeType's rows run from the top down and the atlas's from the bottom up, so the first
    // target row takes the last source row. Rows are pitch bytes apart, which can be more than the
    // width.
    const std::uint8_t* source = picture.buffer + std::ptrdiff_t(height - 1 - y) * picture.pitch;
    // The span covers whole atlas rows, hence the stride of AtlasSize. The padding columns are
    // skipped and keep the transparent white of the constructor.
    Pixel* target = &rows[std::size_t(y) * AtlasSize + place.X + left];
    for (unsigned x = 0; x < picture.width; ++x) target[x] = {255, 255, 255, source[x]};
  }
}

}  // namespace tessor::engine
