#pragma once
#include <compare>
#include <optional>
#include <string>
#include <string_view>

#include "math/vectors/MathHelper.h"

namespace tessor {

// An angle, held in degrees and of any size. Its text form is in radians, as files store it.
struct Angle {
  static const Angle Zero;
  static const Angle PI;  // half a turn

  constexpr Angle() = default;
  static constexpr Angle FromDegrees(float angle) { return Angle(angle); }
  static constexpr Angle FromRadians(float angle) { return Angle(angle / MathF::PI * 180); }
  constexpr float ToDegrees() const { return _value; }
  constexpr float ToRadians() const { return _value * MathF::PI / 180; }

  friend constexpr Angle operator+(Angle a, Angle b) { return Angle(a._value + b._value); }
  friend constexpr Angle operator-(Angle a, Angle b) { return Angle(a._value - b._value); }
  friend constexpr Angle operator-(Angle a) { return Angle(-a._value); }
  friend constexpr Angle operator*(Angle a, float value) { return Angle(a._value * value); }
  friend constexpr Angle operator/(Angle a, float value) { return Angle(a._value / value); }

  friend constexpr auto operator<=>(Angle a, Angle b) = default;

  constexpr Angle Abs() const { return Angle(MathF::Abs(_value)); }

  // The same direction within (-180°, 180°], up to rounding: 180° itself gives -179.99998°.
  static Angle NormalizeAngle(Angle angle);
  // The same direction within [start, start + 360°).
  Angle NormalizeAngle2(Angle start) const;

  // Whether two directions differ by at most epsilon radians.
  static bool AreSameAbsDelta(Angle angle1, Angle angle2, float epsilon);

  std::string ToString() const;
  static Angle ParseDegrees(std::string_view s);
  // Reads what people type: also a degree sign, a minus behind the number, and brackets around a negative one.
  static std::optional<Angle> TryParseDegrees(std::string_view s);

  // Not used by the planner:
  // Whole turns are not removed before the comparison: 0° is not 360°.
  constexpr bool EpsilonEquals(Angle other, Angle epsilon) const {
    return MathHelper::EpsilonEquals(_value, other._value, epsilon._value);
  }
  constexpr bool IsPositive() const { return _value > 0; }
  constexpr bool IsNegative() const { return _value < 0; }
  // Whether the direction lies less than 90° to either side of 0°.
  bool IsAcute() const;
  // The smaller angle between two directions within (-180°, 180°].
  Angle AbsDeltaTo(Angle rotation) const;
  // Reads radians. Raises a FormatError for a text that is no number.
  static Angle Parse(std::string_view s);

 private:
  explicit constexpr Angle(float degrees) : _value(degrees) {}
  float _value = 0;
};

inline constexpr Angle Angle::Zero = Angle::FromDegrees(0);
inline constexpr Angle Angle::PI = Angle::FromDegrees(180);

}  // namespace tessor
