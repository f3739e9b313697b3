#pragma once
#include "math/TriangleMesh.h"

namespace tessor::TextureCoordinateBuilder {

// Lays a repeating picture of this size (mm) on a mesh, as if it were cast from the sides of a box around it: each
// triangle takes the picture of the side that it faces most. Corners between sides are doubled.
TriangleMesh ApplyBoxMapping(const TriangleMesh& geometry, float pictureSize);

}  // namespace tessor::TextureCoordinateBuilder
