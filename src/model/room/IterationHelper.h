#pragma once
#include <algorithm>
#include <type_traits>
#include <vector>

#include "utility/Ref.h"

namespace tessor::IterationHelper {

enum class Step { Previous = -1, Next = 1 };

// The item before or after `current`, wrapping around at the ends. Returns the first item if `current` isn't in the
// list, and null for an empty list.
template <class T>
Ref<T> IterateObjects(const std::vector<Ref<T>>& items, const std::type_identity_t<T>* current, Step step) {
  if (items.empty()) return {};
  const auto found =
      std::find_if(items.begin(), items.end(), [&](const Ref<T>& item) { return item.get() == current; });
  if (found == items.end()) return items.front();
  return items[(found - items.begin() + items.size() + int(step)) % items.size()];
}

}  // namespace tessor::IterationHelper
