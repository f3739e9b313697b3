// Picking: one ray against the mesh of a piece of furniture.
#include <benchmark/benchmark.h>

#define GLM_ENABLE_EXPERIMENTAL
#include <glm/gtx/intersect.hpp>

#include "math/meshes/SpaceRays.h"
#include "math/meshes/TriangleMeshBuilder.h"

namespace tessor {
namespace {

// The ray reaches the highest possible level, 5, at (0, 0.5) and level 0 at (5, 5.5), so it meets
// the hills with side 10 as well as 100. The half unit between X and Y keeps its path off the
// grid's corners, which have whole coordinates.
const Ray<Float3> Pick{{-45, -44.5f, 50}, {1, 1, -1}};

// The heights stay between -5 and 5. Each corner depends on its x and y alone, so adjoining
// rectangles meet exactly.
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
  for (auto _ : state) benchmark::DoNotOptimize(RayMeshIntersection(Pick, hills));
  state.SetItemsProcessed(state.iterations() * int64_t(hills.Indices.size() / 3));
}
// glm tests one triangle; the loop around it doesn't check the indices.
void RayAgainstMeshByGlm(benchmark::State& state) {
  TriangleMesh hills = MakeHills(int(state.range(0)));
  auto toGlm = [](const Float3& v) { return glm::vec3(v.X, v.Y, v.Z); };
  std::vector<glm::vec3> points;
  // The points are converted before the loop, so the timing covers the intersection tests without
  // the change of types.
  for (const Float3& point : hills.Points) points.push_back(toGlm(point));
  std::span<const int32_t> indices = hills.Indices;
  Ray<Float3> ray = Pick;
  benchmark::DoNotOptimize(ray);  // or the compiler folds the ray's constants into the intersection test
  const glm::vec3 origin = toGlm(ray.Origin), direction = toGlm(ray.Direction);
  for (auto _ : state) {
    // Stays infinite if the ray misses every triangle.
    float nearest = std::numeric_limits<float>::infinity();
    // Reads three indices at a time, so their number must be a multiple of three.
    for (size_t i = 0; i < indices.size(); i += 3) {
      const glm::vec3 &a = points[indices[i]], &b = points[indices[i + 1]], &c = points[indices[i + 2]];
      glm::vec2 where;
      float distance;
      // Triangles come in mesh order, not by distance, so a hit can't end the loop; the smallest
      // distance in front of the origin wins.
      if (glm::intersectRayTriangle(origin, direction, a, b, c, where, distance) && distance > 0)
        nearest = std::min(nearest, distance);
    }
    benchmark::DoNotOptimize(nearest);
  }
  state.SetItemsProcessed(state.iterations() * int64_t(indices.size() / 3));
}
BENCHMARK(RayAgainstMesh)->Arg(10)->Arg(100);
BENCHMARK(RayAgainstMeshByGlm)->Arg(10)->Arg(100);

}  // namespace
}  // namespace tessor
