/*
 * Keeps a vector behind a shared pointer to const, so that a copy costs no items and their
 * addresses hold while one copy lives.
 */
#pragma once
#include <initializer_list>
#include <memory>
#include <vector>

namespace tessor {

// A list that no longer changes. Its copies share the items.
template <class T>
class SharedArray {
 public:
  using value_type = T;

  SharedArray() = default;
  SharedArray(std::vector<T> items) : _items(std::make_shared<const std::vector<T>>(std::move(items))) {}
  SharedArray(std::initializer_list<T> items) : SharedArray(std::vector<T>(items)) {}

  // A list made by the default constructor has no vector and counts as empty.
  size_t size() const { return _items ? _items->size() : 0; }
  bool empty() const { return size() == 0; }
  const T* data() const { return _items ? _items->data() : nullptr; }
  const T* begin() const { return data(); }
  const T* end() const { return data() + size(); }
  // Unchecked: the index must be below size().
  const T& operator[](size_t index) const { return (*_items)[index]; }

 private:
  std::shared_ptr<const std::vector<T>> _items;
};

}  // namespace tessor
