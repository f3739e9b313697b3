/*
 * Renders small scenes and checks single pixels, colour counts or the darkest spots of the result.
 * The CameraTest fixture has a Stage with a window and a camera that draws into a target of 200 ×
 * 100 pixels, and its Picture renders on demand and reads the target back. Frames run through the
 * Stage matter where a test is about what the application draws by itself, such as the window or a
 * picture that is refined over time. Pixel rows count from the bottom.
 */
#include "engine/graphics/Camera.h"
#include "engine/graphics/Colours.h"

#include <gtest/gtest.h>

#include <set>

#include "Models.h"
#include "engine/Stage.h"
#include "engine/graphics/SceneDrawing.h"

namespace tessor::engine {
namespace {

const char* const Overlay = "Unlit/Color Overlay";  // shows the plain colour
const char* const Plain = "MobileColoredEmissive";

class CameraTest : public testing::Test {
 protected:
  CameraTest() { _camera.Target = New<RenderTexture>(200, 100); }

  Ref<Texture> Picture() {
    _camera.Render();
    return _camera.Target->Read();
  }

  // The members are initialised in this order, and each needs the one before: the scene comes from
  // the stage, the camera from the scene.
  Stage _stage{{}, Stage::Windowed(320, 200)};
  SceneObject& _scene = _stage.Application().Scene();
  Camera& _camera = AddCamera(_scene, {0, 0, 0}, {0, 0, 0});
};

TEST_F(CameraTest, ShowsPointsInTheirPlace) {
  _camera.FieldOfView = 90;
  // With a field of view of 90 degrees, half the height (50 pixels) spans as much as the distance.
  // The point (4, 2, 10) is thus 4 / 10 × 50 = 20 to the right and 10 up, at (120, 60). In the
  // last row the point is 5 to the right at a depth of 14.14, which makes 17.7.
  struct {
    Float3 Position, Euler, Point;
    Float2 Pixel;  // an offset as large as the point's distance is 50 pixels
  } const cases[] = {
      {{0, 0, 0}, {0, 0, 0}, {0, 0, 10}, {100, 50}},
      {{0, 0, 0}, {0, 0, 0}, {4, 2, 10}, {120, 60}},
      {{5, 1, -2}, {0, 0, 0}, {5, 3, 8}, {100, 60}},
      {{0, 0, 0}, {0, 90, 0}, {10, 0, -4}, {120, 50}},  // looks along x, then -z is on the right
      {{0, 0, 0}, {0, -180, 0}, {-4, 0, -10}, {120, 50}},
      {{0, 0, 0}, {45, 0, 0}, {0, -10, 10}, {100, 50}},  // a positive angle looks down
      {{0, 0, 0}, {45, 90, 0}, {10, -10, -5}, {117.7f, 50}},
  };
  for (const auto& row : cases) {
    _camera.Object().Position = row.Position;
    _camera.Object().Euler = row.Euler;
    MeshRenderer& marker = Show(_scene, Sphere(row.Point, 0.4f), {Overlay, Red});
    const Ref<Texture> picture = Picture();
    Float2 sum(0, 0);
    int count = 0;
    for (int i = 0; i < 200 * 100; ++i) {
      // Red has no green and the white background has it in full, so this picks the marker's
      // pixels. Adding 0.5 takes the pixel's centre, and the average is the middle of the marker.
      if (picture->Pixels()[i].G < 128) sum += Float2(i % 200 + 0.5f, i / 200 + 0.5f), ++count;
    }
    ASSERT_GT(count, 0) << row.Point.ToString();
    EXPECT_LT(Float2::Distance(sum * (1.0f / count), row.Pixel), 1) << row.Point.ToString();
    // Destroy works inside the call, so the next picture shows just the next marker.
    marker.Object().Destroy();
  }
}

TEST_F(CameraTest, PutsNearThingsBeforeFarOnes) {
  const auto wall = [&](float distance, Material material) {
    Show(_scene, Rectangle({-50, -50, distance}, {100, 0, 0}, {0, 100, 0}), std::move(material));
  };
  const auto centre = [&] { return Picture()->At(100, 50); };
  _camera.Background = Blue;
  EXPECT_EQ(centre(), Blue);
  wall(200, {Plain, White});
  EXPECT_EQ(centre(), White);
  wall(199.97f, {Plain, Red});  // tiles over grout, 3 mm apart in 20 m
  EXPECT_EQ(centre(), Red);
  // Drawn last but farther away, so it must stay hidden: depth decides, not the order of adding.
  wall(300, {Plain, White});
  EXPECT_EQ(centre(), Red);

  wall(100, {"MobileColoredEmissiveAlpha", {1, 1, 1, 0.5f}});  // the later one is farther away
  wall(150, {"MobileColoredEmissiveAlpha", {0, 0, 0, 0.5f}});
  // The farther black one goes first and halves the red to (0.5, 0, 0); the white one then gives
  // (0.75, 0.5, 0.5). In the order of adding it would be (0.5, 0.25, 0.25).
  EXPECT_NEAR(centre().X, 0.75f, 0.01f);
  EXPECT_NEAR(centre().Y, 0.5f, 0.01f);

  // The wall is the farthest of all and has an alpha of 0, yet the overlay shows in full.
  wall(400, {Overlay, {0, 0, 1, 0}});  // only shaders named "...Alpha" blend
  EXPECT_EQ(centre(), Blue);
}

TEST_F(CameraTest, ShowsItsLayersAndWhatIsToBeDrawn) {
  MeshRenderer& wall = Show(_scene, Rectangle({-5, -5, 10}, {10, 0, 0}, {0, 10, 0}), {Plain, Red}, 12);
  const auto shown = [&] { return Picture()->At(100, 50) == Red; };
  EXPECT_TRUE(shown());
  // The wall is on layer 12, and this mask has all bits but that one.
  _camera.Layers = ~(1u << 12);
  EXPECT_FALSE(shown());
  _camera.Layers = 1u << 12;
  EXPECT_TRUE(shown());
  wall.Shadows = ShadowCasting::Only;
  EXPECT_FALSE(shown());
  // Ends the shadow-only state, so that `Draws` alone hides the wall below.
  wall.Shadows = ShadowCasting::Off;
  wall.Draws = false;
  EXPECT_FALSE(shown());
  wall.Draws = true;
  wall.Object().SetActive(false);
  EXPECT_FALSE(shown());
}

TEST_F(CameraTest, CostsOneThingWhereSomethingIsWrong) {
  auto damaged = New<Mesh>();
  damaged->Points = {{0, 0, 5}, {1, 0, 5}};
  // Index 2 names a third point, but the mesh has two.
  damaged->Indices = {0, 1, 2};
  Show(_scene, damaged, {Plain, Blue});
  Show(_scene, Rectangle({-5, -5, 10}, {10, 0, 0}, {0, 10, 0}), {"NoSuchShader", Red});
  // Two pictures are taken, yet the log below holds each warning once. The wall with the unknown
  // shader is still drawn in its red.
  for (int i = 0; i < 2; ++i) {
    const Float4 colour = Picture()->At(100, 50);
    EXPECT_GT(colour.X, 0.5f);
    EXPECT_EQ(colour.Y, 0);
  }
  EXPECT_EQ(_stage.Log, (std::vector<std::string>{"Warning: A mesh is damaged and stays invisible.",
                                                  "Warning: The shader \"NoSuchShader\" is unknown."}));
}

TEST_F(CameraTest, ReadsItsPixelsBackWithinTheTarget) {
  // Without a target the camera draws into the window.
  _camera.Target = {};
  const int width = _stage.Application().Device.Width;
  // Reaches 40 pixels beyond both sides and is cut to 0 and the window's width.
  _camera.SetPixelRect({-40, 0, width + 80.0f, 100});
  EXPECT_EQ(_camera.PixelRect().X, 0);
  EXPECT_EQ(_camera.PixelRect().Width, width);
  EXPECT_EQ(_camera.PixelRect().Height, 100);

  Show(_scene, Rectangle({-0.5f, -0.5f, 10}, {1, 0, 0}, {0, 1, 0}), {Plain, Red});
  _camera.Background = Blue;
  _stage.Frames();
  EXPECT_EQ(_stage.Picture()->At(width / 2, 50), Red) << "the picture is centred in what is left";
  EXPECT_EQ(_stage.Picture()->At(width - 1, 99), Blue);
  // Row 100 is the first above the camera's rectangle, so the background doesn't reach it.
  EXPECT_EQ(_stage.Picture()->At(width / 2, 100), Float4(0, 0, 0, 1));
}

// Counts the calls of OnRendered. If `Drawn` is set, it also paints a blue square of 20 pixels
// into the corner and reads the target while still inside the hook.
struct Painter : Component {
  void OnRendered() override {
    ++Count;
    if (!Drawn) return;
    ImmediateDrawing& immediate = App::Current().Immediate;
    immediate.PixelSpace();
    immediate.Begin(PrimitiveKind::Quads);
    immediate.Colour(Blue);
    for (const Float2 corner : {Float2(0, 0), Float2(20, 0), Float2(20, 20), Float2(0, 20)}) {
      immediate.Emit({corner.X, corner.Y, 0});
    }
    immediate.End();
    Seen = Drawn->Read();
  }
  int Count = 0;
  Ref<RenderTexture> Drawn;
  Ref<Texture> Seen;
};

TEST_F(CameraTest, LetsOthersDrawIntoItsPicture) {
  _camera.Background = Red;
  auto& painter = _camera.Object().Add<Painter>();
  painter.Drawn = _camera.Target;
  // Frames skip an inactive camera, but Render still draws it and calls the hook.
  _camera.SetActive(false);
  _stage.Frames();
  EXPECT_EQ(painter.Count, 0);
  _camera.Render();
  EXPECT_EQ(painter.Count, 1);
  EXPECT_EQ(painter.Seen->At(5, 5), Blue) << "complete while it is drawn";
  EXPECT_EQ(painter.Seen->At(25, 25), Red);
}

TEST(Camera, CallsOthersWithoutAWindowToo) {
  Stage stage({});
  Camera& camera = AddCamera(stage.Application().Scene(), {0, 0, 0}, {0, 0, 0});
  auto& painter = camera.Object().Add<Painter>();
  stage.Frames(2);
  // The stage's own first frame ran before the camera was added, so two frames give two calls.
  EXPECT_EQ(painter.Count, 2);
}

TEST_F(CameraTest, SmoothsEdgesAndAppliesEffects) {
  // The upper edge rises by 2 over a width of 20, so it cuts through pixels, and smoothing has
  // something to blend.
  Show(_scene, Rectangle({-20, -20, 10}, {20, 2, 0}, {0, 20, 0}), {Plain, {0.2f, 0.4f, 0.6f, 1}});
  // Counts the different red values: two are the wall and the background, more mean blended edges.
  const auto colours = [&] {
    std::set<std::uint8_t> reds;
    const Ref<Texture> picture = Picture();
    for (const Pixel& pixel : picture->Pixels()) reds.insert(pixel.R);
    return reds.size();
  };
  _stage.Application().Graphics.Samples = 0;
  EXPECT_EQ(colours(), 2u);
  _stage.Application().Graphics.Samples = 2;
  EXPECT_GT(colours(), 2u);
  _stage.Application().Graphics.Samples = 0;
  _camera.Effects = {.Active = true, .FastAntialiasing = true, .Profile = {.Saturation = 0}};
  EXPECT_GT(colours(), 4u);
  EXPECT_NEAR(Picture()->At(20, 20).Z, 0.6f, 0.01f) << "the profile counts only when it is global";
  _camera.Effects.Global = true;
  // Without saturation all channels take the brightness, 0.299 × 0.2 + 0.587 × 0.4 + 0.114 × 0.6 =
  // 0.363.
  EXPECT_NEAR(Picture()->At(20, 20).Z, 0.363f, 0.01f);
  EXPECT_NEAR(Picture()->At(20, 20).X, 0.363f, 0.01f);
}

TEST_F(CameraTest, RefinesAPictureUntilSomethingChanges) {
  // The joint is a quarter of a pixel wide and misses the pixel's centre, so a single exposure doesn't show it.
  MeshRenderer& joint = Show(_scene, Rectangle({0.005f, -9, 10}, {0.029f, 0, 0}, {0, 18, 0}), {Plain, Red});
  _stage.Application().Graphics.Samples = 0;
  const auto seenAfter = [&](int frames) {
    _stage.Frames(frames);
    return _camera.Target->Read()->At(100, 50);
  };
  // Each of these has to make the refinement start again, which shows as a white pixel after the
  // next frame.
  const std::function<void()> changes[] = {
      [&] { joint.Material->Colour = Blue; },
      [&] { joint.Object().Position.Y += 1; },
      [&] { joint.Mesh = New<Mesh>(*joint.Mesh); },
      [&] { _camera.Object().Position.Y += 1; },
      [&] { _scene.AddChild("Lamp").Add<PointLight>(); },
  };
  // Exposures count whether or not the effects are active, so both ways run the same checks.
  for (const bool hasEffects : {true, false}) {
    SCOPED_TRACE(hasEffects);
    _camera.Effects = {.Active = hasEffects, .Global = true, .Exposures = 16};
    // The first change leaves the joint blue, so the second round has to set the colour again.
    joint.Material->Colour = Red;
    EXPECT_EQ(seenAfter(1), White);
    EXPECT_TRUE(SceneDrawing::Current().IsBusy());
    // Red has no green and covers a quarter of the pixel, so the average tends to 0.75.
    EXPECT_NEAR(seenAfter(16).Y, 0.75f, 0.07f);
    EXPECT_FALSE(SceneDrawing::Current().IsBusy());
    for (const auto& change : changes) {
      change();
      EXPECT_EQ(seenAfter(1), White);
      EXPECT_LT(Picture()->At(100, 50).Y, 0.85f) << "a picture on demand is finished at once";
    }
  }
}

TEST_F(CameraTest, ShadesCornersButNotOpenSurfacesOrHandles) {
  Show(_scene, Rectangle({-50, -50, 30}, {100, 0, 0}, {0, 100, 0}), {Plain, White});
  Show(_scene, Rectangle({-50, -10, 0}, {100, 0, 0}, {0, 0, 30}), {Plain, White});  // a floor; meets the wall in row 21
  // Sits in the corner, where shade would be strongest; as an overlay it must keep its pure red.
  Show(_scene, Sphere({-15, -10, 30}, 2), {Overlay, Red});
  _camera.Effects = {.Active = true, .Global = true, .Profile = {.Occlusion = 1.5f}, .Exposures = 4};
  const Ref<Texture> picture = Picture();
  // Row 20 is on the floor and row 23 on the wall, on either side of the corner. Row 70 is open
  // wall and must stay white.
  EXPECT_LT(picture->At(100, 20).X, picture->At(100, 23).X) << "light comes from above";
  EXPECT_LT(picture->At(100, 23).X, 0.95f);
  EXPECT_EQ(picture->At(100, 70), White);
  EXPECT_EQ(picture->At(57, 21), Red);
}

TEST_F(CameraTest, CastsNoShadeFromTilesOntoTheirJoints) {
  constexpr float TileSize = 2, Joint = 0.03f, Thickness = 0.03f;  // 200 mm, and 3 mm each
  Show(_scene, Rectangle({-100, -15, -10}, {200, 0, 0}, {0, 0, 200}), {Plain, White});
  for (float x = -20; x < 20; x += TileSize)
    for (float z = 0; z < 40; z += TileSize)
      Show(_scene, Rectangle({x, -15 + Thickness, z}, {TileSize - Joint, 0, 0}, {0, 0, TileSize - Joint}),
           {Plain, White});
  _camera.Target = New<RenderTexture>(400, 400);
  _camera.FieldOfView = 45;
  _camera.Effects = {.Active = true, .Global = true, .Profile = {.Occlusion = 1.9f}, .Exposures = 8};
  // Several directions, because the joints then cross the rows of pixels at different angles.
  for (const float turn : {0.0f, 30.0f, 70.0f}) {
    _camera.Object().Euler = {50, turn, 0};
    const Ref<Texture> picture = Picture();
    // Everything here is white, so the darkest pixel tells how much shade was added, of which
    // hardly any is allowed.
    const auto darkest = std::ranges::min_element(picture->Pixels(), std::less(), &Pixel::R);
    EXPECT_GT(darkest->R, 250) << turn;
  }
}

TEST_F(CameraTest, ShadesTheEdgeBetweenTwoWallsEvenly) {
  // The two walls meet at a right angle in the line x = 0, z = 40 and come towards the camera on
  // both sides.
  Show(_scene, Rectangle({0, -25, 40}, {30, 0, -30}, {0, 25, 0}), {Plain, White});
  Show(_scene, Rectangle({0, -25, 40}, {-30, 0, -30}, {0, 25, 0}), {Plain, White});
  _camera.Target = New<RenderTexture>(400, 400);
  _camera.Object().Position = {0, 20, 0};
  _camera.Object().Euler = {40, 14, 0};
  _camera.Effects = {.Active = true, .Global = true, .Profile = {.Occlusion = 1.9f}, .Exposures = 8};
  const Ref<Texture> picture = Picture();
  const auto darkestOfRow = [&](int y) {
    // The pixels lie row after row, 400 to each, so row y begins at y × 400.
    return std::ranges::min(picture->Pixels().subspan(std::size_t(y * 400), 400), std::less(), &Pixel::R).R;
  };
  // The darkest values of neighbouring rows may differ by at most 3 of 255, or the shade along the
  // edge would look striped.
  for (int y = 160; y < 260; ++y) EXPECT_NEAR(darkestOfRow(y), darkestOfRow(y + 1), 3) << y;
}

TEST_F(CameraTest, DrawsItsGroundBelowTheHorizon) {
  _camera.Clear = Camera::Clearing::Sky;
  _camera.Background = Blue;
  _camera.Ground = Red;
  const Ref<Texture> picture = Picture();
  // The camera looks straight ahead, so the horizon is at row 50: row 45 is ground and row 55 sky.
  EXPECT_EQ(picture->At(100, 45), Red);
  EXPECT_GT(picture->At(100, 55).Z, 0.9f);
}

}  // namespace
}  // namespace tessor::engine
