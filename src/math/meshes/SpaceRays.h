#pragma once
#include "math/primitives/Intersect.h"
#include "math/primitives/RayExtensions.h"

namespace tessor {

struct TriangleMesh;

// The nearest point in front of the origin where the ray enters the mesh, at a distance in multiples of its direction.
// Triangles that face away are passed through.
std::optional<Intersect::RayHitResult<Float3>> RayMeshIntersection(const Ray<Float3>& ray, const TriangleMesh& mesh);

}  // namespace tessor
