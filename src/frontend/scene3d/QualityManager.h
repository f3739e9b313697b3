#pragma once
#include "engine/Component.h"
#include "utility/WeakEvent.h"

namespace tessor {

struct MiscEvents;

// What follows from the level of graphics quality: 0 (low) to 2 (high).
namespace QualityProperties {
enum class GraphicsQuality { Low = 0, Medium = 1, High = 2 };
int CurLevel();
inline GraphicsQuality Quality() { return GraphicsQuality(CurLevel()); }
int GlobalReflectionProbeResolution();  // pixels along a side
constexpr int ObjectReflectionProbeResolution = 128;
inline bool IsSupported(int level) { return level >= 0 && level <= 2; }
}  // namespace QualityProperties

// Sets the main camera, which stands on the same object, to the quality of the graphics.
class QualityManager final : public engine::Component {
 public:
  void SetQualityLevel(int level);
  void Set3DViewQuality();
  void Set2DViewQuality();
  // From now on a slow device does without the effects while the 3D camera is moved, and for a second after that.
  void Follow(MiscEvents& events);

  void OnFrame() override;

 private:
  void CameraUpdateStarted();
  void CameraUpdateFinished();
  void ForgetCameraMoves();
  Routine SwitchEffectsOnLater();

  float _theLowestFPS = 0;  // in a move, since the 3D view was opened
  bool _isCameraMoving = false;
  engine::RoutineHandle _delay;
  WeakEventHandle _handle;
};

}  // namespace tessor
