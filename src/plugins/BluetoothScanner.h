#pragma once
#include "plugins/NativePlugin.h"

namespace tessor::Android {

// Knows the names of the devices that are paired with this one: Invoke("GetDevices") gives them as texts.
class BluetoothScanner : public NativePlugin {
 public:
  std::string GetPluginName() const override { return "BSPlugin"; }
  std::vector<AndroidPermission> RequiredPermissions() const override;
  std::vector<std::any> Invoke(std::string_view methodName, const std::vector<std::any>& parameters) override;
  void PluginStart() override;

  void OnMessage(std::string_view operation, std::string_view text) override;

 protected:
  std::string NativeClassName() const override { return "com.orvane.tessor.bluetoothscannerlib.MainActivity"; }

 private:
  std::vector<std::string> _boundedDevices;
};

}  // namespace tessor::Android
