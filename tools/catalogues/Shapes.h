#pragma once
#include <span>

#include "math/meshes/TriangleMesh.h"
#include "math/vectors/Float2.h"

// The two shapes from which all objects of the catalogues are made, in mm: x runs to the right, y from the wall to the
// front, and z up.
namespace tessor {

// A horizontal rectangle with rounded corners: one cross-section of a loft.
struct Ring {
  float Z;
  Float2 Centre, Size;
  float CornerRadius;
};

// A skin over rings, closed at the first and the last one. Rings that go up outside and down again inside make a bowl.
// A single ring makes a flat face that looks up.
TriangleMesh MakeLoft(std::span<const Ring> rings);

// A round bar along a path, whose bends are rounded.
TriangleMesh MakeTube(std::span<const Float3> path, float radius);

}  // namespace tessor
