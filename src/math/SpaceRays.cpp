/*
 * Finds where a ray meets a plane or the nearest triangle of a mesh that faces it. The plane test
 * normalizes the direction, so its t is a length, and negative for a plane behind the origin. The
 * mesh test uses the direction as given, so its distance counts in multiples of that vector, and
 * only hits in front of the origin are kept.
 */
#include "math/SpaceRays.h"

#include "math/Plane.h"
#include "math/TriangleMesh.h"

namespace tessor {
namespace {

// The test of Möller and Trumbore, for triangles that face the ray.
std::optional<float> RayTriangleIntersection(const Ray<Float3>& ray, const Float3& v0, const Float3& v1,
                                             const Float3& v2) {
  Float3 edge1 = v1 - v0, edge2 = v2 - v0;
  Float3 p = Float3::Cross(ray.Direction, edge2);
  float determinant = Float3::Dot(edge1, p);
  // Written as a negation so that NaN is rejected too, along with parallel rays, flat triangles
  // and back faces.
  if (!(determinant > 0)) return std::nullopt;
  Float3 fromV0 = ray.Origin - v0;
  float u = Float3::Dot(fromV0, p);
  // Both u and v are still scaled by the determinant, so they are compared with it instead of 1,
  // and only a hit costs a division.
  if (u < 0 || u > determinant) return std::nullopt;
  Float3 q = Float3::Cross(fromV0, edge1);
  float v = Float3::Dot(ray.Direction, q);
  if (v < 0 || u + v > determinant) return std::nullopt;
  return Float3::Dot(edge2, q) / determinant;
}

}  // namespace

std::optional<Intersect::RayHitResult<Float3>> RayPlaneIntersection(const Ray<Float3>& ray, const Plane& plane) {
  Float3 direction = ray.Direction.Normalize();
  float approach = Float3::Dot(plane.Normal, direction);
  if (!(std::abs(approach) > 1e-4f)) return std::nullopt;
  // Normal * D serves as a point of the plane, which needs a normal of length 1. With normal (0,
  // 0, 1), D = 2, origin (0, 0, 5) and direction (0, 0, -1), t is -3 / -1 = 3.
  float t = Float3::Dot(plane.Normal * plane.D - ray.Origin, plane.Normal) / approach;
  return Intersect::RayHitResult(ray.Origin + direction * t, t);
}

std::optional<Intersect::RayHitResult<Float3>> RayMeshIntersection(const Ray<Float3>& ray, const TriangleMesh& mesh) {
  std::span<const Float3> points = mesh.Points;
  std::optional<float> nearest;
  for (size_t i = 0; i < mesh.Indices.size(); i += 3) {
    auto [a, b, c] = TriangleAt(mesh.Indices, i, points.size());
    auto distance = RayTriangleIntersection(ray, points[a], points[b], points[c]);
    if (distance && *distance > 0 && (!nearest || *distance < *nearest)) nearest = distance;
  }
  if (!nearest) return std::nullopt;
  return Intersect::RayHitResult(ray.Origin + ray.Direction * *nearest, *nearest);
}

}  // namespace tessor
