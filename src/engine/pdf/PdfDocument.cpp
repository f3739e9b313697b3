/*
 * Draws lines, areas, text and pictures with cairo and turns the pages into the bytes of one PDF.
 * Each page records its drawing on a surface of its own, and Finish replays these in the order in
 * which they were appended. Fonts measure text through a shared Face, and text boxes use those
 * widths and heights to wrap, shrink and at last shorten a text until it fits. The y axis points
 * down, as is usual in cairo. A failed drawing call goes unnoticed until Finish checks the status
 * of each page and of the document.
 */
#include "engine/pdf/PdfDocument.h"

#include <cairo-ft.h>
#include <cairo-pdf.h>

#include <algorithm>
#include <cstring>
#include <numbers>
#include <string>

#include "utility/Errors.h"
#include "utility/Owned.h"
#include "utility/Text.h"

namespace tessor::engine {

namespace {

constexpr float FrameWidth = 0.3f, BoxMargin = 2;  // a text box's line width and side padding, in points
// In points. A text box's font shrinks by the step and stops at the smallest size; a font that is
// smaller from the start keeps its size.
constexpr float SmallestText = 5.5f, ShrinkingStep = 0.5f;
constexpr std::string_view Ellipsis = "…";
constexpr std::uint32_t Black = 0, White = 0xffffff;
constexpr float HaloWidth = 0.3f;  // the white stroke around a text's glyphs, as a fraction of the font size

using SurfaceHandle = Owned<cairo_surface_t, cairo_surface_destroy>;
using CanvasHandle = Owned<cairo_t, cairo_destroy>;
using ScaledFont = Owned<cairo_scaled_font_t, cairo_scaled_font_destroy>;

// cairo keeps an error in the status of its canvas or surface, so one check after a series of
// calls covers them all.
void Check(cairo_status_t status) {
  if (status != CAIRO_STATUS_SUCCESS) {
    throw InvalidOperationError(std::string("The PDF could not be written: ") + cairo_status_to_string(status));
  }
}

// Mends invalid UTF-8, after which cairo would drop all further drawing, and turns control characters into blanks.
std::string Printable(std::string_view text) {
  std::u32string characters = ToUtf32(text);
  // Line breaks become blanks as well, so in a text box they are merely places where Wrap may
  // begin a new line.
  std::ranges::replace_if(
      characters, [](char32_t character) { return character < 0x20; }, U' ');
  return ToUtf8(characters);
}

// The longest start of the text, in whole characters, that is at most `width` wide, but at least its first character.
std::string_view GetFittingStart(const PdfFont& font, std::string_view text, float width) {
  if (font.Width(text) <= width) return text;
  std::size_t fitting = 0;
  for (std::size_t end = 1; end <= text.size(); ++end) {
    // The two bytes of "é" are C3 A9: at end 1 the next byte is A9, and A9 & C0 is 80, so the text
    // isn't cut there but after end 2.
    const bool splitsCharacter = end < text.size() && (text[end] & 0xC0) == 0x80;  // a continuation byte of UTF-8
    if (splitsCharacter) continue;
    // The first character is accepted even if it is too wide. Otherwise Wrap would get an empty
    // piece, remove nothing from its text and never end.
    if (fitting > 0 && font.Width(text.substr(0, end)) > width) break;
    fitting = end;
  }
  return text.substr(0, fitting);
}

// The part of a word that goes into one line. A word that is too wide breaks after a hyphen of its own, or else
// anywhere. Nothing is added at the break, or an order number would read as another one.
std::string_view GetLineOfWord(const PdfFont& font, std::string_view word, float width) {
  const std::string_view fitting = GetFittingStart(font, word, width);
  // If "AB-12" is what fits of "AB-1234", the line gets "AB-" and "1234" is left for the next.
  // Without a hyphen the whole fitting part is used.
  const std::size_t hyphen = fitting.rfind('-');
  return fitting.size() == word.size() || hyphen == word.npos ? fitting : fitting.substr(0, hyphen + 1);
}

// Breaks the text at blanks into lines of at most `width`. A word that is wider by itself is only broken on request.
std::vector<std::string> Wrap(const PdfFont& font, std::string_view text, float width, bool breaksWords) {
  std::vector<std::string> lines;
  // Trimming in each turn makes a run of blanks count as one. What is cut from a word that is too
  // wide stays at the front of the text and is handled as the next word.
  while (!(text = Trim(text)).empty()) {
    std::string_view word = text.substr(0, text.find(' '));
    if (breaksWords) word = GetLineOfWord(font, word, width);
    text.remove_prefix(word.size());
    if (!lines.empty() && font.Width(lines.back() + " " + std::string(word)) <= width) {
      lines.back().append(" ").append(word);
    } else {
      lines.emplace_back(word);
    }
  }
  return lines;
}

bool Fits(const PdfFont& font, const std::vector<std::string>& lines, Float2 size) {
  return font.Height() * static_cast<float>(lines.size()) <= size.Y &&
         std::ranges::all_of(lines, [&](const std::string& line) { return font.Width(line) <= size.X; });
}

// Shrinks the font until the text fits, and returns its lines. Words are broken only if that isn't enough: a broken
// price would be misread. A text that still doesn't fit keeps its beginning and ends in "…".
std::vector<std::string> FitInto(PdfFont& font, std::string_view text, Float2 size) {
  const float largest = font.Size;
  std::vector<std::string> lines;
  // The first pass tries all sizes with whole words, and the second starts again at the largest
  // size with broken ones. From size 6.8 each pass tries 6.8, 6.3, 5.8 and 5.5, because std::max
  // stops the last step at SmallestText.
  for (const bool breaksWords : {false, true}) {
    for (font.Size = largest;; font.Size = std::max(font.Size - ShrinkingStep, SmallestText)) {
      lines = Wrap(font, text, size.X, breaksWords);
      if (Fits(font, lines, size)) return lines;
      if (font.Size <= SmallestText) break;
    }
  }
  // Keeps the lines that fit into the height: 20 points at 6.4 a line give 3.1, so 3 lines. A box
  // lower than one line keeps none, hence the check for an empty list below.
  lines.resize(std::min(lines.size(), static_cast<std::size_t>(size.Y / font.Height())));
  if (!lines.empty()) lines.back() = font.Shorten(lines.back() + std::string(Ellipsis), size.X);
  return lines;
}

void SetColour(cairo_t* canvas, std::uint32_t colour) {
  // Colours are 0xRRGGBB: 0xff8000 gives red 255 / 255 = 1, green 128 / 255, about 0.5, and blue
  // 0.
  const auto part = [colour](int shift) { return ((colour >> shift) & 0xff) / 255.0; };
  cairo_set_source_rgb(canvas, part(16), part(8), part(0));
}

// A point marked as Control opens a curve: it and the next point are the control points and the
// third is the end, so three points are used up. If fewer remain, it is treated as a plain corner.
// After cairo_new_sub_path there is no current point, so the first line only sets the start and
// isn't joined to an earlier path.
void Trace(cairo_t* canvas, std::span<const PdfPoint> path) {
  cairo_new_sub_path(canvas);
  for (std::size_t i = 0; i < path.size(); ++i) {
    const Float2 point = path[i].Position;
    if (path[i].Control && i + 2 < path.size()) {
      const Float2 second = path[i + 1].Position, end = path[i + 2].Position;
      cairo_curve_to(canvas, point.X, point.Y, second.X, second.Y, end.X, end.Y);
      i += 2;
    } else {
      cairo_line_to(canvas, point.X, point.Y);
    }
  }
}

// Moves the origin to the baseline's start before turning, so that the text turns about that
// point. cairo turns clockwise when y points down; the minus makes 90 degrees run up the page. The
// canvas stays changed, so callers save and restore it.
void StartText(cairo_t* canvas, const ScaledFont& font, Float2 baseline, int degrees) {
  cairo_translate(canvas, baseline.X, baseline.Y);
  cairo_rotate(canvas, -degrees * std::numbers::pi / 180);
  cairo_move_to(canvas, 0, 0);
  cairo_set_scaled_font(canvas, font.get());
}

// The source is a span that each call shortens by what it has read. cairo needs exactly `length`
// bytes, so a picture that is cut short fails here instead of being read past its end.
cairo_status_t ReadPng(void* source, unsigned char* target, unsigned int length) {
  auto& png = *static_cast<std::span<const std::uint8_t>*>(source);
  if (png.size() < length) return CAIRO_STATUS_READ_ERROR;
  std::memcpy(target, png.data(), length);
  png = png.subspan(length);
  return CAIRO_STATUS_SUCCESS;
}

// Gives the picture its PNG bytes as cairo's unique id, so that the PDF stores a repeated picture only once.
void Identify(cairo_surface_t* picture, std::span<const std::uint8_t> png) {
  // cairo keeps the pointer instead of copying the bytes, so they get a copy of their own that
  // lives until cairo calls `release`. If cairo refuses the data it doesn't call that, and the
  // copy is deleted here.
  auto* const id = new std::vector<std::uint8_t>(png.begin(), png.end());
  const auto release = [](void* released) { delete static_cast<std::vector<std::uint8_t>*>(released); };
  const cairo_status_t status =
      cairo_surface_set_mime_data(picture, CAIRO_MIME_TYPE_UNIQUE_ID, id->data(), id->size(), release, id);
  if (status != CAIRO_STATUS_SUCCESS) release(id);
}

cairo_status_t AppendTo(void* target, const unsigned char* data, unsigned int length) {
  auto& bytes = *static_cast<std::vector<std::uint8_t>*>(target);
  bytes.insert(bytes.end(), data, data + length);
  return CAIRO_STATUS_SUCCESS;
}

}  // namespace

// A typeface that is never unloaded: cairo refers to it until the document is finished. All PdfFonts made from the same
// bytes share one Face, so that a document embeds it once.
struct PdfFont::Face {
  explicit Face(std::span<const std::uint8_t> ttf) : Bytes(ttf.begin(), ttf.end()) {
    static const FT_Library library = [] {
      FT_Library created = nullptr;
      FT_Init_FreeType(&created);
      return created;
    }();
    FT_Face face = nullptr;
    // FreeType reads from this memory for as long as the face exists, which is why Bytes is a copy
    // that the Face owns and never changes.
    if (FT_New_Memory_Face(library, Bytes.data(), static_cast<FT_Long>(Bytes.size()), 0, &face) != 0) {
      throw FormatError("These bytes are no font.");
    }
    Handle = cairo_ft_font_face_create_for_ft_face(face, 0);
  }

