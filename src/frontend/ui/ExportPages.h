#pragma once
#include "frontend/ui/IStoragePage.h"
#include "frontend/ui/Warning.h"
#include "utility/Stream.h"

// Pages that hand the project out in place of storing it.
namespace tessor {

class HalcyraStorageSaveProvider;

// Saves the report as a PDF file.
class FloorPlanSavePage : public IStoragePage {
 public:
  std::string PageIconSpriteName() const override { return "ExportPlan"; }
  std::string PageName() const override { return "UI_SAVE_EXPORT_PROJECT_INFO"; }
  void AddContent() override;
  void Initialize(const StorageCallbacks& callbacks) override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;

 private:
  void OnExportButtonClick();
  void WriteReport(const std::string& projectName, const Bytes& report);

  SaveRoomUICallbacks _callbacks;
  engine::Alive<engine::Picture> _previewTexture;
  engine::Alive<engine::TextInput> _projectNameInput;
  engine::Alive<engine::Button> _exportButton;
};

// Sends the project and its report by e-mail.
class SendToEmailSavePage : public IStoragePage {
 public:
  std::string PageIconSpriteName() const override { return "EMail"; }
  std::string PageName() const override { return "UI_SAVE_SEND_TO_MAIL"; }
  void AddContent() override;
  void Initialize(const StorageCallbacks& callbacks) override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;
  void OnRetryButtonClick() override;

 private:
  void OnSendEmailClick();
  void SendProject(const Bytes& project);
  void OnSent();
  void ShowError();

  SaveRoomUICallbacks _callbacks;
  Ref<HalcyraStorageSaveProvider> _cloud;  // knows whether the services speak our version
  engine::Alive<AddressField> _emailInput;
  engine::Alive<engine::TextInput> _projectNameInput;
  engine::Alive<engine::Button> _sendButton;
  engine::Alive<engine::SceneObject> _progressIndicator, _invalidProtocolPanel;
};

}  // namespace tessor
