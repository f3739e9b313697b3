/*
 * Turns the widgets of one frame into a vertex list and the runs that draw it. Collect stores each
 * visible widget in _widget and calls its Draw, which calls back into Rectangle, Sprite, Picture
 * and Text. These all end in Quad, which takes alpha and clip region from _widget and asks RunFor
 * for a run before it adds the four vertices. Vertices and runs only grow at the end, so the order
 * of Shown is also the order of drawing.
 */
#include "engine/ui/WidgetBatch.h"

#include <algorithm>
#include <cmath>

#include "engine/Log.h"
#include "engine/ui/Sprite.h"

namespace tessor::engine {
namespace {

constexpr std::array<Float2, 4> WholePicture{Float2(0, 0), Float2(1, 0), Float2(1, 1), Float2(0, 1)};

// The order must be that of Corners, since Quad pairs the positions and the texture coordinates by
// index.
std::array<Float2, 4> CornersOf(float left, float bottom, float right, float top) {
  return {Float2(left, bottom), Float2(right, bottom), Float2(right, top), Float2(left, top)};
}

bool IsUpright(const Placement& placement) { return placement.UnitX.Y == 0 && placement.UnitY.X == 0; }

// The corners of the rectangle on the screen. An upright one is rounded to whole pixels, so that edges are sharp and
// neighbours meet, but never to less than one pixel.
std::array<Float2, 4> Place(const Placement& placement, const Rect& rect) {
  // The corners of a rotated rectangle keep their fractions, because rounding each by itself would
  // bend its edges.
  if (!IsUpright(placement)) {
    std::array<Float2, 4> corners = CornersOf(rect.X, rect.Y, rect.X + rect.Width, rect.Y + rect.Height);
    for (Float2& corner : corners) corner = placement.Apply(corner);
    return corners;
  }
  // Both edges are rounded, not the width: 10.4 to 20.6 becomes 10 to 21, and a neighbour that
  // starts at 20.6 starts at 21 too, without a gap.
  const Rect pixels = placement.Apply(rect);
  const float left = std::round(pixels.X), bottom = std::round(pixels.Y);
  float right = std::round(pixels.X + pixels.Width), top = std::round(pixels.Y + pixels.Height);
  // At X 10 with a width of 0.3 both edges round to 10, so right becomes 11. A width of zero stays
  // zero.
  if (right == left && pixels.Width > 0) right += 1;
  if (top == bottom && pixels.Height > 0) top += 1;
  return CornersOf(left, bottom, right, top);
}

}  // namespace

// Starts from empty lists on every call, so spans taken earlier from Vertices or Runs must not be
// used afterwards.
void WidgetBatch::Collect(const UserInterface& interface) {
  _vertices.clear();
  _runs.clear();
  for (const ShownWidget& shown : interface.Shown()) {
    const Rect visible =
        shown.Placement.Apply(shown.Widget->LocalRect()).ClippedTo(interface.Clips()[shown.Clip].Region);
    if (visible.Width == 0 || shown.Alpha == 0 || shown.Widget->Destroyed()) continue;
    // Must come before Draw: the drawing methods read placement, root, clip region and alpha from
    // here.
    _widget = shown;
    Guard([&] { shown.Widget->Draw(*this); });
  }
}

void WidgetBatch::Rectangle(const Rect& rect, const Float4& colour) { Rectangle(_widget.Placement, rect, colour); }

// Only the position follows `pixels`. Alpha and clip region are still those of the widget being
// drawn.
void WidgetBatch::Rectangle(const Placement& pixels, const Rect& rect, const Float4& colour) {
  Quad(Ink::Plain, {}, Place(pixels, rect), WholePicture, colour);
}

void WidgetBatch::Sprite(std::string_view name, const Rect& rect, const Float4& colour) {
  const SpriteAtlas* atlas = _widget.Root->Sprites.get();
  const SpriteInfo* sprite = atlas ? atlas->Find(name) : nullptr;
  if (!sprite) return;

  // A sprite is drawn in nine slices. Lines holds the four slice edges along one axis: the two outer edges, and between
  // them the two where the fixed borders meet the stretched middle.
  using Lines = std::array<float, 4>;
  // Borders that don't fit are shrunk in proportion. With size 30, low 20 and high 40, squeeze is
  // 0.5 and the lines are 0, 10, 10 and 30, so the middle vanishes. If all three are 0, the
  // comparison is false and nothing is divided by zero.
  const auto split = [](float start, float size, float low, float high) {
    const float squeeze = low + high > size ? size / (low + high) : 1;
    return Lines{start, start + low * squeeze, start + size - high * squeeze, start + size};
  };
  const Float4 border = sprite->Border;
  const Lines x = split(rect.X, rect.Width, border.X, border.Y), y = split(rect.Y, rect.Height, border.Z, border.W);
  // The border is in units, but the source rectangle is in texture pixels: 8 units at 2 pixels per
  // unit cut off 16 pixels.
  const Float4 inked = border * atlas->PixelsPerUnit();
  const Rect& source = sprite->Pixels;
  const Lines u = split(source.X, source.Width, inked.X, inked.Y), v = split(source.Y, source.Height, inked.Z, inked.W);
  const float width = float(atlas->Picture()->Width()), height = float(atlas->Picture()->Height());
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      const Rect part{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
      // Without borders only the middle slice has an area, which makes one quad instead of nine.
      if (part.Width <= 0 || part.Height <= 0) continue;
      // Adjoining slices share a line, so on an upright widget Place rounds it to the same pixel
      // for both.
      Quad(Ink::Sprite, atlas->Picture(), Place(_widget.Placement, part),
           CornersOf(u[column] / width, v[row] / height, u[column + 1] / width, v[row + 1] / height), colour);
    }
  }
}

