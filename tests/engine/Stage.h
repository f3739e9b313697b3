#pragma once
#include <SDL_keycode.h>

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "engine/App.h"

namespace tessor::engine {

// An application that a test drives frame by frame, with folders of its own, and without a window unless the setup
// asks for one.
class Stage {
 public:
  static AppSetup Windowless();
  static AppSetup Windowed(int width, int height);  // a setup with a window, whose pixels Picture can read
  explicit Stage(Template scene, AppSetup setup = Windowless());

  App& Application() { return _app; }
  void Frames(int count = 1, double seconds = 0.02);
  Ref<Texture> Picture() const;  // what the window shows

  // Each of the input functions below runs a frame. Positions are pixels from the bottom left.
  void MoveTo(Float2 position);
  void MoveTo(const SceneObject& object);  // moves the pointer to the centre of the object's widget
  void Press(int button = 0);
  void Release(int button = 0);
  void Click(const SceneObject& object, int button = 0);
  void Drag(const SceneObject& from, const SceneObject& to);
  void Wheel(float steps);  // up if positive
  void Type(std::string_view text);
  // `modifiers` are KMOD_CTRL and the like; `text` is what the key types, which a keyboard sends before the release.
  void Key(SDL_Keycode key, int modifiers = 0, std::string_view text = {});

  std::vector<std::string> Log;  // the lines that the engine logged, such as "Error: ..."

 private:
  class TemporaryFolder {
   public:
    TemporaryFolder();
    ~TemporaryFolder();
    const std::filesystem::path Path;
  };

  struct LogRecorder {
    explicit LogRecorder(std::vector<std::string>& lines);
    ~LogRecorder();
  };

  void HandleButton(int button, bool down);
  void HandleText(std::string_view text);

  TemporaryFolder _folder;
  LogRecorder _recorder{Log};
  App _app;
};

}  // namespace tessor::engine
