/*
 * Checks that widgets and slide animations are shifted by text formulas when a device's safe area
 * changes, and that anchors are followed every frame just while an update runs. The fixture hands
 * the same formulas to a panel, a tween and a component that cannot be adjusted. The tests then
 * change the shared device data and let frames pass before reading the offsets.
 */
#include "frontend/ui/kit/SafeArea.h"

#include "frontend/ui/KitTest.h"
#include "frontend/ui/kit/Anchoring.h"

namespace tessor {
namespace {

class SafeAreaTest : public KitTest {
 protected:
  SafeAreaTest() {
    // The formulas stand in the order left, right, top, bottom, and exist for one orientation.
    const std::vector<SafeAreaAdjustmentData> formulas{
        {engine::Orientation::LandscapeLeft, "tl + sl / 2", "tr - sr / 2", "tt", "tb + 2 * sb"}};
    Build([&](engine::SceneObject& root) {
      root.Add<UIWidgetIterator>();
      _panel = &Kit::Add(root, "Panel", {.Left = 10, .Right = 0, .Top = 5, .Bottom = 0});
      _slide = &_panel->Object().Add<engine::Tween>();
      _slide->Kind = engine::TweenKind::Offsets;
      _slide->To = {100, 200, 300, 400};
      engine::Component* neither = &root.Add<UIAnchorHelper>();
      root.Add<UISafeAreaHelper>().SafeAreaAppliedComponents = {
          {_panel, formulas}, {neither, formulas}, {_slide, formulas}};
    });
  }

  engine::Widget* _panel;
  engine::Tween* _slide;
};

TEST_F(SafeAreaTest, MovesWidgetsAndSlidesByTheFormulasOfTheOrientation) {
  // The anchor helper is the entry that cannot be adjusted. It logs one error and does not keep
  // the others from working.
  EXPECT_EQ(_stage.Log, std::vector<std::string>{"Error: No wrapper found for component!"});
  engine::DeviceInfo& device = engine::App::Current().Device;
  device.HandHeld = true;
  // Insets are 88 left, 75 right, 20 bottom and 0 top. Left becomes 10 + 88 / 2 = 54, right 0 -
  // 37.5, rounded to -37, and bottom 0 + 2 * 20 = 40.
  device.SafeArea = {88, 20, 1280 - 88 - 75, 800 - 20};
  _stage.Frames(2);
  EXPECT_EQ(_panel->Left.Offset, 54);
  EXPECT_EQ(_panel->Right.Offset, -37);
  EXPECT_EQ(_panel->Top.Offset, -5);
  EXPECT_EQ(_panel->ScreenRect().Y, 40);
  // The tween's values run left, right, bottom, top: 100 + 44, 200 - 37.5 rounded to 163, 300 +
  // 40, and 400 unchanged.
  EXPECT_EQ(_slide->To, Float4(144, 163, 340, 400));

  device.Orientation = engine::Orientation::Portrait;
  device.SafeArea = {0, 0, 1280, 800};
  _stage.Frames(2);
  EXPECT_EQ(_panel->Left.Offset, 54) << "there are no formulas for this orientation";
}

TEST_F(SafeAreaTest, AnchorsAreFollowedForOneUpdateAtATime) {
  _stage.Frames(60);
  std::string done;
  UIAnchorHelper::Instance().UpdateAnchorsAcrossFrames([&] { done += "first"; }, 0.1);
  // Asked for while the first update still runs, so its callback is not called.
  UIAnchorHelper::Instance().UpdateAnchorsAcrossFrames([&] { done += "second"; }, 0.1);
  EXPECT_EQ(_panel->Follow, engine::Following::EveryFrame);
  _stage.Frames(10);
  EXPECT_EQ(done, "first");
  EXPECT_EQ(_panel->Follow, engine::Following::OnEnable);
}

}  // namespace
}  // namespace tessor
