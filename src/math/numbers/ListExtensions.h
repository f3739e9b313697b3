#pragma once
#include <algorithm>
#include <vector>

// Lists whose items are compared with a tolerance.
// Not used by the planner.
namespace tessor {

// Something that can be compared with a tolerance.
template <class T, class Epsilon>
concept IEpsilonEquatable = requires(const T& item, const Epsilon& epsilon) {
  { item.EpsilonEquals(item, epsilon) } -> std::convertible_to<bool>;
};

template <class T, class Epsilon>
requires IEpsilonEquatable<T, Epsilon>
bool Contains(const std::vector<T>& list, const T& item, const Epsilon& epsilon) {
  return std::any_of(list.begin(), list.end(), [&](const T& other) { return other.EpsilonEquals(item, epsilon); });
}

// Appends the item unless the list has one within epsilon. Says whether it did.
template <class T, class Epsilon>
requires IEpsilonEquatable<T, Epsilon>
bool AddUnique(std::vector<T>& list, const T& item, const Epsilon& epsilon) {
  if (Contains(list, item, epsilon)) return false;
  list.push_back(item);
  return true;
}

}  // namespace tessor
