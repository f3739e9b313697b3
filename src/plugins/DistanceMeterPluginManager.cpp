/*
 * Merges the readings of the running laser meters into one signal, by subscribing the same
 * callback to each meter that is available.
 */
#include "plugins/DistanceMeterPluginManager.h"

#include "model/services/Plugins.h"

namespace tessor {

void DistanceMeterPluginManager::ListenToMeters(IPluginManager& startedPlugins) {
  const std::function<void(Distance)> received =
      WhileAlive([this](Distance reading) { _onDistanceReceived.Raise(reading); });
  for (const char* name : {"DistoPlugin", "BoschLasermeter", "LaserlinerPlugin"}) {
    // GetPlugin throws for a plugin that is not running.
    if (startedPlugins.PluginLoadedAndAvailable(name))
      startedPlugins.GetPlugin(name).SubscribeToEvent("DistanceReceived", received);
  }
}

}  // namespace tessor
