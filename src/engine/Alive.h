#pragma once
#include <cstddef>
#include <functional>
#include <memory>
#include <type_traits>

#include "utility/Errors.h"

namespace tessor::engine {

// The base of scene objects and components, which can be destroyed while others still refer to them through Alive.
class Mortal {
 public:
  Mortal() : _destroyed(std::make_shared<bool>(false)) {}
  virtual ~Mortal() { *_destroyed = true; }
  Mortal(const Mortal&) = delete;
  Mortal& operator=(const Mortal&) = delete;

  bool Destroyed() const { return *_destroyed; }

 protected:
  void MarkDestroyed() { *_destroyed = true; }  // Alive reads empty from now on; the memory is freed later

 private:
  template <class T>
  friend class Alive;
  std::shared_ptr<bool> _destroyed;
};

// A weak reference to a scene object, a component or an interface that a component implements. Once the target is
// destroyed, Get() gives null, and -> and * raise NullReferenceError.
template <class T>
class Alive {
 public:
  Alive() = default;
  Alive(T* target) : _target(target) {
    if (target) _destroyed = AsMortal(target)._destroyed;
  }

  T* Get() const { return _destroyed && !*_destroyed ? _target : nullptr; }
  T* operator->() const { return &**this; }
  T& operator*() const {
    T* target = Get();
    if (!target) throw NullReferenceError();
    return *target;
  }
  explicit operator bool() const { return Get(); }

  // Compares the targets' identity, also after they are destroyed: a new object at the same address is not equal.
  bool operator==(const Alive& other) const { return _destroyed == other._destroyed; }

  // Not used by the planner:
  std::size_t Hash() const { return std::hash<const void*>()(_destroyed.get()); }

 private:
  static const Mortal& AsMortal(const T* target) {
    if constexpr (std::is_base_of_v<Mortal, T>) {
      return *target;
    } else {
      return dynamic_cast<const Mortal&>(*target);  // T is an interface: cast to the component that implements it
    }
  }

  T* _target = nullptr;
  std::shared_ptr<const bool> _destroyed;
};

}  // namespace tessor::engine

template <class T>
struct std::hash<tessor::engine::Alive<T>> {
  std::size_t operator()(const tessor::engine::Alive<T>& reference) const { return reference.Hash(); }
};
