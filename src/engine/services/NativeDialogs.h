#pragma once
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace tessor::engine {

struct NativePrompt {
  std::string Title = {}, Message = {}, Hint = {}, Text = {};
  std::string PositiveButton = {}, NegativeButton = {};  // without text there is none
  bool Cancellable = true, DecimalNumber = false;
  int Lines = 1;  // 0: a message without a text field
};

// What native classes show to the user. The window's widgets override all of it; this is what happens without one.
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
