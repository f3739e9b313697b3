#pragma once
#include <cstdint>
#include <memory>
#include <variant>
#include <vector>

#include "math/vectors/GeometryTransform.h"
#include "utility/ChangeTracker.h"
#include "utility/Listeners.h"
#include "utility/Ref.h"

namespace tessor {

class IComponent;

struct ComponentAdded {
  Ref<IComponent> Component;
};
struct ComponentRemoved {
  Ref<IComponent> Component;
};
struct ComponentUpdated {
  Ref<IComponent> Component;
};
using ComponentChange = std::variant<ComponentAdded, ComponentRemoved, ComponentUpdated>;

// A node of the 3D scene, which knows nothing of how it is drawn. Its components say what it is. Lengths are
// millimetres, with x and y across the plan and z up from the floor.
class SceneObject : public ITrackable<SceneObject>, public std::enable_shared_from_this<SceneObject> {
 public:
  SceneObject();
  ~SceneObject() override;
  SceneObject(const SceneObject&) = delete;
  SceneObject& operator=(const SceneObject&) = delete;

  std::int64_t Id() const override { return _id; }  // ids are never reused
  void AddChanged(const void* owner, ChangeNotificationListener<SceneObject> listener) override;
  void RemoveChanged(const void* owner) override { _changed.Remove(owner); }
  void Touch() { _changed.Send(*this); }

  const GeometryTransform& Transform() const { return _transform; }  // within the parent
  void SetTransform(const GeometryTransform& value);

  // A parent owns its children, and not the other way round. When the parent is destroyed, their `Parent` becomes null.
  SceneObject* Parent() const { return _parent; }
  void SetParent(SceneObject* parent);  // null detaches the object
  std::vector<Ref<SceneObject>> Children() const { return _children; }
  void AddChild(const Ref<SceneObject>& child);

  // Queues the change for `GetChangedComponents` without notifying the view: call `Touch` afterwards if the object is
  // already shown. RemoveComponent does the same.
  void AddComponent(Ref<IComponent> component);
  const std::vector<Ref<IComponent>>& GetComponents() const { return _components; }

  // Returns and clears the component changes since the last call: first the added, then the removed, then the updated.
  std::vector<ComponentChange> GetChangedComponents();
  void ClearComponentChangeQueue();

  // Not used by the planner:
  void RemoveChild(SceneObject& child);
  void RemoveComponent(const Ref<IComponent>& component);
  // Whether the object has what `component` depends on: a material needs a renderer, and a renderer needs a mesh.
  bool ValidateComponentRelations(const IComponent& component) const;

 private:
  void OnComponentUpdated(const IComponent& component);

  const std::int64_t _id;
  GeometryTransform _transform;
  SceneObject* _parent = nullptr;
  std::vector<Ref<SceneObject>> _children;
  std::vector<Ref<IComponent>> _components, _added, _removed, _updated;
  Listeners<SceneObject&> _changed;
};

// The renderer's side of the scene. The view tells it once a frame what has changed; parents are added before children.
class SceneUpdatesListener {
 public:
  virtual ~SceneUpdatesListener() = default;
  virtual void SceneObjectAdded(SceneObject& object) = 0;
  virtual void SceneObjectUpdated(SceneObject& object) = 0;
  virtual void SceneObjectRemoved(SceneObject& object) = 0;
};

}  // namespace tessor
