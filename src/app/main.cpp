#include <cstdio>
#include <cstdlib>
#include <exception>
#include <string_view>

#include "app/PlannerScene.h"
#include "app/StartScene.h"
#include "engine/App.h"
#include "engine/services/DesktopClasses.h"
#include "frontend/ui/WidgetDialogs.h"
#include "model/Settings.h"

// --touch: as on a tablet, with the mouse as the finger.
int main(int argumentCount, char** arguments) {
  using namespace tessor;
  try {
    // Nobody else may see this key, so that it is in no file.
    if (const char* key = std::getenv("TESSOR_EMAIL_KEY")) Settings::EmailAuthenticationKey = key;
    engine::AppSetup setup;
    setup.Company = setup.Product = "Tessor";
    setup.Version = TESSOR_VERSION;
    setup.Scenes = {BuildStartScene, BuildPlannerScene};
    engine::App app(std::move(setup));
    engine::RegisterDesktopClasses(New<WidgetDialogs>());
    if (argumentCount > 1 && std::string_view(arguments[1]) == "--touch") app.Device.HandHeld = true;
    return app.Run();
  } catch (const std::exception& error) {
    std::fprintf(stderr, "Tessor cannot go on: %s\n", error.what());
    return 1;
  }
}
