#include "views/3d/View3DDrawingLayer.h"

#include "views/3d/View3D.h"
#include "views/3d/scene/SceneObjectExtensions.h"

namespace tessor {

View3DDrawingLayer::View3DDrawingLayer(View3D& owner) : SimpleDrawingLayer3D("3d view drawing layer"), _owner(owner) {}

void View3DDrawingLayer::RebuildScene() {
  Clear();
  _carriers.clear();
  const auto camera = New<SceneObject>();
  camera->AddComponent(New<CameraComponent>(_owner.Camera));
  AddItem(camera);
}

void View3DDrawingLayer::NotifyDeactivated() {}

Ref<SceneObject> View3DDrawingLayer::FindSceneObject(const ModelObject& item) const {
  const auto carrier = _carriers.find(&item);
  return carrier == _carriers.end() ? Ref<SceneObject>() : carrier->second;
}

void View3DDrawingLayer::AddTree(const Ref<SceneObject>& top) {
  AddItemWithChildren(top);
  ForEachInTree(*top, [this](SceneObject& object) {
    if (const auto carrier = GetComponentOfType<ItemCarrierComponent>(object))
      _carriers.try_emplace(carrier->DatamodelItem.get(), object.shared_from_this());
  });
  if (IsHidden(*top)) SetVisible(*top, false);
}

void View3DDrawingLayer::RemoveTree(const Ref<SceneObject>& top) {
  ForEachInTree(*top, [this](const SceneObject& object) {
    const auto carrier = GetComponentOfType<ItemCarrierComponent>(object);
    if (carrier && FindSceneObject(*carrier->DatamodelItem).get() == &object)
      _carriers.erase(carrier->DatamodelItem.get());
  });
  RemoveItemWithChildren(top);
}

// What arrives late is hidden with the element that it belongs to.
bool View3DDrawingLayer::IsHidden(const SceneObject& object) const {
  const auto carrier = GetComponentOfType<ItemCarrierComponent>(object);
  if (carrier && _owner.IsCurrentlyHidden(carrier->DatamodelItem)) return true;
  return object.Parent() && IsHidden(*object.Parent());
}

}  // namespace tessor
