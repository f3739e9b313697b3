/*
 * Declares the panel that switches between the plan, wall and 3D views. It keeps one toggle sprite
 * per view type in a map, and the 3D button has a routine of its own.
 */
#pragma once
#include <map>

#include "frontend/ui/ColourToggles.h"
#include "frontend/ui/Panel.h"
#include "viewmodel/UiEnums.h"

namespace tessor {

// Plan, wall or 3D: one is shown.
class ViewChangeUI : public Panel {
 public:
  static ViewChangeUI& Build(engine::SceneObject& bar, engine::SceneObject& workArea);

  void OnCreated() override;

 private:
  void OnViewChanged(ViewType type);
  Routine On3DViewButtonClickImpl();

  std::map<ViewType, engine::Alive<ToggleSprite>> _sprites;
  engine::Alive<engine::SceneObject> _loading3DViewMessage, _cameraHightSlider;
};

}  // namespace tessor
