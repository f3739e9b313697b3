/*
 * Draws into small off-screen targets or the window and reads the pixels back to check them. The
 * fixture binds a target and starts drawing in pixel coordinates, where y = 5 is row 5 of the
 * picture read back. A primitive runs from Begin through Emit to End; colour and texture
 * coordinate are state that later vertices take over, while the material in use is read only at
 * End. Most checks look at single pixels beside an edge, where an error of one pixel shows; the
 * plan is compared as a whole picture.
 */
#include "engine/graphics/Colours.h"
#include "engine/graphics/ImmediateDrawing.h"

#include <gtest/gtest.h>

#include "Picture.h"
#include "engine/Stage.h"
#include "engine/graphics/Font.h"
#include "engine/graphics/GlContext.h"
#include "engine/services/Resources.h"

namespace tessor::engine {
namespace {

class DrawingTest : public testing::Test {
 protected:
  DrawingTest() { StartIn(_target); }

  // Binding comes first, as drawing goes to the bound target. Tests with a target of their own
  // call this again, since viewport and pixel space depend on its size.
  void StartIn(const RenderTexture& target) {
    target.BindAsTarget();
    const Rect all{0, 0, float(target.Width()), float(target.Height())};
    Immediate.Start(Float4x4::Identity(), all);
    Immediate.PixelSpace();
  }

