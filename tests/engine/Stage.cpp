/*
 * Runs an App for a test, with temporary folders, a recorded log and made-up SDL input. The
 * constructor completes the setup, redirects the user's folders, loads the test's scene and runs a
 * first frame. Input functions build an SDL event, hand it to the application and then run a
 * frame, so their effect is there when they return. Positions count from the bottom here and from
 * the top in SDL, so they are flipped on the way.
 */
#include "engine/Stage.h"

#include <SDL.h>
#include <stdlib.h>

#include "engine/Log.h"
#include "engine/graphics/GlContext.h"
#include "engine/services/Files.h"
#include "engine/ui/Widget.h"

namespace tessor::engine {
namespace {

std::filesystem::path NewFolder() {
  // mkdtemp replaces the X's in place, so it needs a writable string, and it creates a folder with
  // a unique name.
  std::string path = (std::filesystem::temp_directory_path() / "stage-XXXXXX").string();
  return mkdtemp(path.data());
}

AppSetup Complete(AppSetup setup, Template scene, const std::filesystem::path& folder) {
  // Tests have no screen, and a Window uses SDL's offscreen driver only when told to.
  if (setup.Window) setenv("SDL_VIDEODRIVER", "offscreen", 0);
  // The test's scene goes to the front, since the constructor loads scene 0.
  setup.Scenes.insert(setup.Scenes.begin(), std::move(scene));
  if (setup.DataFolder.empty()) setup.DataFolder = folder / "data";
  if (setup.CacheFolder.empty()) setup.CacheFolder = folder / "cache";
  return setup;
}

// Keeps the OpenGL driver loaded: once it is unloaded, the leak detection can't tell its memory from ours.
void KeepDriverLoaded() {
  // A static local runs this once per process, however many stages are created.
  static const bool loaded = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0 && SDL_GL_LoadLibrary(nullptr) == 0;
  static_cast<void>(loaded);
}

}  // namespace

Stage::TemporaryFolder::TemporaryFolder() : Path(NewFolder()) {}
Stage::TemporaryFolder::~TemporaryFolder() { std::filesystem::remove_all(Path); }

AppSetup Stage::Windowless() {
  AppSetup setup;
  setup.Window = false;
  return setup;
}

AppSetup Stage::Windowed(int width, int height) {
  AppSetup setup;
  setup.Width = setup.MinimumWidth = width;
  setup.Height = setup.MinimumHeight = height;
  return setup;
}

Stage::LogRecorder::LogRecorder(std::vector<std::string>& lines) {
  // The names are indexed by the level and must keep the order of LogLevel. The callback refers to
  // `lines`, so the destructor has to take it out again.
  SetLogOutput([&lines](LogLevel level, std::string_view text) {
    static constexpr const char* Names[] = {"Info: ", "Warning: ", "Error: ", "Exception: "};
    lines.push_back(Names[static_cast<int>(level)] + std::string(text));
  });
}

Stage::LogRecorder::~LogRecorder() { SetLogOutput({}); }

// The folder and the log recorder are declared before the App. They are ready when it is built and
// last until it is gone, so its last lines are still recorded and its folders still exist.
Stage::Stage(Template scene, AppSetup setup) : _app(Complete(std::move(setup), std::move(scene), _folder.Path)) {
  if (_app.Setup().Window) KeepDriverLoaded();
  // Redirected before the scene loads, so its hooks already find the temporary folders.
  Folders folders = Folders::Current();
  folders.Documents = _folder.Path / "documents";
  folders.Pictures = _folder.Path / "pictures";
  Folders::Use(std::move(folders));
  _app.LoadScene(0);
  Frames();
}

void Stage::Frames(int count, double seconds) {
  for (int i = 0; i < count; ++i) _app.Frame(seconds);
}

Ref<Texture> Stage::Picture() const {
  // Binds the window first, so that its pixels are read and not those of another target.
  GlContext::Current().BindWindow();
  return GlContext::Current().ReadTarget(_app.Device.Width, _app.Device.Height);
}

void Stage::MoveTo(Float2 position) {
  SDL_Event event{};
  event.type = SDL_MOUSEMOTION;
  event.motion.x = int(position.X);
  event.motion.y = int(_app.Device.Height - position.Y);
  _app.Handle(event);
  Frames();
}

// The object must have a Widget.
void Stage::MoveTo(const SceneObject& object) { MoveTo(object.Get<Widget>()->ScreenRect().Centre()); }

void Stage::Click(const SceneObject& object, int button) {
  // Moving, pressing and releasing take a frame each, so the press and the release are seen in
  // different frames.
  MoveTo(object);
  Press(button);
  Release(button);
}

void Stage::Drag(const SceneObject& from, const SceneObject& to) {
  MoveTo(from);
  Press();
  MoveTo(to);
  Release();
}

void Stage::Press(int button) { HandleButton(button, true); }
void Stage::Release(int button) { HandleButton(button, false); }

void Stage::HandleButton(int button, bool down) {
  // `button` must be 0 to 2, for left, right and middle; SDL numbers them in another order.
  static constexpr Uint8 Buttons[] = {SDL_BUTTON_LEFT, SDL_BUTTON_RIGHT, SDL_BUTTON_MIDDLE};
  SDL_Event event{};
  event.type = down ? SDL_MOUSEBUTTONDOWN : SDL_MOUSEBUTTONUP;
  event.button.button = Buttons[button];
  // A button event carries its own position, so it repeats where the pointer already is.
  event.button.x = int(_app.Input.Position().X);
  event.button.y = int(_app.Device.Height - _app.Input.Position().Y);
  _app.Handle(event);
  Frames();
}

void Stage::Wheel(float steps) {
  SDL_Event event{};
  event.type = SDL_MOUSEWHEEL;
  event.wheel.preciseY = steps;
  _app.Handle(event);
  Frames();
}

void Stage::Type(std::string_view text) {
  HandleText(text);
  Frames();
}

void Stage::HandleText(std::string_view text) {
  for (std::size_t begin = 0; begin < text.size();) {  // one event for each UTF-8 character
    // Bytes of the form 10xxxxxx continue a character: "ö" is C3 B6, so `end` moves on from 1 to
    // 2.
    std::size_t end = begin + 1;
    while (end < text.size() && (text[end] & 0xC0) == 0x80) ++end;
    SDL_Event event{};
    event.type = SDL_TEXTINPUT;
    // One byte less than the array holds, so the zeroed event keeps its terminating null.
    text.substr(begin, end - begin).copy(event.text.text, sizeof event.text.text - 1);
    _app.Handle(event);
    begin = end;
  }
}

void Stage::Key(SDL_Keycode key, int modifiers, std::string_view text) {
  // The text goes between press and release, and the frame runs after all of them, so the
  // application gets the whole keystroke in a single frame.
  for (const SDL_EventType type : {SDL_KEYDOWN, SDL_KEYUP}) {
    SDL_Event event{};
    event.type = type;
    event.key.keysym.sym = key;
    event.key.keysym.mod = Uint16(modifiers);
    event.key.keysym.scancode = SDL_GetScancodeFromKey(key);
    _app.Handle(event);
    if (type == SDL_KEYDOWN) HandleText(text);
  }
  Frames();
}

}  // namespace tessor::engine
