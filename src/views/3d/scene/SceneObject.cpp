/*
 * Keeps the tree of scene objects and queues what happens to their components until the view
 * fetches it. A component's `Touch` reaches the object through the listener set in `AddComponent`,
 * which queues the update and notifies the object's own listeners. Changes of transform or parent
 * only notify and leave the queues alone.
 */
#include "views/3d/scene/SceneObject.h"

#include <algorithm>
#include <typeindex>
#include <utility>

#include "utility/Errors.h"
#include "views/3d/scene/Components.h"
#include "views/3d/scene/SceneObjectExtensions.h"

namespace tessor {
namespace {

std::int64_t nextId = 0;

template <class Change>
void Append(std::vector<ComponentChange>& changes, std::vector<Ref<IComponent>>& components) {
  // Empties the queue while taking its components over, so the next call reports only later
  // changes.
  for (auto& component : std::exchange(components, {})) changes.push_back(Change{std::move(component)});
}

}  // namespace

SceneObject::SceneObject() : _id(nextId++) {}

SceneObject::~SceneObject() {
  // Children and components can outlive this object if others hold them, so neither may keep a
  // pointer to it.
  for (const auto& child : _children) child->_parent = nullptr;
  for (const auto& component : _components) component->RemoveComponentUpdated(this);
}

void SceneObject::AddChanged(const void* owner, ChangeNotificationListener<SceneObject> listener) {
  _changed.Add(owner, std::move(listener));
}

void SceneObject::SetTransform(const GeometryTransform& value) {
  _transform = value;
  Touch();
}

void SceneObject::SetParent(SceneObject* parent) {
  if (parent == _parent) return;
  // A cycle would make every walk up or down the tree endless. `HasParent` starts above the given
  // object, so the object itself is tested separately.
  if (parent && (parent == this || HasParent(*parent, *this)))
    throw InvalidOperationError("A scene object cannot lie below itself.");
  const Ref<SceneObject> self = shared_from_this();  // the old parent may have been its last owner
  if (parent) parent->_children.push_back(self);
  if (_parent) std::erase(_parent->_children, self);
  _parent = parent;
  Touch();
}

void SceneObject::AddChild(const Ref<SceneObject>& child) {
  if (child->_parent == this) throw InvalidOperationError("This child is already present");
  child->SetParent(this);
}

void SceneObject::RemoveChild(SceneObject& child) { child.SetParent(nullptr); }

void SceneObject::AddComponent(Ref<IComponent> component) {
  component->AddComponentUpdated(this, [this](IComponent& updated) { OnComponentUpdated(updated); });
  _added.push_back(component);
  _components.push_back(std::move(component));
}

void SceneObject::RemoveComponent(const Ref<IComponent>& component) {
  component->RemoveComponentUpdated(this);
  // The queue keeps the component alive until the change is fetched, even if this object was its
  // last owner.
  _removed.push_back(component);
  std::erase(_components, component);
}

// Compares exact types, so a class derived from the needed one doesn't count. A component without
// a rule, such as a light, is accepted.
bool SceneObject::ValidateComponentRelations(const IComponent& component) const {
  static const struct {
    std::type_index Kind, Needed;
  } Rules[] = {{typeid(GeometryRendererComponent), typeid(GeometryFilterComponent)},
               {typeid(MaterialComponent), typeid(GeometryRendererComponent)}};
  const auto rule = std::ranges::find(Rules, std::type_index(typeid(component)), [](const auto& r) { return r.Kind; });
  return rule == std::end(Rules) || std::ranges::any_of(_components, [&](const Ref<IComponent>& present) {
           return std::type_index(typeid(*present)) == rule->Needed;
         });
}

std::vector<ComponentChange> SceneObject::GetChangedComponents() {
  std::vector<ComponentChange> changes;
  Append<ComponentAdded>(changes, _added);
  Append<ComponentRemoved>(changes, _removed);
  Append<ComponentUpdated>(changes, _updated);
  return changes;
}

void SceneObject::ClearComponentChangeQueue() {
  _added.clear();
  _removed.clear();
  _updated.clear();
}

void SceneObject::OnComponentUpdated(const IComponent& component) {
  const auto isSame = [&](const Ref<IComponent>& other) { return other.get() == &component; };
  // Several touches between two fetches give one entry. The lookup finds the component because its
  // listener is removed together with its place in `_components`.
  if (std::ranges::none_of(_updated, isSame)) _updated.push_back(*std::ranges::find_if(_components, isSame));
  Touch();
}

}  // namespace tessor
