#pragma once
#include <string>

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Tween.h"
#include "frontend/ui/panel/Panel.h"

namespace tessor {

// Shows one hint above the plan. The user can fold it into a question mark; the next hint unfolds it.
class HelpTipUI : public engine::Component {
 public:
  static HelpTipUI& Build(engine::SceneObject& workArea);  // the hint starts inactive
  void SetTipData(const std::string& localizationKey);

 private:
  engine::Alive<engine::Label> _textLabel;
  engine::Alive<engine::Toggle> _toggle;
};

// An arrow with a text that points from the side browser into the plan. It is shown while there is no room, and when a
// click on an entry is not enough to use the entry.
class DragAndDropHelpArrow : public engine::Component {
 public:
  static constexpr const char* FirstStep = "Drag a room in here, or draw your own walls";  // a localization key

  static DragAndDropHelpArrow& Build(engine::SceneObject& workArea);  // the arrow starts inactive
  // Shows the advice to create a room, unless the arrow gives another advice, or takes it away.
  void AskForRoom(bool asks);
  void PointFrom(const engine::Widget& tile, const std::string& localizationKey);

 private:
  void Show(const std::string& localizationKey);
  Routine FadeIn();

  engine::Alive<engine::Label> _text;
  engine::Alive<engine::Tween> _fade;
  bool _asksForRoom = false;  // whether the arrow shows the advice to create a room (see AskForRoom)
};

// Offers to put the covering just given to one wall on all walls. The offer ends when that wall loses the covering, and
// is hidden while something else is selected.
class ApplyToAllWallsTip : public Panel {
 public:
  static ApplyToAllWallsTip& Build(engine::SceneObject& workArea);  // the tip starts inactive
  void Show();
  void Hide();

  void OnFrame() override;

 private:
  void Accept();

  engine::Alive<engine::SceneObject> _card;
  engine::Alive<engine::Tween> _slide;
  bool _isOffered = false;
};

}  // namespace tessor
