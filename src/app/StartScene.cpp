/*
 * Sets up logging and the texts, then builds the first scene from a display and a processor that
 * is given that display.
 */
#include "app/StartScene.h"

#include "engine/SceneObject.h"
#include "engine/services/Resources.h"
#include "frontend/Frontend.h"
#include "frontend/LogOutput.h"
#include "frontend/catalogue/DatabaseProcessorUI.h"
#include "frontend/catalogue/QPXStartupProcessor.h"
#include "frontend/storage/PreferencesPersistentStorageProvider.h"
#include "frontend/ui/kit/Kit.h"
#include "model/settings/Settings.h"
#include "model/text/Localization.h"

namespace tessor {
namespace {

void LoadLocalization() {
  const auto texts = engine::Resource("Localization");
  // Without the texts the language is left unset; the error is logged and the start goes on.
  if (!texts || !Localization::LoadCSV(*texts, false)) return OrvLogger::Error("Failed to load localization data!");
  const PreferencesPersistentStorageProvider settings;
  const std::string chosen = settings.GetStringValue(Settings::SettingsPermanentStorageSectionName, "LANGUAGE");
  // HasLanguage can tell only after LoadCSV. A stored language that the texts lack gives way to
  // the default.
  Localization::SetLanguage(Localization::HasLanguage(chosen) ? chosen : Frontend::GetDefaultLocalizationName());
}

}  // namespace

void BuildStartScene(engine::SceneObject& scene) {
  // Logging comes first, since loading the texts may log an error.
  LoggerBootstrap::InitializeEngineLogger();
  engine::Guard(LoadLocalization);
  DatabaseProcessorUI* display = nullptr;
  scene.AddChild("UI Root", [&](engine::SceneObject& made) {
    Kit::BuildRoot(made);
    display = &DatabaseProcessorUI::Build(made);
  });
  scene.AddChild("Startup", [&](engine::SceneObject& made) { made.Add<QPXStartupProcessor>().Display = display; });
}

}  // namespace tessor
