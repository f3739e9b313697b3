/*
 * Fetches a picture from the camera or the gallery and hands its bytes to the caller's callback.
 * Invoke stores the callback and starts the native side, which answers with a file path. OnMessage
 * only notes that path; the next PluginUpdate reads the file, runs the callback and deletes the
 * file.
 */
#include "plugins/ImageAttachmentsPlugin.h"

#include <filesystem>
#include <utility>

#include "engine/Log.h"
#include "engine/services/Files.h"
#include "engine/services/NativeClass.h"
#include "model/text/Localization.h"
#include "plugins/AndroidNativeInterface.h"
#include "plugins/AskForPermission.h"
#include "utility/Errors.h"

namespace tessor::Android {

std::vector<AndroidPermission> ImageAttachmentsPlugin::RequiredPermissions() const {
  return {{"Manifest.permission.READ_EXTERNAL_STORAGE", false}, {"Manifest.permission.WRITE_EXTERNAL_STORAGE", false}};
}

std::vector<std::any> ImageAttachmentsPlugin::Invoke(std::string_view methodName,
                                                     const std::vector<std::any>& parameters) {
  if (parameters.empty()) throw NullReferenceError("Nobody is there to receive the picture.");
  // The std::any must hold exactly an ImageReceiver. A bare lambda gives null here and so an
  // InvalidCastError.
  const auto* receiver = std::any_cast<ImageReceiver>(&parameters.front());
  if (!receiver) throw InvalidCastError();
  _onSuccess = *receiver;

  if (methodName == "OpenCamera") {
    OpenCamera();
  } else if (methodName == "OpenGallery") {
    Native()->Call("GetAttachmentsFromGallery");
  } else {
    throw InvalidOperationError("No method exists with this name");
  }
  return {};
}

void ImageAttachmentsPlugin::OpenCamera() {
  // The permission manager outlasts the scenes, so the answer can come after this component is
  // gone; WhileAlive guards the captured `this`. A refusal opens no camera.
  const auto answered = WhileAlive([this](bool granted) {
    if (granted) Native()->Call("GetAttachmentsFromCamera");
  });
  AskForPermission("android.permission.CAMERA", "UI_NOTIFICATION_PROMPT_PERMISSION_REQUEST_CAMERA_ACCESS_DESCRIPTION",
                   answered);
}

void ImageAttachmentsPlugin::OnMessage(std::string_view operation, std::string_view path) {
  if (operation == "ImageReceivedFromCamera" || operation == "ImageReceived") _imagePath = path;
}

// Hands the received picture to the callback and deletes the file. A picture that fails is not tried again.
void ImageAttachmentsPlugin::PluginUpdate() {
  if (!_imagePath) return;
  const std::filesystem::path file = *std::exchange(_imagePath, std::nullopt);
  // Both members are emptied before the callback runs, so a new request made inside it is kept and
  // not wiped out afterwards.
  const ImageReceiver onSuccess = std::exchange(_onSuccess, {});
  try {
    if (onSuccess) onSuccess(engine::Files::Read(file));
  } catch (...) {
    engine::LogCurrentException();
    AndroidNativeInterface::Instance().ShowToast(Localization::Get("UI_NOTIFICATION_PHOTO_FAILED"), false);
  }
  // With an error code, a failed deletion is ignored and does not throw out of the frame's update.
  std::error_code ignored;
  std::filesystem::remove(file, ignored);
}

}  // namespace tessor::Android