  void Corners(Rect rect, float z = 0) {
    const Float2 corners[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
    for (const Float2 corner : corners) {
      // The coordinate must be set before Emit, which takes it along with the current colour.
      Immediate.TextureCoordinate(corner);
      Immediate.Emit({rect.X + corner.X * rect.Width, rect.Y + corner.Y * rect.Height, z});
    }
  }

  void Quad(Rect rect, Float4 colour, float z = 0) {
    Immediate.Begin(PrimitiveKind::Quads);
    Immediate.Colour(colour);
    Corners(rect, z);
    Immediate.End();
  }

  Stage _stage{{}, Stage::Windowed(320, 200)};
  // Refers into _stage, so it has to be declared after it.
  ImmediateDrawing& Immediate = _stage.Application().Immediate;
  RenderTexture _target{64, 32};
};

TEST_F(DrawingTest, FillsExactPixels) {
  // Covers columns 10 to 29 and rows 5 to 12, as the far edges 30 and 13 no longer count. The blue
  // quad then takes just the last pixel, (29, 12).
  Quad({10, 5, 20, 8}, Red);
  Quad({29, 12, 1, 1}, Blue, -50'000);  // depth neither hides nor clips
  const Ref<Texture> picture = _target.Read();
  EXPECT_EQ(picture->At(10, 5), Red);
  EXPECT_EQ(picture->At(9, 5).W, 0);
  EXPECT_EQ(picture->At(10, 4).W, 0);
  EXPECT_EQ(picture->At(28, 12), Red);
  EXPECT_EQ(picture->At(29, 12), Blue);
  EXPECT_EQ(picture->At(30, 12).W, 0);
  EXPECT_EQ(picture->At(29, 13).W, 0);
}

TEST_F(DrawingTest, DrawsLinesThroughPixelCentres) {
  Immediate.Begin(PrimitiveKind::Lines);
  Immediate.Colour(Red);
  // The centre of row 7 lies at 7.5; a line at 7 or 8 would run between two rows and could fall on
  // either.
  Immediate.Emit({0, 7.5f, 0});
  Immediate.Emit({64, 7.5f, 0});
  Immediate.Colour(Blue);
  Immediate.Emit({20.5f, 32, 0});
  Immediate.Emit({20.5f, 0, 0});
  Immediate.End();
  const Ref<Texture> picture = _target.Read();
  EXPECT_EQ(picture->At(5, 7), Red);
  // Alpha is never negative, so a sum of 0 means that both neighbours are empty.
  EXPECT_EQ(picture->At(5, 6).W + picture->At(5, 8).W, 0);
  EXPECT_EQ(picture->At(20, 30), Blue);
  EXPECT_EQ(picture->At(19, 30).W + picture->At(21, 30).W, 0);
}

TEST_F(DrawingTest, ClipsToTheViewportAndRestoresIt) {
  // Columns 8 to 23 and rows 8 to 15 stay open; the red quad is larger than that on all sides.
  const Rect clip{8, 8, 16, 8};
  Immediate.Save();
  Immediate.PixelSpace(clip);
  Immediate.Viewport(clip);
  Quad({0, 0, 64, 32}, Red);
  Immediate.Restore();
  // Lies outside the clip, so it appears only if Restore brought back both the viewport and the
  // pixel space.
  Quad({40, 0, 4, 4}, Blue);
  const Ref<Texture> picture = _target.Read();
  EXPECT_EQ(picture->At(8, 8), Red);
  EXPECT_EQ(picture->At(23, 15), Red);
  EXPECT_EQ(picture->At(7, 8).W + picture->At(24, 8).W + picture->At(8, 16).W, 0);
  EXPECT_EQ(picture->At(40, 0), Blue);
}

TEST_F(DrawingTest, ReadsMaterialsWhenAPrimitiveEnds) {
  auto picture = New<Texture>(2, 2, false);
  std::ranges::fill(picture->Edit(), Pixel{0, 255, 0, 255});
  Material material{"2D/Texture"};
  Immediate.Use(material);
  Immediate.Begin(PrimitiveKind::Quads);
  Immediate.Colour({1, 1, 1, 1});
  Corners({0, 0, 10, 10});
  // Set after the vertices but before End, and still drawn: Use keeps hold of the material itself,
  // which therefore has to live until End.
  material.MainTexture = picture;
  Immediate.End();
  EXPECT_EQ(_target.Read()->At(5, 5), Float4(0, 1, 0, 1));

  // The lower of two rows turns blue. Stretched over 10 pixels it fills y = 0 to 5, so (5, 1)
  // changes and (5, 8) stays green.
  std::ranges::fill(picture->EditRows(0, 1), Pixel{0, 0, 255, 255});
  Quad({0, 0, 10, 10}, {1, 1, 1, 1});
  EXPECT_EQ(_target.Read()->At(5, 1), Blue) << "changed rows are sent again";
  EXPECT_EQ(_target.Read()->At(5, 8), Float4(0, 1, 0, 1));

  material.MainTexture = {};
  material.Colour = Blue;
  Quad({0, 0, 10, 10}, {1, 1, 1, 1});
  EXPECT_EQ(_target.Read()->At(5, 5), Blue) << "no picture is a white one";
}

TEST_F(DrawingTest, ShowsEveryPrimitiveToItsObserver) {
  std::vector<std::pair<PrimitiveKind, std::size_t>> seen;
  Immediate.Observer = [&](PrimitiveKind kind, const Material&, std::span<const Vertex> vertices) {
    seen.emplace_back(kind, vertices.size());
  };
  // Neither an End without Begin nor a primitive without vertices reaches the observer.
  Immediate.End();
  Immediate.Begin(PrimitiveKind::Lines);
  Immediate.End();
  Quad({0, 0, 1, 1}, Red);
  // The triangle covers (10, 10), as 10/64 + 10/32 is below 1. The small quad does not, so the red
  // pixel proves that Draw painted the list.
  const VertexList list{{{{0, 0, 0}, {0, 0}, Red}, {{64, 0, 0}, {0, 0}, Red}, {{0, 32, 0}, {0, 0}, Red}}};
  Immediate.Draw(PrimitiveKind::Triangles, list);
  const std::vector<std::pair<PrimitiveKind, std::size_t>> expected{{PrimitiveKind::Quads, 4},
                                                                    {PrimitiveKind::Triangles, 3}};
  EXPECT_EQ(seen, expected);
  EXPECT_EQ(_target.Read()->At(10, 10), Red);
}

// A plan as the 2D views draw it: hatching, a picture, texts upright and turned.
TEST_F(DrawingTest, DrawsAPlan) {
  const auto file = [](const char* name) { return Resource(name).value(); };
  Font font({file("fonts/OpenSans-Regular")});
  const Material picture{.Shader = "2D/Texture", .MainTexture = Texture::DrawSvg(file("pictures/Wall"), 96)};
  RenderTexture target(400, 240);
  StartIn(target);
  Quad({0, 0, 400, 240}, {1, 1, 1, 1});
  Immediate.Begin(PrimitiveKind::Lines);
  Immediate.Colour({0.85f, 0.88f, 0.9f, 1});
  // Each pass emits both ends of one line. Starting at 20.5 keeps the lines on pixel centres: 19
  // upright and 11 level ones.
  for (float x = 20.5f; x < 400; x += 20) Immediate.Emit({x, 0, 0}), Immediate.Emit({x, 240, 0});
  for (float y = 20.5f; y < 240; y += 20) Immediate.Emit({0, y, 0}), Immediate.Emit({400, y, 0});
  Immediate.End();
  Quad({40, 40, 200, 12}, Grey);
  Quad({40, 40, 12, 160}, Grey);

  const auto write = [&](std::string_view text, int size, Float2 start, float angle) {
    // The text's own axes: `up` is `along` turned by a quarter. At angle 0 they are (1, 0) and (0,
    // 1), and the glyph offsets apply unchanged.
    const Float2 along(std::cos(angle), std::sin(angle)), up(-along.Y, along.X);
    Immediate.Use(*font.GlyphMaterial());
    Immediate.Begin(PrimitiveKind::Quads);
    Immediate.Colour({0.1f, 0.15f, 0.2f, 1});
    for (const PlacedGlyph& placed : font.Shape(text, size)) {
      const Glyph& glyph = *placed.Glyph;
      // Starts at the upper left and goes round in the same order as glyph.Corners; another order
      // would twist or mirror the letters.
      const Float2 offsets[] = {{0, 0}, {glyph.Width, 0}, {glyph.Width, -glyph.Height}, {0, -glyph.Height}};
      for (int corner = 0; corner < 4; ++corner) {
        const Float2 point = placed.Position + offsets[corner], place = start + along * point.X + up * point.Y;
        Immediate.TextureCoordinate(glyph.Corners[corner]);
        Immediate.Emit({place.X, place.Y, 0});
      }
    }
    Immediate.End();
  };
  write("Wandlänge 2,35 m", 14, {80, 60}, 0);
  write("Wandlänge 2,35 m", 14, {80, 80}, 0.5f);
  write("Fliese 30 × 60 cm", 24, {120, 200}, 0);
  // Without this the quad would still be drawn with the glyph material.
  Immediate.Use(picture);
  Quad({270, 60, 96, 96}, {1, 1, 1, 1});
  ExpectPicture("plan.png", *target.Read());
}

TEST_F(DrawingTest, ClearsTheWindowInEachFrame) {
  GlContext::Current().BindWindow();
  Immediate.Start(Float4x4::Identity(), {0, 0, 320, 200});
  // No pixel space is set here, so the identity matrix makes -1 to 1 span the whole window.
  Quad({-1, -1, 2, 2}, Red);
  EXPECT_EQ(_stage.Picture()->At(0, 0), Red);
  _stage.Frames();
  EXPECT_EQ(_stage.Picture()->At(0, 0), Float4(0, 0, 0, 1));
}

TEST(Drawing, OutlastsItsWindow) {
  const auto picture = New<Texture>(4, 4);
  std::ranges::fill(picture->Edit(), Pixel{0, 0, 255, 255});
  // The texture outlives the first window and must show in the second as well, so nothing it keeps
  // for drawing may depend on the window that is gone.
  for (int window = 0; window < 2; ++window) {
    Stage stage({}, Stage::Windowed(320, 200));
    RenderTexture target(8, 8);
    target.BindAsTarget();
    ImmediateDrawing& immediate = stage.Application().Immediate;
    immediate.Start(Float4x4::Identity(), {0, 0, 8, 8});
    const Material material{.Shader = "2D/Texture", .MainTexture = picture};
    immediate.Use(material);
    immediate.Begin(PrimitiveKind::Triangles);
    // One triangle covers the whole target: its long edge runs along x + y = 2 and just touches
    // the corner (1, 1).
    for (const Float3 corner : {Float3(-1, -1, 0), Float3(3, -1, 0), Float3(-1, 3, 0)}) immediate.Emit(corner);
    immediate.End();
    EXPECT_EQ(target.Read()->At(4, 4), Blue);
    // Resizing gives a target of the new size with clear pixels, not the old picture.
    target.Resize(3, 9);
    EXPECT_EQ(target.Read()->Height(), 9);
    EXPECT_EQ(target.Read()->At(1, 1).W, 0);
  }
  EXPECT_EQ(RenderTexture(5, 6).Read()->Width(), 5) << "clear pixels without a window";
}

}  // namespace
}  // namespace tessor::engine
