/*
 * Holds the Float3 operations that compare, measure, rotate and project vectors or adjust them as
 * colours. Rotation about an axis goes through a Float4x4, and rotation about a point shifts that
 * point to the origin first. RotateAroundPoint works in spherical coordinates instead. Packing
 * into an integer is left to Float4, with an opacity of 1.
 */
#include "math/vectors/Float3.h"

#include "math/numbers/MathF.h"
#include "math/vectors/Angle.h"
#include "math/vectors/Float3Extensions.h"
#include "math/vectors/Float4x4.h"
#include "utility/NumberText.h"

namespace tessor {

Float3 Float3::Make(std::span<const float> components) {
  if (components.size() < 3) throw IndexOutOfRangeError();
  return {components[0], components[1], components[2]};
}

int Float3::CompareTo(const Float3& other) const {
  float mine = LengthSquared(), others = other.LengthSquared();
  // A NaN counts as the lowest value: NaN against a number gives 0 - 1 = -1, and two NaNs give 0.
  if (std::isnan(mine) || std::isnan(others)) return int(std::isnan(others)) - int(std::isnan(mine));
  return int(mine > others) - int(mine < others);
}

Angle Float3::AngleToUnsigned(const Float3& other) const {
  // Rounding can bring the cosine of (nearly) parallel vectors beyond 1 or -1.
  float cosine = Dot(*this, other) / (Length() * other.Length());
  return Angle::FromRadians(MathF::Acos(MathF::Clamp(cosine, -1, 1)));
}

Angle Float3::AngleTo(const Float3& other, const Float3& referenceNormal) const {
  Angle angle = AngleToUnsigned(other);
  // The cross product points to the side from which the turn looks counterclockwise; if that is
  // opposite to referenceNormal, the angle is negative.
  return Dot(referenceNormal, Cross(*this, other)) < 0 ? -angle : angle;
}

Float3 Float3::Project(const Float3& vector, float x, float y, float width, float height, float minZ, float maxZ,
                       const Float4x4& worldViewProjection) {
  Float3 p = vector.TransformCoordinate(worldViewProjection);
  // Maps -1 to 1 onto the viewport and flips y: with x = 0 and width = 800, p.X = 0 gives 400,
  // while p.Y = 1 gives the top edge, y.
  return {(p.X + 1) * 0.5f * width + x, (1 - p.Y) * 0.5f * height + y, p.Z * (maxZ - minZ) + minZ};
}

Float3 Float3::AdjustContrast(const Float3& colour, float contrast) {
  return (colour - Float3(0.5f)) * contrast + Float3(0.5f);
}

Float3 Float3::AdjustSaturation(const Float3& colour, float saturation) {
  // The weights add up to 1, so a colour with three equal components is its own grey.
  Float3 grey(Dot(colour, {0.2125f, 0.7154f, 0.0721f}));
  return Lerp(grey, colour, saturation);
}

Float3 Float3::NegateAsColor(const Float3& colour) { return Float3(1) - colour; }

uint32_t Float3::ToArgb() const { return Float4(*this, 1).ToArgb(false); }

uint32_t Float3::GetHashCode() const {
  return (HashOf(X) * -471u - 67824u) ^ (HashOf(Y) * 712u + 36312u) ^ (HashOf(Z) * 139u + 45731u);
}

std::string Float3::ToString() const { return XY().ToString() + " Z:" + NumberText::General(Z); }

Float3 Round(const Float3& v, int digits) {
  return Float3::Map([digits](float x) { return MathF::Round(x, digits); }, v);
}

Float3 RotateAround(const Float3& v, const Float3& axis, const Angle& angle) {
  return v.TransformCoordinate(Float4x4::RotationAxis(axis, angle));
}

Float3 RotateAround(const Float3& v, const Float3& point, const Float3& normal, const Angle& angle) {
  return point + RotateAround(v - point, normal, angle);
}

Float3 RotateAroundPoint(const Float3& point, const Float3& around, float deltaPan, float deltaTilt, float& distance) {
  Float3 d = point - around;
  distance = d.Length();
  bool isOnVertical = d.X == 0 && d.Y == 0;
  // On the vertical, X and Y give no direction, so the pan starts from a fixed -90 degrees.
  float pan = (isOnVertical ? -MathF::PI / 2 : MathF::Atan2(d.Y, d.X)) + deltaPan;
  double tilt = std::acos(double(d.Z / distance)) + deltaTilt;
  if (tilt < 0) {  // the point was tilted past the vertical, and comes down on the opposite side
    tilt = -tilt;
    pan += MathF::PI;
  }
  // A tilt beyond pi needs no branch of its own: the sine turns negative there and moves the point
  // to the opposite side.
  double across = distance * std::sin(tilt);
  return around + Float3(float(across * std::cos(double(pan))), float(across * std::sin(double(pan))),
                         float(distance * std::cos(tilt)));
}

}  // namespace tessor
