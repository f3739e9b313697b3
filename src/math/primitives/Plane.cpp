/*
 * Classifies, intersects and transforms planes, reading each as Normal * p + D = 0. Distances are
 * true lengths only while the normal has length 1, and not every operation restores that. The
 * helpers at the top turn one plane about the line it shares with another, and
 * AdjacentIsoscelesPlanes applies them to a pair.
 */
#include "math/primitives/Plane.h"

#include "math/primitives/BoundingSphere.h"
#include "math/vectors/Float4x4.h"
#include "math/vectors/Quaternion.h"
#include "utility/EnumerableExtensions.h"
#include "utility/NumberText.h"

namespace tessor {
namespace {

// Turns a plane about its common line with the other one until it goes through the point.
Plane TurnTo(const Float3& point, const Plane& plane, const Plane& other) {
  // Every sum plane + other * t contains the common line. This t makes the distance at the point
  // 0: distances 2 and 4 give t = -0.5, and 2 - 0.5 * 4 = 0.
  float t = -plane.Distance(point) / other.Distance(point);
  return Plane(plane.Normal + other.Normal * t, plane.D + other.D * t).Normalize();
}

// `plane`, turned about its line of intersection with `other` just until it touches one of the points. It is returned
// unchanged if a point lies behind it.
Plane CloseIn(std::span<const Float3> points, const Plane& plane, const Plane& other) {
  Plane closest = plane;
  // The largest cosine marks the smallest turn. Starting at 0 leaves out turns of 90° or more.
  float bestCosine = 0;
  for (const Float3& point : points) {
    if (plane.Distance(point) < 0) return plane;
    Plane candidate = TurnTo(point, plane, other);
    float cosine = Float3::Dot(plane.Normal, candidate.Normal);
    // A point on the other plane divides by 0 in TurnTo and yields a NaN cosine, which this
    // negated test skips.
    if (!(cosine > bestCosine)) continue;
    closest = candidate;
    bestCosine = cosine;
  }
  return closest;
}

}  // namespace

Plane Plane::Normalize() const {
  // D shrinks with the normal so that the plane keeps its points: (0, 0, 2) with D -6 becomes (0,
  // 0, 1) with D -3, both at z = 3.
  float scale = 1 / Normal.Length();
  return {Normal * scale, D * scale};
}

PlaneIntersectionType Plane::Intersects(const Plane& plane, const BoundingBoxN<Float3>& box) {
  // The corners that lie farthest against the normal and farthest along it.
  auto choose = [](float normal, float ifPositive, float ifNegative) { return normal < 0 ? ifNegative : ifPositive; };
  Float3 back = Float3::Map(choose, plane.Normal, box.Minimum, box.Maximum);
  Float3 front = Float3::Map(choose, plane.Normal, box.Maximum, box.Minimum);
  if (plane.Distance(back) > 0) return PlaneIntersectionType::Front;
  return plane.Distance(front) < 0 ? PlaneIntersectionType::Back : PlaneIntersectionType::Intersecting;
}

PlaneIntersectionType Plane::Intersects(const Plane& plane, const BoundingSphere& sphere) {
  // The comparison with the radius needs a normal of length 1.
  float distance = plane.Distance(sphere.Center);
  if (distance > sphere.Radius) return PlaneIntersectionType::Front;
  return distance < -sphere.Radius ? PlaneIntersectionType::Back : PlaneIntersectionType::Intersecting;
}

Float3 Plane::CalculateIntersectionPoint(const Plane& p1, const Plane& p2, const Plane& p3) {
  Float3 cross23 = Float3::Cross(p2.Normal, p3.Normal), cross31 = Float3::Cross(p3.Normal, p1.Normal),
         cross12 = Float3::Cross(p1.Normal, p2.Normal);
  // If the planes have no single common point, the divisor is 0 and the result is not finite.
  return (-p1.D * cross23 - p2.D * cross31 - p3.D * cross12) / Float3::Dot(p1.Normal, cross23);
}

Plane Plane::Transform(const Plane& plane, const Float4x4& transformation) {
  // The result is not normalised: scaling space by 2 turns (0, 0, 1) with D -3 into (0, 0, 0.5)
  // with D -3.
  return Plane(Float4::Transform(Float4(plane.Normal, plane.D), transformation.Invert().Transpose()));
}

Plane Plane::Transform(const Plane& plane, const Quaternion& rotation) { return {rotation * plane.Normal, plane.D}; }

std::vector<Plane> Plane::Transform(std::span<const Plane> planes, const Float4x4& transformation) {
  return SelectArray(planes, [&](const Plane& plane) { return Transform(plane, transformation); });
}

std::vector<Plane> Plane::Transform(std::span<const Plane> planes, const Quaternion& rotation) {
  return SelectArray(planes, [&](const Plane& plane) { return Transform(plane, rotation); });
}

std::pair<Plane, Plane> Plane::AdjacentIsoscelesPlanes(std::span<const Float3> points, const Plane& left,
                                                       const Plane& right) {
  // Both calls start from the planes as given, so neither turn affects the other.
  return {CloseIn(points, left, right), CloseIn(points, right, left)};
}

uint32_t Plane::GetHashCode() const { return Normal.GetHashCode() + HashOf(D); }

std::string Plane::ToString() const { return "Normal:" + Normal.ToString() + " D:" + NumberText::General(D); }

}  // namespace tessor
