#pragma once
#include <string>

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

namespace tessor {

// The one tip that explains what the pointer rests on. It fades in beside the pointer and out again.
class UITooltipEx : public engine::Component {
 public:
  engine::Alive<engine::Label> Text = {};  // grows with its text
  engine::Alive<engine::Sprite> Background = {};
  float AppearSpeed = 10;
  bool ScalingTransitions = true;      // the tip settles into its place from one and a half times its size
  int Border = 8, TooltipOffset = 10;  // units

  static void Show(const std::string& text);  // an empty text hides it
  static void ShowText(const std::string& text) { Show(text); }
  static void Hide();
  static bool IsVisible();

  void OnCreated() override;
  void OnFrame() override;

 private:
  static UITooltipEx* Instance();
  void SetText(const std::string& text);
  void SetAlpha(float alpha);
  void ShowTransition();

  engine::Alive<engine::SceneObject> _owner;  // what it explains
  Float2 _place;                              // of its centre, once it has settled
  float _target = 0, _current = 0;            // of fading: 0 hidden, 1 shown
};

// A button that explains itself.
class UIButtonEx : public engine::Button {
 public:
  std::string TooltipKey;
  void OnTooltip(bool shown) override;
};

}  // namespace tessor
