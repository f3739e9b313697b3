#pragma once
#include <functional>
#include <memory>
#include <utility>

#include "utility/Errors.h"

namespace tessor {

// Shared ownership of a thing with identity. Using an empty one raises an error instead of ending the program,
// so that an unforeseen null costs the user one action and not the room.
template <class T>
class Ref : public std::shared_ptr<T> {
 public:
  using std::shared_ptr<T>::shared_ptr;
  constexpr Ref() noexcept = default;
  Ref(std::shared_ptr<T> other) noexcept : std::shared_ptr<T>(std::move(other)) {}

  T* operator->() const { return Checked(); }
  T& operator*() const { return *Checked(); }

 private:
  T* Checked() const {
    if (!this->get()) throw NullReferenceError();
    return this->get();
  }
};

template <class T, class... Args>
Ref<T> New(Args&&... args) {
  return Ref<T>(std::make_shared<T>(std::forward<Args>(args)...));
}

// The same object as a T, or an empty Ref if it is no T.
template <class T, class U>
Ref<T> As(const std::shared_ptr<U>& ref) {
  return Ref<T>(std::dynamic_pointer_cast<T>(ref));
}

// A reference that doesn't keep its object alive. It reads like a Ref and is empty once the object is gone.
template <class T>
class WeakRef {
 public:
  WeakRef() = default;
  WeakRef(std::nullptr_t) {}
  template <class U>
  WeakRef(const std::shared_ptr<U>& target) : _target(target) {}

  Ref<T> Get() const { return _target.lock(); }
  operator Ref<T>() const { return Get(); }
  Ref<T> operator->() const { return Get(); }  // the Ref's own -> then checks for null
  explicit operator bool() const { return !_target.expired(); }
  bool operator==(const std::shared_ptr<T>& other) const { return _target.lock() == other; }

 private:
  std::weak_ptr<T> _target;
};

}  // namespace tessor

template <class T>
struct std::hash<tessor::Ref<T>> : std::hash<std::shared_ptr<T>> {};
