#pragma once
#include "frontend/ui/kit/Warning.h"
#include "frontend/ui/storage/CustomerSavePageFields.h"
#include "frontend/ui/storage/IStoragePage.h"
#include "utility/Stream.h"

// Pages that send the project and its report by e-mail.
namespace tessor {

class HalcyraStorageSaveProvider;

// Base of the e-mail pages: does the sending, while subclasses supply the form and compose the letter from it.
class EmailPage : public IStoragePage {
 public:
  std::string PageIconSpriteName() const override { return "EMail"; }
  std::string PageName() const override { return "UI_SAVE_SEND_TO_MAIL"; }
  void Initialize(const StorageCallbacks& callbacks) override;
  void OnFrame() override;
  void OnRetryButtonClick() override;
  bool IsWorking() const override { return IsCurrent() && _progressIndicator->Active(); }

 protected:
  struct Letter {
    std::string Recipient, Subject, Body, ProjectName, ReportTitle;
  };
  virtual bool AreAllInputFieldsValid() const = 0;
  virtual Letter Compose() const = 0;
  virtual void OnSent() = 0;  // called after the dialog was told to close

  void Activate() override;
  void AddSendButton(int top);
  void ShowError(const std::string& text) override;

 private:
  void OnSendEmailClick();
  void Send(const Letter& letter, const Bytes& project, const Bytes& report);
  void OnProjectWritten(const Bytes& project);

  Ref<HalcyraStorageSaveProvider> _cloud;  // only used to check that the service supports our protocol version
  engine::Alive<engine::Button> _sendButton;
  engine::Alive<engine::SceneObject> _progressIndicator, _invalidProtocolPanel;
};

// Sends the project to an address that the user types.
class SendToEmailSavePage : public EmailPage {
 public:
  void AddContent() override;

 protected:
  bool AreAllInputFieldsValid() const override;
  Letter Compose() const override;
  void OnSent() override;

 private:
  engine::Alive<AddressField> _emailInput;
  engine::Alive<engine::TextInput> _projectNameInput;
};

// Not used by the planner:
// Sends the project to a customer, who fills in a form. A showroom's planner has it in place of SendToEmailSavePage.
class CustomerSavePage : public EmailPage {
 public:
  void AddContent() override;

 protected:
  bool AreAllInputFieldsValid() const override;
  Letter Compose() const override;
  void OnSent() override { Tell({}, "UI_SAVE_CUSTOMER_THANKS"); }

 private:
  std::string CreateEmailBody() const;

  std::vector<Ref<ICustomerSavePageField>> _inputFields;
  Ref<ICustomerSavePageField> _targetEmailInputField;
};

}  // namespace tessor