void WidgetBatch::Picture(const Ref<Texture>& picture, const Rect& rect, const Float4& colour) {
  Quad(Ink::Picture, picture, Place(_widget.Placement, rect), WholePicture, colour);
}

Placement WidgetBatch::PixelsAt(Float2 point) const {
  const Placement& widget = _widget.Placement;
  const float unitsPerPixel = _widget.Root->UnitsPerPixel();
  Placement pixels{widget.Apply(point), widget.UnitX * unitsPerPixel, widget.UnitY * unitsPerPixel};
  // The product of the two scales may miss 1 by a rounding error, hence the tolerance. Within it
  // the axes become exactly 1 and the origin a whole pixel; otherwise the widget's rotation and
  // scale are kept.
  const bool plain = IsUpright(widget) && std::abs(pixels.UnitX.X - 1) < 1e-4f && std::abs(pixels.UnitY.Y - 1) < 1e-4f;
  if (plain) pixels = {{std::round(pixels.Origin.X), std::round(pixels.Origin.Y)}, {1, 0}, {0, 1}};
  return pixels;
}

void WidgetBatch::Text(const Placement& pixels, Float2 start, const Font& font, std::span<const PlacedGlyph> glyphs,
                       const Float4& colour) {
  const Ref<Texture>& atlas = font.GlyphMaterial()->MainTexture;
  for (const PlacedGlyph& placed : glyphs) {
    const Glyph& glyph = *placed.Glyph;
    const Float2 topLeft = start + placed.Position;
    Corners corners = CornersOf(topLeft.X, topLeft.Y - glyph.Height, topLeft.X + glyph.Width, topLeft.Y);
    // Glyphs bypass Place and aren't rounded here, so their alignment depends on `pixels` and on
    // their positions.
    for (Float2& corner : corners) corner = pixels.Apply(corner);
    // The glyph's corners are stored from the top left, the reverse of Corners, so index 3 goes
    // with the bottom left.
    Quad(Ink::Glyph, atlas, corners, {glyph.Corners[3], glyph.Corners[2], glyph.Corners[1], glyph.Corners[0]}, colour);
  }
}

void WidgetBatch::Quad(Ink ink, const Ref<Texture>& texture, const Corners& positions, const Corners& coordinates,
                       const Float4& colour) {
  const Float4 faded(colour.XYZ(), colour.W * _widget.Alpha);
  // Leaves before RunFor, so an invisible quad can't start a run.
  if (faded.W <= 0) return;
  RunFor(ink, texture).Count += 4;
  for (int i = 0; i < 4; ++i) _vertices.push_back({positions[i], coordinates[i], faded, float(ink)});
}

// The run that the next quad joins. A new run starts when the clip region changes or the quad needs another texture for
// its Ink.
WidgetRun& WidgetBatch::RunFor(Ink ink, const Ref<Texture>& texture) {
  // Only the last run is tried, because joining an older one would change what lies in front. Each
  // Ink has its own slot: a panel, a sprite and a text can share a run, while a second picture
  // with another texture starts a new one. Plain quads pass no texture, so their slot stays empty
  // and never prevents joining.
  const std::size_t kind = std::size_t(ink);
  const bool fits = !_runs.empty() && _runs.back().Clip == _widget.Clip &&
                    (!_runs.back().Textures[kind] || _runs.back().Textures[kind] == texture);
  // First is the current vertex count, which is right only because Quad adds its vertices after
  // this call.
  if (!fits) _runs.push_back({_widget.Clip, {}, _vertices.size(), 0});
  _runs.back().Textures[kind] = texture;
  return _runs.back();
}

}  // namespace tessor::engine
