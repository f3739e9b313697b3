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

// Which texture a vertex samples. The sample is multiplied by the vertex's own colour; Plain samples none.
enum class Ink { Plain, Sprite, Glyph, Picture };

struct WidgetVertex {
  Float2 Position;    // pixels from the bottom left
  Float2 Coordinate;  // in the texture
  Float4 Colour;
  float Ink;
};

// The vertices of one draw call, four to a quad. They share a clip region and their textures.
struct WidgetRun {
  int Clip;
  std::array<Ref<Texture>, 4> Textures;  // indexed by Ink
  std::size_t First, Count;              // vertices
};

// Collects what widgets draw: the quads of a frame, in as few runs as possible.
class WidgetBatch {
 public:
  // Calls Draw on every visible widget.
  void Collect(const UserInterface& interface);
  std::span<const WidgetVertex> Vertices() const { return _vertices; }
  std::span<const WidgetRun> Runs() const { return _runs; }

  const UiRoot& Root() const { return *_widget.Root; }

  // Widgets call these from Draw. Rectangles are in the widget's units, and a colour's alpha is multiplied by the alpha
  // of the widget's ancestors.
  void Rectangle(const Rect& rect, const Float4& colour);
  void Sprite(std::string_view name, const Rect& rect, const Float4& colour);
  void Picture(const Ref<Texture>& picture, const Rect& rect, const Float4& colour);

  // A coordinate system in pixels with its origin at this point of the widget. It is aligned to the screen's pixels
  // unless the widget is rotated or scaled.
  Placement PixelsAt(Float2 point) const;
  void Rectangle(const Placement& pixels, const Rect& rect, const Float4& colour);
  void Text(const Placement& pixels, Float2 start, const Font& font, std::span<const PlacedGlyph> glyphs,
            const Float4& colour);

 private:
  using Corners = std::array<Float2, 4>;  // bottom left, bottom right, top right, top left
  void Quad(Ink ink, const Ref<Texture>& texture, const Corners& positions, const Corners& coordinates,
            const Float4& colour);
  WidgetRun& RunFor(Ink ink, const Ref<Texture>& texture);

  ShownWidget _widget;  // the widget whose Draw is running
  std::vector<WidgetVertex> _vertices;
  std::vector<WidgetRun> _runs;
};

}  // namespace tessor::engine
