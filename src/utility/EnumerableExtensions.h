#pragma once
#include <concepts>
#include <type_traits>
#include <unordered_set>
#include <utility>
#include <vector>

#include "utility/Comparers.h"
#include "utility/Errors.h"
#include "utility/Tuple.h"

// Operations on sequences that the standard library has no short form for. Results are new containers in the order of
// the source.
namespace tessor {

template <class T>
concept ItemSequence = requires(const T& items) {
  items.begin();
  items.end();
};

template <ItemSequence Items>
using ItemOf = std::remove_cvref_t<decltype(*std::declval<const Items&>().begin())>;

template <ItemSequence Items, class Selector>
auto SelectArray(const Items& items, const Selector& selector) {
  std::vector<std::decay_t<std::invoke_result_t<const Selector&, const ItemOf<Items>&>>> result;
  if constexpr (requires { items.size(); }) result.reserve(items.size());
  for (const auto& item : items) result.push_back(std::invoke(selector, item));
  return result;
}

// The position of the last item that equals this one, or -1.
template <ItemSequence Items>
int IndexOf(const Items& items, const ItemOf<Items>& sought) {
  int found = -1, index = 0;
  for (const auto& item : items) {
    if (item == sought) found = index;
    ++index;
  }
  return found;
}

// Orders keys. NaN comes before every number, so that it takes part in an order at all.
template <class Key>
bool IsKeyLess(const Key& a, const Key& b) {
  if constexpr (std::is_floating_point_v<Key>) {
    if (a != a || b != b) return a != a && b == b;
  }
  return a < b;
}

// The item with the best key, where beats(a, b) says that key a is better than key b; the first of equally good items.
template <ItemSequence Items, class Selector, class Beats>
ItemOf<Items> FindBest(const Items& items, const Selector& selector, const Beats& beats) {
  auto item = items.begin();
  if (item == items.end()) throw InvalidOperationError("Collection is empty.");
  auto best = item;
  auto bestKey = std::invoke(selector, *best);
  while (++item != items.end()) {
    auto key = std::invoke(selector, *item);
    if (!beats(key, bestKey)) continue;
    best = item;
    bestKey = std::move(key);
  }
  return *best;
}

// The item with the smallest key.
template <ItemSequence Items, class Selector>
ItemOf<Items> Min2(const Items& items, const Selector& selector) {
  return FindBest(items, selector, [](const auto& key, const auto& best) { return IsKeyLess(key, best); });
}

// Not used by the planner:
// Takes items from the head of a queue for as long as they meet the condition:
//   for (auto& item : DequeueWhile(queue, isDue)) …
// An item leaves the queue when the next one is asked for, so one at which the caller stops is still its head.
template <class Queue, class Condition>
class DequeueWhile {
 public:
  DequeueWhile(Queue& queue, Condition condition) : _queue(queue), _condition(std::move(condition)) {}

  struct End {};
  struct Iterator {
    auto& operator*() const { return Source._queue.front(); }
    Iterator& operator++() {
      Source._queue.pop();
      return *this;
    }
    bool operator==(End) const { return Source._queue.empty() || !Source._condition(Source._queue.front()); }
    DequeueWhile& Source;
  };
  Iterator begin() { return {*this}; }
  End end() { return {}; }

