#pragma once
#include <algorithm>
#include <cstdint>
#include <vector>

#include "views/3d/scene/Components.h"
#include "views/3d/scene/SceneObject.h"

// Queries on scene objects and the trees below them. Trees are walked in pre-order: an object comes before its
// children.
namespace tessor {

template <class Visit>
void ForEachInTree(SceneObject& top, const Visit& visit) {
  visit(top);
  for (const Ref<SceneObject>& child : top.Children()) ForEachInTree(*child, visit);
}

// The object's first component that is a T, or null.
template <class T>
Ref<T> GetComponentOfType(const SceneObject& object) {
  for (const Ref<IComponent>& component : object.GetComponents())
    if (Ref<T> found = As<T>(component)) return found;
  return {};
}

// The first T component of each object in the tree that has one, including `top`.
template <class T>
std::vector<Ref<T>> GetComponentsInChildren(SceneObject& top) {
  std::vector<Ref<T>> components;
  ForEachInTree(top, [&](const SceneObject& object) {
    if (Ref<T> component = GetComponentOfType<T>(object)) components.push_back(std::move(component));
  });
  return components;
}

// The first T that the object itself carries, or null. An object can carry several: a region's carries its face too.
template <class T>
Ref<T> GetCarriedItem(const SceneObject& object) {
  for (const Ref<IComponent>& component : object.GetComponents())
    if (const auto carrier = As<ItemCarrierComponent>(component))
      if (Ref<T> item = As<T>(carrier->DatamodelItem)) return item;
  return {};
}

GeometryTransform GetGlobalTransformForObject(const SceneObject& object);
bool HasParent(const SceneObject& object, const SceneObject& probableParent);  // true for any ancestor
int GetParentCount(const SceneObject& object);                                 // 0: a root

// Shows or hides a tree. A hidden tree can't be picked, but still casts its shadows.
void SetVisible(SceneObject& top, bool isVisible);

// Not used by the planner:
std::vector<std::int64_t> GetFlatHierarchyIds(SceneObject& top);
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

// The first element that is a T among those that `carriers` carry, or null.
template <class T>
Ref<T> GetItemCarrierDatamodelOfType(const std::vector<Ref<ItemCarrierComponent>>& carriers) {
  for (const Ref<ItemCarrierComponent>& carrier : carriers)
    if (Ref<T> item = As<T>(carrier->DatamodelItem)) return item;
  return {};
}
Ref<SceneObject> GetTreeParent(const std::vector<Ref<SceneObject>>& objects);  // the first root, or null

}  // namespace tessor
