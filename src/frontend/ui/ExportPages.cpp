/*
 * Has the project turned into a PDF report, and either writes it to a file or sends it by e-mail
 * together with the project. Both pages let the planner make the report and go on in callbacks
 * bound to the life of the page. The export page then asks for the storage permission; the mail
 * page first gets the project through an event and fills its message in two steps. Success ends in
 * the save callback, a failure in the error panel.
 */
#include "frontend/ui/ExportPages.h"

#include "catalogue/protocol/EmailMessage.pb.h"
#include "frontend/CoreTexture.h"
#include "frontend/Deployment.h"
#include "frontend/storage/EmailDeliveryService.h"
#include "frontend/storage/HalcyraStorageSaveProvider.h"
#include "frontend/ui/AutoCompleteDropdown.h"
#include "model/Localization.h"
#include "model/Settings.h"
#include "plugins/AndroidNativeInterface.h"
#include "plugins/AndroidPermissionManager.h"
#include "plugins/AskForPermission.h"
#include "utility/Text.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

constexpr int PlanSide = 420, PlanPixels = 1024, FormLeft = PlanSide + 24, ButtonWidth = 116, ButtonHeight = 36;
// A4 in landscape, for the reports of both pages.
constexpr Distance2 ReportPaper = Distance2::FromMM(297, 210);

engine::TextInput& AddProjectName(engine::SceneObject& page, int left, int top) {
  Kit::Text(page, "Project name", {.Left = left, .Right = 0, .Top = top, .Height = 20},
            {.Size = 13, .Colour = Look::Muted});
  return Kit::TextField(page, {.Left = left, .Right = 0, .Top = top + 24, .Height = Look::Row});
}

bool IsBlank(const std::string& text) { return Trim(text).empty(); }

// `place` is the marker in the translated text that gives way to `value`, such as %path% or
// %email%.
void ShowToast(const char* key, const std::string& name, const char* place, const std::string& value) {
  std::string text = Localization::Get(key);
  ReplaceAll(text, "%name%", name);
  ReplaceAll(text, place, value);
  AndroidNativeInterface::Instance().ShowToast(text, false);
}

}  // namespace

void FloorPlanSavePage::AddContent() {
  _previewTexture =
      &Kit::Add<engine::Picture>(Object(), "FloorPlan", {.Left = 0, .Top = 0, .Width = PlanSide, .Height = PlanSide});
  _projectNameInput = &AddProjectName(Object(), FormLeft, 0);
  _exportButton = &Kit::TextButton(Object(), "Export", Kit::ButtonKind::Primary,
                                   {.Right = 0, .Top = 72, .Width = ButtonWidth, .Height = ButtonHeight},
                                   [this] { OnExportButtonClick(); });
}

void FloorPlanSavePage::Initialize(const StorageCallbacks& callbacks) {
  // std::get throws if these are the callbacks for opening, so the page belongs only in a dialog
  // for saving.
  _callbacks = std::get<SaveRoomUICallbacks>(callbacks);
}

void FloorPlanSavePage::OnEnabled() {
  ErrorPanelObject->SetActive(false);
  _projectNameInput->SetText({});
  Proxy().Actions.SaveUI.GetFloorPlan(PlanPixels, WhileAlive([this](const Ref<ITexture>& plan) {
                                        // Another kind of texture gives null here, and the picture
                                        // stays as it is.
                                        if (const auto picture = As<CoreTexture>(plan))
                                          _previewTexture->Texture = picture->Image;
                                      }));
}

void FloorPlanSavePage::OnDisabled() {
  // Lets go of the plan while the page is hidden. The check covers a picture that was destroyed
  // before its page.
  if (_previewTexture) _previewTexture->Texture = nullptr;
}

// Tested in every frame, so no change of the text has to be reported. A name of nothing but spaces
// counts as blank.
void FloorPlanSavePage::OnFrame() { Kit::Enable(*_exportButton, !IsBlank(_projectNameInput->Text())); }

void FloorPlanSavePage::OnExportButtonClick() {
  // Taken at the click: the report and the answer about the permission may come later, and typing
  // in between must not change the file's name.
  const std::string name = _projectNameInput->Text();
  const auto onDone = WhileAlive([this, name](const Ref<MemoryStream>& report) {
    const auto answered = WhileAlive([this, name, report](bool granted) {
      // If the permission is refused, nothing is written and the page stays open.
      if (granted) WriteReport(name, report->Content);
    });
    AskForPermission(AndroidPermissionConstants::EXTERNAL_STORAGE,
                     "UI_NOTIFICATION_PROMPT_PERMISSION_REQUEST_STORAGE_WRITE_DESCRIPTION", answered);
  });
  const auto onError = WhileAlive([this](const std::string&) { ErrorPanelObject->SetActive(true); });
  Proxy().Actions.SaveUI.SaveFloorPlan(ReportPaper, name, onDone, onError);
}

void FloorPlanSavePage::WriteReport(const std::string& projectName, const Bytes& report) {
  std::string path;
  // Only the writing is guarded, so an exception from the save callback is not taken for a failed
  // export. The path is declared outside because the toast shows it.
  try {
    path = AndroidNativeInterface::Instance().SaveFile(projectName + ".pdf", report);
  } catch (...) {
    engine::LogCurrentException();
    return ErrorPanelObject->SetActive(true);
  }
  ShowToast("UI_NOTIFICATION_EXPORT_DONE", projectName, "%path%", path);
  const auto saved = _callbacks.SaveCallback;  // it may open this dialog again
  saved();
}

