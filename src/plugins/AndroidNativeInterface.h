#pragma once
#include <cstdint>
#include <functional>
#include <span>
#include <string>

#include "engine/Component.h"
#include "utility/Ref.h"

namespace tessor::engine {
class NativeClass;
struct NativePrompt;
}  // namespace tessor::engine

namespace tessor {

// The device's general services: toasts, a prompt, and saving files where other programs see them. The component
// outlasts the scenes, so that a prompt still answers after a change of scene.
class AndroidNativeInterface : public engine::Component {
 public:
  static AndroidNativeInterface& Instance();  // made on first use

  void ShowToast(const std::string& text, bool shortDisplay);

  // Only one prompt is shown at a time. Either callback may be empty, and may show the next prompt.
  void ShowAlertPrompt(const engine::NativePrompt& prompt, std::function<void(const std::string&)> onPromptFinished,
                       std::function<void()> onPromptCancelled = {});
  void SetCurrentAlertValue(const std::string& value);

  std::string SaveFile(const std::string& filePath, std::span<const std::uint8_t> bytes);  // returns the path used
  bool SaveImageToGallery(const std::string& filePath, const std::string& description);    // copies the file
  void PopAppToFront();

  void OnCreated() override;
  void OnQuit() override;
  void OnMessage(std::string_view operation, std::string_view text) override;

 private:
  Ref<engine::NativeClass> _native;
  std::function<void(const std::string&)> _onPromptFinished;
  std::function<void()> _onPromptCancelled;
};

}  // namespace tessor
