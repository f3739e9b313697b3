#pragma once
#include <cstddef>
#include <functional>
#include <unordered_set>
#include <utility>

#include "utility/Errors.h"

namespace tessor {

// Not used by the planner.

// An ordering made of a callback that gives a negative number, zero or a positive one. Standard containers and
// algorithms take it as their "less than".
template <class T>
class LambdaComparer {
 public:
  explicit LambdaComparer(std::function<int(const T&, const T&)> comparer) : _comparer(std::move(comparer)) {
    if (!_comparer) throw ArgumentNullError("comparer");
  }
  int Compare(const T& x, const T& y) const { return _comparer(x, y); }
  bool operator()(const T& x, const T& y) const { return Compare(x, y) < 0; }

 private:
  std::function<int(const T&, const T&)> _comparer;
};

// An equality comparer answers both questions of a hash container: with two items whether they are equal, with one
// its hash.
template <class T, class EqualityComparer>
using HashSet = std::unordered_set<T, EqualityComparer, EqualityComparer>;

template <class T>
struct DefaultEqualityComparer {
  bool operator()(const T& x, const T& y) const { return x == y; }
  std::size_t operator()(const T& item) const { return std::hash<T>()(item); }
};

template <class T>
class LambdaEqualityComparer {
 public:
  LambdaEqualityComparer(std::function<bool(const T&, const T&)> equals, std::function<std::size_t(const T&)> hash)
      : _equals(std::move(equals)), _getHashCode(std::move(hash)) {}
  bool operator()(const T& x, const T& y) const { return _equals(x, y); }
  std::size_t operator()(const T& item) const { return _getHashCode(item); }

 private:
  std::function<bool(const T&, const T&)> _equals;
  std::function<std::size_t(const T&)> _getHashCode;
};

// Compares items by a key that `getter` takes from them.
template <class T, class Getter,
          class PropertyComparer = DefaultEqualityComparer<std::decay_t<std::invoke_result_t<Getter, const T&>>>>
class SelectEqualityComparer {
 public:
  explicit SelectEqualityComparer(Getter getter, PropertyComparer propertyComparer = {})
      : _getter(std::move(getter)), _propertyComparer(std::move(propertyComparer)) {}
  bool operator()(const T& x, const T& y) const {
    return _propertyComparer(std::invoke(_getter, x), std::invoke(_getter, y));
  }
  std::size_t operator()(const T& item) const { return _propertyComparer(std::invoke(_getter, item)); }

 private:
  Getter _getter;
  PropertyComparer _propertyComparer;
};

template <class T, class Comparer>
bool GreaterThan(const T& first, const T& second, const Comparer& comparer) {
  return comparer.Compare(first, second) > 0;
}

template <class T, class Comparer>
bool LessThan(const T& first, const T& second, const Comparer& comparer) {
  return comparer.Compare(first, second) < 0;
}

template <class T, class Comparer>
bool GreaterThanOrEqualTo(const T& first, const T& second, const Comparer& comparer) {
  return !LessThan(first, second, comparer);
}

template <class T, class Comparer>
bool LessThanOrEqualTo(const T& first, const T& second, const Comparer& comparer) {
  return !GreaterThan(first, second, comparer);
}

template <class T, class Comparer>
bool IsEqualTo(const T& first, const T& second, const Comparer& comparer) {
  return comparer.Compare(first, second) == 0;
}

}  // namespace tessor
