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

// Helpers of the 3D tools: the objects that they show, and where the pointer is in the room.
namespace ToolObjects {

// A scene object for a tool to show. It casts no shadow, and isn't seen in mirrors.
Ref<SceneObject> MakeObject(TriangleMesh mesh, Ref<Material> material);
// An unlit colour that is drawn on top of everything else.
Ref<Material> MakeOverlayMaterial(const Float4& color);

// Places a handle and scales it with its distance, so that it keeps its size on the screen. The scale is 1 at 10 m.
GeometryTransform GetHandleTransform(const Float3& position, const Camera& camera);

// Where the pointer is on a plane made from a point and a normal (Normal * p = D). None if the plane lies behind the
// camera or along the view.
std::optional<Float3> TryFindPointOnPlane(const View3D& view, const Float2& pixel, const Plane& plane);

}  // namespace ToolObjects
}  // namespace tessor
