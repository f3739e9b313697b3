#pragma once
#include "math/vectors/Float4.h"

namespace tessor {

// A rotation in space. a * b turns by a first and then by b.
// Not used by the planner.
struct Quaternion : ComponentArithmetic<Quaternion> {
  float W = 0, X = 0, Y = 0, Z = 0;

  constexpr Quaternion() = default;
  // W, the scalar part, is stored first and given last.
  constexpr Quaternion(float x, float y, float z, float w) : W(w), X(x), Y(y), Z(z) {}
  constexpr Quaternion(const Float3& value, float w) : Quaternion(value.X, value.Y, value.Z, w) {}

  static constexpr Quaternion Identity() { return {0, 0, 0, 1}; }
  constexpr bool IsIdentity() const { return *this == Identity(); }

  template <class F, class... Q>
  static constexpr Quaternion Map(F f, const Q&... q) {
    return {f(q.X...), f(q.Y...), f(q.Z...), f(q.W...)};
  }
  constexpr bool operator==(const Quaternion& o) const { return X == o.X && Y == o.Y && Z == o.Z && W == o.W; }

  static constexpr float Dot(const Quaternion& a, const Quaternion& b) {
    return a.W * b.W + a.X * b.X + a.Y * b.Y + a.Z * b.Z;
  }
  constexpr float LengthSquared() const { return Dot(*this, *this); }
  float Length() const { return std::sqrt(LengthSquared()); }
  [[nodiscard]] Quaternion Normalize() const { return *this * (1 / Length()); }
  [[nodiscard]] constexpr Quaternion Conjugate() const { return {-X, -Y, -Z, W}; }
  [[nodiscard]] constexpr Quaternion Invert() const { return Conjugate() * (1 / LengthSquared()); }

  friend Quaternion operator*(const Quaternion& left, const Quaternion& right);
  friend Float3 operator*(const Quaternion& rotation, const Float3& vector);

  // These interpolate between two rotations the shorter way round: Lerp along the chord, Slerp at constant speed.
  static Quaternion Lerp(const Quaternion& left, const Quaternion& right, float amount);
  static Quaternion Slerp(const Quaternion& q1, const Quaternion& q2, float t);

  static Quaternion RotationMatrix(const Float4x4& matrix);
  // Yaw turns about y, pitch about x and roll about z, in radians.
  static Quaternion RotationYawPitchRoll(float yaw, float pitch, float roll);
  Float3 GetYawPitchRoll() const;

  uint32_t GetHashCode() const;
  std::string ToString() const;
};

}  // namespace tessor
