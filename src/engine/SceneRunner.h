#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/RoutineRunner.h"
#include "engine/SceneObject.h"

namespace tessor::engine {

// Owns the scene tree and calls the hooks of its components. The memory of what has ended lasts to the end of the
// frame, so plain pointers to objects and components hold throughout a call.
class SceneRunner {
 public:
  SceneRunner();
  SceneRunner(const SceneRunner&) = delete;
  SceneRunner& operator=(const SceneRunner&) = delete;
  static SceneRunner& Current();  // of the application

  SceneObject& Root() { return *_root; }
  RoutineRunner Routines;

  // Calls the hooks that components owe after a change of activity, creation or switch. It goes by their present
  // state alone, so that a hook may cause further changes, which are complete when they return.
  void UpdateActivity(const std::vector<Component*>& components);
  void End(const std::vector<Component*>& components);  // their last hooks

  void Bury(Ref<SceneObject> object) { _endedObjects.push_back(std::move(object)); }
  void Bury(std::unique_ptr<Component> component) { _endedComponents.push_back(std::move(component)); }
  void DestroyLater(SceneObject& object, double seconds);

  void BeginFrame(double time);  // with delayed ends and the routines' clock
  void CallInput();
  void CallFrame();
  void CallRendered(const SceneObject& object);  // after its camera
  void CallPaused(bool paused);
  void CallQuit();
  void FreeEnded();
  void Close();  // ends everything

 private:
  struct DelayedEnd {
    Alive<SceneObject> Object;
    double Time;
  };
  template <class Call>
  void ForEachCreated(Call call);
  void Disable(Component& component);

  Ref<SceneObject> _root;
  std::vector<Component*> _created;  // in that order
  std::vector<DelayedEnd> _delayedEnds;
  std::vector<Ref<SceneObject>> _endedObjects;
  std::vector<std::unique_ptr<Component>> _endedComponents;
  double _time = 0;
};

}  // namespace tessor::engine
