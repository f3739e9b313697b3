#pragma once
#include "math/meshes/TriangleMesh.h"

namespace tessor {

class SceneObject;
struct CoordinateSpace2d;
struct Mural;
struct RoofBevel;
struct Room;
struct SurfaceRegion;

// Builds the meshes that are drawn around the selected element or region to highlight it in 3D.
namespace SelectionBodies {

TriangleMesh AroundPickBox(const SceneObject& object);      // empty if the object has no collision box
TriangleMesh Around(const Mural& mural, const Room& room);  // which ends at the roof, as the mural does
TriangleMesh Around(const RoofBevel& roofBevel);
// Thick lines along the edges of a region, sized to look equally wide from any camera location.
TriangleMesh OutlineOf(const SurfaceRegion& region, const CoordinateSpace2d& plane, const Float3& cameraLocation);

}  // namespace SelectionBodies
}  // namespace tessor
