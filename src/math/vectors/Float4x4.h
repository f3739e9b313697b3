#pragma once
#include <array>

#include "math/vectors/Float4.h"

namespace tessor {

// A matrix for row vectors: v * M, with the translation in the last row. A * B applies A first.
struct Float4x4 : ComponentArithmetic<Float4x4> {
  float M11 = 0, M12 = 0, M13 = 0, M14 = 0;
  float M21 = 0, M22 = 0, M23 = 0, M24 = 0;
  float M31 = 0, M32 = 0, M33 = 0, M34 = 0;
  float M41 = 0, M42 = 0, M43 = 0, M44 = 0;

  constexpr Float4x4() = default;
  constexpr Float4x4(float m11, float m12, float m13, float m14, float m21, float m22, float m23, float m24, float m31,
                     float m32, float m33, float m34, float m41, float m42, float m43, float m44)
      : M11(m11),
        M12(m12),
        M13(m13),
        M14(m14),
        M21(m21),
        M22(m22),
        M23(m23),
        M24(m24),
        M31(m31),
        M32(m32),
        M33(m33),
        M34(m34),
        M41(m41),
        M42(m42),
        M43(m43),
        M44(m44) {}

  static constexpr Float4x4 Identity() { return Scaling(1, 1, 1); }

  // Rows and columns run from 0 to 3.
  float& operator()(int row, int column);
  float operator()(int row, int column) const;
  // The 16 elements, row by row.
  std::array<float, 16> ToArray() const { return std::bit_cast<std::array<float, 16>>(*this); }
  template <class F, class... M>
  static constexpr Float4x4 Map(F f, const M&... m) {
    return {f(m.M11...), f(m.M12...), f(m.M13...), f(m.M14...), f(m.M21...), f(m.M22...), f(m.M23...), f(m.M24...),
            f(m.M31...), f(m.M32...), f(m.M33...), f(m.M34...), f(m.M41...), f(m.M42...), f(m.M43...), f(m.M44...)};
  }

  bool operator==(const Float4x4& other) const;
  friend Float4x4 operator*(const Float4x4& left, const Float4x4& right);

  // A matrix without an inverse gives infinite or NaN elements.
  [[nodiscard]] Float4x4 Invert() const;
  [[nodiscard]] Float4x4 Transpose() const;

  static constexpr Float4x4 Scaling(float x, float y, float z) {
    return {x, 0, 0, 0, 0, y, 0, 0, 0, 0, z, 0, 0, 0, 0, 1};
  }
  static constexpr Float4x4 Scaling(const Float3& scaling) { return Scaling(scaling.X, scaling.Y, scaling.Z); }
  static constexpr Float4x4 Translation(float x, float y, float z) {
    return {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, x, y, z, 1};
  }
  static constexpr Float4x4 Translation(const Float3& by) { return Translation(by.X, by.Y, by.Z); }

  // Positive angles turn x towards y about z, y towards z about x, and z towards x about y. Plain numbers are radians.
  static Float4x4 RotationX(float radians);
  static Float4x4 RotationY(float radians);
  static Float4x4 RotationZ(float radians);
  static Float4x4 RotationAxis(const Float3& axis, float radians);
  static Float4x4 RotationAxis(const Float3& axis, const Angle& angle);

  static Float4x4 LookAtLH(const Float3& eye, const Float3& target, const Float3& up);

  static Float4x4 OrthoOffCenterLH(float left, float right, float bottom, float top, float znear, float zfar);
  // `fov` is the vertical field of view in radians, `aspect` width / height.
  static Float4x4 PerspectiveFovLH(float fov, float aspect, float znear, float zfar);

  // Not used by the planner:
  bool IsIdentity() const { return *this == Identity(); }
  // Multiplies pairs of matrices, or each matrix by the same one.
  static std::vector<Float4x4> Multiply(std::span<const Float4x4> left, std::span<const Float4x4> right);
  static std::vector<Float4x4> Multiply(std::span<const Float4x4> left, const Float4x4& right);
  float Determinant() const;
  static Float4x4 RotationQuaternion(const Quaternion& rotation);
  static Float4x4 RotationYawPitchRoll(float yaw, float pitch, float roll);
  // The rotation of the camera's orbit, which turns the other way round than RotationAxis. An axis given by its numbers
  // must have length 1.
  static Float4x4 BuildOrvaneRotationMatrix(float rotX, float rotY, float rotZ, float rotAngle);
  static Float4x4 BuildOrvaneRotationMatrix(const Float3& axis, float rotAngle);
  // Turns an object towards the camera.
  static Float4x4 Billboard(const Float3& objectPosition, const Float3& cameraPosition, const Float3& cameraUpVector,
                            const Float3& cameraForwardVector);
  // Projections to depths from 0 to 1, for cameras that look along +z (LH) or -z (RH).
  static Float4x4 OrthoLH(float width, float height, float znear, float zfar);
  static Float4x4 OrthoRH(float width, float height, float znear, float zfar);
  static Float4x4 OrthoOffCenterRH(float left, float right, float bottom, float top, float znear, float zfar);
  static Float4x4 PerspectiveLH(float width, float height, float znear, float zfar);
  static Float4x4 PerspectiveRH(float width, float height, float znear, float zfar);
  static Float4x4 PerspectiveOffCenterLH(float left, float right, float bottom, float top, float znear, float zfar);
  static Float4x4 PerspectiveOffCenterRH(float left, float right, float bottom, float top, float znear, float zfar);
  static Float4x4 PerspectiveFovRH(float fov, float aspect, float znear, float zfar);
  // `fov` is the horizontal field of view.
  static Float4x4 PerspectiveForHFovLH(float fov, float aspect, float znear, float zfar);
  uint32_t GetHashCode() const;
  std::string ToString() const;
};

}  // namespace tessor

template <>
struct std::hash<tessor::Float4x4> {
  size_t operator()(const tessor::Float4x4& m) const { return m.GetHashCode(); }
};
