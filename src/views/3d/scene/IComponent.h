#pragma once
#include <functional>
#include <utility>

#include "utility/Listeners.h"

namespace tessor {

class IComponentVisitor;

// A part of a scene object, such as its mesh or its material. It notifies the objects that have it when it changes.
class IComponent {
 public:
  IComponent() = default;
  IComponent(const IComponent&) = delete;
  IComponent& operator=(const IComponent&) = delete;
  virtual ~IComponent() = default;

  virtual void Accept(IComponentVisitor& visitor) = 0;

  void Touch() { _componentUpdated.Send(*this); }
  // Adds a listener for `Touch`. `owner` is the key by which it is removed again, as in `Listeners`.
  void AddComponentUpdated(const void* owner, std::function<void(IComponent&)> listener) {
    _componentUpdated.Add(owner, std::move(listener));
  }
  void RemoveComponentUpdated(const void* owner) { _componentUpdated.Remove(owner); }

 protected:
  template <class T>
  void Set(T& field, T value) {
    field = std::move(value);
    Touch();
  }
  template <class T>
  void SetIfNew(T& field, T value) {
    if (field != value) Set(field, std::move(value));
  }

 private:
  Listeners<IComponent&> _componentUpdated;
};

}  // namespace tessor
