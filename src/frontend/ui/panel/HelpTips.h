#pragma once
#include <string>

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Tween.h"
#include "frontend/ui/panel/Panel.h"

namespace tessor {

// One hint above the plan. It folds into a question mark; the next hint unfolds it.
class HelpTipUI : public engine::Component {
 public:
  static HelpTipUI& Build(engine::SceneObject& workArea);  // inactive
  void SetTipData(const std::string& localizationKey);

 private:
  engine::Alive<engine::Label> _textLabel;
  engine::Alive<engine::Toggle> _toggle;
};

// Leads from the side browser into the plan: at the start, and when a click on a tile is not enough to use it.
class DragAndDropHelpArrow : public Panel {
 public:
  static DragAndDropHelpArrow& Build(engine::SceneObject& workArea);
  void AskForRoom();  // shown until there is one
  void PointFrom(const engine::Widget& tile, const std::string& localizationKey);

  void OnFrame() override;

 private:
  void Show(const std::string& localizationKey);
  Routine FadeIn();

  engine::Alive<engine::Label> _text;
  engine::Alive<engine::Tween> _fade;
  bool _asksForRoom = true;  // as at the start
};

// Offers to use what one wall was covered with on all of them, as long as that wall has the covering.
class ApplyToAllWallsTip : public Panel {
 public:
  static ApplyToAllWallsTip& Build(engine::SceneObject& workArea);  // inactive
  void Show();
  void Hide();

  void OnFrame() override;

 private:
  void Accept();

  engine::Alive<engine::Tween> _slide;
  bool _isOffered = false;
};

}  // namespace tessor
