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

// A tree of objects for a tree of meshes. Its top carries the element, and is what the pointer hits.
Ref<SceneObject> TransformToSceneObjectHierarchy(const IGeometry& geometry, Ref<ModelObject> datamodelItem,
                                                 Ref<CollisionComponent> collision = {});

// These two can only be hit: what one sees of them are their faces.
Ref<SceneObject> MakeWall(const Room& room, const Ref<Wall>& wall);
Ref<SceneObject> MakeRoofBevel(const Ref<RoofBevel>& roofBevel);
// The slabs that one sees from outside, as thick as a wall.
Ref<SceneObject> MakeFloor(const Room& room, const Ref<Floor>& floor);
Ref<SceneObject> MakeCeiling(const Ref<Ceiling>& ceiling);
Ref<SceneObject> MakeAperture(const Ref<Aperture>& aperture);

}  // namespace Scene3DBuilder

namespace Construction3DBuilder {

// Builds a face with all that covers it below the parent. Every object is given to `onLoad` once it has its place,
// those that wait for a material as long as the returned tokens live.
std::vector<Ref<IDownloadToken>> BuildConstructionFace(const Ref<ConstructionFace>& face, SceneObject& parent,
                                                       MaterialLoaderHelper& materialLoader,
                                                       const std::function<void(const Ref<SceneObject>&)>& onLoad);

}  // namespace Construction3DBuilder
}  // namespace tessor
