// Union, intersection and difference of two floors, one shifted against the other. The argument is the number of edges.
#include "geometry/shapes/Area.h"

#include <benchmark/benchmark.h>

#include <cmath>
#include <numbers>

#include "geometry/Point2DCollection.h"
#include "geometry/shapes/GeneralPath.h"
#include "math/GeosPolygon.h"

namespace tessor::Geom2D {
namespace {

using Outline = Point2DCollection (*)(int64_t edges, double x);

Point2DCollection RoundWithTeeth(int64_t edges, double x, double depth) {
  Point2DCollection points;
  for (int64_t i = 0; i < edges; ++i) {
    const double angle = 2 * std::numbers::pi * i / edges, radius = i % 2 ? 5000 : 5000 - depth;
    points.Add(x + radius * std::cos(angle), radius * std::sin(angle));
  }
  return points;
}

// A round outline whose teeth are about as deep as they are wide.
Point2DCollection Gear(int64_t edges, double x) { return RoundWithTeeth(edges, x, 30000.0 / edges); }

// A round outline whose teeth keep their depth as they get thinner: ten times the edges cross a hundred times as often.
Point2DCollection Star(int64_t edges, double x) { return RoundWithTeeth(edges, x, 200); }

template <Outline draw, void (Area::*operation)(const Area&)>
void Combine(benchmark::State& state) {
  const Area a{GeneralPath(draw(state.range(0), 0))}, b{GeneralPath(draw(state.range(0), 700))};
  size_t pieces = 0;
  for (auto _ : state) {
    Area result = a;
    (result.*operation)(b);
    pieces = result.Curves().size();
  }
  state.counters["pieces"] = pieces;
}

template <Outline draw, GeosPolygon (GeosPolygon::*operation)(const GeosPolygon&) const>
void CombineByGeos(benchmark::State& state) {
  const GeosPolygon a(draw(state.range(0), 0)), b(draw(state.range(0), 700));
  for (auto _ : state) benchmark::DoNotOptimize((a.*operation)(b));
}

void Sizes(benchmark::internal::Benchmark* benchmark) { benchmark->RangeMultiplier(10)->Range(10, 10000); }

BENCHMARK(Combine<Gear, &Area::Add>)->Apply(Sizes);
BENCHMARK(CombineByGeos<Gear, &GeosPolygon::Union>)->Apply(Sizes);
BENCHMARK(Combine<Gear, &Area::Intersect>)->Apply(Sizes);
BENCHMARK(CombineByGeos<Gear, &GeosPolygon::Intersection>)->Apply(Sizes);
BENCHMARK(Combine<Gear, &Area::Subtract>)->Apply(Sizes);
BENCHMARK(CombineByGeos<Gear, &GeosPolygon::Difference>)->Apply(Sizes);
BENCHMARK(Combine<Star, &Area::Add>)->Apply(Sizes);
BENCHMARK(CombineByGeos<Star, &GeosPolygon::Union>)->Apply(Sizes);
BENCHMARK(Combine<Star, &Area::Intersect>)->Apply(Sizes);
BENCHMARK(CombineByGeos<Star, &GeosPolygon::Intersection>)->Apply(Sizes);
BENCHMARK(Combine<Star, &Area::Subtract>)->Apply(Sizes);
BENCHMARK(CombineByGeos<Star, &GeosPolygon::Difference>)->Apply(Sizes);

}  // namespace
}  // namespace tessor::Geom2D
