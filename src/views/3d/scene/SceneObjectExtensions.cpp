/*
 * Answers questions about an object's place in its tree, and shows or hides whole trees. Queries
 * about ancestors follow `Parent` up to the root, while the others walk down with `ForEachInTree`.
 */
#include "views/3d/scene/SceneObjectExtensions.h"

namespace tessor {

GeometryTransform GetGlobalTransformForObject(const SceneObject& object) {
  GeometryTransform transform = object.Transform();
  for (const SceneObject* above = object.Parent(); above; above = above->Parent()) {
    // Adds the transforms from the inside out: the object's own, then its parent's, up to the
    // root's. A root returns its own transform unchanged.
    transform = transform + above->Transform();
  }
  return transform;
}

Ref<SceneObject> GetTreeParent(const std::vector<Ref<SceneObject>>& objects) {
  for (const Ref<SceneObject>& object : objects)
    if (!object->Parent()) return object;
  return {};
}

bool HasParent(const SceneObject& object, const SceneObject& probableParent) {
  const SceneObject* above = object.Parent();
  while (above && above != &probableParent) above = above->Parent();
  return above != nullptr;
}

int GetParentCount(const SceneObject& object) {
  int count = 0;
  for (const SceneObject* above = object.Parent(); above; above = above->Parent()) ++count;
  return count;
}

std::vector<std::int64_t> GetFlatHierarchyIds(SceneObject& top) {
  std::vector<std::int64_t> ids;
  ForEachInTree(top, [&](const SceneObject& object) { ids.push_back(object.Id()); });
  return ids;
}

void SetVisible(SceneObject& top, bool isVisible) {
  using Mode = GeometryRendererComponent::RenderingMode;
  // Showing sets `Full` whatever the mode was before. `SetMode` notifies only on a change, but
  // `SetCollisionEnabled` does so on each call.
  for (const auto& renderer : GetComponentsInChildren<GeometryRendererComponent>(top))
    renderer->SetMode(isVisible ? Mode::Full : Mode::ShadowsOnly);
  for (const auto& collision : GetComponentsInChildren<CollisionComponent>(top))
    collision->SetCollisionEnabled(isVisible);
}

}  // namespace tessor
