#pragma once
#include <string>
#include <vector>

#include "engine/Signal.h"
#include "frontend/ui/kit/Anchoring.h"
#include "frontend/ui/panel/Panel.h"

namespace tessor {

class UiState;

// The help overlay: shows a bubble with an explanation beside each visible control.
class HelpUI : public Panel {
 public:
  // Builds the overlay in front of all panels, at first inactive. The `sidebars` are expanded when help is opened, so
  // that their controls can be explained too.
  static HelpUI& Build(engine::SceneObject& mainUI, std::vector<engine::Alive<DraggableSidebar>> sidebars);

  void HelpButtonClick();

  engine::Signal<> Opening;  // raised so that whatever covers the panels can close

 private:
  struct HelpObjectBinding {
    engine::Alive<engine::SceneObject> Target, HelpElement;
    bool (*IsTrue)(const UiState&) = nullptr;  // when the explanation holds; null if it always does
  };

  void OnResetHelpTipsClick();
  Routine ShowWhenExpanded();
  void SetHelpObjectsState(bool state);

  std::vector<engine::Alive<DraggableSidebar>> _sidebars;
  std::vector<HelpObjectBinding> _helpObjects;
  engine::Alive<engine::SceneObject> _overlay;
};

}  // namespace tessor
