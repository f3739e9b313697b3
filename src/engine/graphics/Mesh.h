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

  bool Valid() const;  // indices in range; other arrays empty or as long as Points; finite points
};

}  // namespace tessor::engine
