#pragma once
#include <algorithm>
#include <limits>
#include <memory>
#include <utility>
#include <vector>

#include "math/primitives/BoundingBoxN.h"

namespace tessor {

// A measure of distance, for a search. No point of a box may be nearer than the box is said to be.
struct SquareEuclideanDistanceFunction {
  template <IVector T>
  float Distance(const T& p1, const T& p2) const {
    return T::DistanceSquared(p1, p2);
  }
  template <IVector T>
  float DistanceToRectangle(const T& point, const T& min, const T& max) const {
    return Distance(point, T::Clamp(point, min, max));
  }
};

// Points with an item each, found by how near they are. A leaf that is full splits across its longer side.
template <IVector TVector, class T>
class KDTree {
 public:
  struct Neighbour {
    float Distance;
    T Item;
  };

  explicit KDTree(int bucketCapacity = 24) : _capacity(std::max(bucketCapacity, 1)) {}

  int Size() const { return _size; }
  void AddPoint(const TVector& point, T item) {
    Node* node = &_root;
    for (;;) {
      node->Bounds = node->IsUsed ? node->Bounds.Combine(point) : BoundingBoxN<TVector>(point, point);
      node->IsUsed = true;
      if (!node->Left) break;
      node = node->ChildFor(point);
    }
    node->Points.emplace_back(point, std::move(item));
    if ((int)node->Points.size() >= _capacity) node->Split();
    ++_size;
  }

  // Leaf by leaf, the lower side of each split first.
  std::vector<std::pair<TVector, T>> Entries() const {
    std::vector<std::pair<TVector, T>> entries;
    _root.AppendTo(entries);
    return entries;
  }

  // At most so many, the nearest first, each at a distance below the limit: a squared one, unless measured otherwise.
  template <class Measure = SquareEuclideanDistanceFunction>
  std::vector<Neighbour> NearestNeighbors(const TVector& point, int maxReturned,
                                          float limit = std::numeric_limits<float>::infinity(),
                                          const Measure& measure = {}) const {
    std::vector<Neighbour> found;
    if (maxReturned > 0) Search(_root, point, (size_t)maxReturned, limit, measure, found);
    return found;
  }

 private:
  struct Node {
    BoundingBoxN<TVector> Bounds;
    bool IsUsed = false;
    std::vector<std::pair<TVector, T>> Points;  // of a leaf
    std::unique_ptr<Node> Left, Right;
    int SplitDimension = 0;
    float SplitValue = 0;

    Node* ChildFor(const TVector& point) const { return point[SplitDimension] > SplitValue ? Right.get() : Left.get(); }
    void AppendTo(std::vector<std::pair<TVector, T>>& entries) const {
      entries.insert(entries.end(), Points.begin(), Points.end());
      if (!Left) return;
      Left->AppendTo(entries);
      Right->AppendTo(entries);
    }
    void Split() {
      const TVector size = Bounds.GetDimensions();
      for (int i = 1; i < TVector::Dimensions; ++i)
        if (size[i] > size[SplitDimension]) SplitDimension = i;
      if (!(size[SplitDimension] > 0)) return;  // all points are the same
      const float min = Bounds.Minimum[SplitDimension], max = Bounds.Maximum[SplitDimension];
      SplitValue = min + (max - min) / 2;
      if (!(SplitValue < max)) SplitValue = min;
      Left = std::make_unique<Node>();
      Right = std::make_unique<Node>();
      for (auto& entry : Points) {
        Node& child = *ChildFor(entry.first);
        child.Bounds = child.IsUsed ? child.Bounds.Combine(entry.first) : BoundingBoxN(entry.first, entry.first);
        child.IsUsed = true;
        child.Points.push_back(std::move(entry));
      }
      Points.clear();
    }
  };

  static void Search(const Node& node, const TVector& point, size_t count, float limit, const auto& measure,
                     std::vector<Neighbour>& found) {
    auto isNearEnough = [&](float distance) {
      return distance < limit && (found.size() < count || distance < found.back().Distance);
    };
    if (!node.IsUsed || !isNearEnough(measure.DistanceToRectangle(point, node.Bounds.Minimum, node.Bounds.Maximum)))
      return;
    if (node.Left) {
      const Node* near = node.ChildFor(point);
      Search(*near, point, count, limit, measure, found);
      Search(near == node.Left.get() ? *node.Right : *node.Left, point, count, limit, measure, found);
    }
    for (const auto& [other, item] : node.Points) {
      const float distance = measure.Distance(point, other);
      if (!isNearEnough(distance)) continue;
      if (found.size() == count) found.pop_back();
      const auto place = std::ranges::upper_bound(found, distance, {}, &Neighbour::Distance);
      found.insert(place, {distance, item});
    }
  }

  int _capacity, _size = 0;
  Node _root;
};

}  // namespace tessor
