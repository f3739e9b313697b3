#pragma once
#include <functional>
#include <iterator>
#include <type_traits>
#include <vector>

namespace tessor {

// What f makes of every item, in their order. f is anything that can be invoked, a member function too.
template <class Items, class F>
auto SelectArray(const Items& items, F&& f) {
  std::vector<std::decay_t<std::invoke_result_t<F&, decltype(*std::begin(items))>>> result;
  result.reserve(std::size(items));
  for (const auto& item : items) result.push_back(std::invoke(f, item));
  return result;
}

}  // namespace tessor
