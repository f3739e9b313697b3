#pragma once
#include <vector>

#include "engine/SceneObject.h"
#include "frontend/ui/panel/Panel.h"

namespace tessor {

// Limited mode: without its catalogues the planner can only be used for drawing. The controls that need catalogues are
// locked, and a click on one offers to install them.
class LimitedModeUI : public Panel {
 public:
  // Set by the scene
  std::vector<engine::Alive<engine::SceneObject>> NormalModeUIElements = {}, LimitedModeUIElements = {};

  void SetLimitedUIMode();  // there is no way back until the scene is loaded again
  void OnLimitedModeUIElementClick();
};

}  // namespace tessor
