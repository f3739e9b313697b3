#include "math/meshes/SpaceRays.h"

#include "math/meshes/TriangleMesh.h"
#include "math/numbers/MathF.h"
#include "math/primitives/Plane.h"

namespace tessor {
namespace {

// The test of Möller and Trumbore, for triangles that face the ray.
std::optional<float> RayTriangleIntersection(const Ray<Float3>& ray, const Float3& v0, const Float3& v1,
                                             const Float3& v2) {
  Float3 edge1 = v1 - v0, edge2 = v2 - v0;
  Float3 p = Float3::Cross(ray.Direction, edge2);
  float determinant = Float3::Dot(edge1, p);
  if (!(determinant > 0)) return std::nullopt;
  Float3 fromV0 = ray.Origin - v0;
  float u = Float3::Dot(fromV0, p);
  if (u < 0 || u > determinant) return std::nullopt;
  Float3 q = Float3::Cross(fromV0, edge1);
  float v = Float3::Dot(ray.Direction, q);
  if (v < 0 || u + v > determinant) return std::nullopt;
  return Float3::Dot(edge2, q) / determinant;
}

// A thin slice of space that holds a ray. Nearly all triangles of a mesh lie beside it, which is quick to tell.
class Slab {
 public:
  explicit Slab(const Ray<Float3>& ray) {
    const Float3 speed = ray.Direction.Abs();
    _along = speed.X >= speed.Y && speed.X >= speed.Z ? &Float3::X : speed.Y >= speed.Z ? &Float3::Y : &Float3::Z;
    _across = _along == &Float3::X ? &Float3::Y : &Float3::X;
    _slope = ray.Direction.*_across / ray.Direction.*_along;
    const float margin = 0.1f + 1e-6f * ray.Origin.Length();  // mm; above the rounding error at a building's size
    _min = Offset(ray.Origin) - margin;
    _max = Offset(ray.Origin) + margin;
  }

  bool Misses(const Float3& v0, const Float3& v1, const Float3& v2) const {
    const float a = Offset(v0), b = Offset(v1), c = Offset(v2);
    return MathF::Min(MathF::Min(a, b), c) > _max || MathF::Max(MathF::Max(a, b), c) < _min;
  }

 private:
  // How far a point lies from the ray along the `_across` axis, up to a constant: all points of the ray give the same
  // value.
  float Offset(const Float3& point) const { return point.*_across - _slope * point.*_along; }

  float Float3::*_along;  // the axis on which the ray's direction has its largest component
  float Float3::*_across;
  float _slope, _min, _max;
};

}  // namespace

std::optional<Intersect::RayHitResult<Float3>> RayMeshIntersection(const Ray<Float3>& ray, const TriangleMesh& mesh) {
  std::span<const Float3> points = mesh.Points;
  std::span<const int32_t> indices = mesh.Indices;
  // The indices are checked here and not by TriangleAt, since a call of that takes as long as the test of a triangle.
  if (indices.size() % 3 != 0) throw IndexOutOfRangeError();
  auto corner = [&](size_t i) -> const Float3& {
    if (size_t(indices[i]) >= points.size()) throw IndexOutOfRangeError();
    return points[indices[i]];
  };
  const Slab slab(ray);
  std::optional<float> nearest;
  for (size_t i = 0; i < indices.size(); i += 3) {
    const Float3 &a = corner(i), &b = corner(i + 1), &c = corner(i + 2);
    if (slab.Misses(a, b, c)) continue;
    auto distance = RayTriangleIntersection(ray, a, b, c);
    if (distance && *distance > 0 && (!nearest || *distance < *nearest)) nearest = distance;
  }
  if (!nearest) return std::nullopt;
  return Intersect::RayHitResult(ray.Origin + ray.Direction * *nearest, *nearest);
}

}  // namespace tessor
