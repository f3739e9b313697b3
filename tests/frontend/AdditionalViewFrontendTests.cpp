/*
 * Draws a second view into a texture while a window shows the first, and checks both pictures. The
 * frontend gets its view first, is then asked for a texture of a given size, and hands the result
 * to a callback.
 */
#include "frontend/AdditionalViewFrontend.h"

#include <gtest/gtest.h>

#include "engine/graphics/Camera.h"
#include "frontend/Picture.h"
#include "views/ViewStage.h"

namespace tessor {
namespace {

// A red square from (1 m, 1 m) to (2 m, 2 m), 1 cm a pixel.
void AddSquare(PlainView& view) {
  view.Drawing->AddItem(MakeDrawable(
      PolygonShape({{1000, 1000}, {2000, 1000}, {2000, 2000}, {1000, 2000}}, {{1, 0, 0, 1}}, {{0, 0, 0, 0}, 0}),
      ZIndexHint::Wall));
}

TEST(AdditionalViewFrontend, DrawsAnotherViewWhileTheWindowStaysAsItIs) {
  ViewStage shown, hidden;
  shown.View->SetPixelSize({320, 240});
  shown.View->SetShowGrid(true);
  AddSquare(*shown.View);
  AddSquare(*hidden.View);
  PaintedStage window(shown.View);
  engine::SceneObject& object =
      engine::App::Current().Scene().AddChild("Additional View", [](engine::SceneObject& made) {
        // The camera is switched off so that it doesn't draw into the window by itself.
        made.Add<engine::Camera>().SetActive(false);
        made.Add<AdditionalViewFrontend>();
      });
  const auto before = window.Picture();

  Ref<engine::Texture> picture;
  AdditionalViewFrontend& frontend = *object.Get<AdditionalViewFrontend>();
  frontend.SetAdditionalView(hidden.View);
  frontend.RenderPreviewTexture({384.9f, 384.2f}, [&](const Ref<engine::Texture>& drawn) {
    picture = drawn;
    // The view is let go within the callback, which the frontend has to bear.
    frontend.SetAdditionalView({});
  });
  // Fractions of a pixel are cut off, not rounded: 384.9 becomes 384.
  ASSERT_EQ(picture->Width(), 384);
  ASSERT_EQ(picture->Height(), 384);
  int red = 0;
  for (const engine::Pixel& pixel : picture->Pixels()) red += pixel == engine::Pixel{255, 0, 0, 255};
  // One metre at 1 cm a pixel is 100 pixels along each side.
  EXPECT_EQ(red, 100 * 100);
  EXPECT_EQ(picture->At(100, 384 - 101), Float4(1, 0, 0, 1));  // the upper left corner, rows from below
  // One pixel further left and up lies outside the square and shows the background.
  EXPECT_EQ(picture->At(99, 384 - 100), Float4(1, 1, 1, 1));

  EXPECT_TRUE(std::ranges::equal(window.Picture()->Pixels(), before->Pixels()));
}

}  // namespace
}  // namespace tessor
