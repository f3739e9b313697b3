/*
 * Gets the catalogue data ready and then loads the planner scene. The configured service URL picks
 * the way: without one, a routine copies the databases that come with the program; with one, an
 * `OnDemandDatabaseProcessor` runs the update and the download. Either way, and the skip button
 * too, leads to `DbPreparationComplete`.
 */
#include "frontend/catalogue/QPXStartupProcessor.h"

#include "engine/App.h"
#include "engine/Log.h"
#include "frontend/catalogue/BuildInDatabaseProcessor.h"
#include "frontend/catalogue/DatabaseProcessorUI.h"
#include "frontend/catalogue/Deployment.h"
#include "model/text/Localization.h"
#include "plugins/AndroidNativeInterface.h"

namespace tessor {
namespace {

constexpr int PlannerScene = 1;

}  // namespace

void QPXStartupProcessor::OnStarted() {
  AndroidNativeInterface::Instance().PopAppToFront();
  Display->SkipButtonClick.Add([this] { DbPreparationComplete(); });
  const std::string serviceUrl = Deployment::Current.ContentDelivery.serviceUrl;
  if (serviceUrl.empty())
    Run(ProcessDatabases());
  else
    ProcessOnline(serviceUrl);
}

void QPXStartupProcessor::ProcessOnline(const std::string& serviceUrl) {
  // Must exist before the click handler and the update below use it. It is a member because their
  // routines go on after this method has returned.
  _processor = std::make_unique<OnDemandDatabaseProcessor>(serviceUrl, *Display, [this] { DbPreparationComplete(); });
  Display->DownloadButtonClick.Add([this] { Run(_processor->DownloadDatabaseQueue()); });
  Run(_processor->StartDbUpdate());
}

Routine QPXStartupProcessor::ProcessDatabases() {
  Display->ShowStep("Loading databases...");
  co_await Wait::NextFrame();  // lets the step's text be drawn before the copying starts
  const std::function<void(float)> advance = [this](float share) { Display->Advance(share); };
  try {
    co_await BuildInDatabaseProcessor::CheckDatabases(advance);
  } catch (...) {
    engine::LogCurrentException();
    // The planner isn't loaded after an error, so the message stays visible. The handler of the
    // skip button remains attached and still leads on.
    Display->ShowError(Localization::Get("UI_STARTUP_DB_ERROR_DESCRIPTION"));
    co_return;
  }
  DbPreparationComplete();
}

void QPXStartupProcessor::DbPreparationComplete() { engine::App::Current().LoadScene(PlannerScene); }

}  // namespace tessor
