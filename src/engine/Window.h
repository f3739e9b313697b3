#pragma once
#include <memory>

struct SDL_Window;

namespace tessor::engine {

struct AppSetup;
struct DeviceInfo;

// The window on the screen, with the OpenGL ES context that draws into it.
class Window {
 public:
  explicit Window(const AppSetup& setup);  // InvalidOperationError when the system gives none
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  void Measure(DeviceInfo& device) const;  // size, density, orientation and safe area
  float PixelsPerPoint() const;            // mouse positions come in points
  void Present();                          // shows what was drawn; waits for the screen

 private:
  struct Deleter {
    void operator()(SDL_Window* window) const;
  };
  std::unique_ptr<SDL_Window, Deleter> _window;
  void* _context = nullptr;
};

}  // namespace tessor::engine
