/*
 * Sends the project and a report of it by e-mail, from a form that each of the two pages builds
 * for itself. A click makes the view model serialize the project; an event brings back the bytes,
 * the letter is composed from the form, the report is made, and only then does the message go to
 * the service. The visible progress text doubles as the flag for a running sending, so it has to
 * be hidden again after success and failure alike. A page must add its send button while building
 * its form, since the shared code relies on it.
 */
#include "frontend/ui/storage/EmailPages.h"

#include <algorithm>

#include "catalogue/protocol/EmailMessage.pb.h"
#include "frontend/catalogue/CatalogServiceSelector.h"
#include "frontend/catalogue/Deployment.h"
#include "frontend/storage/EmailDeliveryService.h"
#include "frontend/storage/HalcyraStorageSaveProvider.h"
#include "frontend/ui/kit/AutoCompleteDropdown.h"
#include "frontend/ui/storage/FloorPlanSavePage.h"
#include "frontend/ui/storage/ProjectStores.h"
#include "model/settings/Settings.h"
#include "model/text/Localization.h"
#include "utility/Text.h"
#include "viewmodel/UiProxy.h"

namespace tessor {
namespace {

constexpr int FormWidth = 480, FieldPitch = 76;
constexpr const char* SendingFailed = "UI_SAVE_EMAIL_FAILED";

// Adds the caption of a form row, with a red asterisk if `marked`, and returns the place for the row's field.
Place AddCaption(engine::SceneObject& page, int row, const char* text, bool marked = false) {
  // Row 2, for example, starts at 2 * 76 = 152, and its field 24 below that, at 176.
  const int top = row * FieldPitch;
  Kit::Text(page, text, {.Left = 0, .Top = top, .Width = FormWidth, .Height = 20}, {.Size = 13, .Colour = Look::Muted});
  if (marked) {
    // The asterisk stands to the right of the field, outside FormWidth, so that marked and
    // unmarked fields are equally wide.
    const Place beside{.Left = FormWidth + Look::Gap, .Top = top + 24, .Width = 12, .Height = Look::Row};
    Kit::Text(page, {}, beside, {.Colour = Look::Danger}).SetText("*");
  }
  return {.Left = 0, .Top = top + 24, .Width = FormWidth, .Height = Look::Row};
}

}  // namespace

// Creates the three elements that OnFrame and OnRetryButtonClick use without checking them. The
// progress text shares the button's row, at its left end.
void EmailPage::AddSendButton(int top) {
  _sendButton = &Kit::TextButton(Object(), "Send", Kit::ButtonKind::Primary,
                                 {.Left = FormWidth - Look::FormButtonWidth,
                                  .Top = top,
                                  .Width = Look::FormButtonWidth,
                                  .Height = Look::FormButtonHeight},
                                 [this] { OnSendEmailClick(); });
  _progressIndicator = &Kit::Text(Object(), "UI_SAVE_PROCESSING",
                                  {.Left = 0, .Top = top, .Width = 300, .Height = Look::FormButtonHeight})
                            .Object();
  const Place below{.Left = 0, .Top = top + Look::FormButtonHeight + Look::Gap, .Width = FormWidth, .Height = 20};
  _invalidProtocolPanel =
      &Kit::Text(Object(), "The service needs a newer version of the planner.", below, {.Colour = Look::Danger})
           .Object();
}

void EmailPage::Initialize(const StorageCallbacks& callbacks) {
  IStoragePage::Initialize(callbacks);
  _cloud = ProjectStores::InTheCloud(Starter(), WhileAlive([this] { ShowNetworkError(); }));
}

void EmailPage::Activate() {
  On(Proxy().WeakEvents.SaveUI.SaveDataToFileEvent, [this](const Ref<Stream>& project, const Ref<ITexture>&) {
    Attempt(SendingFailed, [&] { OnProjectWritten(ReadAll(*project)); });
  });
  // Brings the page into its idle state, with error, progress text and version notice hidden,
  // before the service is asked again.
  OnRetryButtonClick();
  TakeKeys();
}

// Polled in every frame, so the form's fields needn't report their changes.
void EmailPage::OnFrame() { Kit::Enable(*_sendButton, AreAllInputFieldsValid() && !_progressIndicator->Active()); }

void EmailPage::OnRetryButtonClick() {
  ErrorPanel->Hide();
  _progressIndicator->SetActive(false);
  _invalidProtocolPanel->SetActive(false);
  // Without a connection the version isn't checked, and its notice stays hidden.
  if (!CheckInternetConnection()) return;
  _cloud->ValidateProtocol(WhileAwaited([this](bool valid) { _invalidProtocolPanel->SetActive(!valid); }));
}

// The view model serializes the project and answers with an event, which leads to OnProjectWritten.
void EmailPage::OnSendEmailClick() {
  // OnFrame disables the button only in its next run, so a second click before that is dropped
  // here.
  if (!IsCurrent() || _progressIndicator->Active()) return;
  // Shown before the request, so that an error reported during the call can hide it again.
  _progressIndicator->SetActive(true);
  Attempt(SendingFailed, [this] { Proxy().Actions.SaveUI.OnSaveButtonClick(); });
}

void EmailPage::OnProjectWritten(const Bytes& project) {
  const Letter letter = Compose();
  // The callback keeps its own copies of letter and project, because the report may arrive after
  // this method has returned. What the user types in the meantime no longer changes the letter.
  const auto onDone = WhileAwaited([this, letter, project](const Ref<MemoryStream>& report) {
    Attempt(SendingFailed, [&] { Send(letter, project, report->Content); });
  });
  const auto onError = WhileAwaited([this](const std::string&) { ShowError(SendingFailed); });
  Proxy().Actions.SaveUI.SaveFloorPlan(ReportPaper, letter.ReportTitle, onDone, onError);
}

void EmailPage::Send(const Letter& letter, const Bytes& project, const Bytes& report) {
  webprotocol::OutgoingEMailMessage message;
  message.set_email(letter.Recipient);
  message.set_subject(letter.Subject);
  message.set_emailbody(letter.Body);
  message.set_projectname(letter.ProjectName);
  // Passing the size keeps zero bytes in the binary data, which would end a plain C string.
  message.set_projectfile(project.data(), project.size());
  message.set_pdfoutput(report.data(), report.size());
  message.set_language(Settings::Language);
  const auto onDone = WhileAwaited([this, letter] {
    // Comes before the dialog is told to close, as IsWorking would otherwise still report a
    // running sending.
    _progressIndicator->SetActive(false);
    ShowToast("UI_NOTIFICATION_EMAIL_SENT", {{"name", letter.ProjectName}, {"email", letter.Recipient}});
    FinishWithoutSaving();
    OnSent();
  });
  const std::string& service = engine::SceneObject::FindFirst<CatalogServiceSelector>()->ServiceURL();
  EmailDeliveryService::SendEmail(service, message, Starter(), onDone, WhileAwaited([this] { ShowNetworkError(); }));
}

// Ends the sending state first. Otherwise OnFrame would keep the button disabled, and the user
// couldn't try again.
void EmailPage::ShowError(const std::string& text) {
  _progressIndicator->SetActive(false);
  IStoragePage::ShowError(text);
}

void SendToEmailSavePage::AddContent() {
  _emailInput = &AddressField::Build(Object(), AddCaption(Object(), 0, "E-mail address"));
  _emailInput->AllowsPlus = true;
  AutoCompleteDropdown::Build(_emailInput->Input(), "EMAIL");
  _projectNameInput = &Kit::TextField(Object(), AddCaption(Object(), 1, "Project name"));
  AddSendButton(2 * FieldPitch);
}

bool SendToEmailSavePage::AreAllInputFieldsValid() const {
  // A name of blanks alone doesn't count, but Compose takes the name as typed.
  return !_emailInput->Text().empty() && !Trim(_projectNameInput->Text()).empty();
}

EmailPage::Letter SendToEmailSavePage::Compose() const {
  const std::string& name = _projectNameInput->Text();
  return {.Recipient = _emailInput->Text(),
          .Subject = Fill("UI_SAVE_EMAIL_SUBJECT", {{"ProjectName", name}}),
          .Body = {},
          .ProjectName = name,
          .ReportTitle = name};
}

void SendToEmailSavePage::OnSent() {
  // Runs only after a successful sending, so an address whose letter failed isn't submitted.
  _emailInput->Object().Get<AutoCompleteDropdown>()->FormSubmit(_emailInput->Text());
}

void CustomerSavePage::AddContent() {
  // The next free row is the number of fields so far, so each field must be appended before the
  // next caption is added.
  const auto row = [this] { return int(_inputFields.size()); };
  const auto salutation = New<CustomerSavePageDropdownInputField>("salutation", false);
  salutation->PopupList = &Kit::Choice(Object(), AddCaption(Object(), row(), "Salutation"),
                                       {"UI_SAVE_CUSTOMER_HELLO", "UI_SAVE_CUSTOMER_MS", "UI_SAVE_CUSTOMER_MR"});
  // With IsLocalized, the field's Value gives the translated salutation for the letter instead of
  // its key.
  salutation->PopupList->IsLocalized = salutation->PopupList->KeepValue = true;
  _inputFields.push_back(salutation);

  const auto addText = [&](const char* id, const char* caption, bool mandatory) {
    const auto field = New<CustomerSavePageStringInputField>(id, mandatory);
    field->InputField = &Kit::TextField(Object(), AddCaption(Object(), row(), caption, mandatory));
    _inputFields.push_back(field);
    return field;
  };
  addText("name", "Name", true);
  // The same object is also in _inputFields, so the address is both the recipient and a value for
  // the body.
  _targetEmailInputField = addText("email", "E-mail address", true);
  addText("phone", "Phone", false);
  addText("message", "Message", false);

  // Being mandatory, the switch must be on before the form can be sent.
  const auto consent = New<CustomerSavePageCheckboxField>("consent", true);
  consent->Checkbox = &Kit::Switch(Object(), AddCaption(Object(), row(), "UI_SAVE_CUSTOMER_CONSENT", true));
  _inputFields.push_back(consent);
  // Six fields fill rows 0 to 5, which puts the button at 6 * 76 = 456.
  AddSendButton(row() * FieldPitch);
}

bool CustomerSavePage::AreAllInputFieldsValid() const {
  // Optional fields pass without being asked, so a missing salutation or phone number doesn't
  // block the sending.
  return std::ranges::all_of(_inputFields, [](const auto& field) { return !field->IsMandatory || field->IsValid(); });
}

std::string CustomerSavePage::CreateEmailBody() const {
  Placeholders values;
  // Optional fields left empty are passed too, so that their placeholders are replaced by an empty
  // text.
  for (const auto& field : _inputFields) values.emplace_back(field->IdentificationString, field->Value());
  return Fill("UI_SAVE_CUSTOMER_BODY", values);
}

EmailPage::Letter CustomerSavePage::Compose() const {
  // The form asks for no project name, so the subject also serves as the report's title.
  const std::string subject = Localization::Get("UI_SAVE_CUSTOMER_SUBJECT");
  return {.Recipient = _targetEmailInputField->Value(),
          .Subject = subject,
          .Body = CreateEmailBody(),
          .ProjectName = {},
          .ReportTitle = subject};
}

}  // namespace tessor
