/*
 * Passes requests for toasts, prompts, file saving and bringing the app to the front to a bound
 * Android class. Most calls end there, while the two that save return the native result at once. A
 * prompt is answered later: its callbacks wait in the one shared object until a message reports
 * the outcome.
 */
#include "plugins/AndroidNativeInterface.h"

#include <utility>

#include "engine/App.h"
#include "engine/services/NativeClass.h"
#include "engine/services/NativeDialogs.h"

namespace tessor {
namespace {

constexpr int DecimalNumberInput = 8194;  // Android's input type code for a decimal number field

}  // namespace

AndroidNativeInterface& AndroidNativeInterface::Instance() {
  engine::SceneObject& lasting = engine::App::Current().Lasting();
  // Looks for an existing component first, so that repeated calls share one binding and one pair
  // of waiting callbacks.
  const auto known = lasting.Below<AndroidNativeInterface>();
  return known.empty() ? lasting.AddChild("Native utilities").Add<AndroidNativeInterface>() : *known.front();
}

void AndroidNativeInterface::OnCreated() {
  _native = engine::NativeClass::Bind("com.orvane.tessor.AndroidNativeInterface", Object().Name);
}

void AndroidNativeInterface::OnQuit() { _native->Call("applicationQuit"); }

void AndroidNativeInterface::ShowToast(const std::string& text, bool shortDisplay) {
  _native->Call("ShowToast", {text, shortDisplay});
}

void AndroidNativeInterface::ShowAlertPrompt(const engine::NativePrompt& prompt,
                                             std::function<void(const std::string&)> onPromptFinished,
                                             std::function<void()> onPromptCancelled) {
  // Stored before the native call, so that they are in place whenever the answer comes. There is
  // room for one prompt only: a second one replaces the callbacks of a first that is still
  // unanswered.
  _onPromptFinished = std::move(onPromptFinished);
  _onPromptCancelled = std::move(onPromptCancelled);
  _native->Call("showAlertPrompt",
                {prompt.Title, prompt.Message, prompt.Hint, prompt.Text, prompt.PositiveButton, prompt.NegativeButton,
                 prompt.Cancellable, prompt.Lines, prompt.DecimalNumber ? DecimalNumberInput : 0});
}

void AndroidNativeInterface::SetCurrentAlertValue(const std::string& value) {
  _native->Call("setCurrentAlertValue", {value});
}

std::string AndroidNativeInterface::SaveFile(const std::string& filePath, std::span<const std::uint8_t> bytes) {
  // std::get throws std::bad_variant_access if the native result holds anything but a string.
  return std::get<std::string>(
      _native->Call("CreateFile", {filePath, std::vector<std::uint8_t>(bytes.begin(), bytes.end())}));
}

bool AndroidNativeInterface::SaveImageToGallery(const std::string& filePath, const std::string& description) {
  return std::get<bool>(_native->Call("SaveImageToGallery", {filePath, description}));
}

void AndroidNativeInterface::PopAppToFront() { _native->Call("popToFront"); }

void AndroidNativeInterface::OnMessage(std::string_view operation, std::string_view text) {
  const bool finished = operation == "PromptFinishedWithText";
  if (!finished && operation != "PromptCanceled") return;
  // Both members are emptied before either callback runs, so a callback can open another prompt
  // without losing the new callbacks. A repeated message then finds nothing to call.
  const auto onFinished = std::exchange(_onPromptFinished, {});
  const auto onCancelled = std::exchange(_onPromptCancelled, {});
  if (finished && onFinished) onFinished(std::string(text));
  if (!finished && onCancelled) onCancelled();
}

}  // namespace tessor
