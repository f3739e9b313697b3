#pragma once
#include "views/3d/scene/SceneObject.h"
#include "views/drawing/DrawingLayers.h"

namespace tessor {

using IDrawingLayer3D = IDrawingLayer<SceneObject>;
using CompositeDrawingLayer3D = HierarchicalContainerInternalNode<Ref<SceneObject>>;

// A layer of scene objects. Only objects in the layer are drawn and picked: `AddItem` on a parent doesn't add its
// children.
class SimpleDrawingLayer3D : public HierarchicalContainerLeaf<Ref<SceneObject>> {
 public:
  using HierarchicalContainerLeaf::HierarchicalContainerLeaf;

  void AddItemWithChildren(const Ref<SceneObject>& top);
  void RemoveItemWithChildren(Ref<SceneObject> top);  // also detaches each object from its parent
};

}  // namespace tessor
