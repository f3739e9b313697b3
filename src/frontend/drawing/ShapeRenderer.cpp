/*
 * Turns the shapes of a view into coloured and textured triangles in a ShapeCache. Render opens
 * the cache entry of a shape and points _target at it, then the visit calls the Accept for its
 * type, which fills the entry. Shapes come in pixels with y down, and the vertices are flipped to
 * y up at the last step, in MakeVertex. Fills, strokes and grounds go to the untextured triangles,
 * while glyphs, icons and pictures become pieces that are drawn over them. Accept and the helpers
 * work only during Render, since they write to _target.
 */
#include "frontend/drawing/ShapeRenderer.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "catalogue/resources/ResourcesProvider.h"
#include "engine/Log.h"
#include "engine/graphics/Font.h"
#include "frontend/drawing/CoreTexture.h"
#include "geometry/Convert.h"
#include "geometry/TextureDescriptors.h"
#include "geometry/Triangulation2D.h"
#include "geometry/shapes/tools/RingTools.h"
#include "math/polygons/PolygonTools.h"
#include "math/primitives/BoundingBoxN.h"
#include "math/primitives/Triangle.h"
#include "math/vectors/Float2Extensions.h"
#include "model/settings/Settings.h"
#include "utility/Text.h"
#include "views/drawing/AnchorPointHelper.h"
#include "views/drawing/ShapeOutliner.h"

namespace tessor {
namespace {

constexpr double CurveFlatness = 0.25;  // pixels
// Larger outlines skip the search for a fan centre and are triangulated through the cache of the
// shape.
constexpr std::size_t MostFannedCorners = 8;
constexpr float IconGap = 3;                                                          // pixels
// Texture coordinates have v = 1 at the top. The corners follow the order of Box, so the two can
// be paired by index.
constexpr Quad WholeTexture{Float2(0, 1), Float2(1, 1), Float2(1, 0), Float2(0, 0)};  // from the top left clockwise

bool IsVisible(const Brush& brush) { return brush.Color.W > 0; }
bool IsVisible(const Pen& pen) { return pen.Color.W > 0 && pen.Width > 0; }

// A stroke one pixel wide is sharp only through pixel centres, so its points are snapped to them.
bool IsSnapped(const Pen& pen) { return pen.Width == 1; }
// Both 12.0 and 12.9 become 12.5. Floor also works below zero, where -0.2 becomes -0.5.
Float2 SnapToPixel(Float2 p) { return {std::floor(p.X) + 0.5f, std::floor(p.Y) + 0.5f}; }

std::vector<Float2> TrySnapToPixel(std::vector<Float2> points, const Pen& pen) {
  if (IsSnapped(pen)) std::ranges::transform(points, points.begin(), SnapToPixel);
  return points;
}

// Whether the outline can be filled by a triangle fan from the corner `centre`: all triangles wind the same way.
bool IsFanCentre(std::span<const Float2> outline, std::size_t centre) {
  const auto corner = [&](std::size_t i) { return outline[(centre + i) % outline.size()]; };
  float least = INFINITY, most = -INFINITY;
  for (std::size_t i = 1; i + 1 < outline.size(); ++i) {
    const float weight = Triangle::Weight(corner(0), corner(i), corner(i + 1));
    least = std::min(least, weight);
    most = std::max(most, weight);
  }
  return least >= 0 || most <= 0;
}

std::optional<std::size_t> FindFanCentre(std::span<const Float2> outline) {
  // Bounds the work: 8 corners need at most 8 centres with 6 triangles each.
  if (outline.size() > MostFannedCorners) return {};
  for (std::size_t i = 0; i < outline.size(); ++i)
    if (IsFanCentre(outline, i)) return i;
  return {};
}

std::vector<Float2> ToPixels(const Geom2D::Point2DCollection& points) {
  std::vector<Float2> pixels;
  pixels.reserve(points.size());
  for (const Point2D& point : points) pixels.push_back(Geom2D::Convert::Cast(point));
  return pixels;
}

// Lays out the glyphs of one line of text relative to its base point, in pixels with y down.
class TextLine {
 public:
  TextLine(engine::Font& font, const Text& text)
      : _kerning(text.KerningMultiplier), _descent(float(text.Size) / DescentShare) {
    for (const char32_t character : ToUtf32(text.TheText)) {
      _glyphs.push_back(font.Get(character, text.Size));
      // The width adds up the advances, and the height is that of the tallest glyph.
      _size = {_size.X + _glyphs.back().Advance, std::max(_size.Y, _glyphs.back().Height)};
    }
    // The block is the glyph height plus the descent. At font size 43 the descent is about 10, so
    // glyphs 30 high give a half height of 20 and, with the centre at 0, a baseline at y = 10.
    const float halfWidth = _size.X / 2, halfHeight = (_size.Y + _descent) / 2;
    _centre = AnchorPointHelper::CalculateCenterForAnchorPoint(text.BasePointPosition, {}, halfWidth, halfHeight);
    // Glyphs are sharp on whole pixels only.
    _start = {std::round(_centre.X - halfWidth), std::round(_centre.Y + halfHeight - _descent)};
  }

