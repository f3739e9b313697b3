#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/RoutineRunner.h"
#include "engine/SceneObject.h"

namespace tessor::engine {

// Owns the scene tree and calls the hooks of its components. The memory of destroyed objects lasts to the end of the
// frame, so plain pointers to objects and components hold throughout a call.
class SceneRunner {
 public:
  SceneRunner();
  SceneRunner(const SceneRunner&) = delete;
  SceneRunner& operator=(const SceneRunner&) = delete;
  static SceneRunner& Current();  // the runner of the current App

  SceneObject& Root() { return *_root; }
  RoutineRunner Routines;

  // Calls OnDisabled, OnCreated and OnEnabled where they are due after a component was added or an active flag changed.
  // Only the components' present state counts, so a hook may change flags again and re-enter this function.
  void UpdateActivity(const std::vector<Component*>& components);
  void End(const std::vector<Component*>& components);  // stops routines; calls OnDisabled and OnDestroyed

  // Bury keeps a destroyed object or component in memory until FreeEnded.
  void Bury(Ref<SceneObject> object) { _endedObjects.push_back(std::move(object)); }
  void Bury(std::unique_ptr<Component> component) { _endedComponents.push_back(std::move(component)); }
  void DestroyLater(SceneObject& object, double seconds);

  void BeginFrame(double time);  // sets the routines' clock and carries out DestroyLater when due
  void CallInput();
  void CallFrame();
  void CallRendered(const SceneObject& object);  // after the object's camera has drawn
  void CallPaused(bool paused);
  void CallQuit();
  void FreeEnded();
  void Close();  // destroys all objects

 private:
  struct DelayedEnd {
    Alive<SceneObject> Object;
    double Time;
  };
  template <class Call>
  void ForEachCreated(Call call);
  void Disable(Component& component);

  Ref<SceneObject> _root;
  std::vector<Component*> _created;  // in the order of their OnCreated
  std::vector<DelayedEnd> _delayedEnds;
  std::vector<Ref<SceneObject>> _endedObjects;
  std::vector<std::unique_ptr<Component>> _endedComponents;
  double _time = 0;
};

}  // namespace tessor::engine
