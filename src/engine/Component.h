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

// One run of a routine.
class RoutineHandle {
 public:
  RoutineHandle() = default;
  explicit RoutineHandle(std::weak_ptr<RoutineRun> run) : _run(std::move(run)) {}

  void Stop();  // a step that stops its own routine goes on to its next wait
  bool Running() const;

 private:
  std::weak_ptr<RoutineRun> _run;
};

// Behaviour of a scene object. The engine calls its hooks; an error in one is logged and ends only that call.
class Component : public Mortal {
 public:
  SceneObject& Object() const { return *_object; }  // not yet in the constructor

  bool Active() const { return _active; }  // its own switch
  void SetActive(bool active);

  // Runs the first step now and each later one in a later frame, until the component ends or its object becomes
  // inactive. On an inactive object nothing runs.
  RoutineHandle Run(Routine routine);
  void StopRoutines();
  StartRoutine Starter();  // runs routines here; does nothing once the component is gone

  // The same callback, which does nothing once the component is gone: for callbacks that may come late.
  template <class F>
  auto WhileAlive(F callback) {
    return [self = Alive<Component>(this), callback](auto&&... values) {
      if (self) callback(std::forward<decltype(values)>(values)...);
    };
  }

  virtual void OnCreated() {}    // once, at the object's first activation
  virtual void OnEnabled() {}    // whenever object and switch have become active
  virtual void OnStarted() {}    // once, before the first OnFrame
  virtual void OnInput() {}      // every frame while enabled, before any notification of the pointer
  virtual void OnFrame() {}      // every frame while enabled
  virtual void OnRendered() {}   // after the camera on the same object has drawn; draw with App::Immediate
  virtual void OnDisabled() {}   // whenever one of the two is no longer active
  virtual void OnDestroyed() {}  // once, when it ends after it was created
  virtual void OnPaused(bool /*paused*/) {}
  virtual void OnQuit() {}
  virtual void OnMessage(std::string_view /*operation*/, std::string_view /*text*/) {}
  virtual void CopyFrom(const Component& /*source*/) {}  // SceneObject::Clone: take over its state

  // Notifications of the pointer.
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
  bool _ignoredDrag = false;  // a press that nobody drags ends in a click, however far it moved
};

}  // namespace tessor::engine
