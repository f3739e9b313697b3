#include <cstdio>
#include <exception>

#include "app/TitleScene.h"
#include "engine/App.h"

int main() {
  using namespace tessor;
  try {
    engine::AppSetup setup;
    setup.Company = setup.Product = "Tessor";
    setup.Version = TESSOR_VERSION;
    setup.Scenes = {BuildTitleScene};
    return engine::App(std::move(setup)).Run();
  } catch (const std::exception& error) {
    std::fprintf(stderr, "Tessor cannot go on: %s\n", error.what());
    return 1;
  }
}
