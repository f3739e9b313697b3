#include "plugins/DevicePlugins.h"

#include "engine/SceneObject.h"
#include "plugins/AndroidPermissionManager.h"
#include "plugins/BluetoothScanner.h"
#include "plugins/DistanceMeterPluginManager.h"
#include "plugins/ImageAttachmentsPlugin.h"
#include "plugins/LaserMeter.h"
#include "plugins/PluginManager.h"

namespace tessor {

// A native class sends its answers to a scene object by name, so each plugin needs an object of its own.
void DevicePlugins::Build(engine::SceneObject& object) {
  using engine::SceneObject;
  object.Add<PluginManager>();
  object.Add<DistanceMeterPluginManager>();
  for (const LaserMeter::Model* kind : {&LaserMeter::Bosch, &LaserMeter::Disto, &LaserMeter::Laserliner})
    object.AddChild(kind->PluginName, [kind](SceneObject& made) { made.Add<LaserMeter>().Kind = kind; });
  object.AddChild("BluetoothScanner", [](SceneObject& made) { made.Add<Android::BluetoothScanner>(); });
  object.AddChild("ImageAttachmentsPlugin", [](SceneObject& made) { made.Add<Android::ImageAttachmentsPlugin>(); });
}

void DevicePlugins::Start(PluginManager& manager) {
  const engine::SceneObject& object = manager.Object();
  // Scanning for Bluetooth devices can reveal where the user is, so it needs the location permission.
  if (AndroidPermissionManager::Instance().IsPermissionGranted(AndroidPermissionConstants::COARSE_LOCATION)) {
    for (LaserMeter* meter : object.Below<LaserMeter>(true)) manager.RegisterPlugin(*meter);
    for (auto* scanner : object.Below<Android::BluetoothScanner>(true)) manager.RegisterPlugin(*scanner);
  }
  for (auto* images : object.Below<Android::ImageAttachmentsPlugin>(true)) manager.RegisterPlugin(*images);
  manager.StartPluginManager();
  object.Get<DistanceMeterPluginManager>()->ListenToMeters(manager);
}

}  // namespace tessor
