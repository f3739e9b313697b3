/*
 * Asks for a permission in up to two steps: an explanation in a dialog, then the request itself,
 * which starts when the dialog is finished. A permission that is already granted is answered at
 * once, before AskForPermission returns.
 */
#include "plugins/AskForPermission.h"

#include "engine/services/NativeDialogs.h"
#include "model/text/Localization.h"
#include "plugins/AndroidNativeInterface.h"
#include "plugins/AndroidPermissionManager.h"

namespace tessor {

void AskForPermission(const std::string& permission, const std::string& explanationKey,
                      std::function<void(bool granted)> answered) {
  AndroidPermissionManager& manager = AndroidPermissionManager::Instance();
  if (manager.IsPermissionGranted(permission)) return answered(true);
  // The lambda holds copies, because it may run from the dialog after this function has returned
  // and its reference parameters are gone.
  const auto request = [permission, answered] {
    AndroidPermissionManager::Instance().RequestPermission(permission, answered);
  };
  if (!manager.ShouldDisplayPermissionExplanation(permission)) return request();
  ShowDeviceMessage("UI_NOTIFICATION_PROMPT_PERMISSION_REQUEST", explanationKey, request);
}

void ShowDeviceMessage(const std::string& titleKey, const std::string& textKey, std::function<void()> closed) {
  const engine::NativePrompt prompt{.Title = Localization::Get(titleKey),
                                    .Message = Localization::Get(textKey),
                                    .PositiveButton = Localization::Get("UI_MESSAGEBOX_BUTTON_OK"),
                                    .Cancellable = false,
                                    .Lines = 0};
  // The prompt hands over a text that is of no use here. `closed` is empty by default, and calling
  // an empty std::function would throw.
  const auto finished = [closed](const std::string&) {
    if (closed) closed();
  };
  AndroidNativeInterface::Instance().ShowAlertPrompt(prompt, finished);
}

}  // namespace tessor
