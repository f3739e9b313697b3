/*
 * Tests rays, lines, boxes, spheres, planes and triangles against each other. The oriented box is
 * reduced to the axis-aligned test, and the triangle to the plane test. Distances differ in unit:
 * the box and sphere tests return lengths, while the plane and triangle tests return multiples of
 * the ray's direction, which are lengths only if that direction has length 1.
 */
#include "math/primitives/Intersect.h"

#include <algorithm>

#include "math/primitives/BoundingSphere.h"
#include "math/primitives/OrientedBoundingBox.h"
#include "math/primitives/Plane.h"

namespace tessor::Intersect {

bool s(const Ray<Float2>& ray, const BoundingBoxN<Float2>& box) {
  // The slab method: [enter, leave] is narrowed to the part of the ray within the box's range in x, and then in y.
  float enter = -std::numeric_limits<float>::infinity(), leave = -enter;
  for (int i = 0; i < Float2::Dimensions; i++) {
    float origin = ray.Origin[i], direction = ray.Direction[i], min = box.Minimum[i], max = box.Maximum[i];
    // A ray that runs along the slab never crosses its sides, and dividing by 0 could give NaN, so
    // only its origin decides.
    if (direction == 0) {
      if (origin < min || origin > max) return false;
      continue;
    }
    float toMin = (min - origin) / direction, toMax = (max - origin) / direction;
    enter = std::max(enter, std::min(toMin, toMax));
    leave = std::min(leave, std::max(toMin, toMax));
    // From (0, 0) in direction (1, 1), a box from (2, 1) to (4, 3) gives 2 to 4 in x and 1 to 3 in
    // y, so the ray is inside from 2 to 3. If leave is negative, the box lies behind the origin.
    if (enter > leave || leave < 0) return false;
  }
  return true;
}

std::optional<RayHitResult<Float3>> s(const Ray<Float3>& ray, const BoundingBoxN<Float3>& box) {
  if (box.Contains(ray.Origin)) return RayHitResult<Float3>(ray.Origin, 0);
  // Of the box's sides that face the ray's origin, the ray can hit only the one whose plane it reaches last.
  int hitSide = 0;
  double sides[3] = {}, farthest = -1;
  for (int i = 0; i < Float3::Dimensions; i++) {
    float origin = ray.Origin[i], direction = ray.Direction[i];
    // An axis is skipped if the origin is already within its range or the ray doesn't move along
    // it. In the second case the range check below rejects an origin that is outside.
    if (direction == 0 || (origin >= box.Minimum[i] && origin <= box.Maximum[i])) continue;
    sides[i] = origin < box.Minimum[i] ? box.Minimum[i] : box.Maximum[i];
    double t = (sides[i] - origin) / direction;
    if (t <= farthest) continue;
    farthest = t;
    hitSide = i;
  }
  // The box lies behind the origin, or no side was a candidate.
  if (farthest < 0) return std::nullopt;
  float hit[3];
  for (int i = 0; i < Float3::Dimensions; i++) {
    // The side's own coordinate is taken as it is, so that rounding can't push the hit off the
    // box.
    double coordinate = i == hitSide ? sides[i] : ray.Origin[i] + farthest * ray.Direction[i];
    if (coordinate < box.Minimum[i] || coordinate > box.Maximum[i]) return std::nullopt;
    hit[i] = float(coordinate);
  }
  Float3 point = Float3::Make(hit);
  return RayHitResult(point, ray.Origin.DistanceTo(point));
}

std::optional<RayHitResult<Float3>> s(const Ray<Float3>& ray, const OrientedBoundingBox& box) {
  const Float3 &x = box.Axis[0], &y = box.Axis[1], &z = box.Axis[2];
  auto toBox = [&](const Float3& v) { return Float3(Float3::Dot(v, x), Float3::Dot(v, y), Float3::Dot(v, z)); };
  // Dot products with the axes give coordinates in the box's own frame. This needs axes of length
  // 1 at right angles; the distance then survives the turn, and only the hit point must be turned
  // back.
  Ray<Float3> turned{toBox(ray.Origin - box.Center), toBox(ray.Direction)};
  auto hit = s(turned, BoundingBoxN<Float3>::Inflate(Float3::Zero(), box.Scale));
  if (hit) hit->HitPoint = box.Center + x * hit->HitPoint.X + y * hit->HitPoint.Y + z * hit->HitPoint.Z;
  return hit;
}

bool s(const BoundingBoxN<Float3>& box, const BoundingSphere& sphere) {
  // A centre inside the box is its own nearest point, which gives the distance 0.
  Float3 nearest = Float3::Clamp(sphere.Center, box.Minimum, box.Maximum);
  return Float3::DistanceSquared(sphere.Center, nearest) <= sphere.Radius * sphere.Radius;
}

std::optional<float> s(const Ray<Float3>& ray, const BoundingSphere& sphere) {
  Float3 toCenter = sphere.Center - ray.Origin;
  float radiusSquared = sphere.Radius * sphere.Radius;
  if (toCenter.LengthSquared() <= radiusSquared) return 0.0f;
  float along = Float3::Dot(toCenter, ray.Direction.Normalize());
  if (along < 0) return std::nullopt;
  float asideSquared = toCenter.LengthSquared() - along * along;
  if (asideSquared > radiusSquared) return std::nullopt;
  // Half the chord is taken off the way to the point nearest the centre. With radius 5 and a
  // centre 5 ahead and 3 aside, the ray enters at 5 - sqrt(25 - 9) = 1.
  return along - std::sqrt(radiusSquared - asideSquared);
}

bool s(const BoundingSphere& sphere1, const BoundingSphere& sphere2) {
  float radii = sphere1.Radius + sphere2.Radius;
  return Float3::DistanceSquared(sphere1.Center, sphere2.Center) < radii * radii;
}

std::optional<float> s(const Ray<Float3>& ray, const Plane& plane) {
  constexpr float tolerance = 1e-6f;
  float approach = Float3::Dot(plane.Normal, ray.Direction);
  if (std::abs(approach) < tolerance) return std::nullopt;
  float distance = -plane.Distance(ray.Origin) / approach;
  // A plane just behind the origin, within the tolerance, counts as touched and gives 0.
  if (distance < -tolerance) return std::nullopt;
  return std::max(distance, 0.0f);
}

std::optional<RayTriangleHit> s(const Ray<Float3>& ray, const Float3& vertex1, const Float3& vertex2,
                                const Float3& vertex3) {
  Plane plane(vertex1, vertex2, vertex3);
  // The plane through the vertices has Normal * p = D, while the ray test expects Normal * p + D =
  // 0, hence the changed sign.
  auto distance = s(ray, Plane(plane.Normal, -plane.D));
  if (!distance) return std::nullopt;
  Float3 edge3 = vertex3 - vertex1, edge2 = vertex2 - vertex1;
  Float3 hit = ray.Origin + ray.Direction * *distance - vertex1;
  float dot33 = Float3::Dot(edge3, edge3), dot32 = Float3::Dot(edge3, edge2), dot22 = Float3::Dot(edge2, edge2);
  float dot3 = Float3::Dot(edge3, hit), dot2 = Float3::Dot(edge2, hit);
  float scale = 1 / (dot33 * dot22 - dot32 * dot32);
  // Solves hit = u * edge3 + v * edge2. With edge3 = (0, 2, 0), edge2 = (4, 0, 0) and hit = (1, 1,
  // 0), u is 0.5 and v is 0.25.
  float u = (dot22 * dot3 - dot32 * dot2) * scale, v = (dot33 * dot2 - dot32 * dot3) * scale;
  // Written as a negation so that NaN, as from a triangle without area, is a miss.
  if (!(u >= 0 && v >= 0 && u + v < 1)) return std::nullopt;
  return RayTriangleHit{*distance, u, v};
}

std::optional<Float3> s(const Plane& plane, const LineN<Float3>& line) {
  float approach = Float3::Dot(line.Direction, plane.Normal);
  if (std::abs(approach) < 1e-5f) return std::nullopt;
  // With a normal of length 1, D * Normal is a point of the plane. The factor may be negative,
  // since a line runs both ways.
  return line.Start + line.Direction * (Float3::Dot(plane.D * plane.Normal - line.Start, plane.Normal) / approach);
}

}  // namespace tessor::Intersect
