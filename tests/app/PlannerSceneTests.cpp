/*
 * Drives the planner scene in a window of 1280 by 800 pixels with the pointer, keys and messages
 * from a measuring device, then checks the views, the room and stored pictures. Small commands put
 * the tests' own views into the work area or the small plan, where they record the presses that
 * reach them. Pointer places count from the bottom of the window, while views receive them with y
 * down. Input is mostly followed by a few frames, since views and widgets take up changes as
 * frames pass.
 */
#include "app/PlannerScene.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "Picture.h"
#include "engine/Stage.h"
#include "engine/services/Preferences.h"
#include "engine/ui/Sprite.h"
#include "frontend/Frontend.h"
#include "frontend/NavigationViewFrontend.h"
#include "frontend/scene3d/QualityManager.h"
#include "frontend/ui/dialogs/SettingsUI.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Wall.h"
#include "model/elements/WallKnot.h"
#include "model/project/ISelectionManager.h"
#include "model/room/Room.h"
#include "model/room/RoomsMaker.h"
#include "plugins/AndroidPermissionManager.h"
#include "viewmodel/UiProxy.h"
#include "views/ViewStage.h"
#include "views/plan/floor/FloorView.h"

namespace tessor {
namespace {

// Each is stored as granted under its own name before the scene is loaded again, so that the
// device's plugin finds them when it starts.
const std::string LaserMeterPermissions[] = {
    AndroidPermissionConstants::COARSE_LOCATION, AndroidPermissionConstants::BLUETOOTH,
    AndroidPermissionConstants::BLUETOOTH_ADMIN, AndroidPermissionConstants::BLUETOOTH_CONNECT,
    AndroidPermissionConstants::BLUETOOTH_SCAN};

// Keeps the place of each press in order and does not call the base class, so a press has no other
// effect on the view.
struct RecordingView : PlainView {
  using PlainView::PlainView;
  void OnMouseDown(const FrontendMouseEvent& e) override { Presses.push_back(e.PixelSpacePosition); }
  std::vector<Float2> Presses;
};

// Goes through the proxy's RunAndLog, as this is where a command gets the context whose UiState
// switches the view.
struct ShowView : InteractionCommand {
  explicit ShowView(Ref<View2DBase> view) : View(std::move(view)) {}
  void Run(UiCommandContext& context) override { context.UiState.SetView(ViewTypes::Floor, View); }
  Ref<View2DBase> View;
};

// Inherits the constructor and the View field, but hands the view to the small plan instead of the
// work area.
struct ShowSmallPlan : ShowView {
  using ShowView::ShowView;
  void Run(UiCommandContext& context) override { context.UiState.SetNavigationView(View, 1.1f); }
};

class PlannerSceneTest : public testing::Test {
 protected:
  // A RecordingView that shows a square of 3 m.
  Ref<RecordingView> MakeSquare() {
    const auto view = MakeView<RecordingView>(_frontend.Proxy()->Framework, &_frontend);
    const PolygonShape square({{4000, 2000}, {7000, 2000}, {7000, 5000}, {4000, 5000}}, {Colors::White},
                              {Colors::Black, 3});
    // The tag lets the pointer find the square: the small plan's test expects one hit at its
    // centre.
    view->Drawing->AddItem(MakeDrawable(square, ZIndexHint::Wall, {New<HitTestableShapeTag>(Distance::Zero)}));
    return view;
  }
  // A screenshot of the work area only; the panels have picture tests of their own.
  engine::Texture PlanPicture() const {
    const Ref<engine::Texture> window = _stage.Picture();
    const BoundingBoxN<Float2>& area = _frontend.ActualWorkAreaSize();
    const int left = int(area.Minimum.X), bottom = window->Height() - int(area.Maximum.Y);
    engine::Texture plan(int(area.Maximum.X) - left, int(area.Maximum.Y - area.Minimum.Y));
    for (int y = 0; y < plan.Height(); ++y) {
      const auto row = window->Pixels().subspan(std::size_t((bottom + y) * window->Width() + left));
      std::ranges::copy(row.first(std::size_t(plan.Width())), plan.EditRows(y, 1).begin());
    }
    return plan;
  }
  void Click(Float2 place) {
    _stage.MoveTo(place);
    _stage.Press();
    _stage.Release();
  }

