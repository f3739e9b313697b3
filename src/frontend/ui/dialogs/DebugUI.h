#pragma once
#include "engine/SceneObject.h"
#include "frontend/ui/panel/SlidingCard.h"

namespace tessor {

// The button that opens the debug window. Only debug builds show it from the start.
class DebugUI : public engine::Component {
 public:
  static DebugUI& Instance();  // the current scene's instance

  // Set by the scene
  engine::Alive<engine::SceneObject> DebugButton = {};
  engine::Alive<SlidingCard> DebugWindow = {};

  void OnDebugButtonClick() { DebugWindow->Open(); }
  void ActivateDebugButton() { DebugButton->SetActive(true); }

  void OnCreated() override;
};

}  // namespace tessor