 private:
  Queue& _queue;
  Condition _condition;
};

template <class T>
std::vector<T> ReverseArray(const std::vector<T>& array) {
  return {array.rbegin(), array.rend()};
}

template <class T>
std::vector<T> Concat(std::vector<T> first, const std::vector<T>& second) {
  first.insert(first.end(), second.begin(), second.end());
  return first;
}

// The items as a set. A repeated item raises an error, unless allowDuplicates is set: then the first of them stays.
template <ItemSequence Items, class EqualityComparer>
auto ToHashSet(const Items& items, EqualityComparer comparer, bool allowDuplicates) {
  HashSet<ItemOf<Items>, EqualityComparer> set(0, comparer, comparer);
  for (const auto& item : items)
    if (!set.insert(item).second && !allowDuplicates) throw InvalidOperationError("The items are not unique.");
  return set;
}

template <ItemSequence Items>
auto ToHashSet(const Items& items) {
  std::unordered_set<ItemOf<Items>> set;
  for (const auto& item : items)
    if (!set.insert(item).second) throw InvalidOperationError("The items are not unique.");
  return set;
}

// The items for which the predicate is false.
template <ItemSequence Items, std::predicate<const ItemOf<Items>&> Predicate>
std::vector<ItemOf<Items>> Except(const Items& items, const Predicate& predicate) {
  std::vector<ItemOf<Items>> result;
  for (const auto& item : items)
    if (!predicate(item)) result.push_back(item);
  return result;
}

// The items without duplicates: of those for which `selector` gives the same key, only the first is kept.
template <ItemSequence Items, class Selector>
std::vector<ItemOf<Items>> Distinct(const Items& items, const Selector& selector) {
  std::unordered_set<std::decay_t<std::invoke_result_t<const Selector&, const ItemOf<Items>&>>> keys;
  std::vector<ItemOf<Items>> result;
  for (const auto& item : items)
    if (keys.insert(std::invoke(selector, item)).second) result.push_back(item);
  return result;
}

// The items other than `excluded`, with duplicates removed.
template <ItemSequence Items>
std::vector<ItemOf<Items>> Except(const Items& items, const ItemOf<Items>& excluded) {
  auto result = Distinct(items, [](const auto& item) { return item; });
  std::erase(result, excluded);
  return result;
}

// selector(left, right) for the items at the same position; both sequences have the same length.
template <ItemSequence Items, ItemSequence Others, class Selector>
auto Zip2(const Items& items, const Others& others, const Selector& selector) {
  std::vector<std::decay_t<decltype(selector(*items.begin(), *others.begin()))>> result;
  auto left = items.begin();
  auto right = others.begin();
  for (; left != items.end() && right != others.end(); ++left, ++right) result.push_back(selector(*left, *right));
  if (left != items.end() || right != others.end()) throw InvalidOperationError("The sequences differ in length.");
  return result;
}

// Every pair of items with equal keys.
template <ItemSequence Items, class Selector,
          class EqualityComparer =
              DefaultEqualityComparer<std::decay_t<std::invoke_result_t<const Selector&, const ItemOf<Items>&>>>>
auto FindDuplicates(const Items& items, const Selector& selector, const EqualityComparer& comparer = {}) {
  const std::vector<ItemOf<Items>> array(items.begin(), items.end());
  const auto keys = SelectArray(array, selector);
  const auto hashes = SelectArray(keys, [&](const auto& key) { return comparer(key); });
  std::vector<Tuple<ItemOf<Items>, ItemOf<Items>>> pairs;
  for (std::size_t i = 0; i < array.size(); ++i)
    for (std::size_t j = i + 1; j < array.size(); ++j)
      if (hashes[i] == hashes[j] && comparer(keys[i], keys[j])) pairs.push_back({array[i], array[j]});
  return pairs;
}

template <class Queue, class Condition>
auto DequeueUntil(Queue& queue, Condition condition) {
  return DequeueWhile(queue, [condition = std::move(condition)](const auto& item) { return !condition(item); });
}

template <ItemSequence Items, class EqualityComparer = DefaultEqualityComparer<ItemOf<Items>>>
bool AreUnique(const Items& items, EqualityComparer comparer = {}) {
  HashSet<ItemOf<Items>, EqualityComparer> seen(0, comparer, comparer);
  for (const auto& item : items)
    if (!seen.insert(item).second) return false;
  return true;
}

template <ItemSequence Items>
Tuple<ItemOf<Items>, ItemOf<Items>> FirstLast(const Items& items) {
  auto item = items.begin();
  if (item == items.end()) throw InvalidOperationError("Collection is empty.");
  Tuple<ItemOf<Items>, ItemOf<Items>> ends{*item, *item};
  while (++item != items.end()) ends.Item2 = *item;
  return ends;
}

// The only item that meets the predicate; an empty value when none or several do.
template <ItemSequence Items, class Predicate>
ItemOf<Items> SingleOrDefault2(const Items& items, const Predicate& predicate) {
  const ItemOf<Items>* single = nullptr;
  for (const auto& item : items) {
    if (!predicate(item)) continue;
    if (single) return {};
    single = &item;
  }
  return single ? *single : ItemOf<Items>{};
}

template <ItemSequence Items>
ItemOf<Items> SingleOrDefault2(const Items& items) {
  return SingleOrDefault2(items, [](const auto&) { return true; });
}

// combine(… combine(seed(first), second) …, last); an empty value when there are no items.
template <ItemSequence Items, class Seed, class Combine>
auto Aggregate(const Items& items, const Seed& seed, const Combine& combine) {
  std::decay_t<std::invoke_result_t<const Seed&, const ItemOf<Items>&>> result{};
  auto item = items.begin();
  if (item == items.end()) return result;
  result = seed(*item);
  while (++item != items.end()) result = combine(result, *item);
  return result;
}

// The neighbours of a position in an array that is closed to a ring.
template <class T>
const T& Next(const std::vector<T>& items, std::size_t index) {
  return index + 1 < items.size() ? items[index + 1] : items.front();
}

template <class T>
const T& Previous(const std::vector<T>& items, std::size_t index) {
  return index > 0 ? items[index - 1] : items.back();
}

// The item with the largest key.
template <ItemSequence Items, class Selector>
ItemOf<Items> Max2(const Items& items, const Selector& selector) {
  return FindBest(items, selector, [](const auto& key, const auto& best) { return IsKeyLess(best, key); });
}

// The smallest selected value by the comparer's order; an empty value when there are no items.
template <ItemSequence Items, class Selector, class Comparer>
auto Min(const Items& items, const Selector& select, const Comparer& comparer) {
  const auto smaller = [&](const auto& a, const auto& b) { return comparer(b, a) ? b : a; };
  return Aggregate(
      SelectArray(items, select), [](const auto& value) { return value; }, smaller);
}

// The items whose value lies within epsilon of the smallest or largest value.
template <ItemSequence Items, class Selector>
std::vector<ItemOf<Items>> MultiMin(const Items& items, const Selector& selector, float epsilon) {
  const float smallest = std::invoke(selector, Min2(items, selector));
  return Except(items, [&](const auto& item) { return !(std::invoke(selector, item) - smallest <= epsilon); });
}

template <ItemSequence Items, class Selector>
std::vector<ItemOf<Items>> MultiMax(const Items& items, const Selector& selector, float epsilon) {
  const float largest = std::invoke(selector, Max2(items, selector));
  return Except(items, [&](const auto& item) { return !(largest - std::invoke(selector, item) <= epsilon); });
}

}  // namespace tessor
