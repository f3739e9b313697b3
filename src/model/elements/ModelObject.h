#pragma once
#include <memory>

#include "utility/Ref.h"

namespace tessor {

// The base of everything in a room that is compared by identity and not by value. It is inherited virtually, so that an
// object with several interfaces has one ModelObject address to compare.
struct ModelObject : std::enable_shared_from_this<ModelObject> {
  ModelObject() = default;
  ModelObject(const ModelObject&) = delete;
  ModelObject& operator=(const ModelObject&) = delete;
  virtual ~ModelObject() = default;

 private:
  template <class T>
  friend class OwnerLink;
  const std::shared_ptr<void> _life = std::make_shared<char>();  // expires with the object
};

// A child's weak link to its owner. Unlike a WeakRef it can be made inside the owner's constructor. It reads as null
// once the owner is gone.
template <class T>
class OwnerLink {
 public:
  OwnerLink() = default;
  OwnerLink(T& owner) : _owner(&owner), _life(owner._life) {}

  Ref<T> Get() const {
    if (_life.expired()) return {};
    std::shared_ptr<const ModelObject> alive = static_cast<const ModelObject*>(_owner)->weak_from_this().lock();
    return alive ? Ref<T>(std::shared_ptr<T>(alive, _owner)) : Ref<T>();
  }
  operator Ref<T>() const { return Get(); }
  Ref<T> operator->() const { return Get(); }
  explicit operator bool() const { return !_life.expired(); }
  bool operator==(const ModelObject* other) const { return !_life.expired() && _owner == other; }

 private:
  T* _owner = nullptr;
  std::weak_ptr<void> _life;
};

// Not used by the planner:
// The object as a Ref, which shares its ownership.
template <class T>
Ref<T> RefTo(T& object) {
  return Ref<T>(std::shared_ptr<T>(object.shared_from_this(), &object));
}

}  // namespace tessor
