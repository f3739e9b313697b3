#pragma once
#include <map>

#include "frontend/ui/kit/ColourToggles.h"
#include "frontend/ui/panel/Panel.h"
#include "viewmodel/UiEnums.h"

namespace tessor {

class CameraHightSlider;

// The three buttons in the top bar that switch between plan, wall and 3D view.
class ViewChangeUI : public Panel {
 public:
  static ViewChangeUI& Build(engine::SceneObject& bar, engine::SceneObject& workArea);

  // These move the camera height slider aside while the side browser's list of makers or series is open.
  void VendorsSeriesListOpened();
  void VendorsSeriesListClosed();

  void OnCreated() override;

 private:
  void OnViewChanged(ViewType type);
  Routine On3DViewButtonClickImpl();

  std::map<ViewType, engine::Alive<ToggleSprite>> _sprites;
  engine::Alive<engine::SceneObject> _loading3DViewMessage;
  engine::Alive<CameraHightSlider> _cameraHightSlider;
};

}  // namespace tessor
