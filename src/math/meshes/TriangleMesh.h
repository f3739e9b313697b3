#pragma once
#include <array>
#include <functional>

#include "math/numbers/SharedArray.h"
#include "math/primitives/BoundingBoxN.h"
#include "math/vectors/Float4.h"

namespace tessor {

// Triangles in space, in millimetres. No operation changes a mesh: each makes a new one, which shares the arrays that
// stay the same.
struct TriangleMesh {
  SharedArray<int32_t> Indices;  // three for each triangle (a, b, c); its normal is (b - a) x (c - a)
  SharedArray<Float3> Normals;   // one for each point
  SharedArray<Float3> Points;
  SharedArray<Float4> Tangents;            // one for each point or none; W is 1 or -1, the handedness
  SharedArray<Float2> TextureCoordinates;  // one for each point or none

  TriangleMesh() = default;
  // Computes smooth normals from the triangles.
  TriangleMesh(SharedArray<Float3> points, SharedArray<int32_t> indices);
  TriangleMesh(SharedArray<Float3> points, SharedArray<Float3> normals, SharedArray<int32_t> indices);
  // Tangents that are not given are computed when there are texture coordinates.
  TriangleMesh(SharedArray<Float3> points, SharedArray<Float3> normals, SharedArray<Float2> textureCoordinates,
               SharedArray<int32_t> indices, bool flipNormals = false);
  TriangleMesh(SharedArray<Float3> points, SharedArray<Float3> normals, SharedArray<Float2> textureCoordinates,
               SharedArray<Float4> tangents, SharedArray<int32_t> indices, bool flipNormals = false);

  bool HasTextureCoordinates() const { return !TextureCoordinates.empty(); }
  bool HasTangents() const { return !Tangents.empty(); }
  bool IsEmpty() const { return Points.empty(); }
  BoundingBoxN<Float3> Bounds() const { return BoundingBoxN<Float3>::FromPoints(Points); }

  // Maps every point and every normal by a function of its own. The normals keep the length they get.
  TriangleMesh Transform(const std::function<Float3(const Float3&)>& transformCoordinate,
                         const std::function<Float3(const Float3&)>& transformNormal) const;
  TriangleMesh Transform(const Float4x4& transform) const;
  TriangleMesh Translate(const Float3& by) const;
  // Moves the lower corner of the bounds to the origin.
  TriangleMesh Normalize() const { return Translate(-Bounds().Minimum); }
  // Turns the triangles over, with their normals.
  TriangleMesh Invert() const;

  // Where only some of the meshes have texture coordinates or tangents, the points of the others get zeros.
  TriangleMesh Combine(const TriangleMesh& other) const;
  static TriangleMesh Combine(std::span<const TriangleMesh> meshes);

  // For each point the mean direction of the triangles around it, whatever their size.
  static std::vector<Float3> CalculateNormals(std::span<const Float3> vertices, std::span<const int32_t> indices);

  // Not used by the planner:
  // Adds the centre of the bounds to every point. Despite its name, this moves the mesh away from the origin.
  TriangleMesh Center() const { return Translate(Bounds().GetCenter()); }
  TriangleMesh FlipNormals() const;
};

// The points of the triangle that begins at indices[first]. Raises an error when one of them isn't there.
std::array<size_t, 3> TriangleAt(std::span<const int32_t> indices, size_t first, size_t pointCount);

}  // namespace tessor
