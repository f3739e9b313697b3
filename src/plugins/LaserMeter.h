#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/Signal.h"
#include "engine/ui/Grid.h"
#include "math/measurements/Distance.h"
#include "plugins/NativePlugin.h"

namespace tessor {

enum class DistanceMeterDeviceState { StateNone = 0, StateListen = 1, StateConnecting = 2, StateConnected = 3 };

// A laser distance meter, read from a serial device, whose readings are used as lengths in the planner. Its events are
// "DistanceReceived" with a Distance and "StateChanged" with a DistanceMeterDeviceState.
class LaserMeter : public NativePlugin {
 public:
  enum class Connecting { ByItself, ToPairedDevices, ToAnyDevice };
  // What sets one make of meter apart from the others.
  struct Model {
    std::string PluginName, NativeClass, StatusIcon;
    std::vector<AndroidPermission> Permissions;
    Connecting Connects;
    bool LogsReadings = false;
  };
  static const Model Bosch, Disto, Laserliner;

  // These three are set by the code that builds the scene.
  const Model* Kind = nullptr;
  engine::Alive<engine::SceneObject> StatusIcon = {};  // shown while the meter is connected
  engine::Alive<engine::Grid> PluginStateIndicationOwner = {};

  void ConnectToDevice(const std::string& deviceName);  // empty: the native side chooses one
  void DisconnectCurrentDevice();

  std::string GetPluginName() const override { return Kind->PluginName; }
  std::vector<AndroidPermission> RequiredPermissions() const override { return Kind->Permissions; }
  std::vector<std::any> Invoke(std::string_view methodName, const std::vector<std::any>& parameters) override;
  int SubscribeToEvent(std::string_view eventName, std::any invocation) override;
  void UnsubscribeFromEvent(std::string_view eventName, int subscription) override;
  void PluginUpdate() override;

  void OnMessage(std::string_view operation, std::string_view text) override;
  void OnPaused(bool paused) override;
  void OnQuit() override;

 protected:
  std::string NativeClassName() const override { return Kind->NativeClass; }

 private:
  void SendDistance(std::string_view metres);
  void StateChanged(std::string_view number);
  void ShowConnected(bool connected);
  void ConnectToPairedDevices();

  engine::Signal<Distance> _onDistanceReceived;
  engine::Signal<DistanceMeterDeviceState> _onStateChanged;
  bool _connectionRequested = false, _isPaused = false;
  std::optional<std::string> _currentDevice;  // the device that a connection was last requested to
};

}  // namespace tessor
