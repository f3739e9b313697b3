/*
 * Declares the storage page that exports a report instead of storing a project. `AddContent` must
 * run before the page is used, since it sets the widgets that the other methods rely on.
 */
#pragma once
#include "frontend/ui/kit/Kit.h"
#include "frontend/ui/storage/IStoragePage.h"
#include "math/measurements/Distance2.h"
#include "utility/Stream.h"

namespace tessor {

// A4 in landscape format, in millimetres.
inline constexpr Distance2 ReportPaper = Distance2::FromMM(297, 210);

// Saves the report as a PDF file among the user's documents.
class FloorPlanSavePage : public IStoragePage {
 public:
  std::string PageIconSpriteName() const override { return "ExportPlan"; }
  std::string PageName() const override { return "UI_SAVE_EXPORT_PROJECT_INFO"; }
  void AddContent() override;
  void OnFrame() override;
  // `IsCurrent` is tested first, so the indicator is not read for a page that isn't current.
  bool IsWorking() const override { return IsCurrent() && _progressIndicator->Active(); }

 protected:
  void Activate() override;
  void Disabled() override;
  void ShowError(const std::string& text) override;

 private:
  void OnExportButtonClick();
  void WriteReport(const std::string& projectName, const Bytes& report);

  engine::Alive<engine::Picture> _previewTexture;
  engine::Alive<engine::TextInput> _projectNameInput;
  engine::Alive<engine::Button> _exportButton;
  engine::Alive<engine::SceneObject> _progressIndicator;  // shown while the report is made
};

}  // namespace tessor
