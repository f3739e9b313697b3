#pragma once
#include <memory>

struct SDL_Window;

namespace tessor::engine {

struct AppSetup;
struct DeviceInfo;
class GlContext;

// The window on the screen, with the OpenGL ES context that draws into it.
class Window {
 public:
  explicit Window(const AppSetup& setup);  // raises an InvalidOperationError if the window can't be opened
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  void Measure(DeviceInfo& device) const;  // size, density, orientation and safe area
  float PixelsPerPoint() const;            // converts SDL's mouse positions, which are in points, to pixels
  GlContext& Drawing() { return *_drawing; }
  void Present();  // swaps the buffers and waits for vsync

 private:
  struct Deleter {
    void operator()(SDL_Window* window) const;
  };
  std::unique_ptr<SDL_Window, Deleter> _window;
  struct ContextDeleter {
    void operator()(void* context) const;
  };
  std::unique_ptr<void, ContextDeleter> _context;
  std::unique_ptr<GlContext> _drawing;
};

}  // namespace tessor::engine
