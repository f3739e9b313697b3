#pragma once
#include "math/meshes/TriangleMesh.h"

namespace tessor {

class SceneObject;
struct CoordinateSpace2d;
struct CornerMural;
struct RoofBevel;
struct SurfaceRegion;

// Builds the meshes that are drawn around the selected element or region to highlight it in 3D.
namespace SelectionBodies {

TriangleMesh AroundPickBox(const SceneObject& object);  // empty if the object has no collision box
TriangleMesh Around(const CornerMural& mural);
TriangleMesh Around(const RoofBevel& roofBevel);
// Thick lines along the edges of a region, sized to look equally wide from any camera location.
TriangleMesh OutlineOf(const SurfaceRegion& region, const CoordinateSpace2d& plane, const Float3& cameraLocation);

}  // namespace SelectionBodies
}  // namespace tessor
