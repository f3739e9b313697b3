/*
 * Walks a tree of scene objects depth first, so that a whole tree joins or leaves the layer object
 * by object, parents first.
 */
#include "views/3d/DrawingLayers3D.h"

namespace tessor {

void SimpleDrawingLayer3D::AddItemWithChildren(const Ref<SceneObject>& top) {
  AddItem(top);
  for (const Ref<SceneObject>& child : top->Children()) AddItemWithChildren(child);
}

void SimpleDrawingLayer3D::RemoveItemWithChildren(Ref<SceneObject> top) {
  top->SetParent(nullptr);
  RemoveItem(top);
  for (const Ref<SceneObject>& child : top->Children()) RemoveItemWithChildren(child);
}

}  // namespace tessor
