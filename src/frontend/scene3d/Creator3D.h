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

// Shows the scene of a 3D view, as long as this component lives: each scene object has one of the platform's, with the
// same parent. Beside it stands a twin, which only mirrors see.
//
// The planner counts in millimetres with z up, the platform in units of 100 mm with y up. The x axis is reversed, so
// that nothing is mirrored.
class Creator3D final : public engine::Component, public SceneUpdatesListener {
 public:
  // Set by whoever adds it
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

// A place of the room, in units of the platform.
constexpr Float3 ConvertCoordinateSystemWithScaling(const Float3& mm) { return {-mm.X / 100, mm.Z / 100, mm.Y / 100}; }

// A place with z up as one with y up, by a quarter turn about x, in units of `divisor`.
constexpr Float3 ConvertAndScale(const Float3& place, float divisor) {
  return {place.X / divisor, place.Z / divisor, -place.Y / divisor};
}

}  // namespace tessor
