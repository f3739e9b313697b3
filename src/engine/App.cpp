#include "engine/App.h"

#include <SDL.h>
#include <malloc.h>

#include <algorithm>
#include <chrono>
#include <functional>
#include <mutex>
#include <optional>
#include <thread>
#include <utility>

#include "engine/ICloseListener.h"
#include "engine/Log.h"
#include "engine/SceneRunner.h"
#include "engine/Window.h"
#include "engine/graphics/GlContext.h"
#include "engine/graphics/SceneDrawing.h"
#include "engine/input/InputQueue.h"
#include "engine/services/DesktopClasses.h"
#include "engine/services/Files.h"
#include "engine/services/HttpRequest.h"
#include "engine/services/NativeClass.h"
#include "engine/ui/UserInterface.h"
#include "engine/ui/WidgetRenderer.h"
#include "utility/Errors.h"

namespace tessor::engine {
namespace {

constexpr double NetworkCheckInterval = 2;  // seconds
constexpr double ShortestFrame = 0.008;     // seconds; limits the frame rate where there is no vsync

App* current = nullptr;

struct Message {
  std::string Object, Operation, Text;
};

// Each change to a large floor frees megabytes of vertices and asks for as many again. By default the allocator hands
// such blocks back to the system, and every page of the next ones costs a page fault.
void KeepFreedMemoryForReuse() {
  constexpr int Megabyte = 1 << 20;
  mallopt(M_MMAP_THRESHOLD, 32 * Megabyte);
  mallopt(M_TRIM_THRESHOLD, 256 * Megabyte);
}

void SettleFolders(const AppSetup& setup) {
  Folders folders = Folders::OfUser(setup.Company, setup.Product);
  if (!setup.DataFolder.empty()) folders.Data = setup.DataFolder;
  if (!setup.CacheFolder.empty()) folders.Cache = setup.CacheFolder;
  if (!setup.ResourceFolder.empty()) folders.Resources = setup.ResourceFolder;
  Folders::Use(std::move(folders));
}

// Returns whether an ICloseListener has taken over the request to close. One that throws counts as absent, or it would
// keep the window open for ever.
bool AskCloseListener() {
  ICloseListener* listener = SceneObject::FindFirst<ICloseListener>();
  if (!listener) return false;
  bool asked = false;
  Guard([&] {
    listener->OnCloseRequested();
    asked = true;
  });
  return asked;
}

bool IsWebAddress(std::string_view address) {
  const bool printable = std::ranges::all_of(address, [](unsigned char c) { return c > ' ' && c != 0x7F; });
  return printable && (address.starts_with("https://") || address.starts_with("http://"));
}

// How many seconds the loop waits for an event before it runs a frame anyway. Animations end within two seconds of the
// last input; after that, frames are only needed to let the text cursor blink for a while.
double LengthOfFrame(double idleSeconds, bool isShown) {
  if (idleSeconds > 20) return 5;
  if (idleSeconds > 2) return 0.5;
  return isShown ? 0 : 0.1;
}

bool IsAnythingHeld() {
  int count = 0;
  const Uint8* keys = SDL_GetKeyboardState(&count);
  return SDL_GetMouseState(nullptr, nullptr) != 0 || std::any_of(keys, keys + count, std::identity());
}

// SDL timestamps an event when it is polled, which can be a whole slow frame after it happened. A mouse press therefore
// gets the time of the previous poll, `lastLook`, or a slow frame would split a double click into two single clicks.
void HandleWaitingEvents(App& app, Uint32 lastLook) {
  for (SDL_Event event; SDL_PollEvent(&event);) {
    if (event.type == SDL_MOUSEBUTTONDOWN) event.common.timestamp = lastLook;
    app.Handle(event);
  }
}

}  // namespace

struct App::State {
  explicit State(AppSetup setup) : Setup(std::move(setup)), Lock(Folders::Current().Cache / "running") {}

  AppSetup Setup;
  FileLock Lock;  // held by one of the running copies of the program
  std::unique_ptr<engine::Window> Window;
  SceneDrawing Drawing;
  UserInterface Interface;
  std::unique_ptr<WidgetRenderer> Widgets;
  SceneRunner Scenes;
  Alive<SceneObject> Scene, Lasting;
  std::optional<int> RequestedScene;

  std::mutex PostedMutex;
  std::vector<Message> Posted;
  InputQueue Events;

