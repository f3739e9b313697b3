#pragma once
#include <utility>
#include <vector>

#include "math/vectors/Float2.h"

namespace tessor::OrvaneMath {

// An outline with holes. Each ring closes by itself, from its last point to its first.
// Not used by the planner.
struct Polygon {
  std::vector<std::vector<Float2>> Holes;
  std::vector<Float2> Path;

  Polygon() = default;
  explicit Polygon(std::vector<Float2> points, std::vector<std::vector<Float2>> holes = {})
      : Holes(std::move(holes)), Path(std::move(points)) {}

  bool operator==(const Polygon&) const = default;
};

}  // namespace tessor::OrvaneMath
