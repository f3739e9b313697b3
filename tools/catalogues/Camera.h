#pragma once
#include <span>

#include "engine/graphics/Texture.h"
#include "math/meshes/TriangleMesh.h"

// Takes the pictures of the catalogues' objects, without a window and the same on every machine.
namespace tessor {

struct Look {
  std::string Name, Preset;  // for the catalogue only
  Float3 Colour;             // from 0 to 1, as all that follows
  float Gloss = 0, Reflectivity = 0, Transparency = 0;
  bool IsMetal = false;
  Ref<const engine::Texture> Picture;  // in place of the colour; for meshes with texture coordinates
};

struct Solid {
  TriangleMesh Mesh;
  tessor::Look Look;
};

BoundingBoxN<Float3> BoundsOf(std::span<const Solid> solids);

namespace Camera {

// The whole object on white ground: from the front, a little from the right and from above.
Ref<engine::Texture> TakePreview(std::span<const Solid> solids, int side);

// Straight from above, the wall side up, on clear ground. The picture ends where the object does.
Ref<engine::Texture> TakeTopView(std::span<const Solid> solids, int longerSide);

}  // namespace Camera
}  // namespace tessor
