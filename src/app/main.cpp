/*
 * Reads the command line, then sets up the engine's App and runs it. The exit code is 0 for a help
 * request, 2 for an unknown argument, 1 for an exception, and otherwise what Run returns.
 */
#include <cstdio>
#include <exception>
#include <string_view>

#include "app/PlannerScene.h"
#include "app/StartScene.h"
#include "engine/App.h"
#include "engine/services/DesktopClasses.h"
#include "frontend/catalogue/Deployment.h"
#include "frontend/ui/kit/WidgetDialogs.h"

namespace {

constexpr const char* Usage =
    "Usage: tessor [--touch]\n"
    "Tessor " TESSOR_VERSION
    " plans rooms and their tiles. Projects are opened from within it.\n"
    "  --touch   as on a tablet: with gestures of several fingers, and the mouse as one finger\n";

}  // namespace

int main(int argumentCount, char** arguments) {
  using namespace tessor;
  bool touch = false;
  for (int i = 1; i < argumentCount; ++i) {
    const std::string_view argument = arguments[i];
    // The first argument other than --touch ends the program before the engine starts. Help that
    // was asked for goes to stdout, so that it can be piped; after a wrong argument it goes to
    // stderr.
    if (argument != "--touch") {
      const bool askedFor = argument == "--help" || argument == "--version";
      std::fputs(Usage, askedFor ? stdout : stderr);
      return askedFor ? 0 : 2;
    }
    touch = true;
  }

  try {
    engine::AppSetup setup;
    setup.Company = setup.Product = "Tessor";
    setup.Version = TESSOR_VERSION;
    setup.Build = TESSOR_BUILD;
    setup.Debug = TESSOR_DEBUG;
    setup.Icon = "pictures/BrandMark.svg";
    // The order counts: the start scene comes first and leads to the planner's.
    setup.Scenes = {BuildStartScene, BuildPlannerScene};
    engine::App app(std::move(setup));
    Deployment::Apply();
    engine::RegisterDesktopClasses(New<WidgetDialogs>());
    if (touch) app.Device.HandHeld = true;
    return app.Run();
  } catch (const std::exception& error) {
    std::fprintf(stderr, "Tessor cannot go on: %s\n", error.what());
    return 1;
  }
}
