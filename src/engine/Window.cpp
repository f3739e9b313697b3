#include "engine/Window.h"

#include <SDL.h>
#include <signal.h>
#include <unistd.h>

#include <algorithm>
#include <string_view>

#include "engine/App.h"
#include "engine/Log.h"
#include "engine/graphics/GlContext.h"
#include "engine/graphics/Surface.h"
#include "engine/services/Resources.h"
#include "utility/Errors.h"

namespace tessor::engine {
namespace {

[[noreturn]] void Fail(const std::string& what) { throw InvalidOperationError(what + ": " + SDL_GetError()); }

// Where SDL finds no screen, it falls back to a driver whose windows nobody sees.
bool DriverShowsWindows() {
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  return driver != "offscreen" && driver != "dummy" && driver != "evdev";
}

void StartVideo() {
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) Fail("There is no screen");
  const char* askedFor = SDL_GetHint(SDL_HINT_VIDEODRIVER);
  if (DriverShowsWindows() || (askedFor && *askedFor)) return;
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
  throw InvalidOperationError("There is no screen: neither DISPLAY nor WAYLAND_DISPLAY names one.");
}

// SDL asks the program to quit at SIGTERM, but not at SIGHUP, which it gets when its terminal is closed. That one would
// end it at once, with work that isn't stored yet. A program that is told to outlive its terminal still does.
void QuitWithTheTerminal() {
  signal(SIGPIPE, SIG_IGN);  // the log may go to a program that has ended, with the terminal or before it
  struct sigaction hangUp {};
  if (sigaction(SIGHUP, nullptr, &hangUp) != 0 || hangUp.sa_handler == SIG_IGN) return;
  hangUp.sa_handler = [](int) { raise(SIGTERM); };
  sigaction(SIGHUP, &hangUp, nullptr);
}

// When the X server ends, as after a crash of the graphics, its library ends the program inside whatever call it is in.
// SDL loads that library, and so it is asked for the function here.
void QuitWithTheScreen() {
  using Handler = int (*)(void* display);
  if (SDL_GetCurrentVideoDriver() != std::string_view("x11")) return;
  void* library = SDL_LoadObject("libX11.so.6");
  void* function = library ? SDL_LoadFunction(library, "XSetIOErrorHandler") : nullptr;
  if (!function) return;
  reinterpret_cast<Handler (*)(Handler)>(function)([](void*) -> int {
    Guard([] { App::Current().QuitAtOnce(); });
    _exit(1);
  });
}

// SDL measures windows in points. Where the desktop enlarges its programs, as under Wayland, a point has several
// pixels.
float PointsPerInch(int display) {
  float density = 0;
  return SDL_GetDisplayDPI(display, &density, nullptr, nullptr) == 0 && density > 0 ? density : DeviceInfo::UsualDpi;
}

struct Opening {
  int Width, Height;  // without the frame, which the desktop adds
  bool Maximised;
};

// The window has the size that the setup asks for, enlarged like the widgets in it. A screen with hardly more room than
// that is filled.
Opening PlanOpening(const AppSetup& setup) {
  SDL_Rect usable;
  if (!DriverShowsWindows() || SDL_GetDisplayUsableBounds(0, &usable) != 0) return {setup.Width, setup.Height, false};
  constexpr float TitleBar = 40;
  const float scale = EnlargementAt(PointsPerInch(0));
  const int width = int(float(setup.Width) * scale), height = int(float(setup.Height) * scale);
  const int widest = usable.w, highest = usable.h - int(TitleBar * scale);
  return {std::max(std::min(width, widest), setup.MinimumWidth),
          std::max(std::min(height, highest), setup.MinimumHeight), width > widest || height > highest};
}

void SetIcon(SDL_Window& window, const std::string& resource) {
  constexpr int Side = 128;
  if (const auto drawing = Resource(resource))
    SDL_SetWindowIcon(&window, ToSurface(*Texture::DrawSvg(*drawing, Side)).get());
}

}  // namespace

void Window::Deleter::operator()(SDL_Window* window) const { SDL_DestroyWindow(window); }
void Window::ContextDeleter::operator()(void* context) const { SDL_GL_DeleteContext(context); }

Window::Window(const AppSetup& setup) {
  SDL_SetHint(SDL_HINT_APP_NAME, setup.Product.c_str());
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
  SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0");  // App decides whether closing the window quits
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");   // the click that brings the window to the front counts too
  StartVideo();
  QuitWithTheTerminal();
  QuitWithTheScreen();

  static constexpr struct {
    SDL_GLattr Attribute;
    int Value;
  } Attributes[] = {{SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES},
                    {SDL_GL_CONTEXT_MAJOR_VERSION, 3},
                    {SDL_GL_CONTEXT_MINOR_VERSION, 0},
                    {SDL_GL_DEPTH_SIZE, 24}};
  for (const auto& row : Attributes) SDL_GL_SetAttribute(row.Attribute, row.Value);

  const Opening opening = PlanOpening(setup);
  const Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI |
                       (opening.Maximised ? SDL_WINDOW_MAXIMIZED : 0);
  _window.reset(SDL_CreateWindow(setup.Product.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, opening.Width,
                                 opening.Height, flags));
  if (!_window) Fail("The window cannot be opened");
  SDL_SetWindowMinimumSize(_window.get(), setup.MinimumWidth, setup.MinimumHeight);
  if (!setup.Icon.empty()) SetIcon(*_window, setup.Icon);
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
  device.Dpi = PointsPerInch(SDL_GetWindowDisplayIndex(_window.get())) * PixelsPerPoint();
}

float Window::PixelsPerPoint() const {
  int points = 0, pixels = 0;
  SDL_GetWindowSize(_window.get(), &points, nullptr);
  SDL_GL_GetDrawableSize(_window.get(), &pixels, nullptr);
  return points > 0 ? float(pixels) / float(points) : 1;
}

void Window::Present() { SDL_GL_SwapWindow(_window.get()); }

}  // namespace tessor::engine
