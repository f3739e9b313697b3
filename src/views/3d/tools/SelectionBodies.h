#pragma once
#include "math/meshes/TriangleMesh.h"

namespace tessor {

class SceneObject;
struct CoordinateSpace2d;
struct CornerMural;
struct RoofBevel;
struct SurfaceRegion;

// The bodies that enclose what is selected in 3D.
namespace SelectionBodies {

TriangleMesh AroundPickBox(const SceneObject& object);  // empty if it has none
TriangleMesh Around(const CornerMural& mural);
TriangleMesh Around(const RoofBevel& roofBevel);
// Lines along the edges of a region, which are as wide from everywhere.
TriangleMesh OutlineOf(const SurfaceRegion& region, const CoordinateSpace2d& plane, const Float3& cameraLocation);

}  // namespace SelectionBodies
}  // namespace tessor
