#pragma once
#include <array>
#include <memory>

#include "math/primitives/BoundingSphere.h"

namespace tessor {

enum class FrustumPlane { Right = 0, Left = 1, Bottom = 2, Top = 3, Near = 4, Far = 5 };

// What a camera sees: the space in front of six planes, each of the points with Normal * p + D = 0. Copies share the
// planes; Clone doesn't.
class Frustum {
 public:
  Frustum(const Plane& right, const Plane& left, const Plane& bottom, const Plane& top, const Plane& far,
          const Plane& near)
      : Frustum(Planes{right, left, bottom, top, near, far}) {}
  static Frustum FromViewProjection(const Float4x4& view, const Float4x4& proj);

  bool Intersects(const BoundingSphere& sphere) const;

  // Not used by the planner:
  Frustum Clone() const { return Frustum(*_planes); }
  const Plane& GetPlane(FrustumPlane frustumPlane) const { return (*_planes)[size_t(frustumPlane)]; }
  ContainmentType Contains(const Float3& point) const;
  ContainmentType Contains(const BoundingSphere& sphere) const;
  ContainmentType Contains(const BoundingBoxN<Float3>& box) const;
  // True unless one plane has the whole box behind it.
  bool Intersects(const BoundingBoxN<Float3>& box) const;
  // Whether the point is inside. `distances` receives its distances to the planes, up to the first one that has the
  // point behind it.
  bool IsPointInside(const Float3& point, std::array<float, 6>& distances) const;
  // Turns the four side planes inwards until they touch a box that lies between them. This changes all copies.
  void Narrow(const BoundingBoxN<Float3>& box);

 private:
  using Planes = std::array<Plane, 6>;
  explicit Frustum(const Planes& planes) : _planes(std::make_shared<Planes>(planes)) {}

  std::shared_ptr<Planes> _planes;
};

}  // namespace tessor
