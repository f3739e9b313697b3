#pragma once
#include <algorithm>
#include <memory>
#include <span>
#include <utility>
#include <vector>

#include "utility/Errors.h"

// The search for the points that are nearest to a given one, in any number of dimensions.
// Not used by the planner.
namespace tessor {

// The default distance measure of KDTree::NearestNeighbors. In any measure, DistanceToRectangle must not exceed the
// Distance to any point of that rectangle.
struct SquareEuclideanDistanceFunction {
  using Point = std::span<const float>;

  float Distance(Point p1, Point p2) const { return DistanceToRectangle(p1, p2, p2); }
  float DistanceToRectangle(Point point, Point min, Point max) const {
    float sum = 0;
    for (size_t i = 0; i < point.size(); ++i) {
      const float gap = point[i] - std::clamp(point[i], min[i], max[i]);
      sum += gap * gap;
    }
    return sum;
  }
};

// Points with an item each, found by how near they are. A leaf that is full splits across its longest side.
template <class T>
class KDTree {
 public:
  using Point = std::vector<float>;
  using Entry = std::pair<Point, T>;
  struct Neighbour {
    float Distance;
    T Item;
  };
  static constexpr float NoLimit = -1;

  explicit KDTree(int dimensions, int bucketCapacity = 24)
      : _dimensions(dimensions), _capacity(std::max(bucketCapacity, 1)) {
    if (dimensions < 1) throw ArgumentOutOfRangeError("dimensions");
  }

  int Size() const { return _size; }

  void AddPoint(Point point, T item) {
    if ((int)point.size() != _dimensions) throw IndexOutOfRangeError();
    Node* node = &_root;
    for (; node->Left; node = node->ChildFor(point)) node->ExtendBounds(point);
    node->Add({std::move(point), std::move(item)});
    if ((int)node->Entries.size() >= _capacity) node->Split();
    ++_size;
  }

  // All points with their items, leaf by leaf, the lower side of each split first.
  std::vector<Entry> Entries() const {
    std::vector<Entry> entries;
    _root.AppendTo(entries);
    return entries;
  }

  // Up to maxReturned items, the nearest first, each at a distance below the limit. Distances are those of the measure,
  // so by default squared. Any negative limit stands for none.
  template <class Measure = SquareEuclideanDistanceFunction>
  std::vector<Neighbour> NearestNeighbors(const Point& point, int maxReturned, float limit = NoLimit,
                                          const Measure& measure = {}) const {
    if ((int)point.size() != _dimensions) throw Error("Dimensionality of search point and kd-tree are not the same.");
    std::vector<Neighbour> found;
    if (maxReturned > 0 && _size > 0) Search(_root, point, (size_t)maxReturned, limit, measure, found);
    return found;
  }

 private:
  struct Node {
    Point Min, Max;              // the box around all points below this node
    std::vector<Entry> Entries;  // only a leaf has any
    std::unique_ptr<Node> Left, Right;
    size_t SplitDimension = 0;
    float SplitValue = 0;

    Node* ChildFor(const Point& point) const { return point[SplitDimension] > SplitValue ? Right.get() : Left.get(); }

    void ExtendBounds(const Point& point) {
      if (Min.empty()) Min = Max = point;
      for (size_t i = 0; i < point.size(); ++i) {
        Min[i] = std::min(Min[i], point[i]);
        Max[i] = std::max(Max[i], point[i]);
      }
    }

    void Add(Entry entry) {
      ExtendBounds(entry.first);
      Entries.push_back(std::move(entry));
    }

    void AppendTo(std::vector<Entry>& entries) const {
      entries.insert(entries.end(), Entries.begin(), Entries.end());
      if (!Left) return;
      Left->AppendTo(entries);
      Right->AppendTo(entries);
    }

    // Splits this leaf in the middle of its box's longest side. The point with the smallest coordinate goes to Left and
    // that with the largest to Right, so neither child is empty.
    void Split() {
      for (size_t i = 0; i < Min.size(); ++i)
        if (Max[i] - Min[i] > Max[SplitDimension] - Min[SplitDimension]) SplitDimension = i;
      const float min = Min[SplitDimension], max = Max[SplitDimension];
      if (!(max > min)) return;  // all points are the same
      SplitValue = min + (max - min) / 2;
      if (!(SplitValue < max)) SplitValue = min;
      Left = std::make_unique<Node>();
      Right = std::make_unique<Node>();
      for (Entry& entry : Entries) {
        Node& child = *ChildFor(entry.first);
        child.Add(std::move(entry));
      }
      Entries.clear();
    }
  };

  static void Search(const Node& node, const Point& point, size_t count, float limit, const auto& measure,
                     std::vector<Neighbour>& found) {
    auto isNearEnough = [&](float distance) {
      return (limit < 0 || distance < limit) && (found.size() < count || distance < found.back().Distance);
    };
    if (!isNearEnough(measure.DistanceToRectangle(point, node.Min, node.Max))) return;
    if (node.Left) {
      const Node* near = node.ChildFor(point);
      Search(*near, point, count, limit, measure, found);
      Search(near == node.Left.get() ? *node.Right : *node.Left, point, count, limit, measure, found);
    }
    for (const auto& [other, item] : node.Entries) {
      const float distance = measure.Distance(point, other);
      if (!isNearEnough(distance)) continue;
      if (found.size() == count) found.pop_back();
      const auto place = std::ranges::upper_bound(found, distance, {}, &Neighbour::Distance);
      found.insert(place, {distance, item});
    }
  }

  int _dimensions, _capacity, _size = 0;
  Node _root;
};

}  // namespace tessor
