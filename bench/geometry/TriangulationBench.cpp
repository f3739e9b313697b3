// Triangulates the grout of a floor (the floor with its tiles cut out), and a floor with a given number of corners.
#include "geometry/Triangulation.h"

#include <benchmark/benchmark.h>

#include <cmath>
#include <numbers>

#include "geometry/Ring.h"
#include "math/GeosPolygon.h"

namespace tessor::Geom2D {
namespace {

// Lists the four corners of a square in order round its edge, without repeating the first, and
// gives it no inner rings.
Ring Box(double x, double y, double size) { return {{{x, y}, {x + size, y}, {x + size, y + size}, {x, y + size}}, {}}; }

// Tiles of 90 at a pitch of 100 leave joints of 10, also along all four edges. With three in a row
// the floor measures 310, and the tiles span 10 to 100, 110 to 200 and 210 to 300.
Ring Grout(int64_t tilesInRow) {
  Ring ring = Box(0, 0, 100.0 * tilesInRow + 10);
  for (int64_t i = 0; i < tilesInRow * tilesInRow; ++i)
    ring.InnerRings.push_back(Box(10 + 100.0 * (i % tilesInRow), 10 + 100.0 * (i / tilesInRow), 90));
  // Runs after the last hole is in, because Box winds the holes the same way as the outer square.
  ring.Normalise();
  return ring;
}

// The radius alternates between 4800 and 5000, which needs an even number of corners to hold
// across the closing edge as well.
Ring Star(int64_t corners) {
  Ring ring;
  for (int64_t i = 0; i < corners; ++i) {
    const double angle = 2 * std::numbers::pi * i / corners, radius = i % 2 ? 5000 : 4800;
    ring.Points.Add(radius * std::cos(angle), radius * std::sin(angle));
  }
  return ring;
}

template <Ring makeRing(int64_t)>
void Triangulate(benchmark::State& state) {
  const Ring ring = makeRing(state.range(0));
  for (auto _ : state) benchmark::DoNotOptimize(Triangulation::Triangulate(ring));
}

template <Ring makeRing(int64_t)>
void TriangulateByGeos(benchmark::State& state) {
  const Ring ring = makeRing(state.range(0));
  GeosPolygon polygon(ring.Points);
  // The holes are subtracted one at a time, 900 of them for 30 tiles in a row. This happens before
  // the loop, so the triangulation alone is timed.
  for (const Ring& hole : ring.InnerRings) polygon = polygon.Difference(GeosPolygon(hole.Points));
  for (auto _ : state) benchmark::DoNotOptimize(polygon.Triangulated());
}

BENCHMARK(Triangulate<Grout>)->Arg(3)->Arg(10)->Arg(30);
BENCHMARK(TriangulateByGeos<Grout>)->Arg(3)->Arg(10)->Arg(30);
BENCHMARK(Triangulate<Star>)->RangeMultiplier(10)->Range(10, 10000);
BENCHMARK(TriangulateByGeos<Star>)->RangeMultiplier(10)->Range(10, 10000);

}  // namespace
}  // namespace tessor::Geom2D
