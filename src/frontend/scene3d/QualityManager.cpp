/*
 * Chooses how costly the picture is and adjusts it while the camera moves. The quality level lives
 * in the engine's shared graphics state, while the effects belong to the camera on this
 * component's object. Entering a view sets the effects up. After that, the start of a camera move
 * begins the timing of frames, too many slow ones switch the effects off, and the end of the move
 * brings them back after a pause.
 */
#include "frontend/scene3d/QualityManager.h"

#include <string>
#include <utility>

#include "engine/App.h"
#include "engine/graphics/Camera.h"
#include "model/services/OrvLogger.h"
#include "viewmodel/PanelEvents.h"

namespace tessor {
namespace {

constexpr int MinimumMemoryMB = 1200;
constexpr float SlowFrame = 1 / 20.0f;  // seconds
// The fifth slow frame in a row is the one that switches the effects off.
constexpr int MostSlowFrames = 4;       // in a row
constexpr engine::PostProfile Low{};
constexpr engine::PostProfile Medium{.Contrast = 1.04f, .Saturation = 1.04f, .Occlusion = 1.9f};
constexpr engine::PostProfile High{.Contrast = 1.04f, .Saturation = 1.04f, .Vignette = 0.08f, .Occlusion = 1.9f};

engine::GraphicsState& Graphics() { return engine::App::Current().Graphics; }

bool HasEffects() { return Graphics().Quality == 1 || Graphics().Quality == 2; }

}  // namespace

int QualityProperties::CurLevel() { return Graphics().Quality; }

int QualityProperties::GlobalReflectionProbeResolution() {
  const int level = CurLevel();
  return level == 2 ? 1024 : level == 1 ? 512 : 128;
}

void QualityManager::SetQualityLevel(int level) {
  const bool isSupported = QualityProperties::IsSupported(level);
  if (!isSupported) OrvLogger::Error("Quality level is set to: " + std::to_string(level) + " which is not supported!");
  Graphics().Quality = level;
  // Tiers count from 1 and levels from 0, so level 2 gives tier 3.
  if (isSupported) Graphics().Tier = level + 1;
}

void QualityManager::Set3DViewQuality() {
  ForgetCameraMoves();
  engine::GraphicsState& graphics = Graphics();
  OrvLogger::Info("Starting 3D view...");
  OrvLogger::Info("Quality level: " + std::to_string(graphics.Quality));
  OrvLogger::Info("Graphics tier: " + std::to_string(graphics.Tier));
  OrvLogger::Info("Graphics device:" + graphics.Name);
  // Must come before HasEffects is read, so that a device with 1200 MB or less gets neither
  // samples nor effects. The level is shared, so the reflection probe resolution falls to 128 too.
  if (engine::App::Current().Device.MemoryMB <= MinimumMemoryMB) {
    graphics.Quality = 0;
    OrvLogger::Warn("Memory limited device! Decreasing graphics quality!");
  }
  const bool hasEffects = HasEffects();
  graphics.Samples = hasEffects ? 2 : 0;
  Object().Get<engine::Camera>()->Effects = {.Active = hasEffects,
                                             .Global = hasEffects,
                                             .FastAntialiasing = true,
                                             .Profile = !hasEffects             ? Low
                                                        : graphics.Quality == 1 ? Medium
                                                                                : High,
                                             .Exposures = graphics.Quality == 2 ? 24 : 16};
  OrvLogger::Info("3D view started!");
}

void QualityManager::Set2DViewQuality() {
  ForgetCameraMoves();
  Graphics().Samples = 2;
  Object().Get<engine::Camera>()->Effects = {};
}

void QualityManager::Follow(MiscEvents& events) {
  events.CameraUpdateStarted.Subscribe(_handle, [this] { CameraUpdateStarted(); });
  events.CameraUpdateFinished.Subscribe(_handle, [this] { CameraUpdateFinished(); });
}

void QualityManager::CameraUpdateStarted() {
  if (!HasEffects()) return;
  // Stops a pending switch-on from the previous move, which would otherwise bring the effects back
  // in the middle of this one.
  _delay.Stop();
  _isCameraMoving = true;
  _slowFrames = 0;
  // The verdict outlasts a single move, so a device found slow drops its effects at once next
  // time.
  if (_isSlow) Object().Get<engine::Camera>()->Effects.Active = false;
}

// Frames are timed only during a camera move: a still picture costs nothing and hides a slow device. The device is slow
// if several frames in a row are: a single one can have another cause, such as an auto-save.
void QualityManager::OnFrame() {
  const float time = engine::App::Current().FrameTime();
  if (!_isCameraMoving || time == 0) return;  // a round of input that isn't drawn takes no time
  _slowFrames = time < SlowFrame ? 0 : _slowFrames + 1;
  if (_slowFrames <= MostSlowFrames) return;
  _isSlow = true;
  Object().Get<engine::Camera>()->Effects.Active = false;
}

void QualityManager::CameraUpdateFinished() {
  // Ignores a finish without a counted start, as at quality 0, where the effects must stay off.
  if (std::exchange(_isCameraMoving, false)) _delay = Run(SwitchEffectsOnLater());
}

// Clears the slow verdict too, so the next view is measured anew. _slowFrames can stay, as
// CameraUpdateStarted resets it before it is used.
void QualityManager::ForgetCameraMoves() {
  _delay.Stop();
  _isCameraMoving = false;
  _isSlow = false;
}

Routine QualityManager::SwitchEffectsOnLater() {
  co_await Wait::Seconds(1);
  Object().Get<engine::Camera>()->Effects.Active = true;
}

}  // namespace tessor
