// The engine's drawing, compared with plain OpenGL calls for the same vertices. Run with SDL_VIDEODRIVER=offscreen.
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include "engine/App.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/GpuMesh.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/MeshRenderer.h"

namespace {

using namespace tessor;
using namespace tessor::engine;

constexpr Float4 White{1, 1, 1, 1};

AppSetup BenchSetup() {
  AppSetup setup;
  setup.Product = "tessor-bench";
  return setup;
}

// The library creates a fixture object once, at registration, and calls SetUp and TearDown around
// each run, including the short runs that find the number of iterations. What needs the app is
// therefore made in SetUp, and each run gets a new app.
class Drawing : public benchmark::Fixture {
 public:
  void SetUp(benchmark::State&) override {
    _app = std::make_unique<App>(BenchSetup());
    Picture = New<Texture>(256, 256);
    std::ranges::fill(Picture->Edit(), Pixel{200, 100, 50, 255});
    _target = New<RenderTexture>(1280, 800);
  }
  void TearDown(benchmark::State&) override {
    Picture = {};
    _target = {};
    _app.reset();
  }

 protected:
  Ref<Texture> Picture;
  Ref<RenderTexture> _target;
  std::unique_ptr<App> _app;
};

class FlatDrawing : public Drawing {
 public:
  void SetUp(benchmark::State& state) override {
    // Has to come first, as it creates the app, the target and the picture that the lines below
    // use. The viewport then matches the size of the target.
    Drawing::SetUp(state);
    _target->BindAsTarget();
    Immediate().Start(Float4x4::Identity(), {0, 0, 1280, 800});
    Immediate().PixelSpace();
    Material.MainTexture = Picture;
    Immediate().Use(Material);
  }

  // Calls `emit(x, y, u, v)` for each corner of 50,000 triangles of 2.5 × 4 pixels.
  template <class Emit>
  static void ForEachCorner(Emit emit) {
    // 200 rows of 250 triangles fill 1250 x 800 pixels, so that none is clipped by the target of
    // 1280 x 800.
    for (int row = 0; row < 200; ++row) {
      for (int column = 0; column < 250; ++column) {
        const float x = float(column) * 5, y = float(row) * 4;
        emit(x, y, 0.0f, 0.0f);
        emit(x + 5, y, 1.0f, 0.0f);
        emit(x, y + 4, 0.0f, 1.0f);
      }
    }
  }

  static VertexList Vertices() {
    VertexList list;
    ForEachCorner([&](float x, float y, float u, float v) { list.Vertices.push_back({{x, y, 0}, {u, v}, White}); });
    return list;
  }

  ImmediateDrawing& Immediate() { return _app->Immediate; }
  engine::Material Material{"2D/Texture"};
};

BENCHMARK_F(FlatDrawing, OnePlainCall)(benchmark::State& state) {
  const VertexList list = Vertices();
  Immediate().Draw(PrimitiveKind::Triangles, list);  // leaves the shader, texture and buffer bound
  const auto bytes = std::as_bytes(std::span(list.Vertices));
  for (auto _ : state) {
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(bytes.size()), bytes.data(), GL_STREAM_DRAW);
    glDrawArrays(GL_TRIANGLES, 0, int(list.Vertices.size()));
    // Waits until the GPU is done. Without it the loop would mostly time the queueing of the
    // calls, and the work would pile up over the iterations.
    glFinish();
  }
}

BENCHMARK_F(FlatDrawing, EmittedTriangles)(benchmark::State& state) {
  for (auto _ : state) {
    Immediate().Begin(PrimitiveKind::Triangles);
    Immediate().Colour(White);
    ForEachCorner([this](float x, float y, float u, float v) {
      Immediate().TextureCoordinate({u, v});
      Immediate().Emit({x, y, 0});
    });
    Immediate().End();
    glFinish();
  }
}

// The list is built before the loop. Compared with EmittedTriangles this leaves out the cost of
// passing corners one by one, and compared with OnePlainCall it shows what Draw itself adds.
BENCHMARK_F(FlatDrawing, StoredTriangles)(benchmark::State& state) {
  const VertexList list = Vertices();
  for (auto _ : state) {
    Immediate().Draw(PrimitiveKind::Triangles, list);
    glFinish();
  }
}

// A scene of 2,000 meshes, each so small that filling its pixels costs no time.
class SceneOfMeshes : public Drawing {
 public:
  void SetUp(benchmark::State& state) override {
    Drawing::SetUp(state);
    _app->Graphics.Samples = 0;
    auto material = New<Material>(Material{"MobileTexturedSpecular"});
    material->MainTexture = Picture;
    for (int i = 0; i < 2000; ++i) {
      Meshes.push_back(New<Mesh>());
      Meshes.back()->Points = {{0, 0, 0}, {0, 0.1f, 0}, {0.1f, 0, 0}};
      Meshes.back()->Indices = {0, 1, 2};
      SceneObject& object = _app->Scene().AddChild("Thing");
      // A grid of 50 columns and 40 rows. The row comes from an integer division: object 1234 is
      // in column 34 and row 24, so it stands at (9, 4, 50).
      object.Position = {float(i % 50) - 25, float(i / 50) - 20, 50};
      auto& renderer = object.Add<MeshRenderer>();
      renderer.Mesh = Meshes.back();
      renderer.Material = material;
      renderer.Draws = true;
    }
    View = &_app->Scene().AddChild("Camera").Add<Camera>();
    View->Target = _target;
    // A first frame outside the timing. PlainCalls also depends on it, since it binds no shader or
    // target itself and draws with what is bound by then.
    View->Render();
  }
  void TearDown(benchmark::State& state) override {
    // The fixture object is used again for the next run, so without this the meshes would add up
    // and PlainCalls would draw 4,000 in the second run.
    Meshes.clear();
    Drawing::TearDown(state);
  }

  std::vector<Ref<Mesh>> Meshes;
  // Points into the scene of the app, so it is valid from SetUp until TearDown.
  Camera* View = nullptr;
};

BENCHMARK_F(SceneOfMeshes, PlainCalls)(benchmark::State& state) {
  for (auto _ : state) {
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    for (const Ref<Mesh>& mesh : Meshes) GpuMesh::Of(*mesh).Draw();
    glFinish();
  }
}

BENCHMARK_F(SceneOfMeshes, Camera)(benchmark::State& state) {
  for (auto _ : state) {
    View->Render();
    glFinish();
  }
}

}  // namespace