  double Time = 0, FrameTime = 0, NetworkChecked = 0;
  double LastBusy = 0;  // the time of the last frame that had input or unfinished work
  double Rested = 0;    // how long the program has waited for an event since the last frame
  bool Hidden = false;  // frames still run, but nothing is drawn
  bool Paused = false, QuitRequested = false, Ended = false;
};

App::App(AppSetup setup) {
  if (current) throw InvalidOperationError("There is an application already.");
  KeepFreedMemoryForReuse();
  SettleFolders(setup);
  _state = std::make_unique<State>(std::move(setup));
  _state->Lock.Take();
  if (_state->Setup.Window) {
    _state->Window = std::make_unique<Window>(_state->Setup);
    ReadSystem(Device);
    _state->Window->Measure(Device);
    _state->Window->Drawing().Describe(Graphics);
    _state->Widgets = std::make_unique<WidgetRenderer>();
  }
  current = this;

  NativeClass::DeliverBy([this](const std::string& owner, std::string operation, std::string text) {
    Post(owner, std::move(operation), std::move(text));
  });
  RegisterDesktopClasses();
  _state->Lasting = &_state->Scenes.Root().AddChild("Lasting");
  _state->Scene = &_state->Scenes.Root().AddChild("Scene");
}

App::~App() {
  _state->Scenes.Close();
  Input.ShowCursor();  // frees a custom cursor while the window still exists
  NativeClass::DeliverBy({});
  current = nullptr;
}

App& App::Current() {
  if (!current) throw InvalidOperationError("There is no application.");
  return *current;
}

SceneRunner& SceneRunner::Current() { return App::Current()._state->Scenes; }
SceneDrawing& SceneDrawing::Current() { return App::Current()._state->Drawing; }
UserInterface& UserInterface::Current() { return App::Current()._state->Interface; }

int App::Run() {
  using Clock = std::chrono::steady_clock;
  using Seconds = std::chrono::duration<double>;
  State& state = *_state;

  LoadScene(0);
  Clock::time_point last = Clock::now();
  Uint32 lastLook = 0;  // when events were last polled, in SDL ticks
  const auto restOf = [&last](double frame) {
    return std::chrono::ceil<std::chrono::milliseconds>(Seconds(frame) - (Clock::now() - last));
  };
  while (!state.Ended) {
    std::this_thread::sleep_for(restOf(ShortestFrame));
    if (state.Window) {
      if (IsAnythingHeld()) state.LastBusy = state.Time;
      const double frame = LengthOfFrame(state.Time - state.LastBusy, !state.Paused && !state.Hidden);
      if (const int milliseconds = int(restOf(frame).count()); milliseconds > 0) {
        const Clock::time_point start = Clock::now();
        SDL_WaitEventTimeout(nullptr, milliseconds);
        state.Rested = Seconds(Clock::now() - start).count();
        lastLook = SDL_GetTicks();
      }
      HandleWaitingEvents(*this, std::exchange(lastLook, SDL_GetTicks()));
    }
    const Clock::time_point now = Clock::now();
    Frame(Seconds(now - std::exchange(last, now)).count());
  }
  return 0;
}

void App::Frame(double seconds) {
  State& state = *_state;
  // The time spent waiting for events is left out of FrameTime. Otherwise the click that ends the wait would skip its
  // animation, and a fast device would look slow.
  const double busySeconds = seconds - std::exchange(state.Rested, 0);
  state.FrameTime = busySeconds;
  state.Time += seconds;

  DeliverPosted();
  state.Scenes.BeginFrame(state.Time);
  HttpRequest::Advance();
  ReplaceScene();

  RunRound(busySeconds);
  while (!state.Events.IsEmpty()) {
    state.Scenes.BeginFrame(state.Time);
    RunRound(busySeconds);
  }

  if (!state.Hidden) {
    if (state.Window) state.Window->Drawing().ClearWindow();
    state.Drawing.DrawFrame();
    if (state.Widgets) state.Widgets->Draw(state.Interface);
  }

  state.Scenes.Routines.ContinueAtFrameEnd();
  if (state.Scenes.Routines.IsBusy() || state.Drawing.IsBusy()) state.LastBusy = state.Time;
  // A Wayland desktop that ends asks its programs to quit. SDL would wait for it without end here.
  if (state.Window && !state.Paused && !state.Hidden && !state.QuitRequested) state.Window->Present();
  if (state.QuitRequested) QuitAtOnce();
  state.Scenes.FreeEnded();
  if (state.Window) state.Window->Drawing().DeleteUnused();
}

// Runs the hooks for one round of input. Components see a round as a frame, but only the last round of a frame is
// drawn, and only that one has a FrameTime, so that animations advance once a frame.
void App::RunRound(double seconds) {
  State& state = *_state;
  const std::vector<SDL_Event> events = state.Events.TakeRound();
  if (!events.empty()) state.LastBusy = state.Time;
  state.FrameTime = state.Events.IsEmpty() ? seconds : 0;
  TakeWindowEvents(events);
  const float pixelsPerPoint = state.Window ? state.Window->PixelsPerPoint() : 1;
  Input.Update(events, {pixelsPerPoint, Device.Width, Device.Height}, state.FrameTime);

  Pointer.Look(Input, state.Interface);
  state.Scenes.CallInput();
  Pointer.Notify(Input, state.Interface);

  state.Scenes.CallFrame();
  state.Scenes.Routines.Continue();
  state.Interface.Layout();
}

void App::Handle(const SDL_Event& event) { _state->Events.Add(event); }

void App::TakeWindowEvents(std::span<const SDL_Event> events) {
  State& state = *_state;
  for (const SDL_Event& event : events) {
    if (event.type == SDL_QUIT) Quit();
    if (event.type != SDL_WINDOWEVENT) continue;
    if (event.window.event == SDL_WINDOWEVENT_CLOSE) Close();
    if (event.window.event == SDL_WINDOWEVENT_HIDDEN) state.Hidden = true;
    if (event.window.event == SDL_WINDOWEVENT_SHOWN) state.Hidden = false;
    const bool minimised = event.window.event == SDL_WINDOWEVENT_MINIMIZED;
    const bool restored =
        event.window.event == SDL_WINDOWEVENT_RESTORED || event.window.event == SDL_WINDOWEVENT_MAXIMIZED;
    if (state.Paused ? restored : minimised) {
      state.Paused = minimised;
      state.Scenes.CallPaused(minimised);
    }
  }
  if (state.Window) {
    state.Window->Measure(Device);
    if (state.Time - state.NetworkChecked >= NetworkCheckInterval) {
      state.NetworkChecked = state.Time;
      Device.Network = FindNetwork();
    }
  }
}

void App::LoadScene(int index) {
  if (index < 0 || index >= int(_state->Setup.Scenes.size())) throw ArgumentOutOfRangeError("index");
  _state->RequestedScene = index;
}

void App::ReplaceScene() {
  State& state = *_state;
  const std::optional<int> requested = std::exchange(state.RequestedScene, std::nullopt);
  if (!requested) return;
  if (state.Scene) state.Scene->Destroy();
  SceneObject& scene = state.Scenes.Root().AddChild("Scene", {}, false);
  state.Scene = &scene;  // set first, since the hooks of the new scene may call Scene()
  const Template& content = state.Setup.Scenes[*requested];
  if (content) Guard([&] { content(scene); });
  scene.SetActive(true);
}

void App::Post(std::string object, std::string operation, std::string text) {
  const std::lock_guard lock(_state->PostedMutex);
  _state->Posted.push_back({std::move(object), std::move(operation), std::move(text)});
  SDL_Event wakeUp{.type = SDL_USEREVENT};
  if (_state->Setup.Window) SDL_PushEvent(&wakeUp);
}

void App::DeliverPosted() {
  std::vector<Message> messages;
  {
    const std::lock_guard lock(_state->PostedMutex);
    messages.swap(_state->Posted);
  }
  for (const Message& message : messages) {
    if (SceneObject* object = SceneObject::Find(message.Object)) {
      object->Send(message.Operation, message.Text);
    } else {
      Log(LogLevel::Warning, "No object \"" + message.Object + "\" takes the message \"" + message.Operation + "\".");
    }
  }
}

void App::Close() {
  if (!AskCloseListener()) Quit();
}

void App::Quit() { _state->QuitRequested = true; }

void App::QuitAtOnce() {
  if (!std::exchange(_state->Ended, true)) _state->Scenes.CallQuit();
}

bool App::OpenInBrowser(const std::string& address) {
  return IsWebAddress(address) && SDL_OpenURL(address.c_str()) == 0;
}

bool App::Alone() const { return _state->Lock.Take() == FileLock::Result::Taken; }
double App::Time() const { return _state->Time; }
float App::FrameTime() const { return float(_state->FrameTime); }
const AppSetup& App::Setup() const { return _state->Setup; }
SceneObject& App::Scene() { return *_state->Scene; }
SceneObject& App::Lasting() { return *_state->Lasting; }

}  // namespace tessor::engine
