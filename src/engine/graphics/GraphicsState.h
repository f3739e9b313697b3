#pragma once
#include <string>

namespace tessor::engine {

// The chosen rendering quality, and what the graphics driver says about itself.
struct GraphicsState {
  int Quality = 1;  // the front end's quality level; the engine only stores it
  int Tier = 2;     // Quality + 1; only logged and shown in the debug window
  int Samples = 2;  // samples per pixel for antialiasing: 0 (off) or 2
  std::string Name, Version, Api;
  int MemoryMB = 0, ShaderLevel = 0;
  bool ComputeShaders = false;
};

}  // namespace tessor::engine
