#pragma once
#include "engine/ui/Button.h"
#include "frontend/ui/panel/HelpTips.h"
#include "frontend/ui/panel/Panel.h"

namespace tessor {

class HelpUI;
class SaveOpenUI;
class SlidingCard;

// The bar at the top: the project, undo and redo, settings. It also shows the hints above the plan.
class TopMenuUI : public Panel {
 public:
  static TopMenuUI& Build(engine::SceneObject& bar, engine::SceneObject& workArea);

  // Set by the scene
  engine::Alive<SlidingCard> SettingsPanel = {}, DocumentAttachmentsPanel = {}, DocumentImageAttachmentsPanel = {};
  engine::Alive<tessor::SaveOpenUI> SaveOpenUI = {};
  engine::Alive<HelpUI> Help = {};

  void OnCreated() override;
  void OnFrame() override;

 private:
  void AddButtons(engine::SceneObject& bar);

  engine::Alive<HelpTipUI> _helpTip;
  engine::Alive<tessor::ApplyToAllWallsTip> _applyToAllWallsTip;
  engine::Alive<engine::Button> _undoButton, _redoButton;
  engine::Alive<engine::SceneObject> _textAttachmentIndicator, _imageAttachmentIndicator;
};

}  // namespace tessor
