#pragma once
#include "math/meshes/TriangleMesh.h"

namespace tessor::TextureCoordinateBuilder {

struct BoxMapping {
  Float3 PictureSize;       // mm along each axis
  Float3 Rotation = {};     // turns the mesh before projecting: radians about x, then y, then z
  Float3 Translation = {};  // shifts the projection box, and so the picture, in mm
};

// Computes texture coordinates by projecting a repeating picture from the sides of a box around the mesh: each triangle
// uses the side that it faces most. A vertex shared between sides is duplicated.
TriangleMesh ApplyBoxMapping(const TriangleMesh& geometry, const BoxMapping& mapping);
TriangleMesh ApplyBoxMapping(const TriangleMesh& geometry, float pictureSize);

}  // namespace tessor::TextureCoordinateBuilder
