#pragma once
#include <bit>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <limits>

#include "math/numbers/Range.h"

// What the vector types have in common. Each type T says once how a function runs over its components,
//   T::Map(f, a, b, ...)   the T of f(a.X, b.X, ...), f(a.Y, b.Y, ...), ...
// and gets the arithmetic below from it. Nothing here changes the value it is called on.
namespace tessor {

// Gives addition and scaling by a number to the vector, quaternion and matrix types.
template <class T>
struct ComponentArithmetic {
  friend constexpr T operator+(const T& a, const T& b) {
    return T::Map([](float x, float y) { return x + y; }, a, b);
  }
  friend constexpr T operator-(const T& a, const T& b) {
    return T::Map([](float x, float y) { return x - y; }, a, b);
  }
  friend constexpr T operator-(const T& a) {
    return T::Map([](float x) { return -x; }, a);
  }
  friend constexpr T operator*(const T& a, float scale) {
    return T::Map([scale](float x) { return x * scale; }, a);
  }
  friend constexpr T operator*(float scale, const T& a) { return a * scale; }
  friend constexpr T operator/(const T& a, float scale) {
    return T::Map([scale](float x) { return x / scale; }, a);
  }
  friend constexpr T& operator+=(T& a, const T& b) { return a = a + b; }
  friend constexpr T& operator-=(T& a, const T& b) { return a = a - b; }

  static constexpr T Lerp(const T& start, const T& end, float factor) { return start + (end - start) * factor; }

  // Not used by the planner:
  // The quotient of each pair of components.
  static constexpr T Divide(const T& left, const T& right) {
    return T::Map([](float l, float r) { return l / r; }, left, right);
  }

 protected:
  constexpr const T& Self() const { return static_cast<const T&>(*this); }
};

// Gives length, clamping and interpolation to Float2, Float3 and Float4. Each T must define its own T::Dot.
template <class T>
struct ComponentVector : ComponentArithmetic<T> {
  static constexpr T Zero() { return T(0); }

  float Length() const { return std::sqrt(LengthSquared()); }
  constexpr float LengthSquared() const { return T::Dot(this->Self(), this->Self()); }

  static float Distance(const T& a, const T& b) { return (a - b).Length(); }
  static constexpr float DistanceSquared(const T& a, const T& b) { return (a - b).LengthSquared(); }

  // The product of each pair of components.
  static constexpr T Modulate(const T& left, const T& right) {
    return T::Map([](float l, float r) { return l * r; }, left, right);
  }
  static constexpr T Maximize(const T& left, const T& right) {
    return T::Map([](float l, float r) { return l > r ? l : r; }, left, right);
  }
  static constexpr T Minimize(const T& left, const T& right) {
    return T::Map([](float l, float r) { return l < r ? l : r; }, left, right);
  }
  // The minimum wins where it exceeds the maximum.
  static constexpr T Clamp(const T& value, const T& min, const T& max) { return Maximize(min, Minimize(max, value)); }

  // Not used by the planner:
  static constexpr T SmoothStep(const T& start, const T& end, float amount) {
    float t = amount > 1 ? 1 : amount < 0 ? 0 : amount;
    return T::Lerp(start, end, t * t * (3 - 2 * t));
  }
  static constexpr T Barycentric(const T& value1, const T& value2, const T& value3, float amount1, float amount2) {
    return value1 + (value2 - value1) * amount1 + (value3 - value1) * amount2;
  }
  // The spline through b (t = 0) and c (t = 1).
  static constexpr T CatmullRom(const T& a, const T& b, const T& c, const T& d, float t) {
    return 0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * (t * t) + (3 * b - a - 3 * c + d) * (t * t * t));
  }
  static constexpr T Hermite(const T& value1, const T& tangent1, const T& value2, const T& tangent2, float t) {
    float t2 = t * t, t3 = t2 * t;
    return value1 * (2 * t3 - 3 * t2 + 1) + value2 * (3 * t2 - 2 * t3) + tangent1 * (t3 - 2 * t2 + t) +
           tangent2 * (t3 - t2);
  }
};

// Points and directions of the plane and of space: Float2 and Float3. T::All(holds, a, b, ...) tells whether
// holds(a.X, b.X, ...) and so on are true for every component.
template <class T>
struct PointVector : ComponentVector<T> {
  // Stands for "no point".
  static constexpr T NaN() { return T(std::numeric_limits<float>::quiet_NaN()); }
  static constexpr bool IsNaN(const T& v) {
    return T::All([](float x) { return x != x; }, v);
  }

  // The unit vector, or zero for one too short to have a direction.
  [[nodiscard]] T Normalize() const {
    float length = this->Length();
    return length <= 1e-21f ? T(0) : this->Self() / length;
  }
  float DistanceTo(const T& other) const { return T::Distance(this->Self(), other); }
  [[nodiscard]] constexpr T Abs() const {
    return T::Map([](float x) { return std::abs(x); }, this->Self());
  }

  // The smaller and the larger one of each pair of components; NaN where either is.
  constexpr Range<T> SortComponents(const T& other) const {
    return {T::Map([](float x, float y) { return x < y || x != x ? x : y; }, this->Self(), other),
            T::Map([](float x, float y) { return x > y || x != x ? x : y; }, this->Self(), other)};
  }

  // Whether no component differs by more than epsilon.
  constexpr bool EpsilonEquals(const T& other, float epsilon) const {
    return T::All([epsilon](float x, float y) { return std::abs(x - y) <= epsilon; }, this->Self(), other);
  }

  // Not used by the planner:
  // Whether every component differs by less than epsilon. For epsilon 0 this is never true.
  constexpr bool Equals(const T& other, float epsilon) const {
    return T::All([epsilon](float x, float y) { return std::abs(x - y) < epsilon; }, this->Self(), other);
  }
};

// A vector of the plane or of space, as boxes, lines and curves take it.
template <class T>
concept IVector = std::derived_from<T, PointVector<T>>;

// The hash of a number. 0 and -0 are equal, so they have the same hash.
constexpr uint32_t HashOf(float f) { return f == 0 ? 0 : std::bit_cast<uint32_t>(f); }

}  // namespace tessor
