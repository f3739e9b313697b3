#pragma once
#include "views/3d/scene/SceneObject.h"
#include "views/drawing/DrawingLayers.h"

namespace tessor {

using IDrawingLayer3D = IDrawingLayer<SceneObject>;
using CompositeDrawingLayer3D = HierarchicalContainerInternalNode<Ref<SceneObject>>;

// Only what is in a layer itself is drawn and picked: a parent alone doesn't bring its children in.
class SimpleDrawingLayer3D : public HierarchicalContainerLeaf<Ref<SceneObject>> {
 public:
  using HierarchicalContainerLeaf::HierarchicalContainerLeaf;

  void AddItemWithChildren(const Ref<SceneObject>& top);
  void RemoveItemWithChildren(Ref<SceneObject> top);  // also parts them from each other
};

}  // namespace tessor
