/*
 * Intersects a ray with a segment of the plane, reporting a miss as NaN, and with a plane in
 * space, reporting it as nullopt.
 */
#include "math/primitives/RayExtensions.h"
#include "math/primitives/Plane.h"

namespace tessor {

Float2 LineSegmentIntersection(const Ray<Float2>& ray, const LineSegment& segment) {
  Float2 fromStart = ray.Origin - segment.Start, along = segment.End - segment.Start;
  Float2 normal = ray.Direction.CwOrt();
  float cross = along * normal;
  if (std::abs(cross) < 1e-6f) return Float2::NaN();
  float onSegment = fromStart * normal / cross;
  float onRay = Float2::ScalarCross(along, fromStart) / cross;
  if (!(onSegment <= 1 && onRay >= 0 && onSegment >= 0)) return Float2::NaN();
  return along * onSegment + segment.Start;
}

std::optional<Intersect::RayHitResult<Float3>> RayPlaneIntersection(const Ray<Float3>& ray, const Plane& plane) {
  Float3 direction = ray.Direction.Normalize();
  float approach = Float3::Dot(plane.Normal, direction);
  if (!(std::abs(approach) > 1e-4f)) return std::nullopt;
  // Normal * D is a point of the plane only if the normal has length 1. For normal (0, 0, 1), D 5
  // and a ray straight down from z = 8, t is (5 - 8) / -1 = 3.
  float t = Float3::Dot(plane.Normal * plane.D - ray.Origin, plane.Normal) / approach;
  return Intersect::RayHitResult(ray.Origin + direction * t, t);
}

}  // namespace tessor
