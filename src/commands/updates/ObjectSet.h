#pragma once
#include <unordered_set>
#include <vector>

#include "model/elements/ModelObject.h"

namespace tessor {

// A set of model objects, compared by identity, that keeps the order of insertion.
class ObjectSet {
 public:
  // False if the object is there already.
  bool Add(Ref<ModelObject> object) {
    if (!_known.insert(object.get()).second) return false;
    _items.push_back(std::move(object));
    return true;
  }
  template <class T>
  void AddAll(const std::vector<Ref<T>>& objects) {
    for (const Ref<T>& object : objects) Add(object);
  }

  bool Contains(const ModelObject& object) const { return _known.contains(&object); }
  bool IsEmpty() const { return _items.empty(); }
  const std::vector<Ref<ModelObject>>& Items() const { return _items; }

 private:
  std::vector<Ref<ModelObject>> _items;
  std::unordered_set<const ModelObject*> _known;
};

}  // namespace tessor
