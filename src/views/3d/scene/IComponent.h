#pragma once
#include <functional>
#include <utility>

#include "utility/Listeners.h"

namespace tessor {

class IComponentVisitor;

// What a scene object is or shows. It tells its objects when it changes.
class IComponent {
 public:
  IComponent() = default;
  IComponent(const IComponent&) = delete;
  IComponent& operator=(const IComponent&) = delete;
  virtual ~IComponent() = default;

  virtual void Accept(IComponentVisitor& visitor) = 0;

  void Touch() { _componentUpdated.Send(*this); }
  // Its listeners stand under the addresses of their owners, as in `Listeners`.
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
