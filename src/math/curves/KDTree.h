#pragma once
#include <algorithm>
#include <limits>
#include <memory>
#include <utility>
#include <vector>

#include "math/BoundingBoxN.h"

namespace tessor {

// Points with an item each, found by how near they are. A leaf that is full splits across its longer side.
template <IVector TVector, class T>
class KDTree {
 public:
  struct Neighbour {
    float DistanceSquared;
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
    if ((int)node->Points.size() > _capacity) node->Split();
    ++_size;
  }

  // At most so many, the nearest first, each with a squared distance below the limit.
  std::vector<Neighbour> NearestNeighbors(const TVector& point, int maxReturned,
                                          float limit = std::numeric_limits<float>::infinity()) const {
    std::vector<Neighbour> found;
    if (maxReturned > 0) Search(_root, point, (size_t)maxReturned, limit, found);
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

  static void Search(const Node& node, const TVector& point, size_t count, float limit, std::vector<Neighbour>& found) {
    auto isNearEnough = [&](float distance) {
      return distance < limit && (found.size() < count || distance < found.back().DistanceSquared);
    };
    const TVector nearest = TVector::Clamp(point, node.Bounds.Minimum, node.Bounds.Maximum);
    if (!node.IsUsed || !isNearEnough(TVector::DistanceSquared(point, nearest))) return;
    if (node.Left) {
      const Node* near = node.ChildFor(point);
      Search(*near, point, count, limit, found);
      Search(near == node.Left.get() ? *node.Right : *node.Left, point, count, limit, found);
    }
    for (const auto& [other, item] : node.Points) {
      const float distance = TVector::DistanceSquared(point, other);
      if (!isNearEnough(distance)) continue;
      if (found.size() == count) found.pop_back();
      const auto place = std::ranges::upper_bound(found, distance, {}, &Neighbour::DistanceSquared);
      found.insert(place, {distance, item});
    }
  }

  int _capacity, _size = 0;
  Node _root;
};

}  // namespace tessor
