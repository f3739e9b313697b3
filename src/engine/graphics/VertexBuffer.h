#pragma once
#include <initializer_list>
#include <span>

#include "engine/graphics/GlContext.h"

namespace tessor::engine {

// Vertices on the GPU, each a row of floats.
class VertexBuffer {
 public:
  explicit VertexBuffer(std::initializer_list<int> parts);  // how many floats a shader's inputs 0, 1, ... take

  void Fill(std::span<const float> vertices, bool often);  // `often` hints that the vertices change in every frame
  void Use() const;

 private:
  GlObject _array{GlKind::VertexArray}, _buffer{GlKind::Buffer};
};

}  // namespace tessor::engine