  static std::shared_ptr<Face> Load(std::span<const std::uint8_t> ttf) {
    static std::vector<std::shared_ptr<Face>> loaded;
    const auto same =
        std::ranges::find_if(loaded, [&](const auto& face) { return std::ranges::equal(face->Bytes, ttf); });
    if (same != loaded.end()) return *same;
    return loaded.emplace_back(std::make_shared<Face>(ttf));
  }

  // Hinting would round glyphs and widths to whole units, which is coarse at text sizes of a few
  // points. Without it, measured widths grow in proportion to the size.
  ScaledFont At(float size) const {
    const Owned<cairo_font_options_t, cairo_font_options_destroy> options(cairo_font_options_create());
    cairo_font_options_set_hint_style(options.get(), CAIRO_HINT_STYLE_NONE);
    cairo_font_options_set_hint_metrics(options.get(), CAIRO_HINT_METRICS_OFF);
    cairo_matrix_t scale, page;
    cairo_matrix_init_scale(&scale, size, size);
    cairo_matrix_init_identity(&page);
    return ScaledFont(cairo_scaled_font_create(Handle, &scale, &page, options.get()));
  }

  cairo_font_extents_t Extents(float size) const {
    cairo_font_extents_t extents;
    cairo_scaled_font_extents(At(size).get(), &extents);
    return extents;
  }

