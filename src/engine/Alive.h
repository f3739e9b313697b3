#pragma once
#include <cstddef>
#include <functional>
#include <memory>
#include <type_traits>

#include "utility/Errors.h"

namespace tessor::engine {

// The base of scene objects and components: things that end while others still refer to them.
class Mortal {
 public:
  Mortal() : _destroyed(std::make_shared<bool>(false)) {}
  virtual ~Mortal() { *_destroyed = true; }
  Mortal(const Mortal&) = delete;
  Mortal& operator=(const Mortal&) = delete;

  bool Destroyed() const { return *_destroyed; }

 protected:
  void MarkDestroyed() { *_destroyed = true; }  // the memory may last a little longer

 private:
  template <class T>
  friend class Alive;
  std::shared_ptr<bool> _destroyed;
};

// A reference to a scene object, a component or an interface that a component has. It reads empty once that is
// destroyed, and then raises an error when it is used.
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

  // By target, also after its end: another object at the same address is not equal to it.
  bool operator==(const Alive& other) const { return _destroyed == other._destroyed; }
  std::size_t Hash() const { return std::hash<const void*>()(_destroyed.get()); }

 private:
  static const Mortal& AsMortal(const T* target) {
    if constexpr (std::is_base_of_v<Mortal, T>) {
      return *target;
    } else {
      return dynamic_cast<const Mortal&>(*target);  // an interface: the component that has it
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
