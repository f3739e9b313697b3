#include "engine/Window.h"

#include <SDL.h>

#include "engine/App.h"
#include "engine/graphics/GlContext.h"
#include "utility/Errors.h"

namespace tessor::engine {
namespace {

[[noreturn]] void Fail(const std::string& what) { throw InvalidOperationError(what + ": " + SDL_GetError()); }

}  // namespace

void Window::Deleter::operator()(SDL_Window* window) const { SDL_DestroyWindow(window); }
void Window::ContextDeleter::operator()(void* context) const { SDL_GL_DeleteContext(context); }

Window::Window(const AppSetup& setup) {
  SDL_SetHint(SDL_HINT_APP_NAME, setup.Product.c_str());
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
  SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0");  // App decides
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) Fail("There is no screen");

  static constexpr struct {
    SDL_GLattr Attribute;
    int Value;
  } Attributes[] = {{SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES},
                    {SDL_GL_CONTEXT_MAJOR_VERSION, 3},
                    {SDL_GL_CONTEXT_MINOR_VERSION, 0},
                    {SDL_GL_DEPTH_SIZE, 24}};
  for (const auto& row : Attributes) SDL_GL_SetAttribute(row.Attribute, row.Value);

  _window.reset(SDL_CreateWindow(setup.Product.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, setup.Width,
                                 setup.Height, SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI));
  if (!_window) Fail("The window cannot be opened");
  SDL_SetWindowMinimumSize(_window.get(), setup.MinimumWidth, setup.MinimumHeight);
  _context.reset(SDL_GL_CreateContext(_window.get()));
  if (!_context) Fail("OpenGL ES 3.0 is missing");
  SDL_GL_SetSwapInterval(1);
  _drawing = std::make_unique<GlContext>();
}

Window::~Window() {
  _drawing.reset();
  _context.reset();
  _window.reset();
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::Measure(DeviceInfo& device) const {
  SDL_GL_GetDrawableSize(_window.get(), &device.Width, &device.Height);
  device.SafeArea = {0, 0, float(device.Width), float(device.Height)};
  device.Orientation = device.Width >= device.Height ? Orientation::LandscapeLeft : Orientation::Portrait;
  float density = 0;
  const bool known = SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(_window.get()), &density, nullptr, nullptr) == 0;
  device.Dpi = known ? density : 0;
}

float Window::PixelsPerPoint() const {
  int points = 0, pixels = 0;
  SDL_GetWindowSize(_window.get(), &points, nullptr);
  SDL_GL_GetDrawableSize(_window.get(), &pixels, nullptr);
  return points > 0 ? float(pixels) / float(points) : 1;
}

void Window::Present() { SDL_GL_SwapWindow(_window.get()); }

}  // namespace tessor::engine
