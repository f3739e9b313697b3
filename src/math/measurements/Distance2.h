#pragma once
#include <span>
#include <string>
#include <vector>

#include "math/measurements/Distance.h"
#include "math/numbers/Range.h"
#include "math/vectors/Angle.h"
#include "math/vectors/Float2.h"

namespace tessor {

// A point, an offset or a size on a plane.
struct Distance2 {
  Distance X, Y;

  static const Distance2 Zero;

  constexpr Distance2() = default;
  constexpr Distance2(Distance x, Distance y) : X(x), Y(y) {}

  static constexpr Distance2 FromMM(float x, float y) { return {Distance::FromMM(x), Distance::FromMM(y)}; }
  static constexpr Distance2 FromMM(float both) { return FromMM(both, both); }
  static constexpr Distance2 FromMM(Float2 value) { return FromMM(value.X, value.Y); }
  static constexpr Distance2 FromNativeUnits(float x, float y) { return FromMM(x, y); }
  static constexpr Distance2 FromNativeUnits(Float2 value) { return FromMM(value); }
  static std::vector<Distance2> FromNativeArray(std::span<const Float2> points);

  constexpr Float2 ToMM() const { return {X.ToMM(), Y.ToMM()}; }
  constexpr Float2 ToNativeUnits() const { return ToMM(); }
  constexpr Float2 ToCM() const { return {X.ToCM(), Y.ToCM()}; }
  static std::vector<Float2> ToNativeArray(std::span<const Distance2> points);
  static std::vector<Float2> ToMmArray(std::span<const Distance2> points) { return ToNativeArray(points); }

  friend constexpr Distance2 operator+(Distance2 a, Distance2 b) { return {a.X + b.X, a.Y + b.Y}; }
  friend constexpr Distance2 operator-(Distance2 a, Distance2 b) { return {a.X - b.X, a.Y - b.Y}; }
  friend constexpr Distance2 operator*(Distance2 a, float scale) { return {a.X * scale, a.Y * scale}; }
  friend constexpr Distance2 operator*(Distance2 a, Float2 scale) { return {a.X * scale.X, a.Y * scale.Y}; }
  friend constexpr Distance2 operator/(Distance2 a, float scale) { return {a.X / scale, a.Y / scale}; }
  friend constexpr Distance2 operator/(Distance2 a, Float2 scale) { return {a.X / scale.X, a.Y / scale.Y}; }
  friend constexpr Float2 operator/(Distance2 a, Distance2 b) { return {a.X / b.X, a.Y / b.Y}; }

  constexpr bool operator==(const Distance2&) const = default;
  // Whether neither component differs by more than epsilon.
  constexpr bool EpsilonEquals(Distance2 other, Distance epsilon) const {
    return X.EpsilonEquals(other.X, epsilon) && Y.EpsilonEquals(other.Y, epsilon);
  }

  Distance2 RotateAround(Distance2 around, Angle angle) const;
  Distance DistanceTo(Distance2 other) const;
  // The unit vector towards the other point, or zero where the two coincide.
  Float2 DirectionTo(Distance2 other) const;
  // The smaller and the larger one of each pair of components.
  Range<Distance2> SortComponents(Distance2 other) const;

  // "X: 1.5 mm, Y: 2 mm"
  std::string ToString() const;

  // Not used by the planner:
  static constexpr Distance2 FromCM(float x, float y) { return {Distance::FromCM(x), Distance::FromCM(y)}; }
  static constexpr Distance2 FromCM(Float2 value) { return FromCM(value.X, value.Y); }
  static std::vector<Float2> ToCmArray(std::span<const Distance2> points);
  static Distance2 InDirection(Angle angle, Distance distance);
  constexpr Distance2 Scale(float v) const { return *this * v; }
};

inline constexpr Distance2 Distance2::Zero;

constexpr Distance2 operator*(Distance a, Float2 scale) { return {a * scale.X, a * scale.Y}; }
constexpr Distance2 operator*(Float2 scale, Distance a) { return a * scale; }

// Moves the point by direction times moveBy. The direction is not normalised: with a length of 2 the point moves twice
// as far.
constexpr Distance2 MoveInDirection(Distance2 point, Float2 direction, Distance moveBy) {
  return point + direction * moveBy;
}

}  // namespace tessor
