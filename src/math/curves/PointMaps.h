#pragma once
#include <functional>
#include <optional>
#include <utility>
#include <vector>

#include "math/ComponentVector.h"
#include "utility/Errors.h"

// Points that count as the same within a tolerance.
namespace tessor {

template <IVector T>
class PointSet {
 public:
  explicit PointSet(float epsilon) : _epsilon(epsilon) {}
  void AddPoint(const T& point) { _points.push_back(point); }
  bool Contains(const T& point) const {
    for (const T& other : _points)
      if (other.EpsilonEquals(point, _epsilon)) return true;
    return false;
  }

 private:
  float _epsilon;
  std::vector<T> _points;
};

template <IVector T, class TItem>
class PointsMapN {
 public:
  explicit PointsMapN(float epsilon) : _epsilon(epsilon) {}

  // Where two keys are close enough, the one added later counts.
  std::optional<TItem> TryGetValue(const T& key) const {
    for (auto entry = _items.rbegin(); entry != _items.rend(); ++entry)
      if (entry->first.EpsilonEquals(key, _epsilon)) return entry->second;
    return std::nullopt;
  }
  bool ContainsKey(const T& key) const { return TryGetValue(key).has_value(); }
  void Add(const T& key, TItem item) {
    if (ContainsKey(key)) throw InvalidOperationError();
    _items.emplace_back(key, std::move(item));
  }
  TItem GetOrAdd(const T& key, const std::function<TItem()>& onAdd) {
    if (auto known = TryGetValue(key)) return *known;
    _items.emplace_back(key, onAdd());
    return _items.back().second;
  }

  // In the order in which they were added.
  auto begin() const { return _items.begin(); }
  auto end() const { return _items.end(); }

 private:
  float _epsilon;
  std::vector<std::pair<T, TItem>> _items;
};

}  // namespace tessor
