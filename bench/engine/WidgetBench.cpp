// Drawing 2,000 widgets, compared with one plain OpenGL call for their vertices. Run with SDL_VIDEODRIVER=offscreen.
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include "engine/App.h"
#include "engine/services/Files.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UserInterface.h"
#include "engine/ui/WidgetRenderer.h"

namespace {

using namespace tessor;
using namespace tessor::engine;

// Builds 200 tiles in 10 rows of 20, each a widget with nine sprites, which makes 2,000. The icons
// are 12 wide at a pitch of 14 and take up 40 of the 60 units between tiles, so that they don't
// overlap.
class Widgets : public benchmark::Fixture {
 public:
  void SetUp(benchmark::State&) override {
    AppSetup setup;
    setup.Product = "tessor-bench";
    _app = std::make_unique<App>(setup);
    SceneObject& root = _app->Scene().AddChild("Root", [](SceneObject& object) {
      object.Add<UiRoot>().Sprites = New<SpriteAtlas>(Folders::Current().Resources / "sprites", 1.0f);
    });
    for (int i = 0; i < 200; ++i) {
      SceneObject& tile = root.AddChild("Tile", [](SceneObject& object) { object.Add<Widget>(); });
      tile.Position = {float(i % 20) * 60 - 600, float(i / 20) * 60 - 300, 0};
      for (int j = 0; j < 9; ++j) {
        Sprite& sprite = tile.AddChild("Icon").Add<Sprite>();
        sprite.Name = "Wall";
        sprite.Width = sprite.Height = 12;
        sprite.Object().Position = {float(j % 3) * 14, float(j / 3) * 14, 0};
      }
    }
    Interface().Layout();
  }
  void TearDown(benchmark::State&) override { _app.reset(); }

 protected:
  UserInterface& Interface() { return UserInterface::Current(); }
  std::unique_ptr<App> _app;
};

BENCHMARK_F(Widgets, OnePlainCall)(benchmark::State& state) {
  WidgetRenderer renderer;
  renderer.Draw(Interface());  // leaves the shader, textures and buffer bound
  WidgetBatch batch;
  batch.Collect(Interface());
  const auto bytes = std::as_bytes(batch.Vertices());
  for (auto _ : state) {
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(bytes.size()), bytes.data(), GL_STREAM_DRAW);
    // Each quad has 4 vertices and 6 indices, so 400 vertices need 600 indices. The null pointer
    // means offset 0 in the index buffer that is still bound from the renderer's Draw; the loop
    // uploads just the vertices again.
    glDrawElements(GL_TRIANGLES, GLsizei(batch.Vertices().size() / 4 * 6), GL_UNSIGNED_INT, nullptr);
    glFinish();
  }
}

BENCHMARK_F(Widgets, Drawn)(benchmark::State& state) {
  // Kept for all iterations, so that setting up a renderer isn't part of the time.
  WidgetRenderer renderer;
  for (auto _ : state) {
    renderer.Draw(Interface());
    glFinish();
  }
}

BENCHMARK_F(Widgets, LaidOut)(benchmark::State& state) {
  // Nothing changes between the calls, so this is the cost of laying out an unchanged tree.
  // Nothing is drawn, hence no glFinish.
  for (auto _ : state) Interface().Layout();
}

}  // namespace
