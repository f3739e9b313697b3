#pragma once
#include <functional>
#include <map>
#include <string>

#include "engine/Component.h"
#include "utility/Ref.h"

namespace tessor::engine {
class NativeClass;
}

namespace tessor {

namespace AndroidPermissionConstants {
inline const std::string EXTERNAL_STORAGE = "android.permission.WRITE_EXTERNAL_STORAGE";
inline const std::string COARSE_LOCATION = "android.permission.ACCESS_COARSE_LOCATION";
inline const std::string FINE_LOCATION = "android.permission.ACCESS_FINE_LOCATION";
inline const std::string BLUETOOTH = "android.permission.BLUETOOTH";
inline const std::string BLUETOOTH_ADMIN = "android.permission.BLUETOOTH_ADMIN";
inline const std::string BLUETOOTH_CONNECT = "android.permission.BLUETOOTH_CONNECT";
inline const std::string BLUETOOTH_SCAN = "android.permission.BLUETOOTH_SCAN";
}  // namespace AndroidPermissionConstants

// Checks and requests the permissions that the user grants the program. The component outlasts the scenes.
class AndroidPermissionManager : public engine::Component {
 public:
  static AndroidPermissionManager& Instance();  // made on first use

  bool IsPermissionGranted(const std::string& permission) const;
  bool ShouldDisplayPermissionExplanation(const std::string& permission) const;
  // The callback learns whether the permission was granted. The same permission can be requested again only after that
  // answer.
  void RequestPermission(const std::string& permission, std::function<void(bool granted)> permissionRequestResult);

  void OnCreated() override;
  void OnMessage(std::string_view operation, std::string_view text) override;

 private:
  Ref<engine::NativeClass> _native;
  std::map<std::string, int> _permissionRequestIds;  // a permission keeps its request id for the whole run
  std::map<int, std::function<void(bool)>> _permissionRequestResults;
};

}  // namespace tessor
