#pragma once
#include <cstdint>
#include <vector>

#include "engine/graphics/GpuCopy.h"
#include "math/vectors/Float2.h"
#include "math/vectors/Float3.h"
#include "math/vectors/Float4.h"

namespace tessor::engine {

// Indexed triangles. A mesh is uploaded once, so it must not be changed after it was drawn: make a new one instead.
struct Mesh {
  std::vector<Float3> Points, Normals;
  std::vector<Float2> TextureCoordinates;
  std::vector<Float4> Tangents;
  std::vector<std::uint32_t> Indices;
  GpuCopy Gpu = {};

  // Whether the mesh can be drawn: every index names a point, every point is finite, and each of the other arrays is
  // empty or has an entry for every point.
  bool Valid() const;
};

}  // namespace tessor::engine
