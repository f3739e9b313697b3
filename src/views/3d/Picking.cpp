/*
 * Turns a pixel into a ray in the room and tests scene objects against such a ray.
 */
#include "views/3d/Picking.h"

#include <algorithm>

#include "utility/EnumerableExtensions.h"
#include "views/3d/Camera.h"
#include "views/3d/scene/SceneObjectExtensions.h"

namespace tessor::PickHelper {

Ray<Float3> CalculatePickRay(const Float2& pixelPosition, const Float2& pixelSize, const Camera& camera) {
  // Maps the pixel to the range -1 to 1 with up positive: in a view of 800 x 600, pixel (600, 150)
  // gives 0.5 for both.
  const float right = 2 * pixelPosition.X / pixelSize.X - 1, up = 1 - 2 * pixelPosition.Y / pixelSize.Y;
  const Float3 fromEye(right / camera.ProjectionMatrix.M11, up / camera.ProjectionMatrix.M22, 1);
  const Float3 direction = fromEye.TransformNormal(camera.ViewMatrix.Transpose()).Normalize();
  return {camera.Location() + direction, direction};
}

std::vector<HitTestResult3D> TryPickItem(const std::vector<Ref<SceneObject>>& items, const Ray<Float3>& ray) {
  struct Hit {
    float Distance;
    HitTestResult3D Result;
  };
  std::vector<Hit> hits;
  for (const Ref<SceneObject>& item : items) {
    const auto collision = GetComponentOfType<CollisionComponent>(*item);
    // An object without enabled collision is passed over, so it doesn't block those behind it.
    if (!collision || !collision->CollisionEnabled()) continue;
    const auto hit = collision->TryGetRayIntersection(GetGlobalTransformForObject(*item), ray);
    if (hit) hits.push_back({hit->Distance, {item, hit->HitPoint}});
  }
  // The stable sort keeps the order of `items` for hits at equal distance.
  std::ranges::stable_sort(hits, std::less(), &Hit::Distance);
  return SelectArray(hits, &Hit::Result);
}

}  // namespace tessor::PickHelper
