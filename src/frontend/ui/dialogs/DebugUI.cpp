/*
 * Looks up the scene's debug component, throwing if there is none, and at creation shows its
 * button according to the app's Debug setting.
 */
#include "frontend/ui/dialogs/DebugUI.h"

#include "engine/App.h"
#include "utility/Errors.h"

namespace tessor {

DebugUI& DebugUI::Instance() {
  DebugUI* debug = engine::SceneObject::FindFirst<DebugUI>();
  if (!debug) throw InvalidOperationError("The scene has no DebugUI.");
  return *debug;
}

void DebugUI::OnCreated() { DebugButton->SetActive(engine::App::Current().Setup().Debug); }

}  // namespace tessor
