#pragma once
#include <concepts>
#include <optional>
#include <type_traits>
#include <utility>
#include <vector>

#include "utility/Errors.h"

// The ways to choose some items of a list.
// Not used by the planner.
namespace tessor {

// Calls `action` with every choice of `resultSize` items (all when not given). A combination has its items in the
// reverse order of the list; for the list a, b, c the pairs come as (b, a), (c, a), (c, b). `action` gets the same
// buffer each time.
template <class T, std::invocable<const std::vector<T>&> Action>
void GetCombinations(const std::vector<T>& list, const Action& action, std::optional<int> resultSize = {},
                     bool withRepetition = false) {
  if (resultSize && *resultSize < 1) throw ArgumentError("resultSize");
  const int count = int(list.size()), size = resultSize.value_or(count);
  if (count == 0 || (size > count && !withRepetition)) return;

  const auto start = [&](int position) { return withRepetition ? -1 : size - 2 - position; };
  std::vector<int> indices(size);
  for (int i = 0; i < size; ++i) indices[i] = start(i);
  std::vector<T> combination(size);
  for (int position = 0; position >= 0;) {
    const int limit = position == 0 ? count : indices[position - 1] + (withRepetition ? 1 : 0);
    if (++indices[position] == limit) {
      indices[position] = start(position);
      --position;
      continue;
    }
    combination[position] = list[indices[position]];
    if (position < size - 1) {
      ++position;
    } else {
      action(combination);
    }
  }
}

template <class T>
std::vector<std::vector<T>> GetCombinations(const std::vector<T>& list, std::optional<int> resultSize = {}) {
  std::vector<std::vector<T>> combinations;
  GetCombinations(
      list, [&](const std::vector<T>& combination) { combinations.push_back(combination); }, resultSize);
  return combinations;
}

// The combinations of one item, then of two, and so on up to all.
template <class T>
std::vector<std::vector<T>> GetAllCombinations(const std::vector<T>& list) {
  std::vector<std::vector<T>> all;
  for (int size = 1; size <= int(list.size()); ++size)
    for (auto& combination : GetCombinations(list, size)) all.push_back(std::move(combination));
  return all;
}

}  // namespace tessor
