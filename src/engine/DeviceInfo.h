#pragma once
#include <string>
#include <string_view>

#include "engine/Rect.h"

namespace tessor::engine {

enum class Network { None, Carrier, Local };
enum class Orientation { Portrait = 1, UpsideDown, LandscapeLeft, LandscapeRight };

// What is known about the device and its window. An App with a window fills the fields in; tests set them by hand.
struct DeviceInfo {
  static constexpr float UsualDpi = 96;  // assumed where the screen doesn't tell its density

  int Width = 1280, Height = 800;  // of the window, in pixels
  float Dpi = UsualDpi;
  Rect SafeArea{0, 0, 1280, 800};
  engine::Orientation Orientation = engine::Orientation::LandscapeLeft;
  bool HandHeld = false;
  engine::Network Network = engine::Network::Local;
  std::string Language = "English";  // by its English name
  std::string Model, System, Processor;
  int Cores = 1, MemoryMB = 4096;

  bool InternetAvailable() const { return Network != engine::Network::None; }  // asks only for a network
};

// Fills in all fields but the size, DPI, safe area and orientation, which Window::Measure sets.
void ReadSystem(DeviceInfo& device);
Network FindNetwork();
// How much larger than usual the widgets are on a screen of this density. It goes up in steps, so that a slightly
// denser screen stays at 1.
float EnlargementAt(float dpi);
std::string LanguageName(std::string_view code);  // gives "German" for "de"

}  // namespace tessor::engine
