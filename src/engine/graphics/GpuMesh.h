#pragma once
#include "engine/graphics/VertexBuffer.h"
#include "math/primitives/BoundingBoxN.h"
#include "math/primitives/BoundingSphere.h"

namespace tessor::engine {

struct Mesh;

// A mesh on the GPU. A mesh that fails Mesh::Valid logs a warning and draws nothing.
class GpuMesh {
 public:
  static const GpuMesh& Of(const Mesh& mesh);  // uploads the mesh on the first call

  void Draw() const;
  const BoundingSphere& Bounds() const { return _bounds; }
  const BoundingBoxN<Float3>& Box() const { return _box; }

 private:
  void Fill(const Mesh& mesh);

  VertexBuffer _vertices{3, 3, 2, 4};  // position, normal, texture coordinate, tangent
  GlObject _indices{GlKind::Buffer};
  BoundingSphere _bounds;
  BoundingBoxN<Float3> _box;
  int _count = 0;
  bool _filled = false;
};

}  // namespace tessor::engine
