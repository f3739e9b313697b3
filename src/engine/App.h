#pragma once
#include <filesystem>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/DeviceInfo.h"
#include "engine/SceneObject.h"
#include "engine/graphics/GraphicsState.h"
#include "engine/graphics/ImmediateDrawing.h"
#include "engine/input/InputState.h"
#include "engine/ui/PointerState.h"

union SDL_Event;

namespace tessor::engine {

// What an App is started with: the program's names, its scenes, its folders and its window.
struct AppSetup {
  std::string Company, Product, Version, Build;
  std::vector<Template> Scenes;  // LoadScene takes an index into this list
  // An empty path stands for the default: the user's data and cache folders, and the resources beside the program.
  std::filesystem::path DataFolder = {}, CacheFolder = {}, ResourceFolder = {};
  bool Window = true;  // false: no SDL video and no OpenGL
  bool Debug = false;
  int Width = 1280, Height = 800, MinimumWidth = 960, MinimumHeight = 600;
  std::string Icon = {};  // of the window: the resource of an SVG drawing, or empty
};

// The application: its frame loop, its scenes and the one instance of everything. All of it lives on one thread.
class App {
 public:
  explicit App(AppSetup setup);
  ~App();
  App(const App&) = delete;
  App& operator=(const App&) = delete;
  static App& Current();  // InvalidOperationError when there is none

  int Run();  // loads scene 0, then runs frames until Quit
  // Runs one frame: handles all queued input, in as many batches as InputQueue deals out, and then draws once.
  void Frame(double seconds);
  void Handle(const SDL_Event& event);             // queues the event for the next frame
  void LoadScene(int index);                       // replaces the scene at the next frame's start
  void Close();                                    // as when the user closes the window: an ICloseListener may object
  void Quit();                                     // ends the program after this frame
  void QuitAtOnce();                               // lets components store what they have; the program must end now
  bool OpenInBrowser(const std::string& address);  // http and https only
  // Queues a call of OnMessage for the first scene object of that name. It is delivered at the start of the next frame.
  // Any thread may post.
  void Post(std::string object, std::string operation, std::string text = {});

  bool Alone() const;  // no other copy of the program runs
  double Time() const;
  // The frame's duration in seconds. A frame updates the scene once for each batch of input (see InputQueue); this is 0
  // in all of those updates but the last.
  float FrameTime() const;
  const AppSetup& Setup() const;
  SceneObject& Scene();    // the root that LoadScene replaces
  SceneObject& Lasting();  // the root of the objects that outlast every scene

  DeviceInfo Device;  // a change takes effect in the next frame
  InputState Input;
  PointerState Pointer;
  GraphicsState Graphics;
  ImmediateDrawing Immediate;

 private:
  friend class SceneDrawing;
  friend class SceneRunner;
  friend class UserInterface;
  struct State;

  void DeliverPosted();
  void ReplaceScene();
  void RunRound(double seconds);
  void TakeWindowEvents(std::span<const SDL_Event> events);

  std::unique_ptr<State> _state;
};

}  // namespace tessor::engine