  engine::Stage _stage{BuildPlannerScene, engine::Stage::Windowed(1280, 800)};
  // Needs the scene that _stage builds, so it must be declared after it. Once a test loads the
  // scene again this refers to the old Frontend, and the test has to look up the new one.
  Frontend& _frontend = *engine::SceneObject::FindFirst<Frontend>();
};

TEST_F(PlannerSceneTest, ShowsAViewBetweenThePanelsAndHandsItThePointer) {
  const auto view = MakeSquare();
  _frontend.Proxy()->RunAndLog(New<ShowView>(view));
  _stage.Frames(2);
  // The view gets what the panels leave: 64 + 232 pixels are taken on the left, 272 on the right
  // and 48 each at top and bottom.
  EXPECT_EQ(view->WorkArea(), BoundingBoxN<Float2>({64 + 232, 48}, {1280 - 272, 800 - 48}));
  Click({600, 300});
  Click({30, 300});                                                 // on a panel
  // 300 from below is 800 - 300 = 500 from above. The place counts from the window's corner, not
  // the work area's, so x stays 600. The click at x = 30 must not arrive at all.
  EXPECT_EQ(view->Presses, std::vector<Float2>{Float2(600, 500)});  // y down
}

TEST_F(PlannerSceneTest, UnknownSettingsGiveWayToOnesThatCanBeShown) {
  // Set before the scene is loaded, so that the new scene starts from these values.
  engine::Preferences::Set("STORED_PREFS", "[SETTINGS]\nLANGUAGE=French\nQUALITY=3\nENVIRONMENT=\n");
  _stage.Application().LoadScene(0);
  _stage.Frames(2);
  SettingsUI& settings = *engine::SceneObject::FindFirst<SettingsUI>();
  settings.Open();
  // A count of 1 means that the shown value is among the choices and is there just once. The
  // parent's name tells which setting failed.
  for (const auto* choice : settings.Object().Below<UIPopupListWithScrollView>())
    EXPECT_EQ(std::ranges::count(choice->Items, choice->Value().value_or("")), 1) << choice->Object().Parent()->Name;
}

TEST_F(PlannerSceneTest, ShowsARoomWhoseWallsCanBeMoved) {
  _frontend.Proxy()->Actions.QuickRoomSelection.OnTShapeRoomButtonClick();
  _stage.Frames(3);
  ExpectPicture("room.png", PlanPicture());

  const Room& room = _frontend.Proxy()->Framework.Room();
  // The largest y of the walls' start points, in millimetres. Since y grows downwards in the plan,
  // moving the lowest wall up makes it smaller.
  const auto depth = [&] {
    float deepest = 0;
    for (const auto& wall : room.Walls) deepest = std::max(deepest, wall->StartKnot->Location.Y.ToMM());
    return deepest;
  };
  const float before = depth();
  const float lowestWall = 800 - 574, oneMetre = 137;  // pixels from below
  Click({680, lowestWall});
  _stage.MoveTo({680, lowestWall + 1});
  _stage.Press();
  // Four steps of 137 / 8 pixels make 68.5, which is half a metre at this scale. That is why the
  // depth must shrink by about 500 mm; the tolerance of 20 covers rounding to pixels.
  for (int i = 1; i <= 4; ++i) _stage.MoveTo({680, lowestWall + oneMetre * float(i) / 8});
  _stage.Release();
  _stage.Frames(2);
  EXPECT_NEAR(depth(), before - 500, 20);
  _stage.Key(SDLK_z, KMOD_CTRL);
  _stage.Frames(2);
  // One undo must restore the exact depth, so the four moves of the drag have to count as a single
  // step.
  EXPECT_EQ(depth(), before);

  _frontend.Proxy()->Actions.TopStrip.OnView3DButtonClick();
  _stage.Frames(2);
  EXPECT_EQ(_frontend.CurrentViewType(), Frontend::RenderableType::Native);
  _frontend.Proxy()->Actions.TopStrip.OnButtonFloorViewClick();
  _stage.Frames(2);
  EXPECT_EQ(_frontend.CurrentViewType(), Frontend::RenderableType::GL);
  EXPECT_EQ(engine::SceneObject::Find("3dHelper"), nullptr);
}

// The key is pressed in one view and released in another, within one frame.
TEST_F(PlannerSceneTest, InputGoesOnToTheViewThatHasReplacedAnother) {
  _frontend.Proxy()->Actions.RightPanel.WallTab.OnButtonDrawWallsClick();
  _stage.Frames(2);
  Click({600, 300});
  Click({800, 300});
  _stage.Log.clear();
  // The key leaves the drawing of walls, and its release reaches the floor view. The wall drawn by
  // the two clicks must survive that.
  _stage.Key(SDLK_DELETE);
  EXPECT_TRUE(As<FloorView>(_frontend.Proxy()->CurrentView()));
  EXPECT_EQ(_frontend.Proxy()->Framework.Room().Walls.size(), 1u);
  for (const std::string& line : _stage.Log) EXPECT_FALSE(line.starts_with("Exception")) << line;
}

TEST_F(PlannerSceneTest, ReadingsOfALaserMeterGoToTheTextThatIsTyped) {
  const auto measure = [&](const char* metres) {
    engine::App::Current().Post("BoschLasermeter", "SendDistance", metres);
    _stage.Frames(2);
  };
  engine::App& app = _stage.Application();
  for (const std::string& permission : LaserMeterPermissions) engine::Preferences::Set(permission, "granted");
  app.LoadScene(0);  // reloads the scene, because plugins start with it
  _stage.Frames(3);
  // _frontend still refers to the scene before the reload, so the planner is fetched anew.
  Framework& planner = engine::SceneObject::FindFirst<Frontend>()->Proxy()->Framework;
  planner.Document->Room = RoomsMaker::MakeRectangle();
  // The room was replaced directly in the document, so the planner has to be told that what it
  // derived from the old one is out of date.
  planner.UpdatesManager->InvalidateRoom();
  const Ref<Wall> wall = planner.Room().Walls.front();
  // The selected wall is where a reading goes when no window is in the way, as the last step
  // shows.
  planner.SelectionManager->QueueForSelection(wall);
  _stage.Frames(2);
  auto& settings = *engine::SceneObject::FindFirst<SettingsUI>();
  settings.Open();
  _stage.Frames(20);
  auto& field = *engine::SceneObject::Find("Room height")->Get<LengthInputContainer>();
  field.SetIsSelected(true);
  _stage.Frames();
  measure("2.7");
  EXPECT_EQ(field.Digits->Text(), "270 cm");
  // From here no field takes text, but the window is still open. The next reading must change
  // neither the field nor the wall behind the window.
  field.SetIsSelected(false);
  _stage.Frames();
  const Distance length = WallExtensions::Length(*wall);
  measure("3");
  EXPECT_EQ(field.Value(), Distance::FromM(2.7f));
  EXPECT_EQ(WallExtensions::Length(*wall), length) << "the window covers the room";
  settings.Close();
  _stage.Frames(20);
  measure("3");
  EXPECT_EQ(WallExtensions::Length(*wall), Distance::FromM(3));
}

TEST_F(PlannerSceneTest, ShowsTheSmallPlanAndHandsItThePointer) {
  // Two separate views, so that a press that reaches the wrong one is noticed.
  const auto view = MakeSquare(), smallPlan = MakeSquare();
  _frontend.Proxy()->RunAndLog(New<ShowView>(view));
  engine::SceneObject::Find("NavigationView")->SetActive(true);
  _stage.Frames();
  _frontend.Proxy()->RunAndLog(New<ShowSmallPlan>(smallPlan));
  _frontend.NavigationViewFrontend->SetRenderingState(true);
  _stage.Frames(3);
  const auto& widget = *engine::SceneObject::Find("SmallPlan")->Get<engine::Picture>();
  ExpectPicture("small_plan.png", *As<engine::RenderTexture>(widget.Texture)->Read());

  const engine::Rect shown = widget.ScreenRect();
  // The widget's rectangle counts from below, so this place is 10 pixels from its left and 20 from
  // its top edge. The small plan gets places relative to its own upper left corner, hence (10,
  // 20).
  Click({shown.X + 10, shown.Y + shown.Height - 20});
  EXPECT_EQ(smallPlan->Presses, std::vector<Float2>{Float2(10, 20)});
  EXPECT_TRUE(view->Presses.empty());

  _stage.MoveTo({shown.X + shown.Width / 2, shown.Y + shown.Height / 2});
  EXPECT_EQ(smallPlan->HitTestResults2D.size(), 1u);
  // Leaving the widget must clear the hits, or the square would stay marked as being under the
  // pointer.
  _stage.MoveTo({600, 300});
  EXPECT_TRUE(smallPlan->HitTestResults2D.empty()) << "the pointer has left";
}

TEST_F(PlannerSceneTest, ShowsTheRoomIn3DAndLetsItBeTurned) {
  Framework& planner = _frontend.Proxy()->Framework;
  planner.Document->Room = RoomsMaker::MakeRectangle();
  planner.UpdatesManager->InvalidateRoom();
  _stage.Frames();
  _frontend.Object().Get<QualityManager>()->SetQualityLevel(0);  // draws faster
  _frontend.Proxy()->Actions.TopStrip.OnView3DButtonClick();
  _stage.Frames();
  constexpr int rightButton = 1;
  _stage.MoveTo({500, 400});
  _stage.Press(rightButton);
  _stage.MoveTo({620, 560});
  _stage.Release(rightButton);
  _stage.Frames(2);
  ExpectPicture("planner-3d.png", PlanPicture());

  // A plan view takes the place of the 3D view, whose objects must then be gone from the scene.
  _frontend.Proxy()->RunAndLog(New<ShowView>(MakeSquare()));
  _stage.Frames(2);
  EXPECT_EQ(engine::SceneObject::Find("3dViewRoot"), nullptr);
}

}  // namespace
}  // namespace tessor
