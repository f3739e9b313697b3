#pragma once
#include "engine/Component.h"

namespace tessor {

// What follows from the level of graphics quality: 0 (low) to 2 (high).
namespace QualityProperties {
int CurLevel();
int GlobalReflectionProbeResolution();  // pixels along a side
}  // namespace QualityProperties

// Sets the main camera, which stands on the same object, to the quality of the graphics.
class QualityManager final : public engine::Component {
 public:
  void SetQualityLevel(int level);
  void Set3DViewQuality();
  void Set2DViewQuality();
};

}  // namespace tessor
