#pragma once
#include <chrono>

namespace tessor {

// Monotonic time: it never jumps when the wall clock is set.
using TimePoint = std::chrono::steady_clock::time_point;
using Seconds = std::chrono::duration<double>;

struct ITimeProvider {
  virtual ~ITimeProvider() = default;
  virtual TimePoint Now() const = 0;
};

struct SystemDateTimeNowProvider : ITimeProvider {
  TimePoint Now() const override { return std::chrono::steady_clock::now(); }
};

}  // namespace tessor
