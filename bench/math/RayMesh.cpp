// Picking: one ray against the mesh of a piece of furniture.
#include <benchmark/benchmark.h>

#include "math/SpaceRays.h"
#include "math/TriangleMeshBuilder.h"

namespace tessor {
namespace {

// Builds side × side rectangles whose corner heights are 5 × sin(x × y). Neighbours compute their
// shared corners from the same x and y, so the surface has no gaps.
TriangleMesh MakeHills(int side) {
  TriangleMeshBuilder builder;
  auto point = [](int x, int y) { return Float3(float(x), float(y), 5 * std::sin(float(x * y))); };
  for (int x = 0; x < side; x++)
    for (int y = 0; y < side; y++)
      AddRectangle(builder, point(x, y), point(x + 1, y), point(x + 1, y + 1), point(x, y + 1));
  return builder.BuildMesh();
}

void RayAgainstMesh(benchmark::State& state) {
  TriangleMesh hills = MakeHills(int(state.range(0)));
  // After 50 steps the ray is at (40, 40, 0), in the midst of the hills when side is 100.
  Ray<Float3> ray{{-10, -10, 50}, {1, 1, -1}};
  for (auto _ : state) benchmark::DoNotOptimize(RayMeshIntersection(ray, hills));
  // Three indices make a triangle, so the reported rate is in triangles per second.
  state.SetItemsProcessed(state.iterations() * int64_t(hills.Indices.size() / 3));
}
BENCHMARK(RayAgainstMesh)->Arg(10)->Arg(100);

}  // namespace
}  // namespace tessor