  const std::vector<std::uint8_t> Bytes;
  cairo_font_face_t* Handle = nullptr;
};

PdfFont::PdfFont(std::span<const std::uint8_t> ttf) : _face(Face::Load(ttf)) {}

// Leaves out the extra line gap that a font may ask for, so the lines of a text box stand directly
// below each other.
float PdfFont::Height() const {
  const cairo_font_extents_t extents = _face->Extents(Size);
  return static_cast<float>(extents.ascent + extents.descent);
}

// Measures the same Printable text that is drawn later. The advance counts blanks at the end too,
// which the width of the visible ink would not.
float PdfFont::Width(std::string_view text) const {
  cairo_text_extents_t extents;
  cairo_scaled_font_text_extents(_face->At(Size).get(), Printable(text).c_str(), &extents);
  return static_cast<float>(extents.x_advance);
}

struct PdfPicture::Pixels {
  SurfaceHandle Surface;
};

PdfPicture::PdfPicture(std::span<const std::uint8_t> png) {
  // ReadPng moves this copy of the span forward, while `png` stays whole for Identify.
  std::span<const std::uint8_t> unread = png;
  SurfaceHandle surface(cairo_image_surface_create_from_png_stream(ReadPng, &unread));
  if (cairo_surface_status(surface.get()) != CAIRO_STATUS_SUCCESS) throw FormatError("These bytes are no PNG picture.");
  Identify(surface.get(), png);
  _pixels = std::make_shared<const Pixels>(std::move(surface));
}

Float2 PdfPicture::Size() const {
  cairo_surface_t* surface = _pixels->Surface.get();
  return {static_cast<float>(cairo_image_surface_get_width(surface)),
          static_cast<float>(cairo_image_surface_get_height(surface))};
}

// The text is cut to the width less that of the ellipsis: for 50 points and an ellipsis of 5, the
// start may take 45. Since at least one character stays, the result can be wider than a very small
// `width`.
std::string PdfFont::Shorten(std::string_view text, float width) const {
  if (GetFittingStart(*this, text, width).size() == text.size()) return std::string(text);
  return std::string(GetFittingStart(*this, text, width - Width(Ellipsis))).append(Ellipsis);
}

// A page draws into a cairo recording surface, which is replayed into the PDF later. Text thus stays text.
struct PdfPage::Surface {
  Surface(float width, float height) : Width(width), Height(height) {
    const cairo_rectangle_t area = {0, 0, width, height};
    Recording.reset(cairo_recording_surface_create(CAIRO_CONTENT_COLOR_ALPHA, &area));
    Drawing.reset(cairo_create(Recording.get()));
  }

