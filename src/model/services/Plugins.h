#pragma once
#include <any>
#include <string>
#include <string_view>
#include <vector>

namespace tessor {

struct AndroidPermission {
  std::string Name;
  bool IsRequiredOnStart = false;  // the plugin isn't started unless this permission is granted
};

struct IAndroidPlugin {
  virtual ~IAndroidPlugin() = default;
  virtual std::vector<AndroidPermission> RequiredPermissions() const = 0;
};

// A feature of the device: a laser meter, the list of Bluetooth devices, the camera.
struct IPlugin : IAndroidPlugin {
  virtual std::string GetPluginName() const = 0;
  virtual std::vector<std::any> Invoke(std::string_view methodName, const std::vector<std::any>& parameters) = 0;

  // `invocation` holds a std::function of the event's type. Returns the id to pass to UnsubscribeFromEvent.
  virtual int SubscribeToEvent(std::string_view eventName, std::any invocation) = 0;
  virtual void UnsubscribeFromEvent(std::string_view eventName, int subscription) = 0;

  virtual void PluginStart() = 0;
  virtual void PluginUpdate() = 0;  // once a frame after the start
};

struct IPluginManager {
  virtual ~IPluginManager() = default;
  // Raises an InvalidOperationError unless the plugin was started: ask PluginLoadedAndAvailable first.
  virtual IPlugin& GetPlugin(std::string_view name) = 0;
  virtual void RegisterPlugin(IPlugin& plugin) = 0;
  virtual bool PluginLoadedAndAvailable(std::string_view name) const = 0;
};

}  // namespace tessor
