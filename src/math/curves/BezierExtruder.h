#pragma once
#include "math/curves/ShapeArea.h"
#include "math/meshes/TriangleMesh.h"
#include "math/primitives/CoordinateSpace2d.h"

// Walls along the outline of an area, without floor and ceiling. Their normals follow the curves, so that they look
// round, and point to the right of each loop's direction.
// Not used by the planner.
namespace tessor::BezierExtruder {

// Extrudes between two distances from the plane of the area.
TriangleMesh Extrude(const Shapes2::Area& area, const CoordinateSpace2d& baseSpace, float bezierLinearizationEpsilon,
                     float bottomClipPlane, float topClipPlane);
// Extrudes between any two planes, each of the points with Normal * p = D. Neither may be parallel to the direction.
TriangleMesh Extrude(const Shapes2::Area& area, const CoordinateSpace2d& baseSpace, float bezierLinearizationEpsilon,
                     const Float3& extrudeDirection, const Plane& bottomClipPlane, const Plane& topClipPlane);

}  // namespace tessor::BezierExtruder
