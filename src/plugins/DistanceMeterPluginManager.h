#pragma once
#include <functional>
#include <string_view>
#include <type_traits>

#include "engine/Component.h"
#include "engine/Signal.h"
#include "math/measurements/Distance.h"
#include "plugins/LaserMeter.h"
#include "utility/Errors.h"

namespace tessor {

// The one place to listen to all laser meters. "DistanceReceived" gives the Distance that any of them has measured.
// "StateChanged", with a DistanceMeterDeviceState, takes callbacks too, but the meters' states are not passed on.
class DistanceMeterPluginManager : public engine::Component {
 public:
  // Subscribes to the readings of the meter plugins that are running. Call it once; a plugin started later is missed.
  void ListenToMeters(IPluginManager& startedPlugins);

  // Returns the id to pass to UnsubscribeFromEvent. An unknown `eventName`, or a T that is not the event's argument
  // type, raises an InvalidOperationError.
  template <class T>
  int SubscribeToEvent(std::string_view eventName, std::function<void(std::type_identity_t<T>)> invocation) {
    return EventNamed<T>(eventName).Add(std::move(invocation));
  }

  // Not used by the planner:
  template <class T>
  void UnsubscribeFromEvent(std::string_view eventName, int subscription) {
    EventNamed<T>(eventName).Remove(subscription);
  }

 private:
  template <class T>
  engine::Signal<T>& EventNamed(std::string_view name) {
    if constexpr (std::is_same_v<T, Distance>) {
      if (name == "DistanceReceived") return _onDistanceReceived;
    } else if constexpr (std::is_same_v<T, DistanceMeterDeviceState>) {
      if (name == "StateChanged") return _onStateChanged;
    }
    throw InvalidOperationError("No valid event name specified or invocation type invalid");
  }

  engine::Signal<Distance> _onDistanceReceived;
  engine::Signal<DistanceMeterDeviceState> _onStateChanged;
};

}  // namespace tessor
