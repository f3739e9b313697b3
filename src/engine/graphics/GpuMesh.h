#pragma once
#include "engine/graphics/VertexBuffer.h"
#include "math/primitives/BoundingSphere.h"

namespace tessor::engine {

struct Mesh;

// A mesh on the GPU. One that is not valid gives a warning and shows nothing.
class GpuMesh {
 public:
  static const GpuMesh& Of(const Mesh& mesh);  // sent when it is first asked for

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
