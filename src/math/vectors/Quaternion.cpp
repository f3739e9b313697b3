/*
 * Combines, interpolates and applies rotations held as quaternions, and converts them from
 * matrices and to and from yaw, pitch and roll. The product, the matrix conversion and the angles
 * agree on one order and one sense of turning, so a change to the signs in one of them must be
 * matched in the others. Rotating a vector and reading the angles both expect a quaternion of
 * length 1, and neither normalizes it.
 */
#include "math/vectors/Quaternion.h"

#include "math/numbers/MathF.h"
#include "math/vectors/Float4x4.h"

namespace tessor {

// This is the Hamilton product with its factors swapped, r times l, so (l * r) * v equals r * (l *
// v).
Quaternion operator*(const Quaternion& l, const Quaternion& r) {
  return {l.Z * r.Y + (l.W * r.X + l.X * r.W) - l.Y * r.Z, l.X * r.Z + (l.W * r.Y + l.Y * r.W) - l.Z * r.X,
          l.Y * r.X + (l.W * r.Z + l.Z * r.W) - l.X * r.Y, l.W * r.W - (l.X * r.X + l.Y * r.Y + l.Z * r.Z)};
}

Float3 operator*(const Quaternion& q, const Float3& v) {
  float x2 = 2 * q.X, y2 = 2 * q.Y, z2 = 2 * q.Z;
  return {v.X * (1 - (q.Y * y2 + q.Z * z2)) + v.Y * (q.X * y2 - q.W * z2) + v.Z * (q.X * z2 + q.W * y2),
          v.X * (q.X * y2 + q.W * z2) + v.Y * (1 - (q.X * x2 + q.Z * z2)) + v.Z * (q.Y * z2 - q.W * x2),
          v.X * (q.X * z2 - q.W * y2) + v.Y * (q.Y * z2 + q.W * x2) + v.Z * (1 - (q.X * x2 + q.Y * y2))};
}

Quaternion Quaternion::Lerp(const Quaternion& left, const Quaternion& right, float amount) {
  // A rotation and its negative are the same: take the nearer one.
  Quaternion nearer = Dot(left, right) >= 0 ? right : -right;
  // The chord between two unit quaternions runs inside the unit sphere, so the blend has to be
  // brought back to length 1.
  return (left * (1 - amount) + nearer * amount).Normalize();
}

Quaternion Quaternion::Slerp(const Quaternion& q1, const Quaternion& q2, float t) {
  float cosine = std::abs(Dot(q1, q2));
  Quaternion nearer = Dot(q1, q2) < 0 ? -q2 : q2;
  // At tiny angles the division by the sine would lose its precision, and the arc is almost
  // straight anyway. This also keeps a cosine rounded to above 1 away from Acos.
  if (cosine > 0.999999f) return q1 * (1 - t) + nearer * t;
  float angle = MathF::Acos(cosine);
  float inverseSine = float(1 / std::sin(double(angle)));
  return q1 * (MathF::Sin((1 - t) * angle) * inverseSine) + nearer * (MathF::Sin(t * angle) * inverseSine);
}

Quaternion Quaternion::RotationMatrix(const Float4x4& m) {
  // The other components are found by dividing by the largest one, which can't be near 0.
  float trace = m.M11 + m.M22 + m.M33;
  if (trace > 0) {
    // Here s is twice W. A quarter turn about z has trace 1, so s = 1.414 and h = 0.354, and both
    // Z and W come out as 0.707.
    float s = std::sqrt(trace + 1), h = 0.5f / s;
    return {(m.M23 - m.M32) * h, (m.M31 - m.M13) * h, (m.M12 - m.M21) * h, s * 0.5f};
  }
  if (m.M11 >= m.M22 && m.M11 >= m.M33) {
    // In this and the next two cases s is twice the component that belongs to the largest diagonal
    // element. A half turn about x has the diagonal 1, -1, -1, so s = 2 and X = 1.
    float s = std::sqrt(m.M11 + 1 - m.M22 - m.M33), h = 0.5f / s;
    return {s * 0.5f, (m.M12 + m.M21) * h, (m.M13 + m.M31) * h, (m.M23 - m.M32) * h};
  }
  if (m.M22 > m.M33) {
    float s = std::sqrt(m.M22 + 1 - m.M11 - m.M33), h = 0.5f / s;
    return {(m.M21 + m.M12) * h, s * 0.5f, (m.M32 + m.M23) * h, (m.M31 - m.M13) * h};
  }
  float s = std::sqrt(m.M33 + 1 - m.M11 - m.M22), h = 0.5f / s;
  return {(m.M31 + m.M13) * h, (m.M32 + m.M23) * h, s * 0.5f, (m.M12 - m.M21) * h};
}

Quaternion Quaternion::RotationYawPitchRoll(float yaw, float pitch, float roll) {
  auto about = [](const Float3& axis, float angle) {
    return Quaternion(axis * MathF::Sin(angle * 0.5f), MathF::Cos(angle * 0.5f));
  };
  // Roll acts first and yaw last; GetYawPitchRoll relies on this order.
  return about(Float3::UnitZ(), roll) * about(Float3::UnitX(), pitch) * about(Float3::UnitY(), yaw);
}

Float3 Quaternion::GetYawPitchRoll() const {
  constexpr float quarterTurn = MathF::PI / 2;
  // The limit corresponds to a sine of 0.999, a pitch of about 87.4 degrees. Scaling it by the
  // squared length keeps the test independent of the quaternion's length.
  float halfSinPitch = W * X - Y * Z, limit = 0.4995f * LengthSquared();
  // Looking straight up or down, yaw and roll turn about the same axis: all of it counts as yaw.
  if (halfSinPitch > limit) return {2 * MathF::Atan2(Y, X), quarterTurn, 0};
  if (halfSinPitch < -limit) return {-2 * MathF::Atan2(Y, X), -quarterTurn, 0};
  return {MathF::Atan2(2 * W * Y + 2 * X * Z, 1 - 2 * (X * X + Y * Y)), float(std::asin(double(2 * halfSinPitch))),
          MathF::Atan2(2 * X * Y + 2 * W * Z, 1 - 2 * (X * X + Z * Z))};
}

uint32_t Quaternion::GetHashCode() const { return Float4(X, Y, Z, W).GetHashCode(); }

std::string Quaternion::ToString() const { return Float4(X, Y, Z, W).ToString(); }

}  // namespace tessor
