#pragma once
#include <unordered_map>

#include "model/ModelObject.h"
#include "views/3d/DrawingLayers3D.h"

namespace tessor {

class View3D;

// The scene objects of the room.
class View3DDrawingLayer : public SimpleDrawingLayer3D {
 public:
  explicit View3DDrawingLayer(View3D& owner);

  void RebuildScene();
  void NotifyDeactivated();
  Ref<SceneObject> FindSceneObject(const ModelObject& item) const;  // the first one that carries it, or none

 private:
  void AddTree(const Ref<SceneObject>& top);
  void RemoveTree(const Ref<SceneObject>& top);
  bool IsHidden(const SceneObject& object) const;

  View3D& _owner;
  std::unordered_map<const ModelObject*, Ref<SceneObject>> _carriers;
};

}  // namespace tessor
