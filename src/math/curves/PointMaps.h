#pragma once
#include <cmath>
#include <functional>
#include <map>
#include <optional>
#include <utility>
#include <vector>

#include "math/curves/KDTree.h"
#include "math/vectors/Float2.h"
#include "utility/Errors.h"

// Sets and maps whose keys are points that count as the same within a tolerance.
// Not used by the planner.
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

// Items by their points. The maps differ in which keys they take for the same, and in how fast they find one.
template <IVector T, class TItem>
class IPointsMapN {
 public:
  virtual ~IPointsMapN() = default;

  virtual std::optional<TItem> TryGetValue(const T& key) const = 0;
  // Raises an error for a key that is there already.
  virtual void Add(const T& key, TItem item) = 0;
  virtual std::vector<std::pair<T, TItem>> Entries() const = 0;

  bool ContainsKey(const T& key) const { return TryGetValue(key).has_value(); }
  TItem GetOrAdd(const T& key, const std::function<TItem()>& onAdd) {
    if (auto known = TryGetValue(key)) return *known;
    TItem item = onAdd();
    Add(key, item);
    return item;
  }
};

// A map kept as a list in the order of adding. Keys are the same if no component differs by more than epsilon.
template <IVector T, class TItem>
class PointsMapN : public IPointsMapN<T, TItem> {
 public:
  explicit PointsMapN(float epsilon) : _epsilon(epsilon) {}

  // If several stored keys are within epsilon of `key`, the one added last wins.
  std::optional<TItem> TryGetValue(const T& key) const override {
    for (auto entry = _items.rbegin(); entry != _items.rend(); ++entry)
      if (entry->first.EpsilonEquals(key, _epsilon)) return entry->second;
    return std::nullopt;
  }
  void Add(const T& key, TItem item) override {
    if (this->ContainsKey(key)) throw InvalidOperationError();
    _items.emplace_back(key, std::move(item));
  }
  std::vector<std::pair<T, TItem>> Entries() const override { return _items; }

 private:
  float _epsilon;
  std::vector<std::pair<T, TItem>> _items;
};

// A map sorted by X + Y. Keys are the same if these sums are within half of epsilon, however far apart the points are.
template <class TItem>
class PointsMap2SortedX : public IPointsMapN<Float2, TItem> {
 public:
  explicit PointsMap2SortedX(float epsilon) : _tolerance(epsilon / 2) {}

  std::optional<TItem> TryGetValue(const Float2& key) const override {
    const auto found = _items.lower_bound(Sum(key) - _tolerance);
    if (found == _items.end() || !(found->first <= Sum(key) + _tolerance)) return std::nullopt;
    return found->second.second;
  }
  void Add(const Float2& key, TItem item) override {
    if (std::isnan(Sum(key))) throw ArgumentOutOfRangeError("key");
    if (this->ContainsKey(key)) throw ArgumentError("point already added.");
    _items.try_emplace(Sum(key), key, std::move(item));
  }
  std::vector<std::pair<Float2, TItem>> Entries() const override {
    std::vector<std::pair<Float2, TItem>> entries;
    for (const auto& [sum, entry] : _items) entries.push_back(entry);
    return entries;
  }

 private:
  static float Sum(const Float2& key) { return key.X + key.Y; }

  float _tolerance;
  std::map<float, std::pair<Float2, TItem>> _items;
};

// A map that finds the nearest key, if its squared distance is below epsilon.
template <class TItem>
class PointsMap2KdTree : public IPointsMapN<Float2, TItem> {
 public:
  explicit PointsMap2KdTree(float epsilon) : _epsilon(epsilon) {}

  std::optional<TItem> TryGetValue(const Float2& key) const override {
    const auto nearest = _tree.NearestNeighbors({key.X, key.Y}, 1, _epsilon);
    if (nearest.empty()) return std::nullopt;
    return nearest.front().Item;
  }
  void Add(const Float2& key, TItem item) override {
    if (this->ContainsKey(key)) throw ArgumentError("point already added.");
    _tree.AddPoint({key.X, key.Y}, std::move(item));
  }
  std::vector<std::pair<Float2, TItem>> Entries() const override {
    std::vector<std::pair<Float2, TItem>> entries;
    for (const auto& [point, item] : _tree.Entries()) entries.emplace_back(Float2::Make(point), item);
    return entries;
  }

 private:
  float _epsilon;
  KDTree<TItem> _tree{Float2::Dimensions, 4};
};

}  // namespace tessor
