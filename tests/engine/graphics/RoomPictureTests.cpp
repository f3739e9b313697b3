// A bathroom as the 3D view shows it: tiles, lamp, mirror, glass, chrome.
#include <gtest/gtest.h>

#include "Models.h"
#include "Picture.h"
#include "engine/Stage.h"
#include "engine/graphics/ReflectionProbe.h"

namespace tessor::engine {
namespace {

constexpr float Width = 40, Height = 25, Depth = 30;  // 4 x 2.5 x 3 m
// Holds a second copy of the room for the reflection probe; the camera leaves this layer out.
constexpr int MirroredLayer = 12;

class RoomPicture : public testing::Test {
 protected:
  // The surroundings come last, since the probe can only record what already stands in the scene,
  // and its cube goes to _mirror, which has to be set by then.
  RoomPicture() {
    const Float3 x(Width, 0, 0), y(0, Height, 0), z(0, 0, Depth);
    const Material white{"MobileColored", {0.93f, 0.92f, 0.9f, 1}}, red{"MobileColored", {0.8f, 0.25f, 0.2f, 1}};
    Material wallTiles{"MobileTexturedSpecularReflect"}, floorTiles{"MobileTexturedBumpedSpecular"};
    wallTiles.MainTexture = TilePicture({205, 222, 226, 255}, {150, 150, 145, 255});
    wallTiles.Values = {{"_Reflect", 0.12f}, {"_Glossiness", 0.9f}, {"_SpecColor", Float4(0.2f, 0.2f, 0.2f, 1)}};
    floorTiles.MainTexture = TilePicture({120, 105, 92, 255}, {75, 70, 66, 255});
    floorTiles.Values = {{"_SpecColor", Float4(0.15f, 0.15f, 0.15f, 1)}, {"_BumpMap", Pillows()}};
    // The picture size is the tile size: 6 units make floor tiles of 60 cm, 3 units wall tiles of
    // 30 cm.
    Add(Rectangle({0, 0, 0}, x, z, 6), floorTiles);
    Add(Rectangle({0, 0, Depth}, x, y, 3), wallTiles);
    // Add returns the visible copies, so hiding these leaves the copies for the probe in place.
    _nearSides = {&Add(Rectangle({0, Height, Depth}, x, -z), white), &Add(Rectangle({Width, 0, 0}, -x, y), white),
                  &Add(Rectangle({0, 0, 0}, z, y), white)};
    Add(Rectangle({Width, 0, Depth}, -z, y), red);

    Add(Box({4, 0, 18}, {14, 8, 30}), {"MobileColoredSpecular", {0.95f, 0.95f, 0.95f, 1}});
    Material chrome{"MobileColoredSpecularReflect", {0.8f, 0.82f, 0.85f, 1}};
    chrome.Values = {{"_Metalness", 1}, {"_Reflect", 0.8f}, {"_Glossiness", 1.0f}};
    // The ball rests on the box: 8 + 2.5 = 10.5.
    Add(Sphere({9, 10.5f, 24}, 2.5f), chrome).UsesProbes = true;
    Add(Rectangle({27, 0, 14}, {0, 0, 16}, {0, 20, 0}), {"MobileColoredSpecularAlpha", {0.6f, 0.85f, 0.8f, 0.3f}});
    // Uses Show instead of Add, so the mirror has no copy on the probe's layer and does not appear
    // in its own reflection.
    _mirror = &Show(_scene, Rectangle({16, 9, Depth - 0.3f}, {9, 0, 0}, {0, 11, 0}), {"Mirror"});

    SceneObject& lamp = _scene.AddChild("Lamp");
    lamp.Position = {Width / 2, Height / 2 + 5, Depth / 2};
    lamp.Add<PointLight>().Range = Width;

    _camera.Clear = Camera::Clearing::Sky;
    _camera.Background = {0.62f, 0.75f, 0.86f, 1};
    _camera.FieldOfView = 65;
    _camera.Target = New<RenderTexture>(640, 400);
    // Without this, everything placed by Add would be drawn twice, and the glass would look
    // denser.
    _camera.Layers = ~(1u << MirroredLayer);
    TakeSurroundings();
  }

  // A texture for the tiles' relief: each tile is a little higher in its middle.
  static Ref<Texture> Pillows() {
    auto picture = New<Texture>(64, 64);
    picture->Wrap = TextureWrap::Repeat;
    for (int i = 0; i < 64 * 64; ++i) {
      // Red and green hold the slope across and along: 128 is level, while 90 and 165 lean about
      // 0.29 to either side near the edges. The 64 pixels match those of TilePicture, so the
      // relief follows the tiles.
      const auto slope = [](int place) { return std::uint8_t(place < 8 ? 90 : place > 58 ? 165 : 128); };
      picture->Edit()[i] = {slope(i % 64), slope(i / 64), 255, 255};
    }
    return picture;
  }

  MeshRenderer& Add(Ref<Mesh> mesh, const Material& material) {
    Show(_scene, mesh, material, MirroredLayer);  // a copy on the layer that reflection probes see
    return Show(_scene, mesh, material);
  }

  void TakeSurroundings() {
    SceneObject& object = _scene.AddChild("Probe");
    object.Position = {Width / 2, Height / 2, Depth / 2};
    auto& probe = object.Add<ReflectionProbe>();
    // Centred in the room, this box reaches from (0, 0, 0) to (40, 25, 30), exactly the walls.
    probe.Size = {Width, Height, Depth};
    probe.BoxProjection = true;
    probe.Resolution = 512;
    probe.Layers = 1u << MirroredLayer;
    probe.Render();
    _stage.Frames(6);
    // Taken after the six frames, as the cube is there only when the rendering is finished.
    _mirror->Material->Values = {{"_Cube", probe.Cube()},
                                 {"_EnvBoxStart", Float4(probe.Bounds().Minimum, 0)},
                                 {"_EnvBoxSize", Float4(probe.Bounds().GetDimensions(), 0)}};
  }

  Ref<Texture> Picture() {
    _camera.Render();
    return _camera.Target->Read();
  }

  // The order matters: the scene comes from the stage, and the camera is added to the scene.
  Stage _stage{{}, Stage::Windowed(320, 200)};
  SceneObject& _scene = _stage.Application().Scene();
  Camera& _camera = AddCamera(_scene, {7, 16, 3}, {10, 22, 0});
  MeshRenderer* _mirror = nullptr;
  std::vector<MeshRenderer*> _nearSides;  // hidden when the camera looks in from above
};

TEST_F(RoomPicture, FromWithin) { ExpectPicture("bathroom.png", *Picture()); }

TEST_F(RoomPicture, FromAboveUnderTheSky) {
  for (MeshRenderer* side : _nearSides) side->Draws = false;
  // Outside the room, beyond the ceiling and the two walls at x = 0 and z = 0, which would block
  // the view if they were still drawn.
  _camera.Object().Position = {-10, 35, -17};
  _camera.Object().Euler = {32, 42, 0};
  ExpectPicture("bathroom-above.png", *Picture());
}

}  // namespace
}  // namespace tessor::engine
