#pragma once
#include <memory>

namespace tessor::engine {

// Holds the GPU resources of a mesh, texture or vertex list (see GpuSide). A copy of the owner starts without them, and
// so does an owner that is assigned to.
struct GpuCopy {
  mutable std::shared_ptr<void> Names = {};
  mutable std::weak_ptr<void> Context = {};  // expires with the OpenGL context, which makes Names invalid

  GpuCopy() = default;
  GpuCopy(const GpuCopy&) {}
  GpuCopy& operator=(const GpuCopy&) {
    Names = {};
    Context = {};
    return *this;
  }
};

}  // namespace tessor::engine
