#pragma once
#include <unordered_set>
#include <vector>

#include "model/elements/ModelObject.h"
#include "utility/ChangeTracker.h"
#include "views/3d/Camera.h"
#include "views/3d/DrawingLayers3D.h"
#include "views/3d/Picking.h"
#include "views/base/ViewBase.h"

namespace tessor {

class View3DDrawingLayer;

// The room in 3D: a scene of objects, and the camera that looks at it.
class View3D : public ViewBase {
 public:
  View3D(tessor::Framework& framework, IUiAdapter* uiAdapter);
  ~View3D() override;

  const Ref<tessor::Camera> Camera = New<tessor::Camera>();
  std::vector<HitTestResult3D> HitTestResults3D;  // what lies under the pointer, the nearest first

  // Sets the renderer of the scene, or null. A new listener is first told of the whole scene. It isn't owned, and must
  // unset itself before it is destroyed.
  void SetListener(SceneUpdatesListener* value);

  // The scene objects of the room, then those of the tools.
  std::vector<Ref<SceneObject>> AllSceneObjects() const { return _layers.Items(); }
  Ref<SceneObject> FindBoundObject(const ModelObject& item) const;  // the scene object that stands for `item`, or null

  // Hidden elements of the room can't be seen or hit, but still cast their shadows. An element in both lists is shown.
  using Items = std::vector<Ref<ModelObject>>;
  void ProcessObjectsVisibility(const Items& showObjects, const Items& hideObjects);
  bool IsCurrentlyHidden(const Ref<ModelObject>& item) const { return _hiddenObjects.contains(item); }

  void SetPixelSize(Float2 value) override;
  tessor::ToolManager& ToolManager() override { return _toolManager; }
  void ReplaceBehaviors(Tools tools) override;
  Tools GetStaticBehaviors() override;
  IDimensionDrawer* GetDimensionDrawer() override;
  void OnTick() override;
  void Deactivate() override;

  // Here `World2DPosition` is a position on the screen, since the 3D view has no plane of its own.
  PointEventPosition CalculateWorldPosition(Float2 pixel) const override;
  PointEventPosition CalculateWorldPosition(Distance2 position) const override;
  PointEventPosition CalculateWorldPosition(Distance3 position) const override;
  void UpdateHitTest(const PointEventPosition& snapped) override;
  void ClearHitTest() override { HitTestResults3D.clear(); }

  // Not used by the planner:
  SceneUpdatesListener* Listener() const { return _listener; }

 protected:
  void Initialise() override;

 private:
  enum LayerSlot { BaseLayer = 1, ToolLayer = 2 };

  void UpdateToolsOverlay();
  void Report(const ChangeTracker<SceneObject>::UpdateInfo& changes);

  tessor::ToolManager _toolManager;
  Ref<View3DDrawingLayer> _room;
  CompositeDrawingLayer3D _layers;
  SceneUpdatesListener* _listener = nullptr;
  ChangeTracker<SceneObject> _changeTracker;
  std::unordered_set<Ref<ModelObject>> _hiddenObjects;
};

}  // namespace tessor
