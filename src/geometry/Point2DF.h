/*
 * Holds points as two floats and gives them the same kind of access, comparison, text and hash as
 * the double-precision ones. Differences are returned as double-precision vectors. Lists of these
 * points use PackedVector, which copies their memory directly to and from streams.
 */
#pragma once
#include <cmath>
#include <limits>
#include <string>

#include "geometry/PackedList.h"
#include "geometry/Point2D.h"
#include "utility/NumberText.h"

namespace tessor::Geom2D {

// A point in single precision.
// Not used by the planner.
struct Point2DF {
  // The order and type of these fields are also the stored format: X, then Y, four bytes each.
  // Another field or order would change what PackedVector reads and writes.
  float X = 0, Y = 0;

  constexpr Point2DF() = default;
  constexpr Point2DF(float x, float y) : X(x), Y(y) {}
  explicit Point2DF(const Point2D& p) : X((float)p.X), Y((float)p.Y) {}

  static constexpr Point2DF Zero() { return {}; }
  static constexpr Point2DF NaN() {
    return {std::numeric_limits<float>::quiet_NaN(), std::numeric_limits<float>::quiet_NaN()};
  }

  float& operator[](int index) {
    if (index != 0 && index != 1) throw IndexOutOfRangeError("index out of range : " + std::to_string(index));
    return index == 0 ? X : Y;
  }
  // Uses the checked operator above on a copy, and the value is read before that copy ends.
  float operator[](int index) const { return Point2DF(*this)[index]; }
  explicit operator Vector2D() const { return {X, Y}; }
  // The subtraction is done in single precision; only its result is widened.
  Vector2D operator-(const Point2DF& other) const { return {X - other.X, Y - other.Y}; }

  // Unlike in Point2D::IsNaN, infinite coordinates don't count.
  bool IsNaN() const { return std::isnan(X) || std::isnan(Y); }
  bool operator==(const Point2DF&) const = default;
  bool Equals(const Point2DF& p, float epsilon) const {
    return std::abs(X - p.X) <= epsilon && std::abs(Y - p.Y) <= epsilon;
  }
  std::string ToString() const { return "(" + NumberText::Shortest(X) + "; " + NumberText::Shortest(Y) + ")"; }
};

using Point2DFCollection = PackedVector<Point2DF>;

}  // namespace tessor::Geom2D

template <>
struct std::hash<tessor::Geom2D::Point2DF> {
  // Widening a float to double is exact, so equal points get equal hashes.
  size_t operator()(const tessor::Geom2D::Point2DF& p) const { return std::hash<tessor::Vector2D>()({p.X, p.Y}); }
};
