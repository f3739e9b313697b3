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

  std::int64_t Id() const override { return _id; }  // never used again
  void AddChanged(const void* owner, ChangeNotificationListener<SceneObject> listener) override;
  void RemoveChanged(const void* owner) override { _changed.Remove(owner); }
  void Touch() { _changed.Send(*this); }

  const GeometryTransform& Transform() const { return _transform; }  // within the parent
  void SetTransform(const GeometryTransform& value);

  // A parent keeps its children alive, and not the other way round. Once it is gone, they have none.
  SceneObject* Parent() const { return _parent; }
  void SetParent(SceneObject* parent);  // none: detached
  std::vector<Ref<SceneObject>> Children() const { return _children; }
  void AddChild(const Ref<SceneObject>& child);
  void RemoveChild(SceneObject& child);

  // These wait for the next report of changes. On an object that is shown already, `Touch` brings it about.
  void AddComponent(Ref<IComponent> component);
  void RemoveComponent(const Ref<IComponent>& component);
  const std::vector<Ref<IComponent>>& GetComponents() const { return _components; }
  // What it needs is there: a material wants something drawn, which wants a mesh.
  bool ValidateComponentRelations(const IComponent& component) const;

  // Since the last call: first those added, then removed, then updated.
  std::vector<ComponentChange> GetChangedComponents();
  void ClearComponentChangeQueue();

 private:
  void OnComponentUpdated(const IComponent& component);

  const std::int64_t _id;
  GeometryTransform _transform;
  SceneObject* _parent = nullptr;
  std::vector<Ref<SceneObject>> _children;
  std::vector<Ref<IComponent>> _components, _added, _removed, _updated;
  Listeners<SceneObject&> _changed;
};

// Whoever draws the scene. A view tells it once a frame what has changed: parents are added before their children.
class SceneUpdatesListener {
 public:
  virtual ~SceneUpdatesListener() = default;
  virtual void SceneObjectAdded(SceneObject& object) = 0;
  virtual void SceneObjectUpdated(SceneObject& object) = 0;
  virtual void SceneObjectRemoved(SceneObject& object) = 0;
};

}  // namespace tessor
