/*
 * Derives the six planes of a camera's view and tests points, spheres and boxes against them. The
 * planes face inwards, so a positive distance means the inner side. The Contains overloads for
 * spheres and boxes first ask Intersects, which rules out what lies wholly behind one plane, and
 * then check whether all of the shape is inside. Narrow rewrites the side planes in the shared
 * array.
 */
#include "math/primitives/Frustum.h"

#include <algorithm>

#include "math/primitives/BoundingBoxExtensions.h"
#include "math/vectors/Float4x4.h"

namespace tessor {

Frustum Frustum::FromViewProjection(const Float4x4& view, const Float4x4& proj) {
  Float4x4 columns = (view * proj).Transpose();
  auto column = [&](int i) { return Float4(columns(i, 0), columns(i, 1), columns(i, 2), columns(i, 3)); };
  // A row vector times the matrix gives each clip coordinate as a dot product with one column.
  // Inside, x, y and z lie between -w and w, so w - x >= 0 is the right plane and w + x >= 0 the
  // left one.
  Float4 x = column(0), y = column(1), z = column(2), w = column(3);
  auto plane = [](const Float4& coefficients) { return Plane(coefficients).Normalize(); };
  // The constructor takes far before near, although the array stores near first.
  return {plane(w - x), plane(w + x), plane(w + y), plane(w - y), plane(w - z), plane(w + z)};
}

ContainmentType Frustum::Contains(const Float3& point) const {
  auto count = std::count_if(_planes->begin(), _planes->end(), [&](const Plane& p) { return p.Distance(point) >= 0; });
  if (count == 0) return ContainmentType::Disjoint;
  return count == 6 ? ContainmentType::Contains : ContainmentType::Intersects;
}

ContainmentType Frustum::Contains(const BoundingSphere& sphere) const {
  if (!Intersects(sphere)) return ContainmentType::Disjoint;
  // With radius 2, a centre at distance 2 from each plane is contained, one at -1 from some plane
  // can only intersect, and one at -2 has been ruled out above.
  bool isInside = std::all_of(_planes->begin(), _planes->end(),
                              [&](const Plane& plane) { return plane.Distance(sphere.Center) >= sphere.Radius; });
  return isInside ? ContainmentType::Contains : ContainmentType::Intersects;
}

ContainmentType Frustum::Contains(const BoundingBoxN<Float3>& box) const {
  if (!Intersects(box)) return ContainmentType::Disjoint;
  auto corners = GetCorners(box);
  std::array<float, 6> distances;
  // The space between the planes is convex, so a box is inside as soon as its eight corners are.
  // The distances are scratch space here.
  bool isInside = std::all_of(corners.begin(), corners.end(),
                              [&](const Float3& corner) { return IsPointInside(corner, distances); });
  return isInside ? ContainmentType::Contains : ContainmentType::Intersects;
}

bool Frustum::Intersects(const BoundingSphere& sphere) const {
  return std::none_of(_planes->begin(), _planes->end(),
                      [&](const Plane& plane) { return plane.Distance(sphere.Center) <= -sphere.Radius; });
}

bool Frustum::Intersects(const BoundingBoxN<Float3>& box) const {
  return std::none_of(_planes->begin(), _planes->end(),
                      [&](const Plane& plane) { return Plane::Intersects(plane, box) == PlaneIntersectionType::Back; });
}

bool Frustum::IsPointInside(const Float3& point, std::array<float, 6>& distances) const {
  distances = {};
  for (size_t i = 0; i < distances.size(); i++) {
    distances[i] = (*_planes)[i].Distance(point);
    // A point on a plane is not inside. The negated test also turns away NaN.
    if (!(distances[i] > 0)) return false;
  }
  return true;
}

void Frustum::Narrow(const BoundingBoxN<Float3>& box) {
  auto corners = GetCorners(box);
  auto closeIn = [&](FrustumPlane one, FrustumPlane other) {
    Plane &plane = (*_planes)[size_t(one)], &opposite = (*_planes)[size_t(other)];
    std::tie(plane, opposite) = Plane::AdjacentIsoscelesPlanes(corners, plane, opposite);
  };
  closeIn(FrustumPlane::Right, FrustumPlane::Left);
  closeIn(FrustumPlane::Bottom, FrustumPlane::Top);
}

}  // namespace tessor
