#include "app/StartScene.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "Picture.h"
#include "engine/Stage.h"
#include "engine/services/Files.h"
#include "engine/services/Preferences.h"
#include "engine/ui/Button.h"
#include "frontend/catalogue/BuildInDatabaseProcessor.h"
#include "model/text/Localization.h"

namespace tessor {
namespace {

namespace fs = std::filesystem;

engine::AppSetup WithPlanner(engine::AppSetup setup) {
  setup.Product = "Tessor";
  setup.Scenes = {[](engine::SceneObject& scene) { scene.AddChild("Planner"); }};
  return setup;
}

bool ShowsPlanner() { return engine::SceneObject::Find("Planner"); }

TEST(StartSceneTest, PreparesTheCataloguesAndGoesOnToThePlanner) {
  engine::Stage stage(BuildStartScene, WithPlanner(engine::Stage::Windowless()));
  EXPECT_FALSE(ShowsPlanner());
  for (int frame = 0; !ShowsPlanner() && frame < 200; ++frame) stage.Frames();
  EXPECT_TRUE(ShowsPlanner());
  EXPECT_TRUE(BuildInDatabaseProcessor::Installed());

  // Stored before the scene is loaded again, so that the second pass finds the German setting.
  engine::Preferences::Set("STORED_PREFS", "[SETTINGS]\nLANGUAGE=German\n");
  stage.Application().LoadScene(0);
  stage.Frames(5);
  EXPECT_TRUE(ShowsPlanner()) << "nothing is left to copy";
  EXPECT_EQ(Localization::language(), "German");
}

TEST(StartSceneTest, OffersThePlannerWithoutCataloguesThatCannotBeCopied) {
  engine::Stage stage(BuildStartScene, WithPlanner(engine::Stage::Windowed(960, 600)));
  const fs::path folder = engine::Folders::Current().Data / "Tile";
  fs::remove_all(folder);
  engine::Files::Write(folder, {});  // a file in the folder's place makes the installation fail
  // ErrorUI has to exist from the first frame, even while inactive, because the result of Find is
  // used unchecked.
  for (int frame = 0; !engine::SceneObject::Find("ErrorUI")->Active() && frame < 200; ++frame) stage.Frames();
  EXPECT_FALSE(ShowsPlanner());
  ExpectPicture("start_error.png", *stage.Picture());
  for (const engine::Button* button : engine::SceneObject::Find("ErrorUI")->Below<engine::Button>())
    if (button->Object().Name == "Skip") stage.Click(button->Object());
  stage.Frames();
  EXPECT_TRUE(ShowsPlanner());
}

}  // namespace
}  // namespace tessor
