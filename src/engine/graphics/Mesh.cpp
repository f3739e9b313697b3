/*
 * Checks that a mesh's arrays fit together, which GpuMesh::Fill asks before it reads them by point
 * index.
 */
#include "engine/graphics/Mesh.h"

#include <algorithm>
#include <cmath>

namespace tessor::engine {

bool Mesh::Valid() const {
  const auto fits = [this](const auto& array) { return array.empty() || array.size() == Points.size(); };
  const auto isFinite = [](const Float3& p) { return std::isfinite(p.X) && std::isfinite(p.Y) && std::isfinite(p.Z); };
  // An empty mesh passes, but a single index without points fails, as no index is below 0.
  return fits(Normals) && fits(TextureCoordinates) && fits(Tangents) && Indices.size() % 3 == 0 &&
         std::ranges::all_of(Indices, [this](std::uint32_t index) { return index < Points.size(); }) &&
         std::ranges::all_of(Points, isFinite);
}

}  // namespace tessor::engine
