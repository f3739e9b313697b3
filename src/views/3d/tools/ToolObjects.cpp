/*
 * Makes the scene objects, materials and transforms that 3D tools use for their handles, and finds
 * the point of a plane under a pixel. The functions share no state and add nothing to a scene,
 * which is left to the caller.
 */
#include "views/3d/tools/ToolObjects.h"

#include "geometry/Material.h"
#include "math/meshes/SpaceRays.h"
#include "math/primitives/Plane.h"
#include "views/3d/View3D.h"
#include "views/3d/scene/Components.h"

namespace tessor::ToolObjects {

Ref<SceneObject> MakeObject(TriangleMesh mesh, Ref<Material> material) {
  const auto renderer = New<GeometryRendererComponent>();
  renderer->SetRenderWithReflection(false);
  renderer->SetMode(GeometryRendererComponent::RenderingMode::NoShadows);
  const auto object = New<SceneObject>();
  object->AddComponent(New<GeometryFilterComponent>(std::move(mesh)));
  object->AddComponent(renderer);
  object->AddComponent(New<MaterialComponent>(std::move(material)));
  return object;
}

Ref<Material> MakeOverlayMaterial(const Float4& color) {
  const auto material = New<Material>(color);
  material->String.Set("shader", "Unlit/Color Overlay");
  return material;
}

GeometryTransform GetHandleTransform(const Float3& position, const Camera& camera) {
  constexpr float NominalDistance = 10000;
  GeometryTransform transform;
  transform.Position = position;
  // A handle 5 m away gets the scale 0.5 and one at 20 m gets 2, which cancels the shrinking by
  // perspective.
  transform.Scale = Float3(camera.Location().DistanceTo(position) / NominalDistance);
  return transform;
}

std::optional<Float3> TryFindPointOnPlane(const View3D& view, const Float2& pixel, const Plane& plane) {
  const auto hit = RayPlaneIntersection(PickHelper::CalculatePickRay(pixel, view.PixelSize(), *view.Camera), plane);
  // A distance that isn't positive means that the plane is met behind the camera or right at it,
  // where no pixel shows it.
  return hit && hit->Distance > 0 ? std::optional(hit->HitPoint) : std::nullopt;
}

}  // namespace tessor::ToolObjects
