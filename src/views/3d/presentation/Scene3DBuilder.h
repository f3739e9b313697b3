#pragma once
#include <functional>
#include <vector>

#include "utility/Ref.h"

namespace tessor {

class CollisionComponent;
class ConstructionFace;
class IDownloadToken;
class MaterialLoaderHelper;
class SceneObject;
struct Aperture;
struct Ceiling;
struct Floor;
struct IGeometry;
struct Material;
struct ModelObject;
struct RoofBevel;
struct Room;
struct Wall;

// Makes the scene objects that stand for the elements of a room.
namespace Scene3DBuilder {

// Makes a tree of scene objects for a tree of meshes. Its root carries the element and the collision component.
Ref<SceneObject> TransformToSceneObjectHierarchy(const IGeometry& geometry, Ref<ModelObject> datamodelItem,
                                                 Ref<CollisionComponent> collision = {});

// Walls and roof slopes are objects for picking only: what is visible of them is built from their faces.
Ref<SceneObject> MakeWall(const Room& room, const Ref<Wall>& wall);
Ref<SceneObject> MakeRoofBevel(const Ref<RoofBevel>& roofBevel);
// The slabs that one sees from outside, as thick as a wall.
Ref<SceneObject> MakeFloor(const Room& room, const Ref<Floor>& floor);
Ref<SceneObject> MakeCeiling(const Ref<Ceiling>& ceiling);
Ref<SceneObject> MakeAperture(const Ref<Aperture>& aperture);

}  // namespace Scene3DBuilder

namespace Construction3DBuilder {

// Builds a face and its coverings as children of `parent`. `onLoad` gets each object once it is attached; an object
// that waits for a material follows later, provided the returned tokens are still alive.
std::vector<Ref<IDownloadToken>> BuildConstructionFace(const Room& room, const Ref<ConstructionFace>& face,
                                                       SceneObject& parent, MaterialLoaderHelper& materialLoader,
                                                       const std::function<void(const Ref<SceneObject>&)>& onLoad);

}  // namespace Construction3DBuilder
}  // namespace tessor
