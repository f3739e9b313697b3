#pragma once
#include <map>

#include "frontend/ui/kit/ColourToggles.h"
#include "frontend/ui/panel/Panel.h"
#include "viewmodel/UiEnums.h"

namespace tessor {

class CameraHightSlider;

// Plan, wall or 3D: one is shown.
class ViewChangeUI : public Panel {
 public:
  static ViewChangeUI& Build(engine::SceneObject& bar, engine::SceneObject& workArea);

  // The slider for the camera's height makes way for the side browser's list.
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
