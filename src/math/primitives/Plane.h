#pragma once
#include <utility>

#include "math/vectors/Float4.h"

namespace tessor {

template <IVector T>
struct BoundingBoxN;
struct BoundingSphere;

enum class PlaneIntersectionType { Intersecting = 0, Front = 1, Back = 2 };

// A plane in space. D has two readings, and every operation says which it takes:
//   by coefficients   the points with Normal * p + D = 0, as in a frustum;
//   by a point        the points with Normal * p = D, as made from a point and a normal of length 1.
struct Plane {
  Float3 Normal;
  float D = 0;

  constexpr Plane() = default;
  constexpr Plane(float a, float b, float c, float d) : Normal(a, b, c), D(d) {}
  constexpr Plane(const Float3& normal, float d) : Normal(normal), D(d) {}
  explicit constexpr Plane(const Float4& value) : Normal(value.XYZ()), D(value.W) {}
  // These two constructors make a plane with Normal * p = D. A given normal is not normalised.
  constexpr Plane(const Float3& point, const Float3& normal) : Normal(normal), D(Float3::Dot(normal, point)) {}
  Plane(const Float3& p1, const Float3& p2, const Float3& p3)
      : Plane(p1, Float3::Cross(p2 - p1, p3 - p1).Normalize()) {}

  constexpr bool operator==(const Plane&) const = default;

  // All operations from here on take the plane as Normal * p + D = 0.
  [[nodiscard]] Plane Normalize() const;
  constexpr float Distance(const Float3& point) const { return Float3::Dot(Normal, point) + D; }

  // Not used by the planner:
  // For a plane with Normal * p = D: whether the point lies strictly on the side that the normal points to.
  constexpr bool IsFront(const Float3& point) const { return Float3::Dot(Normal, point - D * Normal) > 0; }
  static constexpr float Dot(const Plane& plane, const Float4& point) {
    return Float4::Dot(Float4(plane.Normal, plane.D), point);
  }
  static constexpr float DotNormal(const Plane& plane, const Float3& point) { return Float3::Dot(plane.Normal, point); }
  static constexpr float DotCoordinate(const Plane& plane, const Float3& point) { return plane.Distance(point); }
  static PlaneIntersectionType Intersects(const Plane& plane, const BoundingBoxN<Float3>& box);
  static PlaneIntersectionType Intersects(const Plane& plane, const BoundingSphere& sphere);
  // The common point of three planes.
  static Float3 CalculateIntersectionPoint(const Plane& p1, const Plane& p2, const Plane& p3);
  static Plane Transform(const Plane& plane, const Float4x4& transformation);
  static Plane Transform(const Plane& plane, const Quaternion& rotation);
  static std::vector<Plane> Transform(std::span<const Plane> planes, const Float4x4& transformation);
  static std::vector<Plane> Transform(std::span<const Plane> planes, const Quaternion& rotation);
  // Turns two planes about their common line until each touches one of the points. A plane that has a point behind it
  // stays as it is.
  static std::pair<Plane, Plane> AdjacentIsoscelesPlanes(std::span<const Float3> points, const Plane& left,
                                                         const Plane& right);
  uint32_t GetHashCode() const;
  std::string ToString() const;
};

}  // namespace tessor

template <>
struct std::hash<tessor::Plane> {
  size_t operator()(const tessor::Plane& plane) const { return plane.GetHashCode(); }
};
