/*
 * Builds spheres around boxes, points and other spheres, and tests what they contain or meet. The
 * tests against boxes and rays rely on Intersect::s, and the functions at the end use Contains to
 * move outside points onto the surface.
 */
#include "math/primitives/BoundingSphere.h"

#include <algorithm>

#include "math/primitives/BoundingBoxExtensions.h"
#include "math/primitives/Intersect.h"
#include "utility/NumberText.h"

namespace tessor {

BoundingSphere BoundingSphere::FromBox(const BoundingBoxN<Float3>& box) {
  return {box.GetCenter(), Float3::Distance(box.Minimum, box.Maximum) * 0.5f};
}

BoundingSphere BoundingSphere::FromPoints(std::span<const Float3> points) {
  // The centre is that of the bounding box, so the sphere holds the points but needn't be the
  // smallest one. Without points it has radius 0 at the origin.
  BoundingSphere sphere{BoundingBoxN<Float3>::FromPoints(points).GetCenter(), 0};
  for (const Float3& point : points) sphere.Radius = std::max(sphere.Radius, sphere.Center.DistanceTo(point));
  return sphere;
}

float BoundingSphere::Volume() const {
  constexpr float FRACTION_4_DIV_3_MUL_PI = 4.1887903f;
  return Radius * (Radius * (Radius * FRACTION_4_DIV_3_MUL_PI));
}

ContainmentType BoundingSphere::Contains(const Float3& vector) const {
  // A point exactly on the surface counts as outside.
  bool isOutside = Float3::DistanceSquared(vector, Center) >= Radius * Radius;
  return isOutside ? ContainmentType::Disjoint : ContainmentType::Contains;
}

ContainmentType BoundingSphere::Contains(const BoundingSphere& sphere) const {
  float distance = Center.DistanceTo(sphere.Center);
  // With radii 5 and 2, a distance up to 3 is Contains, up to 7 Intersects, and beyond that
  // Disjoint.
  if (Radius + sphere.Radius < distance) return ContainmentType::Disjoint;
  return distance > Radius - sphere.Radius ? ContainmentType::Intersects : ContainmentType::Contains;
}

ContainmentType BoundingSphere::Contains(const BoundingBoxN<Float3>& box) const {
  // This must come first, since the corner loop would report a distant box as Intersects. A sphere
  // is convex, so it holds the box once it holds the corners.
  if (!Intersect::s(box, *this)) return ContainmentType::Disjoint;
  for (const Float3& corner : GetCorners(box))
    if (Float3::DistanceSquared(corner, Center) > Radius * Radius) return ContainmentType::Intersects;
  return ContainmentType::Contains;
}

std::optional<float> BoundingSphere::Intersects(const Ray<Float3>& ray) const { return Intersect::s(ray, *this); }

BoundingSphere BoundingSphere::Merge(const BoundingSphere& sphere) const {
  Float3 between = sphere.Center - Center;
  float distance = between.Length();
  // These two returns also cover equal centres, which keeps 1 / distance below from dividing by 0.
  if (distance <= Radius - sphere.Radius) return *this;
  if (distance <= sphere.Radius - Radius) return sphere;
  // Both spheres lie between start and end on the line through their centres, measured from this sphere's centre.
  float start = std::min(-Radius, distance - sphere.Radius), end = std::max(Radius, distance + sphere.Radius);
  // With radii 1 and 2 at a distance of 5, the range is -1 to 7, so the radius is 4 and the centre
  // moves by 3.
  float radius = (end - start) * 0.5f;
  return {Center + between * (1 / distance) * (start + radius), radius};
}

std::string BoundingSphere::ToString() const {
  return "Center:" + Center.ToString() + " Radius:" + NumberText::General(Radius);
}

Float3 GetNearestPoint(const BoundingSphere& sphere, const Float3& point) {
  // The point must differ from the centre, which gives no direction.
  return sphere.Center + (point - sphere.Center).Normalize() * sphere.Radius;
}

Float3 ConstrainPointOnSphere(const BoundingSphere& sphere, const Float3& point) {
  return sphere.Contains(point) == ContainmentType::Disjoint ? GetNearestPoint(sphere, point) : point;
}

}  // namespace tessor
