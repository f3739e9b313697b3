#pragma once
#include <optional>

#include "math/primitives/BoundingBoxN.h"
#include "math/primitives/Plane.h"
#include "math/primitives/Ray.h"

namespace tessor {

enum class ContainmentType { Intersects = 0, Contains = 1, Disjoint = 2 };

// A sphere in space. Points on its surface are outside.
struct BoundingSphere {
  Float3 Center;
  float Radius = 0;

  // A sphere that encloses the points, not always the smallest one.
  static BoundingSphere FromPoints(std::span<const Float3> points);

  bool operator==(const BoundingSphere&) const = default;

  ContainmentType Contains(const Float3& vector) const;

  // Not used by the planner:
  static BoundingSphere FromBox(const BoundingBoxN<Float3>& box);
  uint32_t GetHashCode() const { return Center.GetHashCode() + HashOf(Radius); }
  float Volume() const;
  ContainmentType Contains(const BoundingSphere& sphere) const;
  ContainmentType Contains(const BoundingBoxN<Float3>& box) const;
  // The distance at which a ray enters the sphere, 0 from inside.
  std::optional<float> Intersects(const Ray<Float3>& ray) const;
  PlaneIntersectionType Intersects(const Plane& plane) const { return Plane::Intersects(plane, *this); }
  // The smallest sphere that encloses this one and `sphere`.
  BoundingSphere Merge(const BoundingSphere& sphere) const;
  std::string ToString() const;
};

// The point of the sphere's surface in the direction of `point`. The centre has no direction and is returned as it is.
Float3 GetNearestPoint(const BoundingSphere& sphere, const Float3& point);
// Pulls a point outside onto the surface.
Float3 ConstrainPointOnSphere(const BoundingSphere& sphere, const Float3& point);

}  // namespace tessor
