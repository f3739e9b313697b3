/*
 * Tests helper functions and a 2D renderer with a bitmap font. The helpers are mostly checked by
 * going there and back, such as colour to HSL to colour, or against values that can be worked out
 * by hand. The font is built in memory from a descriptor and a small texture, first to provoke
 * errors and then to draw. The last test collects drawing commands on a stage, runs its frames and
 * compares the picture.
 */
#include <gtest/gtest.h>

#include <numeric>

#include "Picture.h"
#include "engine/Stage.h"
#include "engine/graphics/Camera.h"
#include "frontend/legacy/BitmapFont.h"
#include "frontend/legacy/CommandListRenderer.h"
#include "frontend/legacy/HelperOld.h"
#include "frontend/legacy/Misc.h"

namespace tessor {
namespace {

using namespace ReferenceCode;

TEST(HelperOld, ThrowsHitWhatTheyAreAimedAt) {
  for (const auto& [height, distance] : {std::pair(0.f, 8.f), {2.f, 5.f}, {-3.f, 9.f}}) {
    // The speed of 12 and the angle found here go back into the curve, which must pass through the
    // target height, and into the inverse, which must return the speed. Targets lie level, above
    // and below.
    const float angle = HelperOld::CalcParabolicAngle(12, height, distance, 9.81f);
    EXPECT_NEAR(HelperOld::ParabolicCurve(distance, 12, angle, 9.81f), height, 1e-3f);
    EXPECT_NEAR(HelperOld::CalcParabolicV0(distance, height, angle, 9.81f), 12, 1e-2f);
    EXPECT_EQ(HelperOld::CalcParabolicFlightTime(12, angle, height, distance, 9.81f).Difference, 0);
  }
  // With speed 1 the longest level throw is 1 / 9.81, about 0.1, so no angle reaches 100 and -1 is
  // returned.
  EXPECT_EQ(HelperOld::CalcParabolicAngle(1, 0, 100, 9.81f), -1);
}

TEST(HelperOld, ConvertsColoursAndTextsThereAndBack) {
  // The grey has three equal channels and thus no hue, a case where dividing by their difference
  // would fail.
  for (const Float3 colour : {Float3(0.2f, 0.5f, 0.9f), Float3(0.9f, 0.1f, 0.3f), Float3(0.4f, 0.4f, 0.4f)})
    EXPECT_LT((HelperOld::HSLtoRGB(HelperOld::RGBtoHSL(colour)) - colour).Length(), 1e-5f);
  // The length is given because the text contains a zero character, at which a plain C string
  // would end.
  const std::string text("a\tb\n\0c", 6);
  EXPECT_EQ(HelperOld::EscapeToLiteral(text), "a\\tb\\n\\0c");
  EXPECT_EQ(HelperOld::LiteralsToEscape("a\\tb\\n\\0c"), text);
}

TEST(HelperOld, BlursPicturesWithoutMakingThemDarker) {
  HelperOld::Colours picture(9 * 9, Float4(0, 0, 0, 1));
  // One white pixel in the middle of a black 9 × 9 picture. The blur may spread it but must keep
  // the sum of 1, and 81 opaque pixels must stay opaque.
  picture[4 * 9 + 4] = {1, 1, 1, 1};
  const HelperOld::Colours blurred = HelperOld::Blur(picture, 9, 9, 3);
  const Float4 sum = std::accumulate(blurred.begin(), blurred.end(), Float4(0, 0, 0, 0));
  EXPECT_NEAR(sum.X, 1, 1e-4f);
  EXPECT_EQ(sum.W, 81);
  EXPECT_LT(blurred[0].X, blurred[4 * 9 + 4].X);

  auto texture = New<engine::Texture>(4, 3);
  // The pixel at column 2 of row 1 is the only one written. Cropping leaves just this pixel and
  // makes it opaque, raising its alpha from 200 to 255.
  texture->Edit()[1 * 4 + 2] = {10, 20, 30, 200};
  HelperOld::CropTransparent(texture);
  ASSERT_EQ(texture->Pixels().size(), 1u);
  EXPECT_EQ(texture->Pixels()[0], (engine::Pixel{10, 20, 30, 255}));
}

TEST(HelperOld, FindsAndTurnsObjectsOfTheScene) {
  engine::Stage stage({});
  engine::SceneObject& scene = engine::App::Current().Scene();
  engine::SceneObject& a = scene.AddChild("A");
  engine::SceneObject& b = a.AddChild("B");
  // Without a parent the search starts at the scene and follows the path from there; "B" alone
  // isn't found, because it lies one level deeper.
  EXPECT_EQ(HelperOld::FindChild(nullptr, "A/B"), &b);
  EXPECT_EQ(HelperOld::FindChild(nullptr, "B"), nullptr);
  EXPECT_TRUE(HelperOld::PathName(b).ends_with("A/B/"));
  a.Euler = {20, 130, -40};
  b.Euler = {5, 5, 5};
  HelperOld::HierarchicalClearRotations(b);
  // The world matrix includes the turn of the parent, so resetting only b would still leave the
  // vector turned.
  EXPECT_LT((Float3::TransformNormal({1, 2, 3}, b.World()) - Float3(1, 2, 3)).Length(), 1e-3f);
}

TEST(Misc, KeepsItsRules) {
  // Whole turns are removed and the sign is dropped: -450 gives 90, as does -90. Exactly 360 stays
  // 360, but 720 becomes 0.
  for (const auto& [angle, expected] :
       {std::pair(0.f, 0.f), {360.f, 360.f}, {-90.f, 90.f}, {-450.f, 90.f}, {720.f, 0.f}})
    EXPECT_NEAR(Misc::NormalizeAngle(angle), expected, 1e-3f);
  // Rounding goes towards positive infinity and not away from zero: 3.5 becomes 4, but -3.5
  // becomes -3.
  EXPECT_EQ(Misc::IntegerDivisionRoundUp(7, 2), 4);
  EXPECT_EQ(Misc::IntegerDivisionRoundUp(-7, 2), -3);
  EXPECT_EQ(Misc::IntegerDivisionRoundUp(-7, -2), 4);
  EXPECT_THROW(Misc::IntegerDivisionRoundUp(1, 0), ArgumentError);
  const Float2 square[] = {{1, 1}, {3, 1}, {3, 3}, {1, 3}};
  EXPECT_EQ(Misc::Compute2DPolygonArea(square), 4);
  EXPECT_EQ(Misc::Compute2DPolygonCentroid(square), Float2(2, 2));
}

// Takes three points per triangle, so the number of points must be a multiple of three. Half the
// length of the cross product of two sides is a triangle's area.
float AreaOf(const std::vector<Float3>& triangles) {
  float area = 0;
  for (std::size_t i = 0; i < triangles.size(); i += 3)
    area += Float3::Cross(triangles[i + 1] - triangles[i], triangles[i + 2] - triangles[i]).Length() / 2;
  return area;
}

TEST(Misc, SplitsATriangleWithoutLosingAnyOfIt) {
  const Float3 a(0, 0, 0), b(6, 0, 0), c(0, 6, 0);
  // The plane x = 2 cuts a triangle of area 6 × 6 / 2 = 18. In front, where the normal points,
  // remains a triangle with sides of 4 and area 8, and 10 lies behind. The plane x = 7 misses it
  // and gives no parts.
  const auto parts = Misc::SplitTriangle(a, b, c, Plane(Float3(2, 0, 0), Float3(1, 0, 0)));
  ASSERT_TRUE(parts);
  EXPECT_NEAR(AreaOf(parts->Front), 8, 1e-4f);
  EXPECT_NEAR(AreaOf(parts->Back), 10, 1e-4f);
  EXPECT_FALSE(Misc::SplitTriangle(a, b, c, Plane(Float3(7, 0, 0), Float3(1, 0, 0))));
}

// Three glyphs of 8 × 12 pixels: a full box, a lower half and a slash.
void FillFont(BitmapFont& font) {
  font.CONFIG =
      "info face=\"Three glyphs\" size=12 bold=0 spacing=1,2 outline=0\n"
      "common lineHeight=14 base=12 scaleW=24 scaleH=12 pages=1\n"
      "chars count=3\n"
      "char id=65   x=0     y=0     width=8     height=12    xoffset=0     yoffset=0    xadvance=8     page=0\n"
      "char id=66   x=8     y=6     width=8     height=6     xoffset=0     yoffset=6    xadvance=8     page=0\n"
      "char id=67   x=16    y=0     width=8     height=12    xoffset=-1    yoffset=0    xadvance=7     page=0\n"
      "kernings count=0\n";
  font.MAT.Shader = "2D/Texture";
  font.TX = New<engine::Texture>(24, 12, false);
  const std::span<engine::Pixel> pixels = font.TX->Edit();
  // Both 8-pixel cells on the left are filled entirely; the second glyph is half as high only
  // through its descriptor. In the slash, columns 0 to 7 land on rows 0, 1, 3, 4, 6, 7, 9 and 10.
  for (int y = 0; y < 12; ++y)
    for (int x = 0; x < 24; ++x)
      if (x < 16 || (x - 16) * 12 / 8 == y) pixels[std::size_t(y * 24 + x)] = {255, 255, 255, 255};
}

TEST(BitmapFont, RefusesADescriptorWithoutItsHeader) {
  // The second text lacks its info line, the third its common line.
  for (const char* descriptor : {"", "common lineHeight=14 base=12\n", "info size=12 spacing=1,2 outline=0\n"}) {
    BitmapFont font;
    font.CONFIG = descriptor;
    EXPECT_THROW(font.Init(), FormatError) << descriptor;
  }
}

TEST(CommandListRenderer, DrawsWhatWasCollected) {
  engine::Stage stage(
      [](engine::SceneObject& scene) {
        scene.AddChild("Camera", [](engine::SceneObject& object) {
          object.Add<engine::Camera>();
          object.Add<Renderer2d>();
          FillFont(object.Add<BitmapFont>());
        });
      },
      engine::Stage::Windowed(320, 240));
  Renderer2d& renderer = *engine::SceneObject::FindFirst<Renderer2d>();
  const BitmapFont& font = *engine::SceneObject::FindFirst<BitmapFont>();
  EXPECT_EQ(font.GetChar('C')->XOffset, -1);
  EXPECT_EQ(font.GetChar('D'), nullptr);
  // The descriptor has a kernings line with a count of 0, which is enough to count as having
  // kerning.
  EXPECT_TRUE(font.HasKerning());

  const Float4 red{0.8f, 0.1f, 0.1f, 1}, blue{0.1f, 0.2f, 0.7f, 1}, green{0.1f, 0.5f, 0.2f, 1};
  renderer.DrawRect({20, 20}, {100, 60}, blue, 4);
  // The turn is given with the point to turn about, here the centre: 30 + 80 / 2 = 70 and 30 + 40
  // / 2 = 50.
  renderer.DrawRect({30, 30}, {80, 40}, red, 1, {15, {70, 50}});
  renderer.DrawFilledRect({150, 20}, {60, 40}, green, {-20, {180, 40}});
  renderer.DrawCircle({270, 50}, 30, red, 5);
  renderer.DrawArc({270, 50}, 90, 180, {20, 20}, blue, 1);
  renderer.DrawLine({20, 110}, {300, 110}, blue, 1, true);
  renderer.DrawLineStrip(std::vector<Renderer2d::Point>{{20, 130}, {60, 190}, {100, 130}, {140, 190}}, green, 8);
  renderer.DrawCross({180, 160}, red, 15, 3);
  renderer.DrawText(font, "ABCA", 24, {220, 160}, {.Colour = blue});
  renderer.DrawTexture({220, 190}, font.TX, {.Size = {72, 36}, .Colour = red});
  // The calls above only collect; the frames have to run before the picture shows anything.
  stage.Frames();
  ExpectPicture("command_list.png", *stage.Picture());
  // The message is evaluated only when the check fails, and then the log has a first entry.
  EXPECT_TRUE(stage.Log.empty()) << stage.Log.front();
}

}  // namespace
}  // namespace tessor
