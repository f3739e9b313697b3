#pragma once
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace tessor::engine {

// The content of a dialog that shows a message or asks for a text.
struct NativePrompt {
  std::string Title = {}, Message = {}, Hint = {}, Text = {};
  std::string PositiveButton = {}, NegativeButton = {};  // a button without text is not shown
  bool Cancellable = true;
  bool DecimalNumber = false;  // wants a keyboard for numbers, on devices that show one; any text may still be typed
  int Lines = 1;               // the text field's height in lines; 0 for a message without a field
};

// The dialogs that native classes show to the user. The front end overrides every method with widgets; the defaults
// here serve when there is no window.
class NativeDialogs {
 public:
  using PromptAnswer = std::function<void(const std::optional<std::string>& text)>;  // none: cancelled
  using PictureAnswer = std::function<void(const std::filesystem::path& picture)>;   // not called when cancelled

  virtual ~NativeDialogs() = default;
  virtual void ShowToast(const std::string& /*text*/, double /*seconds*/) {}
  virtual void ShowPrompt(const NativePrompt& /*prompt*/, PromptAnswer answer) { answer(std::nullopt); }
  virtual void SetPromptText(const std::string& /*text*/) {}
  virtual void ChoosePicture(const std::vector<std::filesystem::path>& /*pictures*/, PictureAnswer /*answer*/) {}
  virtual void RaiseWindow() {}
};

}  // namespace tessor::engine
