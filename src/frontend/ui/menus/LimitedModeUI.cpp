#include "frontend/ui/menus/LimitedModeUI.h"

#include "engine/App.h"
#include "frontend/ui/panel/UiHelper.h"
#include "frontend/ui/storage/AutoSaveMonitor.h"
#include "viewmodel/DialogParameters.h"
#include "viewmodel/UiProxy.h"
#include "viewmodel/interactions/InteractionTools.h"

namespace tessor {
namespace {

constexpr int StartScene = 0;  // the scene that installs the catalogues

void LoadDatabaseProcessorScene() {
  if (auto* copies = engine::SceneObject::FindFirst<AutoSaveMonitor>()) copies->StorePendingChanges();
  engine::App::Current().LoadScene(StartScene);
}

}  // namespace

void LimitedModeUI::SetLimitedUIMode() {
  for (const auto& each : NormalModeUIElements) each->SetActive(false);
  for (const auto& each : LimitedModeUIElements) each->SetActive(true);
}

void LimitedModeUI::OnLimitedModeUIElementClick() {
  // Loading the scene closes the project, and the auto-saved copy has no photos and notes, so the user is asked to
  // save.
  const auto load = [this] { AskToSave(Proxy().Actions.Context, LoadDatabaseProcessorScene); };
  Hub().DisplayDialog(MakeQuestion("CORE_MESSAGEBOX_LIMITED_MODE_TITLE", "CORE_MESSAGEBOX_LIMITED_MODE_TEXT", load));
}

}  // namespace tessor
