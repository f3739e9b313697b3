/*
 * Takes plugins from registered to running and finds them by name. RegisterPlugin only notes a
 * plugin; StartPluginManager starts those whose permissions suffice and lets OnFrame begin its
 * updates. Lookups search only the available plugins, so one that was held back appears to be
 * absent.
 */
#include "plugins/PluginManager.h"

#include "engine/SceneObject.h"
#include "model/services/OrvLogger.h"
#include "plugins/AndroidPermissionManager.h"
#include "utility/Errors.h"

namespace tessor {
namespace {

IPlugin* Find(const std::vector<IPlugin*>& plugins, std::string_view name) {
  for (IPlugin* plugin : plugins) {
    if (plugin->GetPluginName() == name) return plugin;
  }
  return nullptr;
}

bool MayStart(const IPlugin& plugin) {
  for (const AndroidPermission& each : plugin.RequiredPermissions()) {
    // A permission that is not required on start never holds a plugin back: ImageAttachmentsPlugin
    // marks both of its permissions this way and starts without them.
    if (!each.IsRequiredOnStart || AndroidPermissionManager::Instance().IsPermissionGranted(each.Name)) continue;
    OrvLogger::Info("Android plugin " + plugin.GetPluginName() + " requires a " + each.Name +
                    " permission which is not granted. Plugin will not run.");
    return false;
  }
  return true;
}

}  // namespace

PluginManager& PluginManager::Instance() {
  if (auto* manager = engine::SceneObject::FindFirst<PluginManager>()) return *manager;
  throw InvalidOperationError("This scene has no plugins.");
}

void PluginManager::RegisterPlugin(IPlugin& plugin) {
  // Find returns the first match, so a second plugin of the same name could never be reached.
  if (Find(_registeredPlugins, plugin.GetPluginName()))
    throw ArgumentError("There is a plugin of this name already.", plugin.GetPluginName());
  _registeredPlugins.push_back(&plugin);
}

void PluginManager::StartPluginManager() {
  for (IPlugin* plugin : _registeredPlugins) {
    if (!MayStart(*plugin)) continue;
    // Listed before it starts, a plugin can be found by name during its own PluginStart, but those
    // registered after it cannot be found yet.
    _availablePlugins.push_back(plugin);
    plugin->PluginStart();
  }
  _pluginManagerInitialized = true;
}

IPlugin& PluginManager::GetPlugin(std::string_view name) {
  if (IPlugin* plugin = Find(_availablePlugins, name)) return *plugin;
  throw InvalidOperationError("No plugin with this name available");
}

bool PluginManager::PluginLoadedAndAvailable(std::string_view name) const { return Find(_availablePlugins, name); }

void PluginManager::OnFrame() {
  if (!_pluginManagerInitialized) return;
  for (IPlugin* plugin : _availablePlugins) plugin->PluginUpdate();
}

}  // namespace tessor
