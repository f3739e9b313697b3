#pragma once
#include <functional>
#include <string>

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Sprite.h"

namespace tessor {

// The one dialog with a question or a message. It stays until somebody hides it: its buttons only run their actions.
// A choice without a text has no button. The cross does what cancelling does.
class MessageBox : public engine::Component {
 public:
  using Action = std::function<void()>;  // may be empty

  void DisplayMessage(const std::string& title, const std::string& content, Action closeAction,
                      const std::string& closeText);
  void DisplayConfirmationDialog(const std::string& title, const std::string& content, Action confirmAction,
                                 Action cancelAction, const std::string& confirmText, const std::string& cancelText);
  void DisplayYesNoCancelDialog(const std::string& title, const std::string& content, Action yesAction, Action noAction,
                                Action cancelAction, const std::string& yesText, const std::string& noText,
                                const std::string& cancelText);
  void HideDialog();
  void OnCloseButtonClick();

  // Inactive, in the middle of the screen.
  static MessageBox& Build(engine::SceneObject& parent);

 private:
  struct Choice {
    engine::Alive<engine::Button> Button;
    Action Run;
  };
  void Display(const std::string& title, const std::string& content, bool isQuestion);
  void Offer(Choice& choice, const std::string& text, Action action);
  void AddChoice(Choice& choice, engine::Button& button);

  engine::Alive<engine::Label> _title, _content;
  engine::Alive<engine::Sprite> _icon;
  Choice _confirm, _decline, _cancel;
};

// What is going on, and how much of it is done.
class LoadingWindow : public engine::Component {
 public:
  void SetLocalizedText(const std::string& textLocalizationKey);
  void SetProgress(float value);  // 0 to 1

  static LoadingWindow& Build(engine::SceneObject& parent);  // inactive

 private:
  engine::Alive<engine::Label> _label;
  engine::Alive<engine::Slider> _progressBar;
};

}  // namespace tessor
