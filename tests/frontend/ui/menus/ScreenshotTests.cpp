/*
 * Checks that a screenshot is rendered at quality level 2 with effects on, that the earlier level
 * returns afterwards, and that the file stays on disk when the gallery refuses it. A fake gallery
 * replaces the native class, and a component beside the camera notes the settings at the moment of
 * rendering. Screenshot::Take renders by itself, so no frames are run in between.
 */
#include "frontend/ui/menus/Screenshot.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <utility>

#include "engine/Stage.h"
#include "engine/graphics/Camera.h"
#include "engine/services/DesktopClasses.h"
#include "engine/services/Files.h"
#include "engine/services/NativeClass.h"
#include "frontend/scene3d/QualityManager.h"
#include "model/UseTextsOf.h"

namespace tessor {
namespace {

// Gives the same answer to every method but counts just the toasts; the comparison adds 1 or 0.
struct FakeGallery : engine::NativeClass {
  engine::NativeValue Call(std::string_view method, std::vector<engine::NativeValue>) override {
    Toasts += method == "ShowToast";
    return Accepts;
  }
  bool Accepts = true;
  int Toasts = 0;
};

// Samples the settings during rendering, since the quality level is already restored when Take
// returns.
struct QualityAtRendering : engine::Component {
  void OnRendered() override {
    Level = QualityProperties::CurLevel();
    HasEffects = Object().Get<engine::Camera>()->Effects.Active;
  }
  int Level = -1;
  bool HasEffects = false;
};

TEST(ScreenshotTest, IsDrawnInTheBestQualityAndKeptUntilTheGalleryHasIt) {
  UseTextsOf("English");
  const auto buildCamera = [](engine::SceneObject& object) {
    object.Add<engine::Camera>();
    object.Add<QualityManager>();
    object.Add<QualityAtRendering>();
  };
  engine::Stage stage([&](engine::SceneObject& scene) { scene.AddChild("Camera", buildCamera); },
                      engine::Stage::Windowed(64, 48));
  const auto gallery = New<FakeGallery>();
  engine::NativeClass::Register("com.orvane.tessor.AndroidNativeInterface", gallery);
  const engine::SceneObject& camera = *engine::SceneObject::Find("Camera");

  // Level 0 has to be raised and put back, while level 2 is the best already. The accepted case
  // comes first because the refused one leaves a file behind, and the folder would then not be
  // empty.
  for (const auto& [accepts, level] : {std::pair(true, 0), {false, 2}}) {
    camera.Get<QualityManager>()->SetQualityLevel(level);
    camera.Get<engine::Camera>()->Effects.Active = false;  // as right after a slow camera move
    gallery->Accepts = accepts;
    gallery->Toasts = 0;
    Screenshot::Take(*camera.Get<engine::Camera>());
    EXPECT_EQ(camera.Get<QualityAtRendering>()->Level, 2);
    EXPECT_TRUE(camera.Get<QualityAtRendering>()->HasEffects);
    EXPECT_EQ(QualityProperties::CurLevel(), level);
    EXPECT_EQ(gallery->Toasts, accepts ? 1 : 0);
    EXPECT_EQ(std::filesystem::is_empty(engine::Folders::Current().Data / "Screenshots"), accepts);
  }
  // Replaces the fake gallery, which would otherwise stay registered for later tests.
  engine::RegisterDesktopClasses();
}

}  // namespace
}  // namespace tessor
