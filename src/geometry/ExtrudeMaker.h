#pragma once
#include "math/meshes/TriangleMesh.h"
#include "math/primitives/CoordinateSpace2d.h"

namespace tessor {

namespace Geom2D {
class Area;
}

// Sweeps a profile along the normal of its plane, from one cutting plane to another. Frames of doors and windows are
// made this way.
struct ExtrudeMaker {
  CoordinateSpace2d BasePlane;
  Plane StartCutPlane, EndCutPlane;  // each holds the points with Normal * p = D

  // Cuts the profile at two distances from the base plane, in millimetres.
  ExtrudeMaker(const CoordinateSpace2d& baseSpace, float startCutPlane, float endCutPlane)
      : ExtrudeMaker(baseSpace, baseSpace.Shift(startCutPlane).ToPlane(), baseSpace.Shift(endCutPlane).ToPlane()) {}
  ExtrudeMaker(const CoordinateSpace2d& baseSpace, const Plane& startCutPlane, const Plane& endCutPlane)
      : BasePlane(baseSpace), StartCutPlane(startCutPlane), EndCutPlane(endCutPlane) {}

  // The mesh of the sides alone: both ends stay open. Flat sides have hard edges, curved ones are smooth. Raises an
  // error if a cutting plane runs along the normal.
  TriangleMesh Extrude(const Geom2D::Area& area) const;
};

}  // namespace tessor
