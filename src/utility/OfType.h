#pragma once
#include <vector>

#include "utility/Ref.h"

namespace tessor {

// Those of the items that are a T, in their order.
template <class T, class Base>
std::vector<Ref<T>> OfType(const std::vector<Ref<Base>>& items) {
  std::vector<Ref<T>> found;
  for (const Ref<Base>& item : items)
    if (Ref<T> match = As<T>(item)) found.push_back(std::move(match));
  return found;
}

}  // namespace tessor
