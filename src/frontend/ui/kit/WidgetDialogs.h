#pragma once
#include <vector>

#include "engine/SceneObject.h"
#include "engine/services/NativeDialogs.h"
#include "engine/ui/TextInput.h"

namespace tessor {

// Implements the native dialogs (toasts, prompts, picture chooser) with widgets, in front of every scene. Register it
// with the desktop's native classes.
class WidgetDialogs : public engine::NativeDialogs {
 public:
  void ShowToast(const std::string& text, double seconds) override;
  // Ends a prompt that is still open.
  void ShowPrompt(const engine::NativePrompt& prompt, PromptAnswer answer) override;
  void SetPromptText(const std::string& text) override;
  void ChoosePicture(const std::vector<std::filesystem::path>& pictures, PictureAnswer answer) override;
  void RaiseWindow() override;

 private:
  engine::SceneObject& Root();
  void BuildPrompt(engine::SceneObject& parent, const engine::NativePrompt& prompt);
  void EndPrompt(bool confirmed);

  engine::Alive<engine::SceneObject> _root, _prompt, _chooser;
  engine::Alive<engine::TextInput> _field;  // the open prompt's text field, if it has one
  PromptAnswer _answer;
  std::vector<engine::Alive<engine::SceneObject>> _toasts;  // one slot for each screen position, lowest first
};

}  // namespace tessor
