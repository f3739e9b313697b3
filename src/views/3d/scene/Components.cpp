/*
 * Tests rays against collision shapes, and reports changes of a camera or of a probe's ignored ids
 * as component updates. The ray tests take the object's transform from the caller. The updates go
 * through `Touch` to the listeners of the owning objects.
 */
#include "views/3d/scene/Components.h"

#include <algorithm>

#include "math/meshes/SpaceRays.h"
#include "math/vectors/Float2Extensions.h"
#include "math/vectors/GeometryTransform.h"
#include "views/3d/Camera.h"

namespace tessor {

HullCollisionComponent::HullCollisionComponent(TriangleMesh mesh)
    : HullMesh(std::move(mesh)), _bounds(HullMesh.Bounds().GrowBy(1)) {}

// The ray is transformed into the hull's space, which is cheaper than transforming thousands of triangles.
std::optional<CollisionComponent::RayHit> HullCollisionComponent::TryGetRayIntersection(
    const GeometryTransform& transform, const Ray<Float3>& ray) const {
  // Undoes the transform in reverse: the position is subtracted first, then the turn and the scale
  // are undone. With position (10, 0, 0), no turn and scale 2, the point (14, 0, 0) becomes (2, 0,
  // 0).
  const auto toHull = [&](const Float3& vector) {
    const Float3 turnedBack(Rotate(vector.XY(), -transform.AngleZPlane), vector.Z);
    return Float3::Map([](float length, float scale) { return length / scale; }, turnedBack, transform.Scale);
  };
  const Ray<Float3> local{toHull(ray.Origin - transform.Position), toHull(ray.Direction)};
  if (!Intersect::s(local, _bounds)) return std::nullopt;
  const auto hit = RayMeshIntersection(local, HullMesh);
  if (!hit) return std::nullopt;
  // Relies on the local direction keeping its scaled length: the same distance then marks the same
  // point on both rays.
  return RayHit(ray.Origin + ray.Direction * hit->Distance, hit->Distance);
}

std::optional<CollisionComponent::RayHit> OrientedBoundingBoxCollisionComponent::TryGetRayIntersection(
    const GeometryTransform& transform, const Ray<Float3>& ray) const {
  return Intersect::s(ray, GetGlobalLocationBoundingBox(_obb, transform));
}

CameraComponent::CameraComponent(Ref<tessor::Camera> camera) { SetCamera(std::move(camera)); }

void CameraComponent::SetCamera(Ref<tessor::Camera> value) {
  // Otherwise the former camera's movements would still touch this component.
  _handle.UnsubscribeAll();
  _camera = std::move(value);
  const auto touch = [this](const auto&...) { Touch(); };
  SubscribeTo(*this, _camera->OnFieldOfViewChanged, touch);
  SubscribeTo(*this, _camera->OnLocationChanged, touch);
  SubscribeTo(*this, _camera->OnPanChanged, touch);
  SubscribeTo(*this, _camera->OnTiltChanged, touch);
  Touch();
}

void ReflectionProbeComponent::AddIgnoredObject(std::int64_t id) {
  if (std::ranges::find(_ignoredObjects, id) == _ignoredObjects.end()) _ignoredObjects.push_back(id);
  Touch();
}

void ReflectionProbeComponent::RemoveIgnoredObject(std::int64_t id) {
  std::erase(_ignoredObjects, id);
  Touch();
}

}  // namespace tessor
