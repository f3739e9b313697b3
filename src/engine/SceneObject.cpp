/*
 * Grows, moves, clones and destroys the tree of objects. A change of place, flag or components
 * ends in SceneRunner::UpdateActivity, which calls the hooks that are now due. What is destroyed
 * first leaves its owner's list and is kept by the runner, then gets its last hooks, and is marked
 * destroyed only after them.
 */
#include "engine/SceneObject.h"

#include <algorithm>
#include <typeinfo>
#include <utility>

#include "engine/Log.h"
#include "engine/SceneRunner.h"
#include "math/vectors/MathHelper.h"
#include "utility/EnumerableExtensions.h"
#include "utility/Errors.h"

namespace tessor::engine {
namespace {

// The receivers are a copied list, so a message may add or remove components. One removed
// meanwhile stays in memory until FreeEnded and is skipped.
void Tell(const std::vector<Component*>& receivers, std::string_view operation, std::string_view text) {
  for (Component* receiver : receivers) {
    if (!receiver->Destroyed()) Guard([&] { receiver->OnMessage(operation, text); });
  }
}

}  // namespace

SceneObject::SceneObject(std::string name, SceneObject* parent)
    : Name(std::move(name)), Layer(parent ? parent->Layer : 0), _parent(parent) {}

SceneObject& SceneObject::Root() { return SceneRunner::Current().Root(); }

std::vector<SceneObject*> SceneObject::Children() const {
  std::vector<SceneObject*> children;
  children.reserve(_children.size());
  for (const auto& child : _children) children.push_back(child.get());
  return children;
}

void SceneObject::SetParent(SceneObject& parent) {
  if (Ending()) return;
  if (parent.Ending()) throw InvalidOperationError("An object that is being destroyed takes no children.");
  // Walks from the new parent up to the root, since a loop in the tree would leave World without
  // an end. The root itself is refused here too.
  for (const SceneObject* above = &parent; above; above = above->_parent) {
    if (above == this) throw InvalidOperationError("An object cannot lie below itself.");
  }
  parent._children.push_back(Detach());
  _parent = &parent;
  UpdateActivity();
}

Float4x4 SceneObject::World() const {
  // A shortcut for the identity transform: most objects of a room only group others.
  if (_parent && Position == Float3() && Euler == Float3() && Scale == Float3(1, 1, 1)) return _parent->World();
  // The leftmost factor acts first: scale, then the turns about z, x and y, then the move. With
  // Scale 2, no turn and Position (3, 0, 0), the local point (1, 0, 0) lands at (5, 0, 0) in the
  // parent.
  const Float4x4 local = Float4x4::Scaling(Scale) * Float4x4::RotationZ(MathHelper::ToRadians(Euler.Z)) *
                         Float4x4::RotationX(MathHelper::ToRadians(Euler.X)) *
                         Float4x4::RotationY(MathHelper::ToRadians(Euler.Y)) * Float4x4::Translation(Position);
  return _parent ? local * _parent->World() : local;
}

bool SceneObject::ActiveInTree() const {
  for (const SceneObject* object = this; object; object = object->_parent) {
    if (!object->_active || object->_building || object->_ending) return false;
  }
  return true;
}

bool SceneObject::Ending() const {
  for (const SceneObject* object = this; object; object = object->_parent) {
    if (object->_ending) return true;
  }
  return false;
}

void SceneObject::SetActive(bool active) {
  if (_active == active || Ending()) return;
  _active = active;
  UpdateActivity();
}

void SceneObject::UpdateActivity() { SceneRunner::Current().UpdateActivity(Below<Component>(true)); }

SceneObject& SceneObject::AddChild(std::string name, const Template& content, bool active) {
  if (Ending()) throw InvalidOperationError("An object that is being destroyed takes no children.");
  const Ref<SceneObject> child(new SceneObject(std::move(name), this));
  child->_template = content;
  child->_active = active;
  _children.push_back(child);
  if (content) {
    child->_building = true;
    try {
      content(*child);
    } catch (...) {
      // The child still counts as building, so the components added to it have had no OnCreated,
      // and Destroy calls no hooks on them.
      child->Destroy();
      throw;
    }
    child->_building = false;
  }
  child->UpdateActivity();
  return *child;
}

SceneObject& SceneObject::Clone() {
  if (!_parent) throw InvalidOperationError("The root of the scenes cannot be cloned.");
  SceneObject& clone = _parent->AddChild(Name, _template, _active);
  // If the clone is active, its OnCreated and OnEnabled have already run in AddChild; the copied
  // values arrive after them.
  clone.CopyFrom(*this);
  return clone;
}

// Components and children are paired with those of `source` by their index.
void SceneObject::CopyFrom(const SceneObject& source) {
  Tag = source.Tag;
  Layer = source.Layer;
  Position = source.Position;
  Euler = source.Euler;
  Scale = source.Scale;
  SetActive(source._active);
  // Both sizes are read again on each turn, as a component's CopyFrom may change the lists.
  // Surplus components and pairs of different types are left as they are.
  for (std::size_t i = 0; i < std::min(_components.size(), source._components.size()); ++i) {
    Component& component = *_components[i];
    const Component& original = *source._components[i];
    if (typeid(component) == typeid(original)) Guard([&] { component.CopyFrom(original); });
  }
  for (std::size_t i = 0; i < std::min(_children.size(), source._children.size()); ++i) {
    _children[i]->CopyFrom(*source._children[i]);
  }
}

void SceneObject::Destroy(double afterSeconds) {
  SceneRunner& runner = SceneRunner::Current();
  if (afterSeconds > 0) return runner.DestroyLater(*this, afterSeconds);
  if (Ending()) return;
  // Set before the hooks, so that a Destroy called from OnDisabled or OnDestroyed returns above.
  _ending = true;
  runner.Bury(Detach());
  // The components must not be marked as destroyed yet, because End skips OnDestroyed for those
  // that are.
  runner.End(Below<Component>(true));
  MarkTreeDestroyed();
}

// Needs a parent. The caller must hold on to the returned reference, or the object may be freed
// while it is still in use.
Ref<SceneObject> SceneObject::Detach() {
  const auto place = std::ranges::find(_parent->_children, this, &Ref<SceneObject>::get);
  Ref<SceneObject> self = std::move(*place);
  _parent->_children.erase(place);
  return self;
}

void SceneObject::MarkTreeDestroyed() {
  for (const auto& child : _children) child->MarkTreeDestroyed();
  for (const auto& component : _components) component->MarkDestroyed();
  MarkDestroyed();
}

void SceneObject::Attach(std::unique_ptr<Component> component) {
  if (Ending()) throw InvalidOperationError("An object that is being destroyed takes no components.");
  Component* added = component.get();
  added->_object = this;
  _components.push_back(std::move(component));
  SceneRunner::Current().UpdateActivity({added});
}

// The component leaves the list before its hooks run, so a second Remove from within them finds
// nothing and returns. A component of another object is ignored.
void SceneObject::Remove(Component& component) {
  const auto place = std::ranges::find(_components, &component, &std::unique_ptr<Component>::get);
  if (place == _components.end()) return;
  SceneRunner& runner = SceneRunner::Current();
  runner.Bury(std::move(*place));
  _components.erase(place);
  runner.End({&component});
  component.MarkDestroyed();
}

std::vector<Component*> SceneObject::Components() const {
  return SelectArray(_components, [](const auto& component) { return component.get(); });
}

void SceneObject::Send(std::string_view operation, std::string_view text) { Tell(Components(), operation, text); }

void SceneObject::Broadcast(std::string_view operation, std::string_view text) {
  Tell(Below<Component>(true), operation, text);
}

SceneObject* SceneObject::Find(std::string_view name) { return name.empty() ? nullptr : Root().FindBelow(name); }

SceneObject* SceneObject::FindBelow(std::string_view name) {
  // Goes depth first: with children A and X, where A has an X of its own below it, the one below A
  // is found.
  for (const auto& child : _children) {
    if (child->Name == name) return child.get();
    if (SceneObject* found = child->FindBelow(name)) return found;
  }
  return nullptr;
}

}  // namespace tessor::engine
