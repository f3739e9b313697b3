#pragma once
#include <span>
#include <string>
#include <vector>

#include "math/vectors/ComponentVector.h"
#include "utility/Errors.h"

namespace tessor {

struct Angle;
struct Float3;
struct Float4;
struct Float4x4;
struct Quaternion;
enum class Directions : int32_t;

// A point or a direction of the plane.
struct Float2 : PointVector<Float2> {
  float X = 0, Y = 0;

  constexpr Float2() = default;
  constexpr Float2(float x, float y) : X(x), Y(y) {}
  explicit constexpr Float2(float value) : X(value), Y(value) {}

  static constexpr Float2 UnitX() { return {1, 0}; }
  static constexpr Float2 UnitY() { return {0, 1}; }

  // The vector of the first two components.
  static Float2 Make(std::span<const float> components);

  static constexpr int Dimensions = 2;
  constexpr float operator[](int index) const {
    if (index == 0) return X;
    if (index == 1) return Y;
    throw ArgumentOutOfRangeError("index", "Indices for Float2 run from 0 to 1, inclusive.");
  }
  template <class F, class... V>
  static constexpr Float2 Map(F f, const V&... v) {
    return {f(v.X...), f(v.Y...)};
  }
  template <class F, class... V>
  static constexpr bool All(F holds, const V&... v) {
    return holds(v.X...) && holds(v.Y...);
  }

  static constexpr float Dot(const Float2& a, const Float2& b) { return a.X * b.X + a.Y * b.Y; }
  friend constexpr float operator*(const Float2& a, const Float2& b) { return Dot(a, b); }
  friend constexpr Float2 operator/(float value, const Float2& v) { return {value / v.X, value / v.Y}; }
  // Infinities are unequal, even to themselves.
  constexpr bool operator==(const Float2& other) const { return EpsilonEquals(other, 0); }

  // With y pointing up, CcwOrt is the normal on the right-hand side and CwOrt the one on the left.
  constexpr Float2 CcwOrt() const { return {Y, -X}; }
  constexpr Float2 CwOrt() const { return {-Y, X}; }
  // Positive when b points to the left of a, with y up.
  static constexpr float ScalarCross(const Float2& a, const Float2& b) { return a.X * b.Y - a.Y * b.X; }
  // Twice the area of the triangle: positive for a turn to the left, 0 for points on one line.
  static constexpr float ThreePointsTurnDir(const Float2& p1, const Float2& p2, const Float2& p3) {
    return ScalarCross(p2 - p1, p3 - p2);
  }

  Angle GetPolarAngle() const;
  static Float2 FromPolarCoordinates(const Angle& angle, float radius);

  std::string ToString() const;

  // Not used by the planner:
  struct ComponentsSumComparer;
  static constexpr Float2 Cross(const Float2& v) { return v.CcwOrt(); }
  static constexpr float PointsOnOneLineCheck(const Float2& p1, const Float2& p2, const Float2& p3) {
    return std::abs(ThreePointsTurnDir(p1, p2, p3));
  }
  // The way to turn from this direction to v: Unknown when their cross product is within epsilon of 0.
  Directions CalculateDirection(const Float2& v, float epsilon) const;
  // A random vector with both coordinates from 0 to 1.
  static Float2 MakeRandom();
  // The row vector times a matrix. Transform gives the point with its homogeneous coordinate, TransformCoordinate
  // divides by that, and TransformNormal leaves the translation out.
  static Float4 Transform(const Float2& vector, const Float4x4& transform);
  static Float2 TransformCoordinate(const Float2& coordinate, const Float4x4& transform);
  static Float2 TransformNormal(const Float2& normal, const Float4x4& transform);
  static Float4 Transform(const Float2& vector, const Quaternion& rotation);
  static std::vector<Float4> Transform(std::span<const Float2> vectors, const Float4x4& transform);
  static std::vector<Float2> TransformCoordinate(std::span<const Float2> coordinates, const Float4x4& transform);
  static std::vector<Float2> TransformNormal(std::span<const Float2> normals, const Float4x4& transform);
  static std::vector<Float4> Transform(std::span<const Float2> vectors, const Quaternion& rotation);
  uint32_t GetHashCode() const;
  // Source code that constructs exactly this vector.
  std::string ConstructionString() const;
};

// Not used by the planner:
// Orders points by the sum of their coordinates; sums within epsilon are equal. That is no strict weak order,
// so it does not fit std::sort and std::map.
struct Float2::ComponentsSumComparer {
  float Epsilon;

  constexpr int Compare(const Float2& a, const Float2& b) const {
    float sumA = a.X + a.Y, sumB = b.X + b.Y;
    if (std::abs(sumB - sumA) <= Epsilon) return 0;
    return sumA < sumB ? -1 : 1;
  }
};

}  // namespace tessor

template <>
struct std::hash<tessor::Float2> {
  size_t operator()(const tessor::Float2& v) const { return v.GetHashCode(); }
};
