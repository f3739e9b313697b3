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

// Helpers from before the planner had its own mathematics: for pictures, throws, scene objects, texts and chance.
// Not used by the planner.
namespace tessor::ReferenceCode {

// The platform layer has no physics. Objects can carry these for whoever brings it.
struct Collider : engine::Component {};  // counts while it is active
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

// A throw from the origin with speed v, at an angle in degrees. Angles without a solution are -1.
float ParabolicCurve(float x, float v, float angle, float g);  // its height there
float CalcParabolicAngle(float v, float h, float s, float g);  // to reach height h at distance s
float CalcParabolicV0(float x, float h, float angle, float g);
struct FlightTime {
  float Time;        // -1: it never is that high
  float Difference;  // by how much it misses the distance
};
FlightTime CalcParabolicFlightTime(float v, float angle, float h, float s, float g);

// Hue, saturation and value, each from 0 to 1.
Float3 HSLtoRGB(const Float3& hsv);
Float3 RGBtoHSL(const Float3& rgb);

// Pictures as rows of colours
using Colours = std::vector<Float4>;
float GetColorPortion(std::span<const Float4> pixels, const Float4& reference, float tolerance);  // of the opaque ones
void ApplyMinAlpha(engine::Texture& texture, float minAlpha);  // but what is invisible stays so
Colours Blur(const Colours& pixels, int width, int height, int radius);
void CropTransparent(Ref<engine::Texture>& texture);  // to the box of what can be seen, on black

// Control characters as two-character escapes, and back
std::string EscapeToLiteral(std::string text);
std::string LiteralsToEscape(std::string text);
std::string FormUrl(std::string file);

// Scene objects. A path names one child after the other, with "/" between them; without an object it starts at the
// scene.
engine::SceneObject* FindChild(engine::SceneObject* object, std::string_view path);
engine::SceneObject* FindChildByName(engine::SceneObject& root, std::string_view name);      // the root too
engine::SceneObject* FindTransformByName(std::string_view name, engine::SceneObject& root);  // the same search
void GetChildList(const engine::SceneObject& parent, bool recursive, std::vector<engine::SceneObject*>& list);
std::string PathName(const engine::SceneObject& object);  // without the root's name
void ForEach(engine::SceneObject& object, const std::function<void(engine::SceneObject&)>& action);  // and all below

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
int RandomizeByWeights(std::span<const int> weights);  // the place of one of them; -1 without any
template <class T>
std::vector<T> RandomizeList(std::span<const T> list) {
  std::vector<T> drawn;
  for (std::size_t i = 0; i < list.size(); ++i) drawn.push_back(list[std::size_t(Random(int(list.size())))]);
  return drawn;
}

}  // namespace HelperOld
}  // namespace tessor::ReferenceCode
