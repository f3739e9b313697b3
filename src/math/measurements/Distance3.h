#pragma once
#include <span>
#include <string>
#include <vector>

#include "math/measurements/Distance2.h"
#include "math/vectors/Float3.h"

namespace tessor {

// A point, an offset or a size in the room, with z pointing up.
struct Distance3 {
  Distance X, Y, Z;

  static const Distance3 Zero;

  constexpr Distance3() = default;
  constexpr Distance3(Distance x, Distance y, Distance z) : X(x), Y(y), Z(z) {}
  constexpr Distance3(Distance2 xy, Distance z) : X(xy.X), Y(xy.Y), Z(z) {}
  explicit constexpr Distance3(Distance all) : X(all), Y(all), Z(all) {}

  static constexpr Distance3 FromMM(float x, float y, float z) {
    return {Distance::FromMM(x), Distance::FromMM(y), Distance::FromMM(z)};
  }
  static constexpr Distance3 FromMM(float all) { return FromMM(all, all, all); }
  static constexpr Distance3 FromMM(Float3 value) { return FromMM(value.X, value.Y, value.Z); }
  static constexpr Distance3 FromNativeUnits(Float3 value) { return FromMM(value); }
  static constexpr Distance3 FromCM(float x, float y, float z) {
    return {Distance::FromCM(x), Distance::FromCM(y), Distance::FromCM(z)};
  }
  static constexpr Distance3 FromInches(float x, float y, float z) {
    return {Distance::FromInches(x), Distance::FromInches(y), Distance::FromInches(z)};
  }

  constexpr Float3 ToMM() const { return {X.ToMM(), Y.ToMM(), Z.ToMM()}; }
  constexpr Float3 ToNativeUnits() const { return ToMM(); }
  static std::vector<Float3> ToMmArray(std::span<const Distance3> points);

  constexpr Distance2 XY() const { return {X, Y}; }
  constexpr Distance2 XZ() const { return {X, Z}; }

  friend constexpr Distance3 operator+(Distance3 a, Distance3 b) { return {a.X + b.X, a.Y + b.Y, a.Z + b.Z}; }
  friend constexpr Distance3 operator-(Distance3 a, Distance3 b) { return {a.X - b.X, a.Y - b.Y, a.Z - b.Z}; }
  friend constexpr Distance3 operator/(Distance3 a, float scale) { return {a.X / scale, a.Y / scale, a.Z / scale}; }
  friend constexpr Float3 operator/(Distance3 a, Distance3 b) { return {a.X / b.X, a.Y / b.Y, a.Z / b.Z}; }

  constexpr bool operator==(const Distance3&) const = default;

  // "X: 1 mm, Y: 2 mm, Z: 3 mm"
  std::string ToString() const;

  // Not used by the planner:
  static constexpr Distance3 FromNativeUnits(float x, float y, float z) { return FromMM(x, y, z); }
  static constexpr Distance3 FromCM(float all) { return FromCM(all, all, all); }
  static constexpr Distance3 FromCM(Float3 value) { return FromCM(value.X, value.Y, value.Z); }
  constexpr Float3 ToCM() const { return {X.ToCM(), Y.ToCM(), Z.ToCM()}; }
  constexpr Distance2 YZ() const { return {Y, Z}; }
  // Copies with one component replaced.
  [[nodiscard]] constexpr Distance3 SetX(Distance newX) const { return {newX, Y, Z}; }
  [[nodiscard]] constexpr Distance3 SetY(Distance newY) const { return {X, newY, Z}; }
  // Whether no component differs by more than epsilon.
  constexpr bool EpsilonEquals(Distance3 other, Distance epsilon) const {
    return X.EpsilonEquals(other.X, epsilon) && Y.EpsilonEquals(other.Y, epsilon) && Z.EpsilonEquals(other.Z, epsilon);
  }
  Distance3 Round(Distance precision) const;
};

inline constexpr Distance3 Distance3::Zero;

// Turns the point about the line through the origin in the direction `around`.
Distance3 RotateAround(Distance3 point, Float3 around, Angle angle);

// Not used by the planner:
// Equality and hash for containers in which points up to Epsilon apart are the same. The hash is constant: any other
// would somewhere give different values to two points that count as equal.
struct Distance3EqualityComparer {
  Distance Epsilon;
  constexpr bool operator()(Distance3 x, Distance3 y) const { return x.EpsilonEquals(y, Epsilon); }
  constexpr size_t operator()(Distance3) const { return 0; }
};

}  // namespace tessor
