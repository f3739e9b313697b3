#pragma once
#include "math/meshes/TriangleMesh.h"

namespace tessor {

// Gathers meshes into one.
class TriangleMeshBuilder {
 public:
  void AddMesh(TriangleMesh mesh) { _meshes.push_back(std::move(mesh)); }
  void AddMesh(std::vector<Float3> points, std::vector<Float3> normals, std::vector<int32_t> indices) {
    AddMesh(TriangleMesh(std::move(points), std::move(normals), std::move(indices)));
  }
  TriangleMesh BuildMesh() const { return TriangleMesh::Combine(_meshes); }

  // Not used by the planner:
  void AddMesh(std::vector<Float3> points, std::vector<int32_t> indices) {
    AddMesh(TriangleMesh(std::move(points), std::move(indices)));
  }

 private:
  std::vector<TriangleMesh> _meshes;
};

// Adds a flat quadrilateral, unless its first three points lie on one line.
void AddRectangle(TriangleMeshBuilder& builder, const Float3& point1, const Float3& point2, const Float3& point3,
                  const Float3& point4);

}  // namespace tessor
