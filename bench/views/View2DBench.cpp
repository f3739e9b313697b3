/*
 * Times a 2D view at rest, under a moving pointer and while panning, with a bare loop over the
 * same shapes as the yardstick. All four benchmarks start from Floor, which fills the view and
 * runs one frame, so the cost of the first frame stays out of the results.
 */
#include <benchmark/benchmark.h>

#include "model/elements/Wall.h"
#include "views/ViewStage.h"

// A floor of 20,000 tiles. A frame at rest should take at most ten times the plain loop, and a move of the pointer
// less than 2 ms.
namespace tessor {
namespace {

struct Floor : ViewStage {
  Floor() {
    const auto wall = New<Wall>();
    for (int i = 0; i < 20000; ++i) {
      const Float2 corner(float(i % 200) * 50, float(i / 200) * 50);
      const PolygonShape tile({corner, corner + Float2(49, 0), corner + Float2(49, 49), corner + Float2(0, 49)}, {},
                              {});
      // All tiles carry a tag for the same wall, so the pointer has 20,000 pickable shapes to deal
      // with.
      View->Drawing->AddItem(
          MakeDrawable(tile, ZIndexHint::Tile, {New<PickableShapeTag>(wall, Distance::FromMM(0.1f))}));
    }
    Frame();
  }
};

// Reads one field of every visible shape, the least work that still visits them all.
void PlainLoop(benchmark::State& state) {
  const Floor floor;
  const auto tiles = floor.View->VisibleShapes();
  for (auto _ : state) {
    std::int64_t sum = 0;
    for (const auto& tile : tiles) sum += tile->ZIndex;
    benchmark::DoNotOptimize(sum);
  }
}
BENCHMARK(PlainLoop)->Unit(benchmark::kMicrosecond);

void FrameAtRest(benchmark::State& state) {
  Floor floor;
  for (auto _ : state) floor.Frame();
}
BENCHMARK(FrameAtRest)->Unit(benchmark::kMicrosecond);

void PointerMove(benchmark::State& state) {
  const Floor floor;
  float x = 0;
  // The pointer goes along the row at 400 pixels one pixel at a time and returns to 0 after 900,
  // so it never rests.
  for (auto _ : state) floor.View->OnMouseMove(floor.MouseAt({x = x < 900 ? x + 1 : 0, 400}));
}
BENCHMARK(PointerMove)->Unit(benchmark::kMicrosecond);

void FrameWhilePanning(benchmark::State& state) {
  Floor floor;
  for (auto _ : state) {
    floor.View->SetViewOffset(floor.View->ViewOffset() + Distance2::FromMM(1, 0));
    floor.Frame();
  }
}
BENCHMARK(FrameWhilePanning)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace tessor
