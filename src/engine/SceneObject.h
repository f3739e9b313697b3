#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Component.h"
#include "math/vectors/Float3.h"
#include "math/vectors/Float4x4.h"
#include "utility/Ref.h"

namespace tessor::engine {

// Adds components and children to a new object. A scene is a template too.
using Template = std::function<void(SceneObject&)>;

// A node of the scene tree, which owns its components and children.
class SceneObject final : public Mortal {
 public:
  std::string Name, Tag;
  int Layer = 0;                                             // a new child starts with its parent's layer
  Float3 Position{0, 0, 0}, Euler{0, 0, 0}, Scale{1, 1, 1};  // relative to the parent; Euler is in degrees

  SceneObject* Parent() const { return _parent; }
  void SetParent(SceneObject& parent);  // appends this object to its children; Position, Euler and Scale stay
  std::vector<SceneObject*> Children() const;
  Float4x4 World() const;

  bool Active() const { return _active; }  // the object's own flag, whether its ancestors are active or not
  bool ActiveInTree() const;
  void SetActive(bool active);

  // The child stays inactive while `content` builds it, so that no hook runs before every field is set.
  SceneObject& AddChild(std::string name, const Template& content = {}, bool active = true);
  // Builds a sibling from this object's template at the same place, then calls CopyFrom on each of its components.
  SceneObject& Clone();
  // OnDisabled and OnDestroyed run at once, unless a delay is given. The memory lasts to the end of the frame, so a
  // method may destroy its own object.
  void Destroy(double afterSeconds = 0);

  template <class T>
  T& Add() {
    auto component = std::make_unique<T>();
    T& added = *component;
    Attach(std::move(component));
    return added;
  }
  void Remove(Component& component);
  std::vector<Component*> Components() const;

  // The first component of this object that is a T, which may be an interface; null if there is none.
  template <class T>
  T* Get() const {
    for (const auto& component : _components) {
      if (T* found = dynamic_cast<T*>(component.get())) return found;
    }
    return nullptr;
  }

  // The first T on this object or else on its nearest ancestor that has one; null if there is none.
  template <class T>
  T* Above() const {
    for (const SceneObject* object = this; object; object = object->_parent) {
      if (T* found = object->Get<T>()) return found;
    }
    return nullptr;
  }

  // Every T on this object and its descendants, in tree order.
  template <class T>
  std::vector<T*> Below(bool inactiveToo = false) const {
    std::vector<T*> found;
    if (inactiveToo || ActiveInTree()) Collect(found, inactiveToo);
    return found;
  }

  void Send(std::string_view operation, std::string_view text = {});       // calls OnMessage of the object's components
  void Broadcast(std::string_view operation, std::string_view text = {});  // like Send, for all descendants too

  // Find, FindFirst and FindAll search App::Scene and App::Lasting in tree order, inactive objects included.
  static SceneObject* Find(std::string_view name);  // by exact name; an empty name finds nothing
  template <class T>
  static T* FindFirst() {
    const std::vector<T*> found = FindAll<T>();
    return found.empty() ? nullptr : found.front();
  }
  template <class T>
  static std::vector<T*> FindAll() {
    return Root().Below<T>(true);
  }

 private:
  friend class SceneRunner;
  SceneObject(std::string name, SceneObject* parent);
  static SceneObject& Root();

  void Attach(std::unique_ptr<Component> component);
  bool Ending() const;  // whether this object or an ancestor is being destroyed
  void UpdateActivity();
  Ref<SceneObject> Detach();  // takes this object out of its parent's children
  void MarkTreeDestroyed();
  void CopyFrom(const SceneObject& source);
  SceneObject* FindBelow(std::string_view name);

  template <class T>
  void Collect(std::vector<T*>& found, bool inactiveToo) const {
    for (const auto& component : _components) {
      if (T* match = dynamic_cast<T*>(component.get())) found.push_back(match);
    }
    for (const auto& child : _children) {
      if (inactiveToo || child->_active) child->Collect(found, inactiveToo);
    }
  }

  SceneObject* _parent;
  std::vector<Ref<SceneObject>> _children;
  std::vector<std::unique_ptr<Component>> _components;
  Template _template;
  bool _active = true, _building = false, _ending = false;
};

}  // namespace tessor::engine