  Float2 Centre() const { return _centre; }
  Float2 Size() const { return _size; }

  // What the glyphs cover, with a small margin all round.
  BoundingBoxN<Float2> Ground() const {
    // At font size 52 the descent is about 12.1, which gives a margin of 3 pixels.
    const Float2 margin(std::round(_descent / 4));  // less than what keeps a length off its line
    std::vector<Float2> corners;
    ForEachGlyph([&](const engine::Glyph& glyph, Float2 topLeft) {
      corners.insert(corners.end(), {topLeft - margin, topLeft + Float2(glyph.Width, glyph.Height) + margin});
    });
    // Needs at least one glyph to give a meaningful box; the caller returns early for an empty
    // text.
    return BoundingBoxN<Float2>::FromPoints(corners);
  }

  // Calls `draw(glyph, its top left corner)`.
  template <class Draw>
  void ForEachGlyph(Draw draw) const {
    float pen = 0;
    for (const engine::Glyph& glyph : _glyphs) {
      // Only the drawn position is rounded, while `pen` keeps its fraction, so errors don't add
      // up. Steps of 7.4 put the glyphs at 0, 7 and 15, where rounding each step would give 14.
      // Top is subtracted because y points down and a glyph stands above the baseline.
      draw(glyph, _start + Float2(std::round(pen), -glyph.Top));
      pen += _kerning * glyph.Advance;
    }
  }

 private:
  static constexpr float DescentShare = 4.3f;  // the descent is the font size divided by this

