#pragma once
#include "engine/Component.h"
#include "utility/WeakEvent.h"

namespace tessor {

struct MiscEvents;

// The graphics quality level, from 0 (low) to 2 (high), and the values that depend on it.
namespace QualityProperties {
enum class GraphicsQuality { Low = 0, Medium = 1, High = 2 };
int CurLevel();
inline GraphicsQuality Quality() { return GraphicsQuality(CurLevel()); }
int GlobalReflectionProbeResolution();  // pixels along a side
constexpr int ObjectReflectionProbeResolution = 128;
inline bool IsSupported(int level) { return level >= 0 && level <= 2; }
}  // namespace QualityProperties

// Applies the graphics quality level to the main camera, which must be on the same scene object.
class QualityManager final : public engine::Component {
 public:
  void SetQualityLevel(int level);
  void Set3DViewQuality();
  void Set2DViewQuality();
  // Subscribes to camera moves. A slow device then turns the post effects off during a move and for a second after it.
  void Follow(MiscEvents& events);

  void OnFrame() override;

 private:
  void CameraUpdateStarted();
  void CameraUpdateFinished();
  void ForgetCameraMoves();
  Routine SwitchEffectsOnLater();

  bool _isSlow = false;  // whether a camera move has been slow since the 3D view was opened
  bool _isCameraMoving = false;
  int _slowFrames = 0;  // the latest frames of the present move that were slow without a break
  engine::RoutineHandle _delay;
  WeakEventHandle _handle;
};

}  // namespace tessor
