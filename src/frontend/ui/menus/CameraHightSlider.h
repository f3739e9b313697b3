#pragma once
#include "engine/ui/Slider.h"
#include "frontend/ui/panel/Panel.h"

namespace tessor {

// Sets how high the camera of the 3D view stands: devices without a wheel and keys need it.
class CameraHightSlider : public Panel {
 public:
  static CameraHightSlider& Build(engine::SceneObject& workArea);  // inactive

  void SetOpenedSeriesSelectorOffset();
  void SetClosedSeriesSelectorOffset();

  void OnCreated() override;

 private:
  void MoveTo(int left);
  void OnLocationChanged(float height);
  engine::Alive<engine::Slider> _slider;
};

}  // namespace tessor