  std::vector<engine::Glyph> _glyphs;
  float _kerning, _descent;
  Float2 _size, _centre;
  Float2 _start;  // left end of the baseline
};

// The corners of a rectangle, clockwise on the screen from the top left.
Quad Box(Float2 centre, Float2 size) {
  const Float2 half = size / 2, other(half.X, -half.Y);
  return {centre - half, centre + other, centre + half, centre - other};
}

// Turns corners given relative to the base point and moves them to their place in the view. The
// base is rounded so that a text without rotation keeps its glyphs on whole pixels.
Quad Placed(const Text& text, Quad corners) {
  const Float2 base(std::round(text.BasePoint.X), std::round(text.BasePoint.Y));
  for (Float2& corner : corners) corner = base + Rotate(corner, text.Rotation);
  return corners;
}

PictureDownload StartDownload(const Ref<const ITextureDescriptor>& descriptor, IResourcesProvider& provider) {
  // The empty result has no material, which tells the caller to draw nothing.
  if (!descriptor) return {};
  const auto material = New<engine::Material>(engine::Material{"2D/Texture"});
  const Ref<IDownloadToken> token = provider.StartLoadingTexture(descriptor);
  // Holds the material by Ref, because the pieces and runs share it and must see the texture when
  // it arrives. The token is captured as a plain reference, since a Ref to it inside its own
  // callback could keep it alive for good.
  const auto show = [material, &token = *token] {
    material->MainTexture = As<CoreTexture>(ResultOf<Ref<ITexture>>(token))->Image;
  };
  // A finished download is shown at once, so the picture is there in the first frame.
  if (token->IsDownloaded()) {
    show();
  } else {
    token->DownloadFinished(show);
  }
  return {descriptor, token, material};
}

}  // namespace

// The view size is cut to whole pixels, as a fraction in the height would shift every flipped y
// off the pixel grid.
ShapeRenderer::ShapeRenderer(ShapeCache& cache, const DrawingTools& tools, Float2 viewSize, Resources resources)
    : _cache(cache),
      _tools(tools),
      _resources(std::move(resources)),
      _viewSize(std::floor(viewSize.X), std::floor(viewSize.Y)) {}

// A shape that throws is logged and its half-filled entry removed, so the other shapes of the view
// are still drawn. _target is set anew for each shape and must not be used after the visit.
void ShapeRenderer::Render(IUiAdapterShape& shape) {
  try {
    _target = &_cache.ShapeUpdated(shape.Id(), shape.ZIndex);
    shape.Visit(*this);
  } catch (...) {
    engine::LogCurrentException();
    _cache.ShapeRemoved(shape.Id());
  }
}

void ShapeRenderer::Accept(UiAdapterShape<AreaShape>& shape) {
  const AreaShape& area = *shape.Shape();
  const bool isFilled = IsVisible(area.Brush), isStroked = IsVisible(area.Pen);
  if (!isFilled && !isStroked) return;
  // Curves become straight pieces here, so the fill and the stroke follow the same points.
  const Geom2D::RingCollection rings = Geom2D::RingTools::ShapeToRings(area.Area, CurveFlatness);
  if (isFilled) {
    // Small outlines without holes may be fanned without a triangulation. A fan can't leave out a
    // hole, and separate outlines can't share one, so those cases go to the triangle cache.
    const bool isOneOutline = rings.size() == 1 && rings[0].InnerRings.empty();
    if (isOneOutline && rings[0].Points.size() <= MostFannedCorners) {
      Fill(ToPixels(rings[0].Points), area.Brush.Color);
    } else {
      FillTriangles(_target->Fill.GetBodyTriangles(rings), area.Brush.Color);
    }
  }
  // Only polygonal outlines are snapped to pixels: a snapped curve would look like a staircase.
  if (isStroked) StrokeRings(rings, area.Pen, IsSnapped(area.Pen) && area.Area.IsPolygonal());
}

void ShapeRenderer::Accept(UiAdapterShape<PolygonShape>& shape) {
  const PolygonShape& polygon = *shape.Shape();
  // Render catches this, so the polygon is logged and not drawn.
  if (polygon.Path.size() < 3) throw InvalidOperationError("Polygon length is less then 3");
  // Snapping comes first because it can merge points: (3.1, 5.2) and (3.8, 5.9) both become (3.5,
  // 5.5), and the repeated one is then dropped. The fill uses the snapped outline too, so it meets
  // its stroke.
  const std::vector<Float2> outline = PolygonTools::WithoutRepeatedPoints(TrySnapToPixel(polygon.Path, polygon.Pen));
  if (IsVisible(polygon.Brush)) Fill(outline, polygon.Brush.Color);
  if (IsVisible(polygon.Pen)) StrokePolygon(outline, polygon.Pen);
}

void ShapeRenderer::Accept(UiAdapterShape<Pie>& shape) {
  const Pie& pie = *shape.Shape();
  const Float2 radii(pie.RadiusX, pie.RadiusY);
  const float step = ShapeHelper::GetRotationStep((pie.RadiusX + pie.RadiusY) / 2);
  // Every arc uses the same angles and step, whatever its offset. The stroke below depends on
  // this, as it pairs inner and outer points by index.
  const auto arc = [&](float offset) {
    return ShapeHelper::TransformArcToLineSegments(pie.Location, pie.StartDegree.ToDegrees(), pie.EndDegree.ToDegrees(),
                                                   radii + Float2(offset), step);
  };
  if (IsVisible(pie.Brush)) {
    const std::vector<Float2> points = arc(0);
    // A fan of triangles from the centre, one for each piece of the arc.
    for (std::size_t i = 1; i < points.size(); ++i)
      FillTriangles(std::array{pie.Location, points[i - 1], points[i]}, pie.Brush.Color);
  }
  if (IsVisible(pie.Pen)) {
    // The pen lies half on each side of the arc: radius 50 and width 4 give arcs at 48 and 52.
    // Only the arc is stroked, not the two straight edges.
    const std::vector<Float2> inner = arc(-pie.Pen.Width / 2), outer = arc(pie.Pen.Width / 2);
    for (std::size_t i = 1; i < inner.size(); ++i)
      AddQuad({inner[i - 1], inner[i], outer[i], outer[i - 1]}, pie.Pen.Color);
  }
}

void ShapeRenderer::Accept(UiAdapterShape<Path>& shape) {
  const Path& path = *shape.Shape();
  if (!IsVisible(path.Pen) || path.Points.size() < 2) return;
  // Only the first segment of a path is drawn; further points are ignored.
  StrokeLine(path.Points[0], path.Points[1], path.Pen);
}

void ShapeRenderer::Accept(UiAdapterShape<BatchShape>& shape) {
  const BatchShape& batch = *shape.Shape();
  // Two line points make one quad of 6 vertices, so each point counts for 3: 10 points are 5 lines
  // and 30 vertices.
  _target->Triangles.reserve(batch.Triangles.size() + 3 * batch.Lines.size());
  if (IsVisible(batch.Brush)) FillTriangles(batch.Triangles, batch.Brush.Color);
  if (!IsVisible(batch.Pen)) return;
  // Points are taken in pairs, and a last point without a partner is ignored.
  for (std::size_t i = 0; i + 1 < batch.Lines.size(); i += 2) StrokeLine(batch.Lines[i], batch.Lines[i + 1], batch.Pen);
}

void ShapeRenderer::Accept(UiAdapterShape<Image>& shape) {
  const Image& image = *shape.Shape();
  PictureDownload& picture = _target->Picture;
  // The entry keeps its picture from the last update, so moving or turning an image doesn't start
  // its download again. The resources are asked for only when a download is needed.
  if (!SameTexture(picture.Descriptor, image.Texture)) picture = StartDownload(image.Texture, _resources());
  if (!picture.Material) return;
  Quad corners = Box({}, image.Scale);
  // The box is turned around its own centre first and then moved to Location; the other order
  // would swing it around the origin of the view.
  for (Float2& corner : corners) corner = image.Location + Rotate(corner, image.Rotation);
  // The piece shares the material of the download, so the texture appears in the cached run when
  // it arrives, without a new update of the shape.
  TexturedPiece piece{.Material = picture.Material, .Triangles = {}, .IsDownloaded = true};
  AddTexturedQuad(piece, corners, {1, 1, 1, 1}, WholeTexture);
  _target->Pieces.push_back(std::move(piece));
}

void ShapeRenderer::Accept(UiAdapterShape<LineShape>&) {
  throw InvalidOperationError("A line without ends can't be drawn: the view gives its visible part.");
}

void ShapeRenderer::Accept(UiAdapterShape<Text>& shape) {
  const Text& text = *shape.Shape();
  // Returns before the editing part as well, so a text that isn't drawn can't be clicked.
  if (!IsVisible(text.Brush) || text.TheText.empty()) return;
  const TextLine line(*_tools.DynamicFont, text);
  // The ground goes to the untextured triangles, which are drawn before the glyphs.
  if (IsVisible(text.Ground)) {
    const BoundingBoxN<Float2> ground = line.Ground();
    AddQuad(Placed(text, Box(ground.GetCenter(), ground.GetDimensions())), text.Ground.Color);
  }
  TexturedPiece glyphs{_tools.DynamicFont->GlyphMaterial(), {}};
  line.ForEachGlyph([&](const engine::Glyph& glyph, Float2 topLeft) {
    const Float2 size(glyph.Width, glyph.Height);
    AddTexturedQuad(glyphs, Placed(text, Box(topLeft + size / 2, size)), text.Brush.Color, glyph.Corners);
  });
  _target->Pieces.push_back(std::move(glyphs));
  if (text.IsEditable) AddEditing(shape, line.Centre(), line.Size());
}

// Adds the pencil icon to the left of an editable text, and a hit box that covers both.
void ShapeRenderer::AddEditing(UiAdapterShape<Text>& shape, Float2 centre, Float2 size) {
  const Text& text = *shape.Shape();
  const float side = size.Y;
  // For a text of 40 by 10 around x = 0, the box is 50 wide before scaling. Its centre moves left
  // by 5, so it reaches from -30 to 20 and adds one icon width on the left.
  const Float2 hit = Float2(size.X + side, side) * Settings::AdditionalDimensionHitboxScale;
  _target->Editable = {As<UiAdapterShape<Text>>(shape.shared_from_this()),
                       Placed(text, Box(centre - Float2(side / 2, 0), hit))};
  // Without an icon the text can still be clicked, since the hit box is already set.
  if (!_tools.EditDimensionIcon) return;
  TexturedPiece icon{_tools.EditDimensionIcon, {}};
  // In the same example the centre of the icon lies at -(20 + 5 + 3) = -28, which leaves a gap of
  // 3 to the text.
  const Quad square = Box(centre - Float2(size.X / 2 + side / 2 + IconGap, 0), {side, side});
  AddTexturedQuad(icon, Placed(text, square), text.Brush.Color, WholeTexture);
  _target->Pieces.push_back(std::move(icon));
}

void ShapeRenderer::Accept(UiAdapterShape<TheGridShape>& shape) {
  const TheGridShape& grid = *shape.Shape();
  const auto colour = [&](int line, int bigLineOffset) {
    return ((line - bigLineOffset) % Settings::BigGridLineEvery == 0 ? grid.BigLinePen : grid.SmallLinePen).Color;
  };
  for (int i = 0; i < grid.VerticalLines; ++i) {
    // Computed from the index, so rounding errors don't grow from line to line. The quad from x to
    // x + 1 covers exactly one column of pixels, and only the colour of the pen is used, not its
    // width.
    const float x = std::floor(grid.FirstVerticalLineOffset + float(i) * grid.LinesStep);
    AddQuad({Float2(x, 0), Float2(x + 1, 0), Float2(x + 1, _viewSize.Y), Float2(x, _viewSize.Y)},
            colour(i, grid.VerticalBigLineOffset));
  }
  for (int i = 0; i < grid.HorizontalLines; ++i) {
    const float y = std::floor(grid.FirstHorizontalLineOffset + float(i) * grid.LinesStep);
    AddQuad({Float2(0, y), Float2(_viewSize.X, y), Float2(_viewSize.X, y + 1), Float2(0, y + 1)},
            colour(i, grid.HorizontalBigLineOffset));
  }
}

void ShapeRenderer::Accept(EmptyShape&) {}

void ShapeRenderer::Fill(std::span<const Float2> outline, Float4 colour) {
  const std::optional<std::size_t> centre = FindFanCentre(outline);
  // The triangulation is kept in the Fill of the shape, which survives updates.
  if (!centre) return FillTriangles(_target->Fill.GetBodyTriangles({Triangulation2D::ToRing(outline)}), colour);
  const auto corner = [&](std::size_t i) { return outline[(*centre + i) % outline.size()]; };
  // n corners give n - 2 triangles, all starting at the fan centre. Outlines reduced to one or two
  // points add nothing.
  for (std::size_t i = 1; i + 1 < outline.size(); ++i)
    FillTriangles(std::array{corner(0), corner(i), corner(i + 1)}, colour);
}

// Takes three corners per triangle, one triangle after the other, and adds them to what the shape
// already has.
void ShapeRenderer::FillTriangles(std::span<const Float2> corners, Float4 colour) {
  for (const Float2& corner : corners) _target->Triangles.push_back(MakeVertex(corner, colour));
}

void ShapeRenderer::StrokeLine(Float2 start, Float2 end, const Pen& pen) {
  // A horizontal line at y = 7.2 moves to 7.5, so with a width of 1 it fills exactly the row from
  // 7 to 8.
  if (IsSnapped(pen)) start = SnapToPixel(start), end = SnapToPixel(end);
  AddQuad(ShapeOutliner::OutlineLine(start, end, pen.Width), pen.Color);
}

void ShapeRenderer::StrokeRings(const Geom2D::RingCollection& rings, const Pen& pen, bool isSnapped) {
  for (const Geom2D::Ring& ring : rings) {
    std::vector<Float2> outline = ToPixels(ring.Points);
    if (isSnapped) std::ranges::transform(outline, outline.begin(), SnapToPixel);
    StrokePolygon(PolygonTools::WithoutRepeatedPoints(std::move(outline)), pen);
    // Holes are rings inside a ring, so they are stroked by the same steps, to any depth.
    StrokeRings(ring.InnerRings, pen, isSnapped);
  }
}

void ShapeRenderer::StrokePolygon(std::span<const Float2> outline, const Pen& pen) {
  for (const Quad& side : ShapeOutliner::OutlinePolygon(outline, 0.5f, pen.Width)) AddQuad(side, pen.Color);
}

void ShapeRenderer::AddTexturedQuad(TexturedPiece& piece, const Quad& corners, Float4 colour, const Quad& texture) {
  // Splits the quad along the diagonal from corner 0 to corner 2. Position and texture coordinate
  // share an index, so both quads must list their corners in the same order.
  for (const int i : {0, 1, 2, 0, 2, 3}) piece.Triangles.push_back(MakeVertex(corners[i], colour, texture[i]));
}

void ShapeRenderer::AddQuad(const Quad& corners, Float4 colour) {
  for (const int i : {0, 1, 2, 0, 2, 3}) _target->Triangles.push_back(MakeVertex(corners[i], colour));
}

engine::Vertex ShapeRenderer::MakeVertex(Float2 pixel, Float4 colour, Float2 textureCoordinate) const {
  // Flips y for the cache: in a view 600 high, a pixel at y = 10 becomes 590. Every vertex is made
  // here, so callers must pass y down and not flip it themselves.
  return {{pixel.X, _viewSize.Y - pixel.Y, 0}, textureCoordinate, colour};
}

}  // namespace tessor
