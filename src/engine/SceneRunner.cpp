/*
 * Calls the components' hooks in an order that holds even when a hook changes the tree.
 * UpdateActivity and End move components from one state to the next, and ForEachCreated serves the
 * input, frame, pause and quit hooks from _created. Destroyed things stay buried until FreeEnded,
 * which must therefore not run inside a pass.
 */
#include "engine/SceneRunner.h"

#include <utility>

#include "engine/Log.h"

namespace tessor::engine {
namespace {

// A component taken off by Remove may still point to an active object, so Destroyed() has to be
// asked as well.
bool IsInActiveObject(const Component& component) {
  return !component.Destroyed() && component.Object().ActiveInTree();
}

}  // namespace

SceneRunner::SceneRunner() : _root(new SceneObject("Root", nullptr)) {}

void SceneRunner::Close() {
  for (SceneObject* tree : _root->Children()) tree->Destroy();
  FreeEnded();
}

void SceneRunner::UpdateActivity(const std::vector<Component*>& components) {
  for (Component* component : components) {
    const bool objectActive = component->_object->ActiveInTree();
    // Only an inactive object stops the routines. A component that is merely switched off itself
    // gets OnDisabled but keeps them.
    if (!objectActive) Routines.StopAll(*component);
    if (!objectActive || !component->_active) Disable(*component);
  }
  for (Component* component : components) {
    if (component->_creation != Component::Creation::Pending || !IsInActiveObject(*component)) continue;
    // Running keeps a re-entrant call from repeating OnCreated, and also holds back OnEnabled,
    // which is owed only from Done on.
    component->_creation = Component::Creation::Running;
    _created.push_back(component);
    Guard([&] { component->OnCreated(); });
    component->_creation = Component::Creation::Done;
  }
  for (Component* component : components) {
    const bool owed = component->_creation == Component::Creation::Done && component->_active && !component->_enabled;
    if (!owed || !IsInActiveObject(*component)) continue;
    component->_enabled = true;
    Guard([&] { component->OnEnabled(); });
  }
}

void SceneRunner::Disable(Component& component) {
  if (!std::exchange(component._enabled, false)) return;
  Guard([&] { component.OnDisabled(); });
}

void SceneRunner::End(const std::vector<Component*>& components) {
  for (Component* component : components) Routines.StopAll(*component);
  for (Component* component : components) Disable(*component);
  for (Component* component : components) {
    // A component still pending never had OnCreated, so it gets no OnDestroyed. One that a hook
    // removed meanwhile has had its own already.
    if (component->Destroyed() || component->_creation == Component::Creation::Pending) continue;
    Guard([&] { component->OnDestroyed(); });
  }
}

void SceneRunner::DestroyLater(SceneObject& object, double seconds) {
  _delayedEnds.push_back({&object, _time + seconds});
}

void SceneRunner::BeginFrame(double time) {
  _time = time;
  Routines.BeginFrame(time);

  // The due entries are taken out first, because the hooks run by Destroy may call DestroyLater
  // and so append to _delayedEnds.
  std::vector<DelayedEnd> due;
  std::erase_if(_delayedEnds, [&](const DelayedEnd& end) {
    if (end.Time > time) return false;
    due.push_back(end);
    return true;
  });
  for (const DelayedEnd& end : due) {
    if (end.Object) end.Object->Destroy();
  }
}

// Calls `call` for each created component. Hooks may create and destroy components meanwhile: new ones are left for the
// next pass, destroyed ones are skipped.
template <class Call>
void SceneRunner::ForEachCreated(Call call) {
  // Goes by index, since a hook that creates components can make _created grow and move its
  // storage.
  const std::size_t count = _created.size();
  for (std::size_t i = 0; i < count; ++i) {
    Component& component = *_created[i];
    if (!component.Destroyed()) Guard([&] { call(component); });
  }
}

void SceneRunner::CallInput() {
  ForEachCreated([](Component& component) {
    if (component._enabled) component.OnInput();
  });
}

void SceneRunner::CallFrame() {
  // All due OnStarted calls come before the first OnFrame. A component created during this pass is
  // not started yet, so the second pass skips it until the next frame.
  ForEachCreated([](Component& component) {
    if (component._enabled && !std::exchange(component._started, true)) component.OnStarted();
  });
  ForEachCreated([](Component& component) {
    if (component._enabled && component._started) component.OnFrame();
  });
}

void SceneRunner::CallRendered(const SceneObject& object) {
  for (Component* component : object.Components()) {
    if (!component->Destroyed() && component->_enabled) Guard([&] { component->OnRendered(); });
  }
}

void SceneRunner::CallPaused(bool paused) {
  ForEachCreated([paused](Component& component) { component.OnPaused(paused); });
}

void SceneRunner::CallQuit() {
  ForEachCreated([](Component& component) { component.OnQuit(); });
}

void SceneRunner::FreeEnded() {
  while (!_endedObjects.empty() || !_endedComponents.empty()) {  // a destructor may destroy further objects
    // Has to come first, as it reads the components that are freed at the end of this turn.
    std::erase_if(_created, [](const Component* component) { return component->Destroyed(); });
    const auto objects = std::exchange(_endedObjects, {});
    const auto components = std::exchange(_endedComponents, {});
  }
}

}  // namespace tessor::engine
