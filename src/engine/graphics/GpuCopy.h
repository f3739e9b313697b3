#pragma once
#include <memory>

namespace tessor::engine {

// The OpenGL side of a value in memory. A copied or replaced value starts without one.
struct GpuCopy {
  std::shared_ptr<void> Names = {};

  GpuCopy() = default;
  GpuCopy(const GpuCopy&) {}
  GpuCopy& operator=(const GpuCopy&) {
    Names = {};
    return *this;
  }
};

}  // namespace tessor::engine
