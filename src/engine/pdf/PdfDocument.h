#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "math/vectors/Float2.h"

namespace tessor::engine {

struct PdfPoint {
  Float2 Position;
  bool Control = false;  // two control points make the next piece a cubic curve
};

class PdfFont {
 public:
  explicit PdfFont(std::span<const std::uint8_t> ttf);
  float Size = 12;
  float Height() const;  // ascent and descent
  float Width(std::string_view text) const;

 private:
  friend class PdfPage;
  struct Face;
  std::shared_ptr<Face> _face;
};

// A page that is not yet in a document. Points from the top left, y down; colours 0xAARRGGBB, AA ignored.
class PdfPage {
 public:
  PdfPage(float width, float height);
  float PenWidth = 1;
  std::uint32_t PenColour = 0, BrushColour = 0;

  void Stroke(std::span<const PdfPoint> path);
  void Fill(std::span<const PdfPoint> path);
  void Fill(std::span<const std::vector<PdfPoint>> rings);  // one area with holes, even-odd
  void Path(std::span<const PdfPoint> path, std::uint32_t colour, float width, bool fill, bool close);
  void Text(const PdfFont& font, std::string_view text, Float2 baseline, int degrees = 0);  // counter-clockwise
  // A white rim for the same text, which keeps it readable over lines and pictures.
  void Halo(const PdfFont& font, std::string_view text, Float2 baseline, int degrees = 0);
  void TextBox(const PdfFont& font, std::string_view text, Float2 corner, Float2 size, std::uint32_t frame,
               std::optional<std::uint32_t> background = {});
  void Image(std::span<const std::uint8_t> png, Float2 corner, Float2 size,
             int degrees = 0);  // clockwise, about its centre

 private:
  friend class PdfDocument;
  struct Surface;
  std::shared_ptr<Surface> _surface;
};

class PdfDocument {
 public:
  void Append(const PdfPage& page);
  std::vector<std::uint8_t> Finish();  // throws on any error of the writer

 private:
  std::vector<PdfPage> _pages;
};

}  // namespace tessor::engine
