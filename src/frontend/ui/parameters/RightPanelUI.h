#pragma once
#include <map>

#include "engine/ui/Button.h"
#include "engine/ui/Tween.h"
#include "frontend/ui/panel/Panel.h"
#include "viewmodel/UiEnums.h"

namespace tessor {

class SlidingCard;

// The panel at the right: shows the parameter page for the selected element, and buttons such as copy and delete.
class RightPanelUI : public Panel {
 public:
  static RightPanelUI& Build(engine::SceneObject& panel);

  engine::Alive<SlidingCard> GenericObjectAttachmentsPanel = {};  // set by the scene

  void OnCreated() override;
  void OnStarted() override;
  void OnFrame() override;
  void SelectTabPage(UiTabPage page);

 private:
  void AddHeader(engine::SceneObject& panel);
  void AddCopyAndPaste(engine::SceneObject& panel);
  void UpdateTabContainerHeight(UiTabPage page, bool animated);

  std::map<UiTabPage, engine::Alive<engine::Widget>> _tabPages;
  engine::Alive<engine::Widget> _tabContainer;  // the card behind the pages
  engine::Alive<engine::Button> _copy, _paste, _delete, _notes, _previous, _next;
  engine::Alive<engine::SceneObject> _notesIndicator;
};

}  // namespace tessor
