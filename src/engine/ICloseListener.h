#pragma once

namespace tessor::engine {

// A component that implements this interface decides what App::Close does, as when the user closes the window; without
// one the application quits. It is not asked when the system ends the program, as at a log-out.
struct ICloseListener {
  virtual ~ICloseListener() = default;
  virtual void OnCloseRequested() = 0;
};

}  // namespace tessor::engine
