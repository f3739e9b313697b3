#pragma once
#include <functional>
#include <string>

namespace tessor {

// Asks the user for one permission, after an explanation where the device advises it. The key is that of its text.
void AskForPermission(const std::string& permission, const std::string& explanationKey,
                      std::function<void(bool granted)> answered);

// A message of the device with a title and a button.
void ShowDeviceMessage(const std::string& titleKey, const std::string& textKey, std::function<void()> closed = {});

}  // namespace tessor
