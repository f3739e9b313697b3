#include "frontend/ui/menus/LimitedModeUI.h"

#include "engine/App.h"
#include "frontend/ui/panel/UiHelper.h"
#include "frontend/ui/storage/AutoSaveMonitor.h"
#include "model/text/Localization.h"
#include "viewmodel/DialogParameters.h"
#include "viewmodel/UiProxy.h"
#include "viewmodel/commands/CommandTools.h"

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
  DialogParameters dialog;
  dialog.Type = DialogParameters::DialogType::Confirmation;
  dialog.DialogTitle = Localization::Get("CORE_MESSAGEBOX_LIMITED_MODE_TITLE");
  dialog.DialogText = Localization::Get("CORE_MESSAGEBOX_LIMITED_MODE_TEXT");
  dialog.DialogConfirmButtonText = Localization::Get("UI_MESSAGEBOX_BUTTON_YES");
  dialog.DialogCancelButtonText = Localization::Get("UI_MESSAGEBOX_BUTTON_NO");
  dialog.DialogConfirmAction = WhileAlive([this] {
    Hub().HideDialog();
    // Loading the scene closes the project, and the auto-saved copy has no photos and notes, so the user is asked to
    // save.
    AskToSave(Proxy().Actions.Context, LoadDatabaseProcessorScene);
  });
  dialog.DialogCancelAction = WhileAlive([this] { Hub().HideDialog(); });
  Hub().DisplayDialog(dialog);
}

}  // namespace tessor
