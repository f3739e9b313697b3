/*
 * Times four polygon operations of the program's own code, each beside its GEOS counterpart on the
 * same input: convex hull, cut along a line, shrinking, and overlap test. The inputs are either
 * scattered points or a comb-shaped floor and are built before the timed loop, so that only the
 * operation counts. The arguments are the number of points for the hulls and the number of niches
 * for cutting and shrinking.
 */
#include <benchmark/benchmark.h>

#include <random>

#include "math/GeosPolygon.h"
#include "math/polygons/ConvexHull.h"
#include "math/polygons/ExtendedPolygonStructures.h"
#include "math/polygons/PolygonIntersection.h"
#include "math/polygons/PolygonTools.h"

namespace tessor {
namespace {

using Points = std::vector<Float2>;

// The fixed seed gives the same points on every call, so the paired benchmarks work on identical
// input.
Points Scattered(int64_t count) {
  std::mt19937 random(5);
  std::uniform_real_distribution<float> number(0, 3000);
  Points points;
  for (int64_t i = 0; i < count; i++) points.push_back({number(random), number(random)});
  return points;
}

// A floor whose wall has this many niches.
Points Comb(int64_t niches) {
  // The outline starts with the long straight side and returns from right to left, so it doesn't
  // cross itself. One niche gives (0, 0), (100, 0), (100, 500), (60, 500), (60, 300), (0, 300);
  // each further niche adds four points, so 50 niches make 202.
  Points points = {{0, 0}, {niches * 100.0f, 0}};
  for (float i = float(niches); i > 0; i--) {
    for (Float2 corner : {Float2(100, 500), Float2(60, 500), Float2(60, 300), Float2(0, 300)})
      points.push_back({(i - 1) * 100 + corner.X, corner.Y});
  }
  return points;
}

void Hull(benchmark::State& state) {
  Points points = Scattered(state.range(0));
  for (auto _ : state) benchmark::DoNotOptimize(ConvexHull::CalculateConvexHull(points));
}
void HullByGeos(benchmark::State& state) {
  GeosPolygon points(Scattered(state.range(0)));
  for (auto _ : state) benchmark::DoNotOptimize(points.ConvexHull());
}
BENCHMARK(Hull)->Arg(8)->Arg(1000);
BENCHMARK(HullByGeos)->Arg(8)->Arg(1000);

// The cut runs through all niches. It is level, so that GEOS can take its quickest way, the clipping by a rectangle.
void Cut(benchmark::State& state) {
  ExtendedPolygonStructures::Polygon floor(Comb(state.range(0)));
  // The height of 400 lies between the two levels of the comb, 300 and 500, so the line crosses
  // every tooth.
  LineN<Float2> line({0, 400}, {1, 0});
  for (auto _ : state) benchmark::DoNotOptimize(floor.Slice(line, false));
}
void CutByGeos(benchmark::State& state) {
  GeosPolygon floor(Comb(state.range(0)));
  // The rectangle reaches far beyond the floor, which is at most 5000 wide, on every side but the
  // top, so only the edge at 400 cuts.
  for (auto _ : state) benchmark::DoNotOptimize(floor.Clipped({-1e5f, -1e5f}, {1e5f, 400}));
}
BENCHMARK(Cut)->Arg(1)->Arg(10)->Arg(50);
BENCHMARK(CutByGeos)->Arg(1)->Arg(10)->Arg(50);

void Shrink(benchmark::State& state) {
  Points points = Comb(state.range(0));
  for (auto _ : state) {
    // Scaling and the cleanup by Optimize are both timed, as together they stand against the
    // single call of Grown.
    ExtendedPolygonStructures::Polygon shrunk(PolygonTools::ScalePolygon(points, -5));
    benchmark::DoNotOptimize(shrunk.Optimize());
  }
}
void ShrinkByGeos(benchmark::State& state) {
  GeosPolygon points(Comb(state.range(0)));
  for (auto _ : state) benchmark::DoNotOptimize(points.Grown(-5));
}
BENCHMARK(Shrink)->Arg(1)->Arg(10)->Arg(50);
BENCHMARK(ShrinkByGeos)->Arg(1)->Arg(10)->Arg(50);

void Overlap(benchmark::State& state) {
  // The second polygon is the first one grown by 10, so the two overlap and the test is timed for
  // a positive answer.
  Points a = ConvexHull::CalculateConvexHull(Scattered(8)), b = PolygonTools::ScalePolygon(a, 10);
  for (auto _ : state) benchmark::DoNotOptimize(PolygonIntersection::CheckPolygonIntersection(a, b));
}
void OverlapByGeos(benchmark::State& state) {
  Points corners = ConvexHull::CalculateConvexHull(Scattered(8));
  GeosPolygon a(corners), b(PolygonTools::ScalePolygon(corners, 10));
  for (auto _ : state) benchmark::DoNotOptimize(a.Intersects(b));
}
BENCHMARK(Overlap);
BENCHMARK(OverlapByGeos);

}  // namespace
}  // namespace tessor
