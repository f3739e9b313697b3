#pragma once
#include <memory>

namespace tessor::engine {

// The OpenGL side of a value in memory. A copied or replaced value starts without one.
struct GpuCopy {
  mutable std::shared_ptr<void> Names = {};
  mutable std::weak_ptr<void> Context = {};  // gone: the names mean nothing any more

  GpuCopy() = default;
  GpuCopy(const GpuCopy&) {}
  GpuCopy& operator=(const GpuCopy&) {
    Names = {};
    Context = {};
    return *this;
  }
};

}  // namespace tessor::engine
