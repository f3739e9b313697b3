#pragma once
#include <functional>

#include "math/measurements/Distance.h"

namespace tessor {

struct IPluginManager;

namespace DistanceMeterPluginManager {

// The callback gets the readings of every laser meter that was started, for as long as the meters live.
void SubscribeToReadings(IPluginManager& startedPlugins, const std::function<void(Distance)>& received);

}  // namespace DistanceMeterPluginManager
}  // namespace tessor
