/*
 * Runs three makes of laser meter through one class; what differs between them sits in the Model
 * that Kind points to. Requests go out through Native(), while readings and states come back as
 * text to OnMessage, are parsed and then raised as signals. PluginUpdate requests a connection
 * until _connectionRequested is set. Kind must be set before the plugin is registered, since even
 * its name is read through it.
 */
#include "plugins/LaserMeter.h"

#include "engine/SceneObject.h"
#include "engine/services/NativeClass.h"
#include "plugins/AndroidPermissionManager.h"
#include "plugins/PluginManager.h"
#include "utility/Errors.h"
#include "utility/NumberText.h"

namespace tessor {
namespace {

using namespace AndroidPermissionConstants;

constexpr std::string_view PairedDeviceName = "DISTO";  // a paired device is a meter if its name contains this

template <class... Args>
bool TryAdd(engine::Signal<Args...>& event, const std::any& invocation, int& subscription) {
  // The pointer form of any_cast gives null for a different type, where the reference form would
  // throw. The type must match exactly: for a reading, only a std::function<void(Distance)> is
  // accepted. `subscription` is written only on success.
  const auto* callback = std::any_cast<std::function<void(Args...)>>(&invocation);
  if (callback) subscription = event.Add(*callback);
  return callback;
}

}  // namespace

const LaserMeter::Model LaserMeter::Bosch{
    "BoschLasermeter",
    "com.orvane.tessor.boschlasermeter.MainActivity",
    "BoschIcon",
    {{BLUETOOTH, true}, {BLUETOOTH_ADMIN, true}, {BLUETOOTH_CONNECT, true}, {BLUETOOTH_SCAN, true}},
    Connecting::ByItself};
const LaserMeter::Model LaserMeter::Disto{"DistoPlugin",
                                          "com.orvane.tessor.distolib.MainActivity",
                                          "LeicaIcon",
                                          {{BLUETOOTH, true}, {BLUETOOTH_ADMIN, true}},
                                          Connecting::ToPairedDevices};
const LaserMeter::Model LaserMeter::Laserliner{
    "LaserlinerPlugin",      "com.orvane.tessor.laserliner.MainActivity",
    "LaserlinerIcon",        {{BLUETOOTH, true}, {BLUETOOTH_ADMIN, true}, {COARSE_LOCATION, true}},
    Connecting::ToAnyDevice, true};

std::vector<std::any> LaserMeter::Invoke(std::string_view, const std::vector<std::any>&) {
  throw InvalidOperationError("No valid method name to invoke");
}

int LaserMeter::SubscribeToEvent(std::string_view eventName, std::any invocation) {
  int subscription = 0;
  if (eventName == "DistanceReceived" && TryAdd(_onDistanceReceived, invocation, subscription)) return subscription;
  if (eventName == "StateChanged" && TryAdd(_onStateChanged, invocation, subscription)) return subscription;
  // An unknown name ends here, and so does a known name with a callback of the wrong type. The
  // base method throws for both.
  return NativePlugin::SubscribeToEvent(eventName, invocation);
}

void LaserMeter::UnsubscribeFromEvent(std::string_view eventName, int subscription) {
  if (eventName == "DistanceReceived") return _onDistanceReceived.Remove(subscription);
  if (eventName == "StateChanged") return _onStateChanged.Remove(subscription);
  NativePlugin::UnsubscribeFromEvent(eventName, subscription);
}

void LaserMeter::ConnectToDevice(const std::string& deviceName) {
  // An empty optional means that no connection was requested yet, while an empty string is a
  // request that OnPaused has to repeat.
  _currentDevice = deviceName;
  Native()->Call("ConnectToDevice", {deviceName});
}

void LaserMeter::DisconnectCurrentDevice() { Native()->Call("DisconnectFromDevice"); }

void LaserMeter::PluginUpdate() {
  if (_connectionRequested) return;
  // A meter that connects by itself passes both tests without any request.
  if (Kind->Connects == Connecting::ToPairedDevices) ConnectToPairedDevices();
  if (Kind->Connects != Connecting::ToAnyDevice) return;
  ConnectToDevice("");
  _connectionRequested = true;
}

// Connects to each paired device whose name marks it as a meter. This is tried in every frame until one is found.
void LaserMeter::ConnectToPairedDevices() {
  auto* plugins = Object().Above<PluginManager>();
  // Until the scanner runs, the flag stays unset and the next frame looks again.
  if (!plugins || !plugins->PluginLoadedAndAvailable("BSPlugin")) return;
  for (const std::any& each : plugins->GetPlugin("BSPlugin").Invoke("GetDevices", {})) {
    // This relies on BluetoothScanner giving each name as a std::string; another type would throw
    // std::bad_any_cast.
    const auto& name = std::any_cast<const std::string&>(each);
    // The text may stand anywhere in the name, but its case matters: "DISTO 12" matches and "Disto
    // 12" does not.
    if (name.find(PairedDeviceName) == name.npos) continue;
    ConnectToDevice(name);
    _connectionRequested = true;
  }
}

void LaserMeter::OnMessage(std::string_view operation, std::string_view text) {
  if (operation == "SendDistance") SendDistance(text);
  if (operation == "StateChanged") StateChanged(text);
}

void LaserMeter::SendDistance(std::string_view metres) {
  const auto log = [this](const std::string& text) {
    if (Kind->LogsReadings) engine::Log(engine::LogLevel::Info, text);
  };
  log("Received dastance " + std::string(metres));
  // Meters write a decimal point. A reading with a comma is refused, since the comma could also separate thousands.
  const bool ambiguous = metres.find(',') != metres.npos;
  // "2.5" becomes 2.5 metres, while "2,5" leaves `length` empty and ends in the error below.
  const std::optional<float> length = ambiguous ? std::nullopt : NumberText::ReadFloat(metres);
  if (!length) {
    log("Parse distance failed");
    throw InvalidOperationError("The reading of a laser meter is no number.");
  }
  log("Parse distance succesfull " + NumberText::General(*length));
  if (_onDistanceReceived.Empty()) return;
  log("Try change in contoller ");
  _onDistanceReceived.Raise(Distance::FromM(*length));
}

void LaserMeter::StateChanged(std::string_view number) {
  // A StateNone that arrives during the pause would otherwise clear _connectionRequested, and
  // PluginUpdate could then ask for a connection while the application is paused.
  if (_isPaused) return;
  const std::optional<int> read = NumberText::ReadInt(number);
  if (!read) throw FormatError("The state of a laser meter is no number.");
  const auto state = DistanceMeterDeviceState(*read);
  // Subscribers get every state that is read, but only 0 and 3 change the icon and the connection
  // flag; 1 and 2 leave both as they are.
  _onStateChanged.Raise(state);
  if (state == DistanceMeterDeviceState::StateNone) ShowConnected(false);
  if (state == DistanceMeterDeviceState::StateConnected) ShowConnected(true);
}

void LaserMeter::ShowConnected(bool connected) {
  // After a disconnection, PluginUpdate requests a connection again.
  if (Kind->Connects == Connecting::ToAnyDevice) _connectionRequested = connected;
  // The icon is switched before the layout, so that the grid is arranged with the icon's new
  // visibility.
  if (StatusIcon) StatusIcon->SetActive(connected);
  if (PluginStateIndicationOwner) PluginStateIndicationOwner->Layout();
}

// A meter serves one program at a time, so it is disconnected while the application is paused.
void LaserMeter::OnPaused(bool paused) {
  if (Kind->Connects == Connecting::ByItself) return;
  // Set before the disconnection is requested, so that StateChanged already ignores the states
  // that follow from it.
  _isPaused = paused;
  if (!_currentDevice) return;
  if (paused) {
    DisconnectCurrentDevice();
  } else {
    // ConnectToDevice assigns to _currentDevice, so it gets a copy and not a reference to that
    // same string.
    ConnectToDevice(std::string(*_currentDevice));
  }
}

void LaserMeter::OnQuit() {
  // Native() is null if the plugin was never started, for instance because a permission was
  // missing.
  if (Kind->Connects == Connecting::ByItself && Native()) Native()->Call("DestroyBindings");
}

}  // namespace tessor
