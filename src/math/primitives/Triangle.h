#pragma once
#include <algorithm>

#include "math/vectors/Float2.h"

namespace tessor::Triangulation {

// Of a shape that is drawn filled.
struct Triangle {
  Float2 P1, P2, P3;

  constexpr bool operator==(const Triangle&) const = default;
  constexpr float Area() const { return std::abs(Weight(P1, P2, P3)) / 2; }
  // Twice the area: positive if the points run counterclockwise.
  static constexpr float Weight(const Float2& p1, const Float2& p2, const Float2& p3) {
    return Float2::ThreePointsTurnDir(p1, p2, p3);
  }
  // Inside or on a side, but not on a corner. A clockwise triangle contains nothing.
  constexpr bool Contains(const Float2& p) const {
    constexpr float epsilon = 1e-6f;
    const float weights[] = {Weight(P1, P2, p), Weight(P1, p, P3), Weight(p, P2, P3)};
    const auto isNearSide = [](float weight) { return weight < epsilon; };
    return std::ranges::min(weights) > -epsilon && std::ranges::count_if(weights, isNearSide) < 2;
  }
};

}  // namespace tessor::Triangulation

template <>
struct std::hash<tessor::Triangulation::Triangle> {
  size_t operator()(const tessor::Triangulation::Triangle& t) const {
    return (t.P1.GetHashCode() * 397 ^ t.P2.GetHashCode()) * 397 ^ t.P3.GetHashCode();
  }
};
