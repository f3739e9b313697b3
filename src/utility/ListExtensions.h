#pragma once
#include <algorithm>
#include <type_traits>
#include <vector>

// Small operations on vectors and sets.
// Not used by the planner.
namespace tessor {

template <class T>
void AddRange(std::vector<T>& list, const std::type_identity_t<std::vector<T>>& items) {
  list.insert(list.end(), items.begin(), items.end());
}

template <class T>
void AddUnique(std::vector<T>& list, const std::type_identity_t<T>& item) {
  if (std::find(list.begin(), list.end(), item) == list.end()) list.push_back(item);
}

// The position of the first item that equals this one, or -1.
template <class T, class EqualityComparer>
int IndexOf(const std::vector<T>& list, const std::type_identity_t<T>& item, const EqualityComparer& comparer) {
  for (int i = 0; i < int(list.size()); ++i)
    if (comparer(list[i], item)) return i;
  return -1;
}

// Removes the first item that equals this one. Returns whether there was one.
template <class T, class EqualityComparer>
bool Remove(std::vector<T>& list, const std::type_identity_t<T>& item, const EqualityComparer& comparer) {
  const int index = IndexOf(list, item, comparer);
  if (index < 0) return false;
  list.erase(list.begin() + index);
  return true;
}

// Puts the item in the place of an equal one that the set may hold.
template <class Set>
void AddOrReplace(Set& set, const typename Set::value_type& item) {
  const auto replaced = set.extract(item);
  set.insert(item);
}

}  // namespace tessor
