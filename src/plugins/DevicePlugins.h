#pragma once

namespace tessor {

namespace engine {
class SceneObject;
}
class PluginManager;

// Creates and starts the planner's plugins: the laser meters, the Bluetooth scanner and the camera.
namespace DevicePlugins {

// Adds the components that manage the plugins to `object`, and each plugin to a child of its own.
void Build(engine::SceneObject& object);
// Starts the plugins whose permissions are granted. The others stay unavailable until the program is restarted.
void Start(PluginManager& manager);

}  // namespace DevicePlugins
}  // namespace tessor
