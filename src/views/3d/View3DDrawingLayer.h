#pragma once
#include <optional>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "model/elements/ModelObject.h"
#include "utility/WeakEvent.h"
#include "views/3d/DrawingLayers3D.h"
#include "views/3d/presentation/LoaderHelpers.h"
#include "views/3d/presentation/RoomLighting.h"

namespace tessor {

template <class T>
struct ICollectionUpdates;
class ConstructionFace;
class View3D;
struct Aperture;
struct Ceiling;
struct Construction;
struct Floor;
struct Mural;
struct RoofBevel;
struct RoomObject;
struct Wall;

// The scene objects of the whole room: a tree for each element, the light, the camera, and what mirrors need. It
// follows every change of the room.
class View3DDrawingLayer : public SimpleDrawingLayer3D, public IWeakEventHandleOwner {
 public:
  View3DDrawingLayer(View3D& owner, const Ref<IResourcesProvider>& resources);
  WeakEventHandle& Handle() override { return _handle; }

  void RebuildScene();
  void OnTick();  // updates the light and the reflections, once a frame
  void NotifyDeactivated();
  // the first scene object that carries `item`, or null
  Ref<SceneObject> FindSceneObject(const ModelObject& item) const;

 private:
  template <class T>
  void Follow(ICollectionUpdates<T>& updates);

  // Each `Show` builds the element's scene objects, replacing those it had before.
  void Show(const Ref<Wall>& wall);
  void Show(const Ref<RoofBevel>& roofBevel);
  void Show(const Ref<Mural>& mural);
  void Show(const Ref<Aperture>& aperture);
  void Show(const Ref<Floor>& floor);
  void Show(const Ref<Ceiling>& ceiling);
  void Show(const Ref<ConstructionFace>& face);
  void Show(const Ref<RoomObject>& roomObject);
  void ShowFaces(const Construction& construction);
  void ShowFace(const Ref<ConstructionFace>& face, SceneObject& parent);
  void ShowHost(const Aperture& aperture);
  void UpdateRoomObject(const RoomObject& roomObject);

  void Replace(const ModelObject& item, const Ref<SceneObject>& tree);
  void Remove(const ModelObject& item);
  void AddTree(const Ref<SceneObject>& top);
  bool IsHidden(const SceneObject& object) const;

  View3D& _owner;
  MaterialLoaderHelper _materialLoader;
  GeometryLoaderHelper _geometryLoader;
  std::optional<RoomLighting> _lighting;
  bool _isLightingOutdated = false, _areReflectionsOutdated = false;
  std::unordered_map<const ModelObject*, Ref<SceneObject>> _carriers;
  std::unordered_map<const ModelObject*, std::vector<Ref<IDownloadToken>>> _faceDownloads;
  std::unordered_map<const ModelObject*, Ref<IDownloadToken>> _objectDownloads;
  // The elements already rebuilt in this frame, so that several events for one element rebuild it only once.
  std::unordered_set<const ModelObject*> _shownInThisFrame;
  WeakEventHandle _handle;
};

}  // namespace tessor
