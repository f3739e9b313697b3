/*
 * Shows the floor plan beside a form and exports a report under the typed name.
 * `OnExportButtonClick` requests the report, then asks for the storage permission, and
 * `WriteReport` stores the file. The progress indicator is also the busy flag: it blocks a second
 * export and makes `IsWorking` true, so every way out of this chain has to hide it.
 */
#include "frontend/ui/storage/FloorPlanSavePage.h"

#include <filesystem>

#include "engine/services/Files.h"
#include "frontend/drawing/CoreTexture.h"
#include "frontend/ui/storage/SaveOpenUI.h"
#include "plugins/AndroidNativeInterface.h"
#include "plugins/AndroidPermissionManager.h"
#include "plugins/AskForPermission.h"
#include "utility/Text.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

constexpr int PlanSide = 420, PlanPixels = 1024, FormLeft = PlanSide + 24;
constexpr const char* ExportFailed = "UI_SAVE_EXPORT_FAILED";

}  // namespace

void FloorPlanSavePage::AddContent() {
  engine::SceneObject& frame =
      Kit::Plate(Object(), "Plate", {.Left = 0, .Top = 0, .Width = PlanSide, .Height = PlanSide}).Object();
  _previewTexture = &Kit::Add<engine::Picture>(frame, "FloorPlan", {.Left = 4, .Right = 4, .Top = 4, .Bottom = 4});
  const auto line = [](int top, int height) {
    return Place{.Left = FormLeft, .Right = 0, .Top = top, .Height = height};
  };
  const Kit::TextLook caption{.Size = 13, .Colour = Look::Muted};
  Kit::Text(Object(), "Project name", line(0, 20), caption);
  _projectNameInput = &Kit::TextField(Object(), line(24, Look::Row));
  Kit::Text(Object(), "Folder", line(72, 20), caption);
  Kit::Text(Object(), {}, line(96, 20), {.Size = 13}).SetText(engine::Files::Documents());
  _exportButton =
      &Kit::TextButton(Object(), "Export", Kit::ButtonKind::Primary,
                       {.Right = 0, .Top = 136, .Width = 116, .Height = 36}, [this] { OnExportButtonClick(); });
  _projectNameInput->Submitted.Add([this] {
    if (_exportButton->Active()) OnExportButtonClick();
  });
  _progressIndicator =
      &Kit::Text(Object(), "UI_SAVE_PROCESSING", {.Left = FormLeft, .Right = 124, .Top = 136, .Height = 36}).Object();
}

void FloorPlanSavePage::Activate() {
  ErrorPanel->Hide();
  _progressIndicator->SetActive(false);
  _projectNameInput->SetText({});
  TakeKeys();
  const auto show = WhileAwaited([this](const Ref<ITexture>& plan) {
    if (const auto picture = As<CoreTexture>(plan)) _previewTexture->Texture = picture->Image;
  });
  Proxy().Actions.SaveUI.GetFloorPlan(PlanPixels, show);
}

// Lets go of the plan's image, which `Activate` requests anew each time.
void FloorPlanSavePage::Disabled() {
  if (_previewTexture) _previewTexture->Texture = nullptr;
}

// The button's state is derived anew in each frame, so no other method has to update it.
void FloorPlanSavePage::OnFrame() {
  Kit::Enable(*_exportButton, !Trim(_projectNameInput->Text()).empty() && !_progressIndicator->Active());
}

void FloorPlanSavePage::ShowError(const std::string& text) {
  // Without this, the page would count as working after a failure and Export would stay disabled.
  _progressIndicator->SetActive(false);
  IStoragePage::ShowError(text);
}

void FloorPlanSavePage::OnExportButtonClick() {
  // The button is disabled only in the next frame, so a second click before that has to be stopped
  // here.
  if (!IsCurrent() || _progressIndicator->Active()) return;
  if (!Proxy().Properties.MiscProperties.HasRoom()) return ShowError("This needs a room. Begin under Walls");
  _progressIndicator->SetActive(true);
  // Copied now, so that typing while the report is made can't change the name of the file.
  const std::string name = _projectNameInput->Text();
  const auto onDone = WhileAwaited([this, name](const Ref<MemoryStream>& report) {
    const auto answered = WhileAwaited([this, name, report](bool granted) {
      // Hidden whether or not permission is given. After a refusal nothing is written, and the
      // user can export again.
      _progressIndicator->SetActive(false);
      if (granted) Attempt(ExportFailed, [&] { WriteReport(name, report->Content); });
    });
    AskForPermission(AndroidPermissionConstants::EXTERNAL_STORAGE,
                     "UI_NOTIFICATION_PROMPT_PERMISSION_REQUEST_STORAGE_WRITE_DESCRIPTION", answered);
  });
  const auto onError = WhileAwaited([this](const std::string&) { ShowError(ExportFailed); });
  Attempt(ExportFailed, [&] { Proxy().Actions.SaveUI.SaveFloorPlan(ReportPaper, name, onDone, onError); });
}

void FloorPlanSavePage::WriteReport(const std::string& projectName, const Bytes& report) {
  const std::string name = projectName + ".pdf", path = AndroidNativeInterface::Instance().SaveFile(name, report);
  FinishWithoutSaving();
  // For "Flat", a path that ends in "Flat.pdf" is the normal case, while "Flat (1).pdf" would lead
  // to the message below. `AsFileName` is applied because this field has no filter, so the typed
  // name may differ from the stored one.
  if (std::filesystem::path(path).filename() == engine::Files::AsFileName(name))
    ShowToast("UI_NOTIFICATION_EXPORT_DONE", {{"name", projectName}, {"path", path}});
  else  // there is an older report of that name, which the user might send by mistake
    Tell("UI_NOTIFICATION_EXPORT_RENAMED_TITLE", "UI_NOTIFICATION_EXPORT_RENAMED_TEXT", {{"path", path}});
}

}  // namespace tessor