  float Width, Height;
  SurfaceHandle Recording;
  CanvasHandle Drawing;
};

PdfPage::PdfPage(float width, float height) : _surface(std::make_shared<Surface>(width, height)) {}

void PdfPage::Stroke(std::span<const PdfPoint> path) { Path(path, PenColour, PenWidth, false, false); }

void PdfPage::Fill(std::span<const PdfPoint> path) { Path(path, BrushColour, 0, true, false); }

// All rings form one path, and the even-odd rule makes a ring inside another a hole, whichever way
// it runs. The winding rule is put back because Path fills with whatever rule the canvas has.
void PdfPage::Fill(std::span<const std::vector<PdfPoint>> rings) {
  cairo_t* canvas = _surface->Drawing.get();
  for (const std::vector<PdfPoint>& ring : rings) Trace(canvas, ring);
  SetColour(canvas, BrushColour);
  cairo_set_fill_rule(canvas, CAIRO_FILL_RULE_EVEN_ODD);
  cairo_fill(canvas);
  cairo_set_fill_rule(canvas, CAIRO_FILL_RULE_WINDING);
}

// Filling or stroking also empties cairo's current path, so the next shape starts afresh. Colour
// and width are set anew each time, since the canvas keeps them between calls.
void PdfPage::Path(std::span<const PdfPoint> path, std::uint32_t colour, float width, bool fill, bool close) {
  cairo_t* canvas = _surface->Drawing.get();
  Trace(canvas, path);
  if (close) cairo_close_path(canvas);
  SetColour(canvas, colour);
  cairo_set_line_width(canvas, width);
  if (fill) {
    cairo_fill(canvas);
  } else {
    cairo_stroke(canvas);
  }
}

void PdfPage::Text(const PdfFont& font, std::string_view text, Float2 baseline, int degrees) {
  cairo_t* canvas = _surface->Drawing.get();
  cairo_save(canvas);
  StartText(canvas, font._face->At(font.Size), baseline, degrees);
  SetColour(canvas, Black);
  cairo_show_text(canvas, Printable(text).c_str());
  cairo_restore(canvas);
}

// The stroke is centred on the glyphs' outline: at size 10 it is 3 points wide, of which 1.5 lie
// outside. The inner half covers the glyphs, so the text itself has to be drawn after its halo.
void PdfPage::Halo(const PdfFont& font, std::string_view text, Float2 baseline, int degrees) {
  cairo_t* canvas = _surface->Drawing.get();
  cairo_save(canvas);
  StartText(canvas, font._face->At(font.Size), baseline, degrees);
  cairo_text_path(canvas, Printable(text).c_str());
  SetColour(canvas, White);
  cairo_set_line_width(canvas, font.Size * HaloWidth);
  cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
  cairo_stroke(canvas);
  cairo_restore(canvas);
}

// Paints the background first and the frame last, so that neither the background nor the text
// covers the frame's line.
void PdfPage::TextBox(const PdfFont& font, std::string_view text, Float2 corner, Float2 size, std::uint32_t frame,
                      std::optional<std::uint32_t> background) {
  const PdfPoint edge[] = {{corner}, {{corner.X + size.X, corner.Y}}, {corner + size}, {{corner.X, corner.Y + size.Y}}};
  if (background) Path(edge, *background, 0, true, true);

  const Float2 room(size.X - 2 * BoxMargin, size.Y);
  // A copy, because FitInto changes the size and the caller's font must keep its own.
  PdfFont fitting = font;
  const std::vector<std::string> lines = FitInto(fitting, Printable(text), room);

  const float height = fitting.Height();
  // Centres the block of lines: in a box 30 high at y 100, two lines of height 10 leave 5 above.
  // With an ascent of 8 the baselines lie at 113 and 123.
  float baseline = corner.Y + (size.Y - height * static_cast<float>(lines.size())) / 2 +
                   static_cast<float>(fitting._face->Extents(fitting.Size).ascent);
  for (const std::string& line : lines) {
    Text(fitting, line, {corner.X + (size.X - fitting.Width(line)) / 2, baseline});
    baseline += height;
  }
  Path(edge, frame, FrameWidth, false, true);
}

// Turns the picture clockwise about its centre: the origin goes to the centre, the canvas turns,
// and half the size leads back to the corner. The scale comes last, so that it applies to the
// picture's pixels alone: 200 pixels across 50 points give 0.25.
void PdfPage::Image(const PdfPicture& picture, Float2 corner, Float2 size, int degrees) {
  const Float2 pixels = picture.Size();
  cairo_t* canvas = _surface->Drawing.get();
  cairo_save(canvas);
  cairo_translate(canvas, corner.X + size.X / 2, corner.Y + size.Y / 2);
  cairo_rotate(canvas, degrees * std::numbers::pi / 180);
  cairo_translate(canvas, -size.X / 2, -size.Y / 2);
  cairo_scale(canvas, size.X / pixels.X, size.Y / pixels.Y);
  cairo_set_source_surface(canvas, picture._pixels->Surface.get(), 0, 0);
  cairo_paint(canvas);
  cairo_restore(canvas);
}

// The copy shares the page's surface, so what is drawn on the page before Finish still gets into
// the PDF.
void PdfDocument::Append(const PdfPage& page) { _pages.push_back(page); }

std::vector<std::uint8_t> PdfDocument::Finish() {
  // Declared before the surface and so destroyed after it: if a check throws, cairo may still
  // write to these bytes while the surface is being destroyed.
  std::vector<std::uint8_t> content;
  const SurfaceHandle document(cairo_pdf_surface_create_for_stream(AppendTo, &content, 0, 0));
  const CanvasHandle canvas(cairo_create(document.get()));
  for (const PdfPage& page : _pages) {
    const PdfPage::Surface& drawn = *page._surface;
    Check(cairo_status(drawn.Drawing.get()));
    // cairo takes a new size only before anything is drawn on the current page, so this precedes
    // the painting. It also replaces the size of 0 given at creation.
    cairo_pdf_surface_set_size(document.get(), drawn.Width, drawn.Height);
    cairo_set_source_surface(canvas.get(), drawn.Recording.get(), 0, 0);
    cairo_paint(canvas.get());
    cairo_show_page(canvas.get());
  }
  Check(cairo_status(canvas.get()));
  // Finishing writes the rest of the PDF, so the bytes are complete only after this call, and its
  // own errors need the check that follows.
  cairo_surface_finish(document.get());
  Check(cairo_surface_status(document.get()));
  return content;
}

}  // namespace tessor::engine
