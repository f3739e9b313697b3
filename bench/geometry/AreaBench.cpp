// Floors of so many edges, one shifted against the other, united, cut and subtracted.
#include "geometry/shapes/Area.h"

#include <benchmark/benchmark.h>

#include <cmath>
#include <numbers>

#include "geometry/Point2DCollection.h"
#include "geometry/shapes/GeneralPath.h"
#include "math/GeosPolygon.h"

namespace tessor::Geom2D {
namespace {

// Round, with an edge that goes in and out.
Point2DCollection Star(int64_t edges, double x) {
  Point2DCollection points;
  for (int64_t i = 0; i < edges; ++i) {
    const double angle = 2 * std::numbers::pi * i / edges, radius = i % 2 ? 5000 : 4800;
    points.Add(x + radius * std::cos(angle), radius * std::sin(angle));
  }
  return points;
}

template <void (Area::*operation)(const Area&)>
void Combine(benchmark::State& state) {
  const Area a{GeneralPath(Star(state.range(0), 0))}, b{GeneralPath(Star(state.range(0), 700))};
  for (auto _ : state) {
    Area result = a;
    (result.*operation)(b);
    benchmark::DoNotOptimize(result);
  }
}

template <GeosPolygon (GeosPolygon::*operation)(const GeosPolygon&) const>
void CombineByGeos(benchmark::State& state) {
  const GeosPolygon a(Star(state.range(0), 0)), b(Star(state.range(0), 700));
  for (auto _ : state) benchmark::DoNotOptimize((a.*operation)(b));
}

BENCHMARK(Combine<&Area::Add>)->RangeMultiplier(10)->Range(10, 10000);
BENCHMARK(CombineByGeos<&GeosPolygon::Union>)->RangeMultiplier(10)->Range(10, 10000);
BENCHMARK(Combine<&Area::Intersect>)->RangeMultiplier(10)->Range(10, 10000);
BENCHMARK(CombineByGeos<&GeosPolygon::Intersection>)->RangeMultiplier(10)->Range(10, 10000);
BENCHMARK(Combine<&Area::Subtract>)->RangeMultiplier(10)->Range(10, 10000);
BENCHMARK(CombineByGeos<&GeosPolygon::Difference>)->RangeMultiplier(10)->Range(10, 10000);

}  // namespace
}  // namespace tessor::Geom2D
