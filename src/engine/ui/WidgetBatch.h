#pragma once
#include <array>
#include <cstddef>
#include <span>
#include <string_view>
#include <vector>

#include "engine/graphics/Font.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/UserInterface.h"

namespace tessor::engine {

// Where a vertex takes its colour from, beside its own.
enum class Ink { Plain, Sprite, Glyph, Picture };

struct WidgetVertex {
  Float2 Position;    // pixels from the bottom left
  Float2 Coordinate;  // in the texture
  Float4 Colour;
  float Ink;
};

// Vertices that are drawn at once, four a quad.
struct WidgetRun {
  int Clip;
  std::array<Ref<Texture>, 4> Textures;  // by Ink
  std::size_t First, Count;              // vertices
};

// Collects what widgets draw: the quads of a frame, in as few runs as possible.
class WidgetBatch {
 public:
  // Lets every widget draw that can be seen.
  void Collect(const UserInterface& interface);
  std::span<const WidgetVertex> Vertices() const { return _vertices; }
  std::span<const WidgetRun> Runs() const { return _runs; }

  const UiRoot& Root() const { return *_widget.Root; }

  // For widgets. Rectangles are in the widget's units; a colour's alpha is multiplied by those above.
  void Rectangle(const Rect& rect, const Float4& colour);
  void Sprite(std::string_view name, const Rect& rect, const Float4& colour);
  void Picture(const Ref<Texture>& picture, const Rect& rect, const Float4& colour);

  // The pixels around a point of the widget: whole ones of the screen, unless the widget is turned or scaled.
  Placement PixelsAt(Float2 point) const;
  void Rectangle(const Placement& pixels, const Rect& rect, const Float4& colour);
  void Text(const Placement& pixels, Float2 start, const Font& font, std::span<const PlacedGlyph> glyphs,
            const Float4& colour);

 private:
  using Corners = std::array<Float2, 4>;  // bottom left, bottom right, top right, top left
  void Quad(Ink ink, const Ref<Texture>& texture, const Corners& positions, const Corners& coordinates,
            const Float4& colour);
  WidgetRun& RunFor(Ink ink, const Ref<Texture>& texture);

  ShownWidget _widget;  // the one that draws now
  std::vector<WidgetVertex> _vertices;
  std::vector<WidgetRun> _runs;
};

}  // namespace tessor::engine
