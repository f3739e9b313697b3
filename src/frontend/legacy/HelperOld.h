#pragma once
#include <algorithm>
#include <cstddef>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/SceneObject.h"
#include "engine/graphics/Texture.h"
#include "math/vectors/Float4.h"
#include "math/vectors/Quaternion.h"

// Legacy helpers for pictures, ballistics, scene objects, strings and random numbers.
// Not used by the planner.
namespace tessor::ReferenceCode {

// Marker components for a physics engine. The platform layer has none, so nothing acts on them.
struct Collider : engine::Component {};  // enabled while the component is active
struct Joint : engine::Component {};
struct RigidBody : engine::Component {
  bool IsKinematic = false;  // moved by code alone
};

namespace HelperOld {

template <class T>
void Swap(T& a, T& b) {
  std::swap(a, b);
}

constexpr float Sq(float v) { return v * v; }
constexpr bool IsZero(const Float3& v) { return v.LengthSquared() < 0.00001f; }
constexpr Float3 ClearedY(const Float3& v) { return {v.X, 0, v.Z}; }
std::string Vec3ToStr(const Float3& v);
struct Rows {
  Float3 X, Y, Z;
};
Rows ToMatrix3x3(const Quaternion& q);

// Ballistics of a throw from the origin with speed v under gravity g. Angles are degrees; -1 means no solution.
float ParabolicCurve(float x, float v, float angle, float g);  // the height at distance x
float CalcParabolicAngle(float v, float h, float s, float g);  // to reach height h at distance s
float CalcParabolicV0(float x, float h, float angle, float g);
struct FlightTime {
  float Time;        // -1 if the throw never reaches height h
  float Difference;  // by how much the throw misses the target's distance `s` at Time
};
FlightTime CalcParabolicFlightTime(float v, float angle, float h, float s, float g);

// Despite their names, these convert between RGB and HSV: hue, saturation and value, each from 0 to 1.
Float3 HSLtoRGB(const Float3& hsv);
Float3 RGBtoHSL(const Float3& rgb);

// Pictures, as their pixels row by row
using Colours = std::vector<Float4>;
// The share of the opaque pixels whose colour is within `tolerance` of `reference`.
float GetColorPortion(std::span<const Float4> pixels, const Float4& reference, float tolerance);
void ApplyMinAlpha(engine::Texture& texture, float minAlpha);  // fully transparent pixels stay transparent
Colours Blur(const Colours& pixels, int width, int height, int radius);
void CropTransparent(Ref<engine::Texture>& texture);  // crops to the visible pixels; transparent ones become black

// Convert control characters to two-character escapes such as "\n", and back.
std::string EscapeToLiteral(std::string text);
std::string LiteralsToEscape(std::string text);
std::string FormUrl(std::string file);

// Scene objects. A path names one child after the other, with "/" between them; without an object it starts at the
// scene.
engine::SceneObject* FindChild(engine::SceneObject* object, std::string_view path);
engine::SceneObject* FindChildByName(engine::SceneObject& root, std::string_view name);      // may find `root` itself
engine::SceneObject* FindTransformByName(std::string_view name, engine::SceneObject& root);  // same as FindChildByName
void GetChildList(const engine::SceneObject& parent, bool recursive, std::vector<engine::SceneObject*>& list);
std::string PathName(const engine::SceneObject& object);  // without the root's name
// Calls `action` for the object and all its descendants.
void ForEach(engine::SceneObject& object, const std::function<void(engine::SceneObject&)>& action);

template <class T>
void GetComponents(const engine::SceneObject& object, std::vector<T*>& list) {
  const std::vector<T*> found = object.Below<T>(true);
  list.insert(list.end(), found.begin(), found.end());
}
template <class T>
void RemoveComponents(engine::SceneObject& object, bool children) {
  for (T* component : object.Below<T>(true))
    if (children || &component->Object() == &object) component->Object().Remove(*component);
}
void HierarchicalClearRigidBody(engine::SceneObject& object);
void HierarchicalClearRotations(engine::SceneObject& object);
void HierarchicalEnableCollider(engine::SceneObject& object, bool enable);
void HierarchicalEnablePhysics(engine::SceneObject& object, bool enable);
void HierarchicalSetLayer(engine::SceneObject& object, int layer);

void MemCleanup(bool report);  // gives unused memory back to the system

int Random(int range);                                 // from 0 to range - 1
int RandomizeByWeights(std::span<const int> weights);  // a random index, chosen by weight; -1 if they sum to 0
template <class T>
std::vector<T> RandomizeList(std::span<const T> list) {
  std::vector<T> drawn;
  for (std::size_t i = 0; i < list.size(); ++i) drawn.push_back(list[std::size_t(Random(int(list.size())))]);
  return drawn;
}

}  // namespace HelperOld
}  // namespace tessor::ReferenceCode
