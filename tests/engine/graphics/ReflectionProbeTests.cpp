/*
 * Checks when reflection probes render, which cubes they reuse and what their cubes show. Render
 * only asks for a cube and returns a number for Finished; the drawing happens during the following
 * frames, six for each cube, one probe after the other. Tests must therefore run enough frames
 * before they take Cube. The last two tests hang the cube on a mirror, look at it with a camera
 * and judge the colours seen.
 */
#include "engine/graphics/ReflectionProbe.h"

#include <gtest/gtest.h>

#include <cmath>

#include "Models.h"
#include "engine/Stage.h"
#include "engine/graphics/SceneDrawing.h"
#include "math/vectors/MathHelper.h"

namespace tessor::engine {
namespace {

ReflectionProbe& AddProbe(Stage& stage) { return stage.Application().Scene().AddChild("Probe").Add<ReflectionProbe>(); }

TEST(ReflectionProbe, TakesTurnsAlsoWithoutAWindow) {
  Stage stage({});
  ReflectionProbe &first = AddProbe(stage), &second = AddProbe(stage), &third = AddProbe(stage);
  const int firstRender = first.Render(), secondRender = second.Render(), thirdRender = third.Render();
  // Five frames are one too few for the first probe, and until the sixth it has no cube at all.
  stage.Frames(5);
  EXPECT_FALSE(first.Finished(firstRender));
  EXPECT_FALSE(first.Cube());
  stage.Frames();
  EXPECT_TRUE(first.Finished(firstRender));
  EXPECT_TRUE(first.Cube());
  EXPECT_FALSE(second.Finished(secondRender));

  stage.Frames(3);
  // Three of its six frames are done. The third probe starts afresh after that: five frames do not
  // finish it, the sixth does.
  second.Object().Destroy();  // destroyed in the middle of its rendering
  stage.Frames(5);
  EXPECT_FALSE(third.Finished(thirdRender));
  // Asks for a second cube while the third probe is still at work, so this one waits its turn. Its
  // number is unfinished although the earlier one is done.
  const int again = first.Render();
  EXPECT_FALSE(first.Finished(again));
  stage.Frames();
  EXPECT_TRUE(third.Finished(thirdRender));
  stage.Frames(6);
  EXPECT_TRUE(first.Finished(again));
}

TEST(ReflectionProbe, DrawsOverAnOldCubeOnlyIfNobodyShowsIt) {
  Stage stage({});
  ReflectionProbe& probe = AddProbe(stage);
  const auto render = [&] {
    probe.Render();
    stage.Frames(6);
    return probe.Cube();
  };
  // Holding this reference stands for a mirror that still shows the cube, which must not be drawn
  // over.
  const Ref<CubeTexture> shownByAMirror = render();
  // A weak pointer does not count as showing, so the probe may use this cube again. The render
  // after next lands in it, with the centre moved to the new position.
  const std::weak_ptr<CubeTexture> letGo = render();
  EXPECT_NE(render(), shownByAMirror);
  probe.Object().Position = {1, 2, 3};
  const Ref<CubeTexture> latest = render();
  EXPECT_EQ(latest.get(), letGo.lock().get());
  EXPECT_EQ(latest->Centre, Float3(1, 2, 3));
}

TEST(ReflectionProbe, KnowsItsBoxInTheWorld) {
  Stage stage({});
  ReflectionProbe& probe = AddProbe(stage);
  probe.Object().Position = {10, 20, 30};
  probe.Centre = {1, 0, 0};
  probe.Size = {4, 6, 8};
  // The middle is (11, 20, 30), position plus centre; half the size, (2, 3, 4), goes to either
  // side.
  EXPECT_EQ(probe.Bounds(), BoundingBoxN<Float3>({9, 17, 26}, {13, 23, 34}));
}

// A ball that mirrors everything shows where each side of the cube belongs.
TEST(ReflectionProbe, KeepsSidesApart) {
  Stage stage({}, Stage::Windowed(64, 64));
  SceneObject& scene = stage.Application().Scene();
  constexpr float Far = 50;
  const struct {
    Float3 Corner, Right, Up;
    Float4 Colour;
  } sides[] = {
      {{Far, -Far, Far}, {0, 0, -2 * Far}, {0, 2 * Far, 0}, {1, 0, 0, 1}},   // right: red
      {{-Far, -Far, -Far}, {0, 0, 2 * Far}, {0, 2 * Far, 0}, {0, 1, 0, 1}},  // left: green
      {{-Far, Far, -Far}, {2 * Far, 0, 0}, {0, 0, 2 * Far}, {0, 0, 1, 1}},   // above: blue
      {{-Far, -Far, -Far}, {2 * Far, 0, 0}, {0, 0, 2 * Far}, {1, 1, 0, 1}},  // below: yellow
      {{-Far, -Far, -Far}, {2 * Far, 0, 0}, {0, 2 * Far, 0}, {1, 1, 1, 1}},  // behind the camera: white
      {{-Far, -Far, Far}, {2 * Far, 0, 0}, {0, 2 * Far, 0}, {0, 0, 0, 1}},   // in front: black
  };
  for (const auto& side : sides) {
    Show(scene, Rectangle(side.Corner, side.Right, side.Up), {"MobileColoredEmissive", side.Colour}, 12);
  }
  Show(scene, Sphere({0, 0, 0}, 1), {"MobileColoredEmissive", {1, 0, 1, 1}}, 11);  // hidden from the probe
  // This ball is on the probe's layer and surrounds it, so only the Ignored list keeps it out of
  // the cube.
  SceneObject& ignored = Show(scene, Sphere({0, 0, 0}, 1), {"MobileColoredEmissive", {1, 0, 1, 1}}, 12).Object();
  ReflectionProbe& probe = AddProbe(stage);
  probe.Layers = 1u << 12;
  probe.Ignored = {&ignored};
  probe.Render();
  // Six frames complete the cube, but SceneDrawing can stay busy beyond them, so the loop below
  // runs on until it is idle.
  stage.Frames(6);
  while (SceneDrawing::Current().IsBusy()) stage.Frames();

  Material mirror{"Mirror"};
  mirror.Values["_Cube"] = probe.Cube();
  Show(scene, Sphere({0, 0, 0}, 2), mirror);
  Camera& camera = AddCamera(scene, {0, 0, -8}, {0, 0, 0});
  // Only the mirror ball is on layer 0. The camera sees no wall directly, so the colours can come
  // only from the cube.
  camera.Layers = 1;
  camera.FieldOfView = 40;
  camera.Target = New<RenderTexture>(100, 100);
  camera.Render();
  const Ref<Texture> picture = camera.Target->Read();
  const auto expect = [&](int x, int y, Float3 colour) {
    const Float4 seen = picture->At(x, y);
    EXPECT_LT(Float3::Distance({seen.X, seen.Y, seen.Z}, colour), 0.15f) << x << ", " << y << ": " << seen.ToString();
  };
  // The middle of the ball reflects straight back to the wall behind the camera. At x = 75 the ray
  // leaves at about 83 degrees from that direction and meets the right wall.
  expect(50, 50, {1, 1, 1});
  expect(75, 50, {1, 0, 0});
  expect(25, 50, {0, 1, 0});
  expect(50, 75, {0, 0, 1});
  expect(50, 25, {1, 1, 0});
}

// A thin bar must show as strongly wherever it stands, though it is narrower than the pixels of the cube map.
TEST(ReflectionProbe, MirrorsThinThingsEvenlyOnceItIsRefined) {
  Stage stage({}, Stage::Windowed(64, 64));
  SceneObject& scene = stage.Application().Scene();
  constexpr int Bars = 7;
  // A side of the cube spans 40 units at this distance, so one of its 128 pixels is 0.31 wide and
  // a bar of 0.1 fills a third of it. Bars 2.9 apart, or 9.28 pixels, each fall on another part of
  // a pixel.
  constexpr float Distance = 20, Apart = 2.9f;
  Show(scene, Rectangle({-50, -50, Distance}, {100, 0, 0}, {0, 100, 0}), {"MobileColoredEmissive", {1, 1, 1, 1}}, 12);
  for (int i = 0; i < Bars; ++i) {
    const float x = Apart * float(i - Bars / 2);
    // Slightly in front of the white wall, so that the two do not compete for the same depth.
    Show(scene, Rectangle({x, -50, Distance - 0.01f}, {0.1f, 0, 0}, {0, 100, 0}),
         {"MobileColoredEmissive", {0, 0, 0, 1}}, 12);
  }
  ReflectionProbe& probe = AddProbe(stage);
  probe.Layers = 1u << 12;
  probe.Resolution = 128;
  probe.Render();
  stage.Frames(6);
  while (SceneDrawing::Current().IsBusy()) stage.Frames();

  Material mirror{"Mirror"};
  mirror.Values["_Cube"] = probe.Cube();
  Show(scene, Rectangle({-50, -50, -1}, {100, 0, 0}, {0, 100, 0}), mirror);
  Camera& camera = AddCamera(scene, {0, 0, 0}, {0, 180, 0});
  camera.Layers = 1;
  camera.FieldOfView = 60;
  camera.Target = New<RenderTexture>(700, 700);
  camera.Render();
  const Ref<Texture> picture = camera.Target->Read();
  std::vector<float> darkness(Bars);
  for (int x = 0; x < 700; ++x) {
    // Where the ray through this pixel meets the wall: the view reaches 20 × tan 30°, or 11.5
    // units, to either side.
    const float place = (float(x) + 0.5f - 350) / 350 * std::tan(MathHelper::ToRadians(30)) * Distance;
    // The nearest bar: a place of -8.7 gives -3 + 3 = 0. Beyond 10.15 units the index leaves the
    // range and the pixel is skipped.
    const int bar = int(std::round(place / Apart)) + Bars / 2;
    // White adds 0 and black 1. The sum over a bar stays the same however widely it is blurred, so
    // it measures strength, not sharpness.
    if (bar >= 0 && bar < Bars) darkness[size_t(bar)] += 1 - picture->At(x, 350).X;
  }
  const auto [palest, darkest] = std::ranges::minmax(darkness);
  EXPECT_GT(palest, 0.6f * darkest);
}

}  // namespace
}  // namespace tessor::engine
