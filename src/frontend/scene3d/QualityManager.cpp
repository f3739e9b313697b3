#include "frontend/scene3d/QualityManager.h"

#include <string>

#include "engine/App.h"
#include "engine/graphics/Camera.h"
#include "model/OrvLogger.h"

namespace tessor {
namespace {

constexpr int MinimumMemoryMB = 1200;
constexpr engine::PostProfile Low{}, Medium{1.05f, 1.05f, 0}, High{1.05f, 1.05f, 0.15f};

engine::GraphicsState& Graphics() { return engine::App::Current().Graphics; }

}  // namespace

int QualityProperties::CurLevel() { return Graphics().Quality; }

int QualityProperties::GlobalReflectionProbeResolution() {
  const int level = CurLevel();
  return level == 2 ? 1024 : level == 1 ? 512 : 128;
}

void QualityManager::SetQualityLevel(int level) {
  const bool isSupported = level >= 0 && level <= 2;
  if (!isSupported) OrvLogger::Error("Quality level is set to: " + std::to_string(level) + " which is not supported!");
  Graphics().Quality = level;
  if (isSupported) Graphics().Tier = level + 1;
}

void QualityManager::Set3DViewQuality() {
  engine::GraphicsState& graphics = Graphics();
  OrvLogger::Info("Starting 3D view...");
  OrvLogger::Info("Quality level: " + std::to_string(graphics.Quality));
  OrvLogger::Info("Graphics tier: " + std::to_string(graphics.Tier));
  OrvLogger::Info("Graphics device:" + graphics.Name);
  if (engine::App::Current().Device.MemoryMB <= MinimumMemoryMB) {
    graphics.Quality = 0;
    OrvLogger::Warn("Memory limited device! Decreasing graphics quality!");
  }
  const bool hasEffects = graphics.Quality == 1 || graphics.Quality == 2;
  graphics.Samples = hasEffects ? 2 : 0;
  Object().Get<engine::Camera>()->Effects = {.Active = hasEffects,
                                             .Global = hasEffects,
                                             .FastAntialiasing = true,
                                             .Profile = !hasEffects             ? Low
                                                        : graphics.Quality == 1 ? Medium
                                                                                : High};
  OrvLogger::Info("3D view started!");
}

void QualityManager::Set2DViewQuality() {
  Graphics().Samples = 2;
  Object().Get<engine::Camera>()->Effects = {};
}

}  // namespace tessor
