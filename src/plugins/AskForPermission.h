#pragma once
#include <functional>
#include <string>

namespace tessor {

// Asks the user for one permission, after an explanation where the device advises it. `explanationKey` is the
// localization key of that explanation.
void AskForPermission(const std::string& permission, const std::string& explanationKey,
                      std::function<void(bool granted)> answered);

// Shows a message in the device's own dialog, with a title and an OK button. Both texts are given by localization keys.
void ShowDeviceMessage(const std::string& titleKey, const std::string& textKey, std::function<void()> closed = {});

}  // namespace tessor
