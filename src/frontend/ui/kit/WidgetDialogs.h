#pragma once
#include <vector>

#include "engine/SceneObject.h"
#include "engine/services/NativeDialogs.h"
#include "engine/ui/TextInput.h"

namespace tessor {

// Short messages, prompts and the choice of a picture, in front of every scene. Register it with the desktop's native
// classes.
class WidgetDialogs : public engine::NativeDialogs {
 public:
  void ShowToast(const std::string& text, double seconds) override;
  void ShowPrompt(const engine::NativePrompt& prompt, PromptAnswer answer) override;  // ends the one before it
  void SetPromptText(const std::string& text) override;
  void ChoosePicture(const std::vector<std::filesystem::path>& pictures, PictureAnswer answer) override;
  void RaiseWindow() override;

 private:
  engine::SceneObject& Root();
  void BuildPrompt(engine::SceneObject& parent, const engine::NativePrompt& prompt);
  void EndPrompt(bool confirmed);

  engine::Alive<engine::SceneObject> _root, _prompt, _chooser;
  engine::Alive<engine::TextInput> _field;  // of the prompt
  PromptAnswer _answer;
  std::vector<engine::Alive<engine::SceneObject>> _toasts;  // by place, from the lowest
};

}  // namespace tessor
