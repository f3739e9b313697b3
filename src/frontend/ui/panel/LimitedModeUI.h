#pragma once
#include <vector>

#include "engine/SceneObject.h"
#include "frontend/ui/panel/Panel.h"

namespace tessor {

// Without its catalogues the planner can only be used for drawing. What needs them is locked, and offers to get them.
class LimitedModeUI : public Panel {
 public:
  // Set by the scene
  std::vector<engine::Alive<engine::SceneObject>> NormalModeUIElements = {}, LimitedModeUIElements = {};

  void SetLimitedUIMode();  // until the scene ends
  void OnLimitedModeUIElementClick();
};

}  // namespace tessor
