#pragma once
#include <vector>

#include "engine/Component.h"
#include "model/services/Plugins.h"

namespace tessor {

// The plugins of a scene. They lie on objects below its own, and live as long.
class PluginManager : public engine::Component, public IPluginManager {
 public:
  static PluginManager& Instance();  // of the present scene; an InvalidOperationError when it has none

  void RegisterPlugin(IPlugin& plugin) override;
  void StartPluginManager();  // starts those that the user allows what they need; once, after all are registered

  IPlugin& GetPlugin(std::string_view name) override;
  bool PluginLoadedAndAvailable(std::string_view name) const override;

  void OnFrame() override;

 private:
  std::vector<IPlugin*> _registeredPlugins, _availablePlugins;
  bool _pluginManagerInitialized = false;
};

}  // namespace tessor
