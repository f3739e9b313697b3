#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <unordered_map>

#include "engine/Component.h"
#include "engine/graphics/Camera.h"
#include "frontend/scene3d/MaterialCache.h"
#include "frontend/scene3d/ReflectionProbes.h"
#include "views/3d/View3D.h"

namespace tessor {

// Shows the scene of a View3D for as long as this component lives. Each of the planner's scene objects gets an
// engine::SceneObject in the same hierarchy, and a second one, its reflection twin, which only reflection probes see.
//
// The planner counts in millimetres with z up, the platform in units of 100 mm with y up. The x axis is reversed, so
// that nothing is mirrored.
class Creator3D final : public engine::Component, public SceneUpdatesListener {
 public:
  // Set by the code that adds this component
  Ref<View3D> View;
  engine::Alive<engine::Camera> MainCamera;
  std::string Environment;
  bool ShowsGrid = true;

  void SceneObjectAdded(SceneObject& object) override;
  void SceneObjectUpdated(SceneObject& object) override;
  void SceneObjectRemoved(SceneObject& object) override;

  void OnCreated() override;
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  class Parts;
  struct Twins {
    engine::Alive<engine::SceneObject> Object, Reflection;
  };

  void Add(SceneObject& object);
  void Update(SceneObject& object);
  ReflectionProbes::Twin FindTwin(std::int64_t id) const;
  void AddScenery();
  void UpdateCamera();
  Routine RefreshReflectionsLater();

  std::unordered_map<std::int64_t, Twins> _objects;
  std::optional<MaterialCache> _materials;
  ReflectionProbes _probes{[this](std::int64_t id) { return FindTwin(id); }};
};

// Converts a room position (mm, z up) to the platform's coordinates (100 mm, y up).
constexpr Float3 ConvertCoordinateSystemWithScaling(const Float3& mm) { return {-mm.X / 100, mm.Z / 100, mm.Y / 100}; }

// Not used by the planner:
// Converts a position from z up to y up by a quarter turn about x, and divides it by `divisor`.
constexpr Float3 ConvertAndScale(const Float3& place, float divisor) {
  return {place.X / divisor, place.Z / divisor, -place.Y / divisor};
}

}  // namespace tessor
