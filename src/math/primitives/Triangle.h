#pragma once
#include <algorithm>
#include <array>
#include <span>

#include "math/vectors/Float2.h"
#include "utility/Errors.h"

namespace tessor {

// A triangle of the plane. Its corners are Float2 or, in double precision, Point2D.
template <class Point>
struct TriangleOf {
  using Number = decltype(Point::X);

  Point P1, P2, P3;

  constexpr TriangleOf() = default;
  constexpr TriangleOf(const Point& p1, const Point& p2, const Point& p3) : P1(p1), P2(p2), P3(p3) {}
  // Takes the first three points of the path.
  explicit TriangleOf(std::span<const Point> path) {
    if (path.size() < 3) throw IndexOutOfRangeError();
    *this = {path[0], path[1], path[2]};
  }

  constexpr bool operator==(const TriangleOf&) const = default;
  // Twice the area between three points: positive if they run counterclockwise.
  static constexpr Number Weight(const Point& p1, const Point& p2, const Point& p3) {
    return Point::ThreePointsTurnDir(p1, p2, p3);
  }

  // Not used by the planner:
  constexpr std::array<Point, 3> Path() const { return {P1, P2, P3}; }
  constexpr Number Area() const { return std::abs(Weight(P1, P2, P3)) / 2; }
  // True for a point inside or on a side, but not on a corner. A clockwise triangle contains nothing.
  constexpr bool Contains(const Point& p) const {
    constexpr auto epsilon = Number(1e-6);
    const Number weights[] = {Weight(P1, P2, p), Weight(P1, p, P3), Weight(p, P2, P3)};
    const auto isNearSide = [](Number weight) { return weight < epsilon; };
    return std::ranges::min(weights) > -epsilon && std::ranges::count_if(weights, isNearSide) < 2;
  }
};

using Triangle = TriangleOf<Float2>;

}  // namespace tessor

template <>
struct std::hash<tessor::Triangle> {
  size_t operator()(const tessor::Triangle& t) const {
    return (t.P1.GetHashCode() * 397 ^ t.P2.GetHashCode()) * 397 ^ t.P3.GetHashCode();
  }
};
