/*
 * Brings angles into a chosen turn, compares directions and reads angles from text. Values are
 * kept in degrees, but the trigonometry, the epsilon of AreSameAbsDelta, ToString and Parse work
 * in radians. Only the degree readers take off whole turns.
 */
#include "math/vectors/Angle.h"

#include <cmath>

#include "utility/Errors.h"
#include "utility/NumberText.h"
#include "utility/Text.h"

namespace tessor {
namespace {

float ReadNumber(std::string_view text) {
  if (auto number = NumberText::ReadFloat(text)) return *number;
  throw FormatError("The text is no number.");
}

// People can type any number of degrees, but after millions of turns a float no longer tells the direction. So whole
// turns are taken off, a hundred at a time: 450 stays what it is.
Angle FromTyped(float degrees) { return Angle::FromDegrees(std::fmod(degrees, 36'000.0f)); }

}  // namespace

Angle Angle::NormalizeAngle(Angle angle) {
  double radians = angle.ToRadians();
  return FromRadians(float(std::atan2(std::sin(radians), std::cos(radians))));
}

Angle Angle::NormalizeAngle2(Angle start) const {
  float delta = _value - start._value;
  // Floor rounds down, so negative differences wrap upwards too: -30° with start 0° gives -30 +
  // 360 = 330°.
  return Angle(start._value + (delta + MathF::Floor(delta / 360) * -360));
}

bool Angle::IsAcute() const {
  // Wrapping into [-180°, 180°) lets one range check do: 300° becomes -60° and is acute, 270°
  // becomes -90° and is not.
  float degrees = NormalizeAngle2(-PI)._value;
  return -90 < degrees && degrees < 90;
}

Angle Angle::AbsDeltaTo(Angle rotation) const {
  return FromRadians(MathHelper::AngleDeltaAbs(ToRadians(), rotation.ToRadians()));
}

bool Angle::AreSameAbsDelta(Angle angle1, Angle angle2, float epsilon) {
  return MathHelper::AngleDeltaAbs(NormalizeAngle(angle1).ToRadians(), NormalizeAngle(angle2).ToRadians()) <= epsilon;
}

std::string Angle::ToString() const { return NumberText::General(ToRadians()); }

Angle Angle::Parse(std::string_view s) { return FromRadians(ReadNumber(s)); }
Angle Angle::ParseDegrees(std::string_view s) { return FromTyped(ReadNumber(s)); }

std::optional<Angle> Angle::TryParseDegrees(std::string_view s) {
  constexpr std::string_view degrees = "°";
  s = Trim(s);
  // The degree sign takes more than one byte in UTF-8, so its own size is cut off.
  if (s.ends_with(degrees)) s = Trim(s.substr(0, s.size() - degrees.size()));
  bool inBrackets = s.starts_with('(') && s.ends_with(')'), signBehind = s.ends_with('-') || s.ends_with('+');
  if (!inBrackets && !signBehind) {
    auto number = NumberText::ReadFloat(s);
    return number ? std::optional(FromTyped(*number)) : std::nullopt;
  }
  bool negative = inBrackets || s.ends_with('-');
  // inBrackets counts as 1 here and drops the opening bracket; the last character always goes.
  // "(45)" and "45-" both leave "45", which is read as -45.
  s = Trim(s.substr(inBrackets, s.size() - 1 - inBrackets));
  auto size = NumberText::ReadFloat(s);
  // A second sign, as in "(-45)" or "-45-", is refused rather than cancelled out.
  if (!size || s.starts_with('-') || s.starts_with('+')) return std::nullopt;
  return FromTyped(negative ? -*size : *size);
}

}  // namespace tessor
