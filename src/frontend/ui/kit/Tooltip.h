#pragma once
#include <string>

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

namespace tessor {

// The scene's only tooltip. It fades in beside the pointer and out again.
class UITooltipEx : public engine::Component {
 public:
  engine::Alive<engine::Label> Text = {};  // grows with its text
  engine::Alive<engine::Sprite> Background = {};
  float AppearSpeed = 10;
  bool ScalingTransitions = true;      // while it appears, the tooltip shrinks from 1.5 times its size
  int Border = 8, TooltipOffset = 10;  // in UI units

  static void Show(const std::string& text);  // an empty text hides the tooltip
  static void Hide();

  void OnCreated() override;
  void OnFrame() override;

  // Not used by the planner:
  static void ShowText(const std::string& text) { Show(text); }
  static bool IsVisible();

 private:
  static UITooltipEx* Instance();
  void SetText(const std::string& text);
  void SetAlpha(float alpha);
  void ShowTransition();

  engine::Alive<engine::SceneObject> _owner;  // the object that the tooltip explains
  Float2 _place;                              // the tooltip's centre at the end of the transition
  float _target = 0, _current = 0;            // progress of the fade: 0 hidden, 1 shown
};

// A button with a tooltip.
class UIButtonEx : public engine::Button {
 public:
  std::string TooltipKey;
  void OnTooltip(bool shown) override;
};

}  // namespace tessor
