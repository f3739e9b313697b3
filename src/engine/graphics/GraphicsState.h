#pragma once
#include <string>

namespace tessor::engine {

// Quality and facts of the graphics.
struct GraphicsState {
  int Quality = 1;  // any level is kept
  int Tier = 2;     // 1 to 3
  int Samples = 2;  // 0 or 2
  std::string Name, Version, Api;
  int MemoryMB = 0, ShaderLevel = 0;
  bool ComputeShaders = false;
};

}  // namespace tessor::engine
