/*
 * Uploads a mesh once and draws it as indexed triangles. Of finds the copy that belongs to the
 * mesh and has Fill check and send the data on the first call; later calls return the same copy,
 * whose Draw needs nothing more from the mesh.
 */
#include "engine/graphics/GpuMesh.h"

#include <epoxy/gl.h>

#include <utility>
#include <vector>

#include "engine/Log.h"
#include "engine/graphics/Mesh.h"

namespace tessor::engine {
namespace {

// An attribute that the mesh doesn't have, such as its tangents, reads as zero.
template <class T>
T At(const std::vector<T>& array, std::size_t index) {
  return array.empty() ? T() : array[index];
}

// Puts 12 floats per point in the order that _vertices declares: 3 + 3 + 2 + 4. The two orders
// must change together.
std::vector<float> Interleaved(const Mesh& mesh) {
  std::vector<float> floats;
  floats.reserve(mesh.Points.size() * 12);
  for (std::size_t i = 0; i < mesh.Points.size(); ++i) {
    const Float3 &point = mesh.Points[i], normal = At(mesh.Normals, i);
    const Float2 picture = At(mesh.TextureCoordinates, i);
    const Float4 tangent = At(mesh.Tangents, i);
    floats.insert(floats.end(), {point.X, point.Y, point.Z, normal.X, normal.Y, normal.Z, picture.X, picture.Y,
                                 tangent.X, tangent.Y, tangent.Z, tangent.W});
  }
  return floats;
}

}  // namespace

const GpuMesh& GpuMesh::Of(const Mesh& mesh) {
  GpuMesh& copy = GpuSide<GpuMesh>(mesh.Gpu);
  // The flag is set before Fill runs, so a damaged mesh isn't checked and logged again at every
  // draw.
  if (!std::exchange(copy._filled, true)) copy.Fill(mesh);
  return copy;
}

void GpuMesh::Fill(const Mesh& mesh) {
  // Returning here leaves _count at 0, so Draw asks for no indices.
  if (!mesh.Valid()) return Log(LogLevel::Warning, "A mesh is damaged and stays invisible.");
  _bounds = BoundingSphere::FromPoints(mesh.Points);
  _box = BoundingBoxN<Float3>::FromPoints(mesh.Points);
  _vertices.Use();
  _vertices.Fill(Interleaved(mesh), false);
  // Bound after Use because Draw binds no index buffer itself: it relies on Use to bring this one
  // back.
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _indices);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(mesh.Indices.size() * sizeof mesh.Indices[0]), mesh.Indices.data(),
               GL_STATIC_DRAW);
  _count = int(mesh.Indices.size());
}

void GpuMesh::Draw() const {
  _vertices.Use();
  glDrawElements(GL_TRIANGLES, _count, GL_UNSIGNED_INT, nullptr);
}

}  // namespace tessor::engine
