/*
 * Describes rows of floats to OpenGL once, in a vertex array, so that drawing needs only Use.
 */
#include "engine/graphics/VertexBuffer.h"

#include <epoxy/gl.h>

#include <numeric>

namespace tessor::engine {

VertexBuffer::VertexBuffer(std::initializer_list<int> parts) {
  // The vertex array must be bound first, since it records the inputs set below, each with the
  // buffer bound at that moment.
  Use();
  glBindBuffer(GL_ARRAY_BUFFER, _buffer);
  // Parts {3, 3, 2} give a stride of 32 bytes and offsets 0, 12 and 24.
  const int stride = std::accumulate(parts.begin(), parts.end(), 0) * int(sizeof(float));
  unsigned input = 0;
  std::size_t offset = 0;
  for (const int size : parts) {
    glEnableVertexAttribArray(input);
    glVertexAttribPointer(input++, size, GL_FLOAT, GL_FALSE, stride, reinterpret_cast<void*>(offset));
    offset += size * sizeof(float);
  }
}

void VertexBuffer::Fill(std::span<const float> vertices, bool often) {
  glBindBuffer(GL_ARRAY_BUFFER, _buffer);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size_bytes()), vertices.data(),
               often ? GL_STREAM_DRAW : GL_STATIC_DRAW);
}

void VertexBuffer::Use() const { glBindVertexArray(_array); }

}  // namespace tessor::engine
