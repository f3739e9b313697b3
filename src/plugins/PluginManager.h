#pragma once
#include <vector>

#include "engine/Component.h"
#include "model/services/Plugins.h"

namespace tessor {

// Starts the plugins of a scene, updates them every frame and finds them by name. The plugins are components of its
// object's children, and so live as long as the manager.
class PluginManager : public engine::Component, public IPluginManager {
 public:
  static PluginManager& Instance();  // the current scene's manager; InvalidOperationError if it has none

  void RegisterPlugin(IPlugin& plugin) override;
  // Starts the plugins that have the permissions they need. Call it once, after all plugins are registered.
  void StartPluginManager();

  IPlugin& GetPlugin(std::string_view name) override;
  bool PluginLoadedAndAvailable(std::string_view name) const override;

  void OnFrame() override;

 private:
  std::vector<IPlugin*> _registeredPlugins, _availablePlugins;
  bool _pluginManagerInitialized = false;
};

}  // namespace tessor
