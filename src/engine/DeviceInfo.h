#pragma once
#include <string>
#include <string_view>

#include "engine/Rect.h"

namespace tessor::engine {

enum class Network { None, Carrier, Local };
enum class Orientation { Portrait = 1, UpsideDown, LandscapeLeft, LandscapeRight };

// Facts of the device. An App with a window fills them, tests set them.
struct DeviceInfo {
  int Width = 1280, Height = 800;  // of the window, in pixels
  float Dpi = 0;                   // 0: unknown
  Rect SafeArea{0, 0, 1280, 800};
  engine::Orientation Orientation = engine::Orientation::LandscapeLeft;
  bool HandHeld = false;
  engine::Network Network = engine::Network::Local;
  std::string Language = "English";  // by its English name
  std::string Model, System, Processor;
  int Cores = 1, MemoryMB = 4096;
};

void ReadSystem(DeviceInfo& device);  // all but the window's measures
Network FindNetwork();
std::string LanguageName(std::string_view code);  // "de": "German"

}  // namespace tessor::engine
