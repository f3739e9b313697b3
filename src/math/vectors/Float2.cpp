/*
 * Implements the Float2 operations that need trigonometry, random numbers or text, and the free
 * functions that turn and round vectors. The overloads that take an Angle convert it to radians
 * and pass it on, so the turning itself happens in the radian version of Rotate. RotateAround
 * shifts the centre to the origin for that and back afterwards.
 */
#include "math/vectors/Float2.h"

#include <random>

#include "math/numbers/MathF.h"
#include "math/vectors/Angle.h"
#include "math/vectors/Directions.h"
#include "math/vectors/Float2Extensions.h"
#include "utility/NumberText.h"

namespace tessor {

Float2 Float2::Make(std::span<const float> components) {
  if (components.size() < 2) throw ArgumentError("Invalid number of components for Float2 make");
  return {components[0], components[1]};
}

Directions Float2::CalculateDirection(const Float2& v, float epsilon) const {
  float cross = ScalarCross(*this, v);
  // Epsilon limits the cross product, not the angle, so longer vectors reach it at smaller angles.
  if (std::abs(cross) <= epsilon) return Directions::Unknown;
  return cross < 0 ? Directions::Clockwise : Directions::Counterclockwise;
}

Angle Float2::GetPolarAngle() const { return Angle::FromRadians(MathF::Atan2(Y, X)); }

Float2 Float2::FromPolarCoordinates(const Angle& angle, float radius) {
  float radians = angle.ToRadians();
  return Float2(MathF::Cos(radians), MathF::Sin(radians)) * radius;
}

Float2 Float2::MakeRandom() {
  // One generator with the default seed serves all calls, so each run of the program draws the
  // same sequence.
  static std::minstd_rand random;
  std::uniform_real_distribution<double> from0To1;
  float x = float(from0To1(random));
  return {x, float(from0To1(random))};
}

uint32_t Float2::GetHashCode() const { return (HashOf(X) * -789u - 514428u) ^ (HashOf(Y) * 892u + 36572u); }

std::string Float2::ToString() const { return "X:" + NumberText::General(X) + " Y:" + NumberText::General(Y); }

std::string Float2::ConstructionString() const {
  return "new Float2(" + NumberText::Shortest(X) + "f, " + NumberText::Shortest(Y) + "f)";
}

Float2 Rotate(const Float2& v, float radians) {
  float c = MathF::Cos(radians), s = MathF::Sin(radians);
  return {v.X * c - v.Y * s, v.X * s + v.Y * c};
}

Float2 Rotate(const Float2& v, const Angle& angle) { return Rotate(v, angle.ToRadians()); }

Float2 RotateAround(const Float2& v, const Float2& around, float radians) {
  return Rotate(v - around, radians) + around;
}

Float2 RotateAround(const Float2& v, const Float2& around, const Angle& angle) {
  return RotateAround(v, around, angle.ToRadians());
}

Angle GetAngle(const Float2& v1, const Float2& v2) {
  // Both arguments carry the factor |v1| * |v2|, so Atan2 needs no unit vectors. For v1 = (0, 1)
  // and v2 = (1, 0) they are 1 and 0, which gives 90 degrees.
  return Angle::FromRadians(MathF::Atan2(Float2::ScalarCross(v2, v1), v1 * v2));
}

Float2 Round(const Float2& v, int digits) {
  return Float2::Map([digits](float x) { return MathF::Round(x, digits); }, v);
}

}  // namespace tessor
