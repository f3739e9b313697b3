// Finds rings among loose segments: their ends become the nodes of a graph, in which loops are walked.
#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>
#include <vector>

#include "geometry/BoundingBox2D.h"
#include "geometry/shapes/tools/RingTools.h"
#include "geometry/shapes/tools/Segment2D.h"

namespace tessor::Geom2D::RingTools {

namespace {

struct PointNode {
  tessor::Point2D Point;
  std::vector<PointNode*> NearNodes;
  bool Visited = false;
};

using Loop = std::vector<PointNode*>;

class PointsGraph {
 public:
  explicit PointsGraph(const Segment2DCollection& segments) {
    _nodes.reserve(2 * segments.size());
    for (const Segment2D& segment : segments) {
      PointNode *a = GetNodeAt(segment.P1), *b = GetNodeAt(segment.P2);
      if (a == b || std::count(a->NearNodes.begin(), a->NearNodes.end(), b)) continue;
      a->NearNodes.push_back(b);
      b->NearNodes.push_back(a);
    }
  }

  // The leftmost unvisited node, the one with the smallest y in a tie; null if all nodes are visited.
  PointNode* GetStartNode() {
    PointNode* start = nullptr;
    for (PointNode& node : _nodes) {
      if (node.Visited || node.Point.IsNaN()) continue;
      if (!start || node.Point.X < start->Point.X || (node.Point.X == start->Point.X && node.Point.Y < start->Point.Y))
        start = &node;
    }
    return start;
  }

 private:
  PointNode* GetNodeAt(const Point2D& p) {
    for (PointNode& node : _nodes)
      if (node.Point.DistanceSqr(p) < 1e-5) return &node;
    return &_nodes.emplace_back(PointNode{p, {}});
  }

  std::vector<PointNode> _nodes;  // never more than were reserved, so that pointers to them hold
};

// Coming from `previous`, the neighbour of `node` that needs the sharpest left (or right) turn; null at a dead end.
PointNode* GetNextNode(const PointNode* previous, const PointNode* node, bool toTheLeft) {
  const Vector2D way(previous->Point, node->Point);
  PointNode* next = nullptr;
  double farthest = -std::numeric_limits<double>::infinity();
  for (PointNode* near : node->NearNodes) {
    if (near == previous) continue;
    const double left = Vector2D(node->Point, near->Point).GetAngle(way), turn = toTheLeft ? left : -left;
    if (turn > farthest) {
      farthest = turn;
      next = near;
    }
  }
  return next;
}

// Walks the graph from `first` through `second`, keeping left, until a visited node or a dead end. Unless the walk has
// returned to `first`, the loop is also extended backwards from `first`.
Loop GetLoop(PointNode* first, PointNode* second) {
  Loop loop{first, second};
  first->Visited = second->Visited = true;
  auto extend = [&](PointNode* previous, PointNode* node, bool toTheLeft) {
    PointNode* next;
    while ((next = GetNextNode(previous, node, toTheLeft)) && !next->Visited) {
      next->Visited = true;
      loop.insert(toTheLeft ? loop.end() : loop.begin(), next);
      previous = std::exchange(node, next);
    }
    return next;
  };
  if (extend(first, second, true) != first) extend(second, first, false);
  for (PointNode* node : loop) node->Visited = false;
  return loop;
}

Ring ToRing(const Loop& loop) {
  Ring ring;
  for (const PointNode* node : loop) ring.Add(node->Point);
  return ring;
}

// The area of a loop's bounding box.
double GetExtent(const Loop& loop) {
  BoundingBox2D box;
  for (const PointNode* node : loop) box.Add(node->Point);
  return box.Area();
}

// Of the loops that begin at `start`, the one with the largest bounding box; empty if there is none.
Loop GetLargestLoop(PointNode* start) {
  Loop largest;
  double extent = 0;
  for (PointNode* near : start->NearNodes) {
    if (near->Visited) continue;
    Loop loop = GetLoop(start, near);
    if (GetExtent(loop) < extent) continue;
    extent = GetExtent(loop);
    largest = std::move(loop);
  }
  return largest;
}

// Marks everything that is connected with a node.
void MarkFill(PointNode* node) {
  Loop reached{node};
  node->Visited = true;
  for (size_t i = 0; i < reached.size(); ++i) {
    for (PointNode* near : reached[i]->NearNodes) {
      if (near->Visited) continue;
      near->Visited = true;
      reached.push_back(near);
    }
  }
}

}  // namespace

Ring GetLargestRing(const Segment2DCollection& segments) {
  PointsGraph graph(segments);
  Loop largest;
  double extent = 0;
  while (PointNode* start = graph.GetStartNode()) {
    Loop loop = GetLargestLoop(start);
    start->Visited = true;
    for (PointNode* node : loop) node->Visited = true;
    if (GetExtent(loop) > extent) {
      extent = GetExtent(loop);
      largest = std::move(loop);
    }
  }
  return ToRing(largest);
}

RingCollection GetOutterRings(const Segment2DCollection& segments) {
  PointsGraph graph(segments);
  RingCollection rings;
  while (PointNode* start = graph.GetStartNode()) {
    const Loop loop = GetLargestLoop(start);
    if (!loop.empty()) rings.push_back(ToRing(loop));
    MarkFill(start);
  }
  return rings;
}

}  // namespace tessor::Geom2D::RingTools
