#pragma once
#include "engine/graphics/VertexBuffer.h"
#include "math/primitives/BoundingSphere.h"

namespace tessor::engine {

struct Mesh;

// A mesh on the GPU. A mesh that fails Mesh::Valid logs a warning and draws nothing.
class GpuMesh {
 public:
  static const GpuMesh& Of(const Mesh& mesh);  // uploads the mesh on the first call

  void Draw() const;
  const BoundingSphere& Bounds() const { return _bounds; }

 private:
  void Fill(const Mesh& mesh);

  VertexBuffer _vertices{3, 3, 2, 4};  // position, normal, texture coordinate, tangent
  GlObject _indices{GlKind::Buffer};
  BoundingSphere _bounds;
  int _count = 0;
  bool _filled = false;
};

}  // namespace tessor::engine
