#pragma once
#include <map>

#include "frontend/ui/kit/ColourToggles.h"
#include "frontend/ui/panel/Panel.h"
#include "viewmodel/UiEnums.h"

namespace tessor {

// The rail of tabs at the left, in which the user chooses what to work on.
class LeftPanelUI : public Panel {
 public:
  static LeftPanelUI& Build(engine::SceneObject& rail);

  void OnCreated() override;
  void SelectTab(UiTab tab);

 private:
  std::map<UiTab, engine::Alive<ToggleSprite>> _tabs;
};

}  // namespace tessor
