#pragma once
#include "math/meshes/TriangleMesh.h"

namespace tessor::TextureCoordinateBuilder {

struct BoxMapping {
  Float3 PictureSize;       // mm along each axis
  Float3 Rotation = {};     // of the mesh in the box: radians about x, then y, then z
  Float3 Translation = {};  // of the box
};

// Lays a repeating picture on a mesh, as if it were cast from the sides of a box around it: each
// triangle takes the picture of the side that it faces most. Corners between sides are doubled.
TriangleMesh ApplyBoxMapping(const TriangleMesh& geometry, const BoxMapping& mapping);
TriangleMesh ApplyBoxMapping(const TriangleMesh& geometry, float pictureSize);

}  // namespace tessor::TextureCoordinateBuilder
