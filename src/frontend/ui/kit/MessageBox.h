#pragma once
#include <functional>
#include <string>

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Sprite.h"

namespace tessor {

// The scene's only dialog for a question or a message. It grows with its text, and stays open until HideDialog is
// called: its buttons only run their actions. A choice with an empty text gets no button. The cross in the corner and
// Escape act like the cancel button, and Return like the green one. A question that destroys something has a red button
// instead, which Return doesn't press. Keys and clicks count once the dialog could be read.
class MessageBox : public engine::Component {
 public:
  using Action = std::function<void()>;  // may be empty

  void DisplayMessage(const std::string& title, const std::string& content, Action closeAction,
                      const std::string& closeText);
  void DisplayConfirmationDialog(const std::string& title, const std::string& content, Action confirmAction,
                                 Action cancelAction, const std::string& confirmText, const std::string& cancelText,
                                 bool destroys = false);
  void DisplayYesNoCancelDialog(const std::string& title, const std::string& content, Action yesAction, Action noAction,
                                Action cancelAction, const std::string& yesText, const std::string& noText,
                                const std::string& cancelText);
  void HideDialog();
  void OnCloseButtonClick();

  void OnInput() override;
  void OnFrame() override;

  // Builds the dialog in the middle of the screen, at first inactive.
  static MessageBox& Build(engine::SceneObject& parent);

 private:
  struct Choice {
    engine::Alive<engine::Button> Button;
    Action Run;
  };
  void Display(const std::string& title, const std::string& content, bool isQuestion, bool destroys = false);
  void Offer(Choice& choice, const std::string& text, Action action);
  void AddChoice(Choice& choice, engine::Button& button);
  Routine TakeAnswersWhenRead();

  engine::Alive<engine::Widget> _card;
  engine::Alive<engine::Label> _title, _content;
  engine::Alive<engine::Sprite> _icon;
  Choice _confirm, _decline, _cancel;
  bool _destroys = false, _takesAnswers = false;
  bool _takesClick = false;  // whether the last press came when the dialog could be read
};

// A window with a text and a progress bar, shown during long work.
class LoadingWindow : public engine::Component {
 public:
  void SetLocalizedText(const std::string& textLocalizationKey);
  void SetProgress(float value);  // 0 to 1

  static LoadingWindow& Build(engine::SceneObject& parent);  // the window starts inactive

 private:
  engine::Alive<engine::Label> _label;
  engine::Alive<engine::Slider> _progressBar;
};

}  // namespace tessor
