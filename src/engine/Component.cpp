/*
 * Passes changes of the active flag, and routines, to the SceneRunner of the current App, so these
 * calls need a living App once the component belongs to an object.
 */
#include "engine/Component.h"

#include "engine/Log.h"
#include "engine/SceneRunner.h"

namespace tessor::engine {

void Component::SetActive(bool active) {
  if (_active == active) return;
  _active = active;
  // Without an object yet, the component only remembers the flag.
  if (_object) SceneRunner::Current().UpdateActivity({this});
}

RoutineHandle Component::Run(Routine routine) {
  if (Destroyed() || !_object->ActiveInTree()) {
    Log(LogLevel::Warning, "A routine cannot run on the inactive object \"" + _object->Name + "\".");
    return {};
  }
  return SceneRunner::Current().Routines.Start(*this, std::move(routine));
}

void Component::StopRoutines() { SceneRunner::Current().Routines.StopAll(*this); }

StartRoutine Component::Starter() {
  return [self = Alive<Component>(this)](Routine routine) {
    if (self) self->Run(std::move(routine));
  };
}

}  // namespace tessor::engine