void SendToEmailSavePage::AddContent() {
  Kit::Text(Object(), "Address", {.Left = 0, .Right = 0, .Top = 0, .Height = 20}, {.Size = 13, .Colour = Look::Muted});
  _emailInput = &AddressField::Build(Object(), {.Left = 0, .Right = 0, .Top = 24, .Height = Look::Row});
  AutoCompleteDropdown::Build(*_emailInput->Object().Get<engine::TextInput>(), "EMAIL");
  _projectNameInput = &AddProjectName(Object(), 0, 88);
  _sendButton = &Kit::TextButton(Object(), "Send", Kit::ButtonKind::Primary,
                                 {.Right = 0, .Top = 160, .Width = ButtonWidth, .Height = ButtonHeight},
                                 [this] { OnSendEmailClick(); });
  // Both messages share the place to the left of the button: 116 + 16 = 132 from the right edge
  // leaves a gap of 16.
  const Place message{.Left = 0, .Right = ButtonWidth + 16, .Top = 160, .Height = ButtonHeight};
  _progressIndicator = &Kit::Text(Object(), "UI_SAVE_PROCESSING", message).Object();
  _invalidProtocolPanel =
      &Kit::Text(Object(), "The service needs a newer version of the planner.", message, {.Colour = Look::Danger})
           .Object();
}

void SendToEmailSavePage::Initialize(const StorageCallbacks& callbacks) {
  _callbacks = std::get<SaveRoomUICallbacks>(callbacks);
}

void SendToEmailSavePage::OnEnabled() {
  // Subscribed only while the page is shown. The file browser pages answer the same event, so a
  // hidden page would send an e-mail whenever one of them saves.
  On(Proxy().WeakEvents.SaveUI.SaveDataToFileEvent,
     [this](const Ref<Stream>& project, const Ref<ITexture>&) { SendProject(ReadAll(*project)); });
  OnRetryButtonClick();
}

void SendToEmailSavePage::OnDisabled() { Handle().UnsubscribeAll(); }

void SendToEmailSavePage::OnFrame() {
  const bool complete = !IsBlank(_emailInput->Text()) && !IsBlank(_projectNameInput->Text());
  // The visible progress text also serves as the sign of a running job, and keeps a second click
  // from sending twice.
  Kit::Enable(*_sendButton, complete && !_progressIndicator->Active());
}

void SendToEmailSavePage::OnRetryButtonClick() {
  ErrorPanelObject->SetActive(false);
  _progressIndicator->SetActive(false);
  _invalidProtocolPanel->SetActive(false);
  _cloud = New<HalcyraStorageSaveProvider>(Deployment::Read().CloudUrl, Starter(), WhileAlive([this] { ShowError(); }));
  _cloud->ValidateProtocol(WhileAlive([this](bool valid) { _invalidProtocolPanel->SetActive(!valid); }));
}

// The planner answers with the project.
void SendToEmailSavePage::OnSendEmailClick() {
  // Shown before the request, because the answer may come within the call: a failure there hides
  // the text, and showing it afterwards would lock the button.
  _progressIndicator->SetActive(true);
  Proxy().Actions.SaveUI.OnSaveButtonClick();
}

void SendToEmailSavePage::SendProject(const Bytes& project) {
  const std::string name = _projectNameInput->Text();
  // Shared with the callback, since it has to outlive this method: the project goes in now, the
  // report once the planner has made it.
  const auto message = New<webprotocol::OutgoingEMailMessage>();
  std::string subject = Localization::Get("UI_SAVE_EMAIL_SUBJECT");
  ReplaceAll(subject, "%ProjectName%", name);
  message->set_subject(subject);
  message->set_email(_emailInput->Text());
  message->set_projectname(name);
  message->set_projectfile(project.data(), project.size());
  message->set_language(Settings::Language);
  const auto onDone = WhileAlive([this, message](const Ref<MemoryStream>& report) {
    message->set_pdfoutput(report->Content.data(), report->Content.size());
    // This runs in a callback. An exception that got away would leave the progress text on and the
    // button disabled.
    try {
      EmailDeliveryService::SendEmail(Deployment::Read().ServiceUrl, *message, Starter(),
                                      WhileAlive([this] { OnSent(); }), WhileAlive([this] { ShowError(); }));
    } catch (...) {
      engine::LogCurrentException();
      ShowError();
    }
  });
  Proxy().Actions.SaveUI.SaveFloorPlan(ReportPaper, name, onDone,
                                       WhileAlive([this](const std::string&) { ShowError(); }));
}

void SendToEmailSavePage::OnSent() {
  _emailInput->Object().Get<AutoCompleteDropdown>()->FormSubmit(_emailInput->Text());
  _progressIndicator->SetActive(false);
  ShowToast("UI_NOTIFICATION_EMAIL_SENT", _projectNameInput->Text(), "%email%", _emailInput->Text());
  // Copied, since opening the dialog again may replace _callbacks while the function still runs.
  const auto saved = _callbacks.SaveCallback;
  saved();
}

// Hiding the progress text also lets OnFrame enable the button again, so the user can send once
// more without leaving the page.
void SendToEmailSavePage::ShowError() {
  _progressIndicator->SetActive(false);
  ErrorPanelObject->SetActive(true);
}

}  // namespace tessor
