// Painting 20,000 drawables, compared with one plain OpenGL call for the same vertices. Run with
// SDL_VIDEODRIVER=offscreen.
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include "engine/App.h"
#include "engine/graphics/Texture.h"
#include "frontend/drawing/View2DPainter.h"
#include "views/ViewStage.h"

namespace tessor {
namespace {

constexpr int Count = 20000;
constexpr Float4 Grey{0.8f, 0.8f, 0.8f, 1}, None{0, 0, 0, 0};

// The library calls SetUp before and TearDown after each run of a benchmark body, so every run
// starts with a fresh app and an empty stage, while the fixture object and its Drawing live on
// between runs.
class Painter : public benchmark::Fixture {
 public:
  // The app has to exist before the render target and before anything is drawn. Binding the target
  // makes the drawing go to a texture of 1000 x 800 pixels, the same size as the area given to
  // Immediate.
  void SetUp(benchmark::State&) override {
    engine::AppSetup setup;
    setup.Product = "tessor-bench";
    _app = std::make_unique<engine::App>(std::move(setup));
    _target = New<engine::RenderTexture>(1000, 800);
    _target->BindAsTarget();
    _app->Immediate.Start(Float4x4::Identity(), {0, 0, 1000, 800});
    Stage = std::make_unique<ViewStage>();
    Drawing.Show(Stage->View);
  }
  // Takes things down in the reverse order of SetUp. The painter lets go of the view first because
  // it outlives the stage, and the texture goes while the app still exists.
  void TearDown(benchmark::State&) override {
    Drawing.Show({});
    Stage.reset();
    _target = {};
    _app.reset();
  }

  // Lays 200 columns and 100 rows at a pitch of 50, each tile 49 wide, so a gap of 1 remains. Tile
  // 201, for example, starts at (50, 50).
  void AddTiles() {
    for (int i = 0; i < Count; ++i)
      Stage->View->Drawing->AddItem(
          MakeDrawable(AreaShape(Area(i % 200 * 50, i / 200 * 50, 49, 49), {Grey}, {None, 0}), ZIndexHint::Tile));
  }
  void AddJoints() {
    for (int i = 0; i < Count; ++i) {
      // The division by 200 is done on integers before the cast, so it yields whole rows.
      const Float2 start(float(i % 200) * 50, float(i / 200) * 50);
      Stage->View->Drawing->AddItem(MakeDrawable(Path({start, start + Float2(49, 0)}, {Grey, 1}), ZIndexHint::Tile));
    }
  }
  // The order matters: the shapes are transformed first, then the painter takes up the changes,
  // and only then does it draw.
  void Frame() {
    Stage->View->TransformShapes();
    Drawing.Update();
    Drawing.Draw();
  }

  std::unique_ptr<ViewStage> Stage;
  View2DPainter Drawing;

 private:
  std::unique_ptr<engine::App> _app;
  Ref<engine::RenderTexture> _target;
};

BENCHMARK_F(Painter, OnePlainCall)(benchmark::State& state) {
  AddTiles();
  engine::VertexList all;
  engine::ImmediateDrawing& drawing = engine::App::Current().Immediate;
  // Collects the vertices that the painter hands over during one frame, so the plain call below
  // draws the very same geometry.
  drawing.Observer = [&](auto, const auto&, std::span<const engine::Vertex> vertices) {
    all.Vertices.insert(all.Vertices.end(), vertices.begin(), vertices.end());
  };
  Frame();
  // The observer refers to the local list and must go before that list is drawn, or the list could
  // be appended to itself while it is being read.
  drawing.Observer = {};
  drawing.PixelSpace();
  drawing.Draw(engine::PrimitiveKind::Triangles, all);  // leaves the shader and buffer bound
  for (auto _ : state) {
    glDrawArrays(GL_TRIANGLES, 0, int(all.Vertices.size()));
    // OpenGL may merely queue the call; waiting for it to finish brings the actual drawing into
    // the measured time.
    glFinish();
  }
}

BENCHMARK_F(Painter, TilesAtRest)(benchmark::State& state) {
  AddTiles();
  Frame();
  for (auto _ : state) {
    Drawing.Draw();
    glFinish();
  }
}

// The following benchmarks time the painter alone, without OpenGL.
BENCHMARK_F(Painter, OneTileChanges)(benchmark::State& state) {
  AddTiles();
  const auto tile = Stage->View->VisibleShapes()[Count / 2];
  for (auto _ : state) {
    // Marking the tile and transforming the shapes stay out of the measurement, so just the
    // painter's handling of one changed tile among 20,000 counts.
    state.PauseTiming();
    tile->Touch();
    Stage->View->TransformShapes();
    state.ResumeTiming();
    Drawing.Update();
  }
}

BENCHMARK_F(Painter, TilesAppear)(benchmark::State& state) {
  AddTiles();
  Stage->View->TransformShapes();
  for (auto _ : state) {
    // Show is called again in each iteration and is timed along with Update, whereas the shapes
    // were transformed once beforehand.
    Drawing.Show(Stage->View);
    Drawing.Update();
  }
}

BENCHMARK_F(Painter, PanOverJoints)(benchmark::State& state) {
  AddJoints();
  for (auto _ : state) {
    state.PauseTiming();
    // The offset keeps growing by 1 mm, so no two updates see the same view.
    Stage->View->SetViewOffset(Stage->View->ViewOffset() + Distance2::FromMM(1, 0));
    Stage->View->TransformShapes();
    state.ResumeTiming();
    Drawing.Update();
  }
}

}  // namespace
}  // namespace tessor
