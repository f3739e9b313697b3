#pragma once

namespace tessor {

namespace engine {
class SceneObject;
}
class PluginManager;

// All plugins of the planner.
namespace DevicePlugins {

void Build(engine::SceneObject& object);  // both managers on this object, each plugin on one below
void Start(PluginManager& manager);       // those that the user allows; the rest of them can't be had in this run

}  // namespace DevicePlugins
}  // namespace tessor
