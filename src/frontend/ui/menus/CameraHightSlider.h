#pragma once
#include "engine/ui/Slider.h"
#include "frontend/ui/panel/Panel.h"

namespace tessor {

// A slider for the height of the 3D view's camera, for devices without a mouse wheel and keyboard.
class CameraHightSlider : public Panel {
 public:
  static CameraHightSlider& Build(engine::SceneObject& workArea);  // the slider starts inactive

  void SetOpenedSeriesSelectorOffset();
  void SetClosedSeriesSelectorOffset();

  void OnCreated() override;

 private:
  void MoveTo(int left);
  void OnLocationChanged(float height);
  engine::Alive<engine::Slider> _slider;
};

}  // namespace tessor
