/*
 * Makes a PDF report of the room, with its plan, its walls and a part list, on paper of the given
 * size. SaveFloorPlan finishes the room, has DrawReport queue the pages, and then starts Compile,
 * which reports back through one of two callbacks. Until then the list in UiState holds the
 * report. Errors take one path to the log and to `onError`, whether they are thrown while drawing
 * or reported by Compile.
 */
#include "model/catalogue/CatalogItems.h"
#include "model/catalogue/CatalogService.h"
#include "model/project/Framework.h"
#include "model/services/OrvLogger.h"
#include "model/settings/Settings.h"
#include "report/PdfRoomOutput.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/UiState.h"
#include "viewmodel/interactions/document/StorageInteractions.h"
#include "views/output/PlanView.h"
#include "views/output/WallMultiView.h"

namespace tessor {

namespace {

// The brand mark is a built-in picture, so GetPreview calls back before it returns.
Ref<ITexture> GetBrandMark(ICatalogService& projectFiles) {
  constexpr int Id = 11, SideSize = 256;
  Ref<ITexture> brandMark;
  // The picture is written into a local variable, which works only because the call back comes
  // before the return. An error thrown here passes through DrawReport to the catch in
  // SaveFloorPlan.
  projectFiles.GetPreview(
      New<GenericPrevievableItem>(Id), SideSize, [&](Ref<ITexture> picture) { brandMark = std::move(picture); },
      [](const DataRetrievalException& error) { throw error; });
  return brandMark;
}

// Makes a view that fills one page. The caller has to deactivate it once its content is queued.
template <class TView>
Ref<TView> LayOut(UiCommandContext& context, Distance2 paperSize) {
  const auto view = MakeView<TView>(context.Framework, &context.UiState.UiAdapter());
  // Centimetres times pixels per centimetre: paper of 20 by 30 cm at 10 pixels per cm gives 200 by
  // 300 pixels.
  const Float2 pixels = paperSize.ToCM() * Settings::ScreenPixelsPerCm;
  view->SetPixelSize(pixels);
  view->SetWorkArea({{0, 0}, pixels});
  view->Update();
  return view;
}

Ref<PdfRoomOutput> DrawReport(UiCommandContext& context, Distance2 paperSize, const std::string& projectName) {
  // A named object, so that it lives until DrawReport returns or throws and spans the layout and
  // queueing of all pages.
  const TemporaryDpi densityOfPaper(40);
  UiState& state = context.UiState;
  const auto report = New<PdfRoomOutput>(context.Framework.ResourceDownloadManager, projectName, paperSize,
                                         *GetBrandMark(*state.ProjectFilesCatalogService));
  const auto plan = LayOut<PlanView>(context, paperSize);
  report->EnqueueRoomPlan(*plan);
  plan->Deactivate();
  const auto walls = LayOut<WallMultiView>(context, paperSize);
  report->EnqueueWallPlan(*walls);
  walls->Deactivate();
  report->EnqueuePartList(context.Framework.Room(), state.TileCatalogService);
  return report;
}

}  // namespace

void StorageInteractions::SaveFloorPlan(UiCommandContext& context, Distance2 paperSize, const std::string& projectName,
                                        const ReportCallback& onDone, const ErrorCallback& onError) {
  // `onError` is captured by value, since Compile's callbacks hold a copy of `fail` and may run
  // when the reference parameter is gone. It may be empty, and then the message is only logged.
  const auto fail = [onError](const std::string& message) {
    OrvLogger::Error("The report could not be made: " + message);
    if (onError) onError(message);
  };

  UHelper::FinishRoom(context);
  Ref<PdfRoomOutput> report;
  try {
    report = DrawReport(context, paperSize, projectName);
  } catch (const std::exception& error) {
    return fail(error.what());
  }

  auto& reports = context.UiState.Reports;
  // Added before Compile starts, so that a callback finds the report to erase even if it runs at
  // once.
  reports.push_back(report);
  // The raw pointer is only compared, never followed. A Ref captured here would let the report's
  // own callbacks keep it alive.
  const auto forget = [&reports, ended = report.get()] {
    std::erase_if(reports, [&](const Ref<PdfRoomOutput>& other) { return other.get() == ended; });
  };
  report->Compile(
      [=](const Ref<MemoryStream>& pdf) {
        forget();
        onDone(pdf);
      },
      [=](const std::string& message) {
        forget();
        fail(message);
      });
}

}  // namespace tessor
