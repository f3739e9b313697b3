#pragma once
#include <vector>

#include "math/primitives/Ray.h"
#include "math/vectors/Float2.h"
#include "math/vectors/Float3.h"
#include "utility/Ref.h"

namespace tessor {

class Camera;
class SceneObject;

struct HitTestResult3D {
  Ref<SceneObject> BoundObject;
  Float3 IntersectionPoint;  // mm, in the room
};

// Finds the scene objects under the pointer.
namespace PickHelper {

// The ray through a pixel, counted from the top left corner of a view of `pixelSize`. It starts 1 mm in front of the
// camera.
Ray<Float3> CalculatePickRay(const Float2& pixelPosition, const Float2& pixelSize, const Camera& camera);
// The items that the ray hits, the nearest first.
std::vector<HitTestResult3D> TryPickItem(const std::vector<Ref<SceneObject>>& items, const Ray<Float3>& ray);

}  // namespace PickHelper
}  // namespace tessor
