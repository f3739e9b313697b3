#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "math/vectors/Float2.h"

namespace tessor::engine {

// A point of a path on a PdfPage.
struct PdfPoint {
  Float2 Position;
  bool Control = false;  // a Bézier control point; two in a row make a cubic curve to the next point
};

// A TrueType face at one size, for measuring text and writing it on a PdfPage.
class PdfFont {
 public:
  explicit PdfFont(std::span<const std::uint8_t> ttf);
  float Size = 12;
  float Height() const;  // ascent plus descent
  float Width(std::string_view text) const;
  std::string Shorten(std::string_view text, float width) const;  // ends in "…" if the text is wider than `width`

 private:
  friend class PdfPage;
  struct Face;
  std::shared_ptr<Face> _face;
};

// A picture for a PdfPage. However often it is drawn, it is decoded and stored in the document only once.
class PdfPicture {
 public:
  explicit PdfPicture(std::span<const std::uint8_t> png);
  Float2 Size() const;  // pixels

 private:
  friend class PdfPage;
  struct Pixels;
  std::shared_ptr<const Pixels> _pixels;
};

// A page that is drawn on and then appended to a PdfDocument. Positions are in points from the top left, with y down.
// Colours are 0xAARRGGBB, and their alpha is ignored.
class PdfPage {
 public:
  PdfPage(float width, float height);
  float PenWidth = 1;
  std::uint32_t PenColour = 0, BrushColour = 0;

  void Fill(std::span<const PdfPoint> path);
  void Fill(std::span<const std::vector<PdfPoint>> rings);  // one area with holes, even-odd
  void Path(std::span<const PdfPoint> path, std::uint32_t colour, float width, bool fill, bool close);
  void Text(const PdfFont& font, std::string_view text, Float2 baseline, int degrees = 0);  // counter-clockwise
  // Draws a white outline for a Text call with the same arguments, which keeps the text readable over lines and
  // pictures.
  void Halo(const PdfFont& font, std::string_view text, Float2 baseline, int degrees = 0);
  // Centres the text in a frame. It is broken into lines and made smaller so that it fits, and cut short if it is still
  // too long.
  void TextBox(const PdfFont& font, std::string_view text, Float2 corner, Float2 size, std::uint32_t frame,
               std::optional<std::uint32_t> background = {});
  void Image(const PdfPicture& picture, Float2 corner, Float2 size, int degrees = 0);  // clockwise, about its centre

  // Not used by the planner:
  void Stroke(std::span<const PdfPoint> path);

 private:
  friend class PdfDocument;
  struct Surface;
  std::shared_ptr<Surface> _surface;
};

// Collects pages and writes them as the bytes of one PDF file.
class PdfDocument {
 public:
  void Append(const PdfPage& page);
  std::vector<std::uint8_t> Finish();  // throws on any error of the writer

 private:
  std::vector<PdfPage> _pages;
};

}  // namespace tessor::engine
