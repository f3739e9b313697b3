#pragma once
#include <optional>

#include "math/meshes/TriangleMesh.h"
#include "math/vectors/Float2.h"
#include "math/vectors/Float3.h"
#include "math/vectors/Float4.h"
#include "math/vectors/GeometryTransform.h"
#include "utility/Ref.h"

namespace tessor {

class Camera;
class SceneObject;
class View3D;
struct Material;
struct Plane;

// What the tools of the 3D view show, and how they find their way in the room.
namespace ToolObjects {

// Throws no shadow, and isn't seen in mirrors.
Ref<SceneObject> MakeObject(TriangleMesh mesh, Ref<Material> material);
// A plain colour that nothing covers.
Ref<Material> MakeOverlayMaterial(const Float4& color);

// For handles, which look the same from near and far: they have their own size at 10 m.
GeometryTransform GetHandleTransform(const Float3& position, const Camera& camera);

// Where the pointer is on a plane made from a point and a normal (Normal * p = D). None if the plane lies behind the
// camera or along the view.
std::optional<Float3> TryFindPointOnPlane(const View3D& view, const Float2& pixel, const Plane& plane);

}  // namespace ToolObjects
}  // namespace tessor
