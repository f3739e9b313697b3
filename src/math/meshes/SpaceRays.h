#pragma once
#include "math/primitives/Intersect.h"

namespace tessor {

struct TriangleMesh;

// Where the ray's line crosses a plane that is read by a point. The distance is negative behind the origin.
std::optional<Intersect::RayHitResult<Float3>> RayPlaneIntersection(const Ray<Float3>& ray, const Plane& plane);

// The nearest point in front of the origin where the ray enters the mesh, at a distance in multiples of its direction.
// Triangles that face away are passed through.
std::optional<Intersect::RayHitResult<Float3>> RayMeshIntersection(const Ray<Float3>& ray, const TriangleMesh& mesh);

}  // namespace tessor
