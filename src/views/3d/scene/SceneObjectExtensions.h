#pragma once
#include <algorithm>
#include <cstdint>
#include <vector>

#include "views/3d/scene/Components.h"
#include "views/3d/scene/SceneObject.h"

// Questions to scene objects and to the trees below them, which are walked from the top: an object comes before its
// children.
namespace tessor {

template <class Visit>
void ForEachInTree(SceneObject& top, const Visit& visit) {
  visit(top);
  for (const Ref<SceneObject>& child : top.Children()) ForEachInTree(*child, visit);
}

// The first one, or none.
template <class T>
Ref<T> GetComponentOfType(const SceneObject& object) {
  for (const Ref<IComponent>& component : object.GetComponents())
    if (Ref<T> found = As<T>(component)) return found;
  return {};
}

// The first one of each object that has one.
template <class T>
std::vector<Ref<T>> GetComponentsInChildren(SceneObject& top) {
  std::vector<Ref<T>> components;
  ForEachInTree(top, [&](const SceneObject& object) {
    if (Ref<T> component = GetComponentOfType<T>(object)) components.push_back(std::move(component));
  });
  return components;
}

template <class T, class Requirement>
bool ComponentInHierarchyMeetsRequirement(SceneObject& top, const Requirement& requirement) {
  return std::ranges::any_of(GetComponentsInChildren<T>(top),
                             [&](const Ref<T>& component) { return requirement(*component); });
}

template <class T, class Applier>
void ApplyToAllChildrenOfType(SceneObject& top, const Applier& applier) {
  for (const Ref<T>& component : GetComponentsInChildren<T>(top)) applier(*component);
}

template <class T>
std::vector<Ref<SceneObject>> GetSceneObjectsWithComponentOfType(SceneObject& top) {
  std::vector<Ref<SceneObject>> objects;
  ForEachInTree(top, [&](SceneObject& object) {
    if (GetComponentOfType<T>(object)) objects.push_back(object.shared_from_this());
  });
  return objects;
}

// The first element of the room that one of them carries, if it is a T; or none.
template <class T>
Ref<T> GetItemCarrierDatamodelOfType(const std::vector<Ref<ItemCarrierComponent>>& carriers) {
  for (const Ref<ItemCarrierComponent>& carrier : carriers)
    if (Ref<T> item = As<T>(carrier->DatamodelItem)) return item;
  return {};
}

// The first element of this kind that the object itself carries, or none: a region's object carries its face too.
template <class T>
Ref<T> GetCarriedItem(const SceneObject& object) {
  for (const Ref<IComponent>& component : object.GetComponents())
    if (const auto carrier = As<ItemCarrierComponent>(component))
      if (Ref<T> item = As<T>(carrier->DatamodelItem)) return item;
  return {};
}

GeometryTransform GetGlobalTransformForObject(const SceneObject& object);
Ref<SceneObject> GetTreeParent(const std::vector<Ref<SceneObject>>& objects);  // the first without a parent, or none
bool HasParent(const SceneObject& object, const SceneObject& probableParent);  // at any height above
int GetParentCount(const SceneObject& object);                                 // 0: a root
std::vector<std::int64_t> GetFlatHierarchyIds(SceneObject& top);

// An invisible tree casts its shadows and can't be hit.
void SetVisible(SceneObject& top, bool isVisible);

}  // namespace tessor
