#pragma once
#include <compare>
#include <limits>
#include <string>

#include "math/vectors/MathHelper.h"

namespace tessor {

// A length, held in millimetres, which are also called native units. The product of two is an area in mm², for which
// there are ToSquareM and ToSquareFoot.
struct Distance {
  static const Distance Zero;
  static const Distance NativeEpsilon;  // the smallest length above zero

  constexpr Distance() = default;
  static constexpr Distance FromNativeUnits(float native) { return Distance(native); }
  static constexpr Distance FromMM(float value) { return Distance(value); }
  static constexpr Distance FromCM(float value) { return Distance(value * 10); }
  static constexpr Distance FromM(float value) { return Distance(value * 1000); }
  static constexpr Distance FromInches(float value) { return Distance(value * 25.4f); }

  constexpr float ToNativeUnits() const { return _value; }
  constexpr float ToMM() const { return _value; }
  constexpr float ToCM() const { return _value / 10; }
  constexpr float ToSquareM() const { return _value / 1000000; }
  constexpr float ToSquareFoot() const { return _value / 1000000 * 10.7639f; }

  friend constexpr Distance operator+(Distance a, Distance b) { return Distance(a._value + b._value); }
  friend constexpr Distance operator-(Distance a, Distance b) { return Distance(a._value - b._value); }
  friend constexpr Distance operator-(Distance a) { return Distance(-a._value); }
  friend constexpr Distance operator*(Distance a, float scale) { return Distance(a._value * scale); }
  friend constexpr Distance operator*(float scale, Distance a) { return Distance(a._value * scale); }
  friend constexpr Distance operator*(Distance a, Distance b) { return Distance(a._value * b._value); }
  // Multiplies by the rounded reciprocal, so the last digit can differ from a plain division.
  friend constexpr Distance operator/(Distance a, float scale) { return Distance(a._value * (1 / scale)); }
  friend constexpr float operator/(Distance a, Distance b) { return a._value / b._value; }
  constexpr Distance& operator+=(Distance other) { return *this = *this + other; }
  constexpr Distance& operator-=(Distance other) { return *this = *this - other; }

  friend constexpr auto operator<=>(Distance a, Distance b) = default;
  // True up to a difference of exactly epsilon.
  constexpr bool EpsilonEquals(Distance other, Distance epsilon) const {
    return MathHelper::EpsilonEquals(_value, other._value, epsilon._value);
  }

  constexpr Distance Abs() const { return Distance(MathF::Abs(_value)); }
  // Rounds to a power of ten of millimetres. Up to 1 mm halves go to the even side; from 10 mm on, the fraction of a
  // millimetre is dropped first and halves go away from zero. Raises an ArgumentError for any other precision.
  Distance Round(Distance precision) const;

  // "1234.5 mm"
  std::string ToString() const;

  // Not used by the planner:
  constexpr float ToM() const { return _value / 1000; }

 private:
  explicit constexpr Distance(float mm) : _value(mm) {}
  float _value = 0;
};

inline constexpr Distance Distance::Zero = Distance::FromMM(0);
inline constexpr Distance Distance::NativeEpsilon = Distance::FromMM(std::numeric_limits<float>::denorm_min());

}  // namespace tessor
