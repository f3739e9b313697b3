// Tiles a floor of 10 x 10 m with squares of 100 mm or herringbone of 300 x 100 mm. The argument is the angle in
// degrees.
#include <benchmark/benchmark.h>

#include "math/GeosPolygon.h"
#include "model/tiling/Tilings.h"

namespace tessor {
namespace {

const TestRegion Floor{Area(0, 0, 10000, 10000), Distance2::FromMM(5030, 5020)};

Ref<BaseTilingSchema> MakeSquares() { return MakeSchema(100, 100); }
Ref<BaseTilingSchema> MakeBones() { return MakeHerringbone(); }

template <Ref<BaseTilingSchema> makeSchema()>
void Lay(benchmark::State& state) {
  const Ref<BaseTilingSchema> schema = makeSchema();
  schema->SetAngle(Angle::FromDegrees(float(state.range(0))));
  for (auto _ : state) {
    // A new seed keeps the schema from returning its cached tiles.
    schema->SetRandomizationSeed(schema->RandomizationSeed() + 1);
    benchmark::DoNotOptimize(Floor.Lay(*schema));
  }
}

// For comparison, GEOS clips the rectangles of the same tiles to the floor.
template <Ref<BaseTilingSchema> makeSchema()>
void CutByGeos(benchmark::State& state) {
  const Ref<BaseTilingSchema> schema = makeSchema();
  schema->SetAngle(Angle::FromDegrees(float(state.range(0))));
  const TestRegion larger{Area(-300, -300, 10600, 10600), Floor.Start};
  std::vector<std::vector<Float2>> tiles;
  for (const SingleTile& tile : *larger.Lay(*schema, true))
    if (tile.Points().size() == 4) tiles.emplace_back(tile.Points().begin(), tile.Points().end());
  const GeosPolygon region(std::vector<Float2>{{0, 0}, {10000, 0}, {10000, 10000}, {0, 10000}});
  for (auto _ : state)
    for (const std::vector<Float2>& tile : tiles) benchmark::DoNotOptimize(GeosPolygon(tile).Intersection(region));
}

template <Ref<BaseTilingSchema> makeSchema()>
void RateStartPoints(benchmark::State& state) {
  for (auto _ : state) {
    const Ref<BaseTilingSchema> schema = makeSchema();
    schema->SetAngle(Angle::FromDegrees(float(state.range(0))));
    Floor.Lay(*schema);
    benchmark::DoNotOptimize(schema->GetTilingKeyPointParameters());
  }
}

BENCHMARK(Lay<MakeSquares>)->Arg(0)->Arg(30)->Unit(benchmark::kMillisecond);
BENCHMARK(CutByGeos<MakeSquares>)->Arg(0)->Arg(30)->Unit(benchmark::kMillisecond);
BENCHMARK(RateStartPoints<MakeSquares>)->Arg(0)->Arg(30)->Unit(benchmark::kMillisecond);
BENCHMARK(Lay<MakeBones>)->Arg(0)->Arg(30)->Unit(benchmark::kMillisecond);
BENCHMARK(CutByGeos<MakeBones>)->Arg(0)->Arg(30)->Unit(benchmark::kMillisecond);
BENCHMARK(RateStartPoints<MakeBones>)->Arg(0)->Arg(30)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tessor
