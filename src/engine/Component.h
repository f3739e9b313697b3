#pragma once
#include <memory>
#include <string_view>
#include <utility>

#include "engine/Alive.h"
#include "math/vectors/Float2.h"
#include "utility/Routine.h"

namespace tessor::engine {

class SceneObject;
struct RoutineRun;

// Lets the starter of a routine stop it or ask whether it still runs. The handle does not keep the routine alive.
class RoutineHandle {
 public:
  RoutineHandle() = default;
  explicit RoutineHandle(std::weak_ptr<RoutineRun> run) : _run(std::move(run)) {}

  void Stop();  // a routine that stops itself still runs on to its next co_await
  bool Running() const;

 private:
  std::weak_ptr<RoutineRun> _run;
};

// Behaviour of a scene object. The engine calls its hooks; an error in one is logged and ends only that call.
class Component : public Mortal {
 public:
  SceneObject& Object() const { return *_object; }  // must not be called in the constructor

  bool Active() const { return _active; }  // the component's own flag, whether its object is active or not
  void SetActive(bool active);

  // Runs the routine up to its first co_await now, and each later step in a later frame, until the component is
  // destroyed or its object becomes inactive. On an inactive object nothing runs.
  RoutineHandle Run(Routine routine);
  void StopRoutines();
  StartRoutine Starter();  // a callback that calls Run, and does nothing once the component is destroyed

  // Wraps a callback so that it does nothing once this component is destroyed: for answers that may come late.
  template <class F>
  auto WhileAlive(F callback) {
    return [self = Alive<Component>(this), callback](auto&&... values) {
      if (self) callback(std::forward<decltype(values)>(values)...);
    };
  }

  virtual void OnCreated() {}    // once, at the object's first activation
  virtual void OnEnabled() {}    // whenever the component and its object have both become active
  virtual void OnStarted() {}    // once, before the first OnFrame
  virtual void OnInput() {}      // like OnFrame, but before pointer hooks such as OnPress are called
  virtual void OnFrame() {}      // while enabled: once for each InputQueue::TakeRound, at least once a frame
  virtual void OnRendered() {}   // after the camera on the same object has drawn; draw with App::Immediate
  virtual void OnDisabled() {}   // whenever the component or its object stops being active
  virtual void OnDestroyed() {}  // once, on destruction, and only if OnCreated has run
  virtual void OnPaused(bool /*paused*/) {}
  virtual void OnQuit() {}
  virtual void OnMessage(std::string_view /*operation*/, std::string_view /*text*/) {}
  virtual void CopyFrom(const Component& /*source*/) {}  // copies the original's state for SceneObject::Clone

  // PointerState calls these hooks on the components of the object that the pointer acts on.
  virtual void OnPress(bool /*down*/) {}
  virtual void OnClick() {}
  virtual void OnDoubleClick() {}
  virtual void OnHover(bool /*over*/) {}
  virtual void OnSelect(bool /*selected*/) {}
  virtual void OnTooltip(bool /*shown*/) {}
  virtual void OnDragStart() {}
  virtual void OnDrag(Float2 /*pixels*/) { _ignoredDrag = true; }
  virtual void OnDragEnd() {}
  virtual void OnDragOver() {}
  virtual void OnWheel(float /*steps*/) {}

 private:
  friend class SceneObject;
  friend class SceneRunner;
  friend class PointerState;
  enum class Creation { Pending, Running, Done };

  SceneObject* _object = nullptr;
  Creation _creation = Creation::Pending;
  bool _active = true, _enabled = false, _started = false;
  // Set by the default OnDrag. A press whose drag no component handles ends in a click, however far it moved.
  bool _ignoredDrag = false;
};

}  // namespace tessor::engine
