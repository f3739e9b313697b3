#pragma once
#include <string>
#include <vector>

#include "engine/Signal.h"
#include "frontend/ui/kit/Anchoring.h"
#include "frontend/ui/panel/Panel.h"

namespace tessor {

// Explains the controls: a bubble beside each that can be seen.
class HelpUI : public Panel {
 public:
  // Inactive, over all panels. The side panels slide out when help is asked for, so that they can be explained too.
  static HelpUI& Build(engine::SceneObject& mainUI, std::vector<engine::Alive<DraggableSidebar>> sidebars);

  void HelpButtonClick();

  engine::Signal<> Opening;  // what would cover the explained panels goes away now

 private:
  struct HelpObjectBinding {
    engine::Alive<engine::SceneObject> Target, HelpElement;
  };

  void OnResetHelpTipsClick();
  Routine ShowWhenExpanded();
  void SetHelpObjectsState(bool state);

  std::vector<engine::Alive<DraggableSidebar>> _sidebars;
  std::vector<HelpObjectBinding> _helpObjects;
  engine::Alive<engine::SceneObject> _overlay;
};

}  // namespace tessor
