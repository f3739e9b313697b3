#pragma once
#include <filesystem>
#include <thread>

#include "engine/services/NativeClass.h"

namespace tessor::engine {

// A laser distance meter behind a serial device or a named pipe that gives one length a line, in metres. The user names
// the device in a preference. Without that preference the meter sends no message at all, since a "disconnected" would
// make the plugin try to connect again in every frame.
class LaserMeter : public NativeClass {
 public:
  enum class Connecting { WhenAsked, AtOnce };
  LaserMeter(std::string preference, Connecting connecting);

  NativeValue Call(std::string_view method, std::vector<NativeValue> arguments) override;

 protected:
  void OnBound() override;

 private:
  void Connect();
  void Disconnect();
  void Listen(const std::stop_token& stop, const std::filesystem::path& device) const;
  void Forward(std::string_view line) const;

  std::string _preference;
  Connecting _connecting;
  std::jthread _listener;
};

}  // namespace tessor::engine
