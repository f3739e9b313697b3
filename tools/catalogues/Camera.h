#pragma once
#include <span>

#include "engine/graphics/Texture.h"
#include "math/meshes/TriangleMesh.h"

// A software renderer for the pictures of the catalogues' objects. It needs no window, and gives the same pixels on
// every machine.
namespace tessor {

// The material of a Solid.
struct Look {
  std::string Name, Preset;  // written to the catalogue; not used for drawing
  Float3 Colour;             // from 0 to 1, like the three numbers below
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

// Renders the whole object on a white background: from the front, a little from the right and from above.
Ref<engine::Texture> TakePreview(std::span<const Solid> solids, int side);

// Renders the object straight from above on a transparent background, with its wall side up. The picture is cropped to
// the object.
Ref<engine::Texture> TakeTopView(std::span<const Solid> solids, int longerSide);

}  // namespace Camera
}  // namespace tessor
