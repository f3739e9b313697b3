/*
 * Places flat coordinate systems in the room and carries points between them. The list versions of
 * Project and ToGlobalSpace apply the single-point versions from the header to each element.
 * ReprojectPoint chains both directions: out of the source plane into the room, along the source's
 * normal to this plane, and then into this plane's coordinates.
 */
#include "math/primitives/CoordinateSpace2d.h"

#include "math/primitives/RayExtensions.h"
#include "utility/EnumerableExtensions.h"

namespace tessor {

CoordinateSpace2d::CoordinateSpace2d(Float3 origin, Float3 directionX, Float3 directionY)
    : DirectionX(directionX),
      DirectionY(directionY),
      Normal(Float3::Cross(directionX, directionY)),
      Origin(Distance3::FromNativeUnits(origin)),
      OriginNative(origin) {}

CoordinateSpace2d CoordinateSpace2d::FromPoints(Float3 origin, Float3 xUnit, Float3 yUnit) {
  // Each axis gets length 1, but nothing squares them up: the two points must lie at a right angle
  // as seen from the origin.
  return {origin, (xUnit - origin).Normalize(), (yUnit - origin).Normalize()};
}

std::vector<Float2> CoordinateSpace2d::Project(std::span<const Float3> points) const {
  return SelectArray(points, [this](Float3 point) { return Project(point); });
}

std::vector<Distance2> CoordinateSpace2d::Project(std::span<const Distance3> points) const {
  return SelectArray(points, [this](Distance3 point) { return Project(point); });
}

std::vector<Float3> CoordinateSpace2d::ToGlobalSpace(std::span<const Float2> nativePoints) const {
  return SelectArray(nativePoints, [this](Float2 point) { return ToGlobalSpace(point); });
}

std::vector<Distance3> CoordinateSpace2d::ToGlobalSpace(std::span<const Distance2> points) const {
  return SelectArray(points, [this](Distance2 point) { return ToGlobalSpace(point); });
}

Float2 CoordinateSpace2d::ReprojectPoint(Float2 point, const CoordinateSpace2d& source) const {
  // Normal is a plain cross product, shorter than 1 when the axes aren't perpendicular, so it is
  // normalized here.
  const Plane plane(OriginNative, Normal.Normalize());
  const auto hit = RayPlaneIntersection({source.ToGlobalSpace(point), source.Normal}, plane);
  return hit ? Project(hit->HitPoint) : Float2::NaN();
}

}  // namespace tessor
