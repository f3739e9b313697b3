/*
 * Collects the names of paired devices, which the native side sends one message at a time.
 * PluginStart asks for the list, and Invoke returns whatever has arrived so far, so its result can
 * be empty at first.
 */
#include "plugins/BluetoothScanner.h"

#include "engine/services/NativeClass.h"
#include "plugins/AndroidPermissionManager.h"
#include "utility/Errors.h"

namespace tessor::Android {

std::vector<AndroidPermission> BluetoothScanner::RequiredPermissions() const {
  return {{AndroidPermissionConstants::BLUETOOTH, true}, {AndroidPermissionConstants::BLUETOOTH_ADMIN, true}};
}

std::vector<std::any> BluetoothScanner::Invoke(std::string_view methodName, const std::vector<std::any>&) {
  if (methodName != "GetDevices") throw InvalidOperationError("No method exists with this name");
  return std::vector<std::any>(_boundedDevices.begin(), _boundedDevices.end());
}

void BluetoothScanner::PluginStart() {
  // The base method binds the native class, so Native() is null until it has run.
  NativePlugin::PluginStart();
  Native()->Call("CreateBondedDevicesList");
}

void BluetoothScanner::OnMessage(std::string_view operation, std::string_view text) {
  if (operation == "AddDeviceName") _boundedDevices.emplace_back(text);
}

}  // namespace tessor::Android
