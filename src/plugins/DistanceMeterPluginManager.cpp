#include "plugins/DistanceMeterPluginManager.h"

#include "model/services/Plugins.h"

namespace tessor {

void DistanceMeterPluginManager::SubscribeToReadings(IPluginManager& startedPlugins,
                                                     const std::function<void(Distance)>& received) {
  for (const char* name : {"DistoPlugin", "BoschLasermeter", "LaserlinerPlugin"}) {
    if (startedPlugins.PluginLoadedAndAvailable(name))
      startedPlugins.GetPlugin(name).SubscribeToEvent("DistanceReceived", received);
  }
}

}  // namespace tessor
