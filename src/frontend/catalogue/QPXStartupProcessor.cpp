#include "frontend/catalogue/QPXStartupProcessor.h"

#include "engine/App.h"
#include "engine/Log.h"
#include "frontend/catalogue/ShippedCatalogues.h"
#include "frontend/ui/DatabaseProcessorUI.h"
#include "plugins/AndroidNativeInterface.h"

namespace tessor {
namespace {

constexpr int PlannerScene = 1;

}  // namespace

void QPXStartupProcessor::OnStarted() {
  AndroidNativeInterface::Instance().PopAppToFront();
  Display->SkipButtonClick.Add([this] { DbPreparationComplete(); });
  Run(ProcessDatabases());
}

Routine QPXStartupProcessor::ProcessDatabases() {
  Display->ShowStep("Loading databases...");
  co_await Wait::NextFrame();  // that can be seen from now on
  const std::function<void(float)> advance = [this](float share) { Display->Advance(share); };
  try {
    co_await ShippedCatalogues::InstallInSteps(advance);
  } catch (...) {
    engine::LogCurrentException();
    Display->ShowError("UI_STARTUP_DB_ERROR_DESCRIPTION");
    co_return;
  }
  DbPreparationComplete();
}

void QPXStartupProcessor::DbPreparationComplete() { engine::App::Current().LoadScene(PlannerScene); }

}  // namespace tessor
