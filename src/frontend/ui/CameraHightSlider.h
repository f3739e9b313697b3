#pragma once
#include "engine/ui/Slider.h"
#include "frontend/ui/Panel.h"

namespace tessor {

// Sets how high the camera of the 3D view stands: devices without a wheel and keys need it.
class CameraHightSlider : public Panel {
 public:
  static CameraHightSlider& Build(engine::SceneObject& workArea);  // inactive
  void OnCreated() override;

 private:
  void OnLocationChanged(float height);
  engine::Alive<engine::Slider> _slider;
};

}  // namespace tessor
