#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "geometry/Point2D.h"

namespace tessor::Geom2D {

struct IndexedRing;
using IndexedRingCollection = std::vector<IndexedRing>;

// A Ring whose corners are indices into the Points of an IndexedTriangleCollection. Pass that list as `points` to the
// functions below.
struct IndexedRing {
  std::vector<int32_t> Indexes;
  IndexedRingCollection InnerRings;

  void Add(int32_t index) { Indexes.push_back(index); }
  // Inner rings are not subtracted.
  double GetArea(std::span<const Point2D> points) const;
  // The sum of the squared lengths of the edges.
  double GetPerimeterSqr(std::span<const Point2D> points) const;
  double GetRelation(std::span<const Point2D> points) const { return GetArea(points) / GetPerimeterSqr(points); }
  // Whether the ring is too thin for its length to have an inside.
  bool IsEmpty(std::span<const Point2D> points) const { return !(GetRelation(points) >= 1e-10); }

  // Not used by the planner:
  // "12 + 2" for a ring with 12 corners and 2 inner rings; inner rings without corners aren't counted.
  std::string ToString() const;
};

}  // namespace tessor::Geom2D
