#pragma once
#include "math/vectors/Float3.h"

namespace tessor {

// A point with its homogeneous coordinate W, or a colour with its opacity in W.
struct Float4 : ComponentVector<Float4> {
  float W = 0, X = 0, Y = 0, Z = 0;

  constexpr Float4() = default;
  // W is the last argument, although it is the first member.
  constexpr Float4(float xr, float yg, float zb, float wa) : W(wa), X(xr), Y(yg), Z(zb) {}
  constexpr Float4(const Float2& value, float z, float w) : Float4(value.X, value.Y, z, w) {}
  constexpr Float4(const Float3& value, float w) : Float4(value.X, value.Y, value.Z, w) {}
  explicit constexpr Float4(float value) : Float4(value, value, value, value) {}

  constexpr float A() const { return W; }
  constexpr Float3 XYZ() const { return {X, Y, Z}; }

  // The indices 0 to 3 are X, Y, Z and W.
  float& operator[](int index);
  float operator[](int index) const;
  template <class F, class... V>
  static constexpr Float4 Map(F f, const V&... v) {
    return {f(v.X...), f(v.Y...), f(v.Z...), f(v.W...)};
  }

  constexpr bool operator==(const Float4& o) const { return X == o.X && Y == o.Y && Z == o.Z && W == o.W; }

  // A row vector times a matrix. The rotation leaves W as it is.
  static Float4 Transform(const Float4& vector, const Float4x4& transform);

  // The colour as 0xAARRGGBB. Without `clamp`, components outside 0 to 1 spill into their neighbours.
  uint32_t ToArgb(bool clamp) const;

  uint32_t GetHashCode() const;

  // Not used by the planner:
  static constexpr Float4 UnitX() { return {1, 0, 0, 0}; }
  static constexpr Float4 UnitY() { return {0, 1, 0, 0}; }
  static constexpr Float4 UnitZ() { return {0, 0, 1, 0}; }
  static constexpr Float4 UnitW() { return {0, 0, 0, 1}; }
  constexpr float R() const { return X; }
  constexpr float G() const { return Y; }
  constexpr float B() const { return Z; }
  constexpr Float3 RGB() const { return XYZ(); }
  static constexpr float Dot(const Float4& a, const Float4& b) { return a.X * b.X + a.Y * b.Y + a.Z * b.Z + a.W * b.W; }
  // The vector of length 1, or zero for the zero vector.
  [[nodiscard]] Float4 Normalize() const;
  static Float4 Transform(const Float4& vector, const Quaternion& rotation);
  static std::vector<Float4> Transform(std::span<const Float4> vectors, const Float4x4& transform);
  static std::vector<Float4> Transform(std::span<const Float4> vectors, const Quaternion& rotation);
  // These two keep the opacity.
  static Float4 AdjustContrast(const Float4& colour, float contrast);
  static Float4 AdjustSaturation(const Float4& colour, float saturation);
  static Float4 NegateAsColor(const Float4& colour);
  // From 0xAARRGGBB and from 0xAABBGGRR.
  static Float4 FromArgb(uint32_t argb);
  static Float4 FromRgba(uint32_t rgba);
  std::string ToString() const;
};

}  // namespace tessor

template <>
struct std::hash<tessor::Float4> {
  size_t operator()(const tessor::Float4& v) const { return v.GetHashCode(); }
};
