#pragma once
#include "math/vectors/Float2.h"

namespace tessor {

// A point or a direction in space, with z up, or a colour with components from 0 to 1.
struct Float3 : PointVector<Float3> {
  float X = 0, Y = 0, Z = 0;

  constexpr Float3() = default;
  constexpr Float3(float x, float y, float z) : X(x), Y(y), Z(z) {}
  constexpr Float3(const Float2& value, float z) : X(value.X), Y(value.Y), Z(z) {}
  explicit constexpr Float3(float value) : X(value), Y(value), Z(value) {}
  // The vector of the first three components.
  static Float3 Make(std::span<const float> components);

  static constexpr Float3 UnitX() { return {1, 0, 0}; }
  static constexpr Float3 UnitY() { return {0, 1, 0}; }
  static constexpr Float3 UnitZ() { return {0, 0, 1}; }

  constexpr Float2 XY() const { return {X, Y}; }

  static constexpr int Dimensions = 3;
  constexpr float operator[](int index) const {
    if (index == 0) return X;
    if (index == 1) return Y;
    if (index == 2) return Z;
    throw ArgumentOutOfRangeError("index", "Indices for Float3 run from 0 to 2, inclusive.");
  }
  template <class F, class... V>
  static constexpr Float3 Map(F f, const V&... v) {
    return {f(v.X...), f(v.Y...), f(v.Z...)};
  }
  template <class F, class... V>
  static constexpr bool All(F holds, const V&... v) {
    return holds(v.X...) && holds(v.Y...) && holds(v.Z...);
  }

  static constexpr float Dot(const Float3& a, const Float3& b) { return a.X * b.X + a.Y * b.Y + a.Z * b.Z; }
  static constexpr Float3 Cross(const Float3& a, const Float3& b) {
    return {a.Y * b.Z - a.Z * b.Y, a.Z * b.X - a.X * b.Z, a.X * b.Y - a.Y * b.X};
  }
  // These work component by component; the scalar product is Dot.
  friend constexpr Float3 operator*(const Float3& a, const Float3& b) { return Modulate(a, b); }
  friend constexpr Float3 operator/(const Float3& a, const Float3& b) { return Divide(a, b); }
  constexpr bool operator==(const Float3& o) const { return X == o.X && Y == o.Y && Z == o.Z; }

  // The angle between the vectors, from 0 to 180 degrees; NaN for a zero vector.
  Angle AngleToUnsigned(const Float3& other) const;
  // The angle to the other direction: negative when the turn is clockwise, seen from the tip of referenceNormal.
  Angle AngleTo(const Float3& other, const Float3& referenceNormal) const;
  // The unit vector of the tangent's part that is perpendicular to the normal.
  static Float3 OrthoNormalize(const Float3& normal, const Float3& tangent) {
    return (tangent - normal * Dot(normal, tangent)).Normalize();
  }

  // The row vector times a matrix. Transform gives the point with its homogeneous coordinate, TransformCoordinate
  // divides by that, and TransformNormal leaves the translation out.
  static Float4 Transform(const Float3& vector, const Float4x4& transform);
  static Float3 TransformCoordinate(const Float3& coordinate, const Float4x4& transform);
  static Float3 TransformNormal(const Float3& normal, const Float4x4& transform);
  Float3 TransformCoordinate(const Float4x4& transform) const { return TransformCoordinate(*this, transform); }
  Float3 TransformNormal(const Float4x4& transform) const { return TransformNormal(*this, transform); }

  uint32_t GetHashCode() const;

  // Not used by the planner:
  constexpr float R() const { return X; }
  constexpr float G() const { return Y; }
  constexpr float B() const { return Z; }
  // Compares the lengths and gives -1, 0 or 1. NaN comes before every number.
  int CompareTo(const Float3& other) const;
  // The normal must have length 1 here and in OrthoNormalize.
  static constexpr Float3 Reflect(const Float3& vector, const Float3& normal) {
    return vector - normal * (2 * Dot(vector, normal));
  }
  static Float4 Transform(const Float3& vector, const Quaternion& rotation);
  static std::vector<Float4> Transform(std::span<const Float3> vectors, const Float4x4& transform);
  static std::vector<Float3> TransformCoordinate(std::span<const Float3> coordinates, const Float4x4& transform);
  static std::vector<Float3> TransformNormal(std::span<const Float3> normals, const Float4x4& transform);
  static std::vector<Float4> Transform(std::span<const Float3> vectors, const Quaternion& rotation);
  // The position in a viewport whose y points down.
  static Float3 Project(const Float3& vector, float x, float y, float width, float height, float minZ, float maxZ,
                        const Float4x4& worldViewProjection);
  static Float3 AdjustContrast(const Float3& colour, float contrast);
  static Float3 AdjustSaturation(const Float3& colour, float saturation);
  static Float3 NegateAsColor(const Float3& colour);
  // The colour as 0xFFRRGGBB. Components outside 0 to 1 spill into their neighbours.
  uint32_t ToArgb() const;
  std::string ToString() const;
};

}  // namespace tessor

template <>
struct std::hash<tessor::Float3> {
  size_t operator()(const tessor::Float3& v) const { return v.GetHashCode(); }
};
