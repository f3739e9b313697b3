#pragma once
#include <optional>

#include "math/primitives/BoundingBoxN.h"
#include "math/primitives/LineN.h"
#include "math/primitives/Ray.h"

namespace tessor {

struct BoundingSphere;
struct OrientedBoundingBox;
struct Plane;

// Whether, and where, two things meet. What only touches, meets too, unless a test says otherwise.
namespace Intersect {

template <IVector T>
struct RayHitResult {
  float Distance;
  T HitPoint;

  RayHitResult(const T& hitPoint, float distance) : Distance(distance), HitPoint(hitPoint) {}
};

// A position in a triangle: vertex1 + U * (vertex3 - vertex1) + V * (vertex2 - vertex1).
struct RayTriangleHit {
  float Distance;  // in multiples of the ray's direction
  float BarycentricU, BarycentricV;
};

bool s(const Ray<Float2>& ray, const BoundingBoxN<Float2>& box);

// The first point of the ray in the box. A ray that starts inside meets the box at its origin.
std::optional<RayHitResult<Float3>> s(const Ray<Float3>& ray, const BoundingBoxN<Float3>& box);
std::optional<RayHitResult<Float3>> s(const Ray<Float3>& ray, const OrientedBoundingBox& box);

bool s(const BoundingBoxN<Float3>& box, const BoundingSphere& sphere);
// The distance at which the ray enters the sphere.
std::optional<float> s(const Ray<Float3>& ray, const BoundingSphere& sphere);
// Spheres that only touch do not meet.
bool s(const BoundingSphere& sphere1, const BoundingSphere& sphere2);

// The distance to the plane of the points with Normal * p + D = 0, in multiples of the ray's direction.
std::optional<float> s(const Ray<Float3>& ray, const Plane& plane);
// Where the ray hits a triangle, from either side. A hit on the edge from vertex2 to vertex3 does not count.
std::optional<RayTriangleHit> s(const Ray<Float3>& ray, const Float3& vertex1, const Float3& vertex2,
                                const Float3& vertex3);

// Where the line crosses the plane of the points with Normal * p = D.
std::optional<Float3> s(const Plane& plane, const LineN<Float3>& line);

}  // namespace Intersect
}  // namespace tessor
