#include <cstdio>
#include <exception>
#include <string_view>

#include "app/PlannerScene.h"
#include "app/StartScene.h"
#include "engine/App.h"
#include "engine/services/DesktopClasses.h"
#include "frontend/Deployment.h"
#include "frontend/ui/kit/WidgetDialogs.h"

// --touch: as on a tablet, with the mouse as the finger.
int main(int argumentCount, char** arguments) {
  using namespace tessor;
  try {
    engine::AppSetup setup;
    setup.Company = setup.Product = "Tessor";
    setup.Version = TESSOR_VERSION;
    setup.Scenes = {BuildStartScene, BuildPlannerScene};
    engine::App app(std::move(setup));
    Deployment::Apply();
    engine::RegisterDesktopClasses(New<WidgetDialogs>());
    if (argumentCount > 1 && std::string_view(arguments[1]) == "--touch") app.Device.HandHeld = true;
    return app.Run();
  } catch (const std::exception& error) {
    std::fprintf(stderr, "Tessor cannot go on: %s\n", error.what());
    return 1;
  }
}
