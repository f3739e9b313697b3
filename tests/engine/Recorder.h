#pragma once
#include <functional>
#include <string>

#include "engine/SceneObject.h"

namespace tessor::engine {

// A component that records each hook call in `Journal` and passes it on to the test's callback `Does`.
class Recorder : public Component {
 public:
  static inline std::string Journal;  // "A created, B created, "
  static std::string Take() { return std::exchange(Journal, {}); }

  std::function<void(const std::string& hook)> Does;
  int State = 0;

  void OnCreated() override { Write("created"); }
  void OnEnabled() override { Write("enabled"); }
  void OnStarted() override { Write("started"); }
  void OnDisabled() override { Write("disabled"); }
  void OnDestroyed() override { Write("destroyed"); }
  void OnPaused(bool paused) override { Write(paused ? "paused" : "resumed"); }
  void OnQuit() override { Write("quit"); }
  void OnMessage(std::string_view operation, std::string_view text) override {
    Write(std::string(operation) + "=" + std::string(text));
  }
  void CopyFrom(const Component& source) override { State = static_cast<const Recorder&>(source).State; }

 protected:
  void Write(const std::string& hook) {
    Journal += Object().Name + " " + hook + ", ";
    if (Does) Does(hook);
  }
};

// A template that adds one Recorder, with `does` as its callback.
inline Template Recording(std::function<void(const std::string& hook)> does = {}) {
  return [does](SceneObject& object) { object.Add<Recorder>().Does = does; };
}

}  // namespace tessor::engine
