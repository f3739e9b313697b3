/*
 * Drives the planner's UI layer without a window: the tests show views, send actions and input,
 * and read back the states that the panels would display. Changes to the model or the selection
 * reach these states with the next Frame, so most checks come after one. Covered are what views
 * keep when they are exchanged, which input is accepted, and how the right panel follows the
 * selection.
 */
#include <gtest/gtest.h>

#include "catalogue/NoResources.h"
#include "commands/core/CommandsManager.h"
#include "commands/updates/UpdatesManager.h"
#include "model/AddWalls.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/SurfaceRegion.h"
#include "viewmodel/EquippedRoom.h"
#include "viewmodel/PlannerStage.h"

namespace tessor {
namespace {

class UiProxyTest : public testing::Test, public PlannerStage {
 protected:
  template <class View>
  Ref<View> Make() {
    return MakeView<View>(Proxy.Framework, &Adapter);
  }
  // Makes a new view at each call, so whatever a later view has kept must have come through the UI
  // state.
  Ref<PlainView> ShowPlan(ViewType type = ViewTypes::Floor, bool copyViewData = false) {
    const auto view = Make<PlainView>();
    State.SetView(type, view, copyViewData);
    return view;
  }

  UiCommandContext& Context = Proxy.Actions.Context;
  UiState& State = Context.UiState;
};

TEST_F(UiProxyTest, KeepsEachKindOfViewWhereItWasLeft) {
  const auto plan = ShowPlan();
  EXPECT_EQ(plan->PixelSize(), Float2(1000, 800));
  plan->SetZoom(0.5f);
  plan->SetViewOffset({Distance::FromM(1), Distance::FromM(2)});
  plan->ToolManager().SnappingStates["Walls"] = false;

  const auto drawing = ShowPlan(ViewTypes::WallDrawing, true);
  EXPECT_EQ(drawing->Zoom(), 0.5f);
  EXPECT_EQ(drawing->ViewOffset(), plan->ViewOffset());
  drawing->SetZoom(2);

  const auto room = Make<View3D>();
  State.SetView3D(room);
  EXPECT_EQ(State.ActiveViewType, ViewType::View3D);
  // While the room is shown in 3D, there is no 2D view to act on.
  EXPECT_EQ(Context.CurrentView2D(), nullptr);
  room->Camera->SetPan(Angle::FromDegrees(30));

  // Changed while no plan is shown. The next plan must take it over for both the grid and the
  // snapping to it.
  State.Misc.GridState = false;
  const auto planAgain = ShowPlan();
  EXPECT_EQ(planAgain->Zoom(), 2) << "the plan goes on where walls were drawn";
  EXPECT_EQ(planAgain->ViewOffset(), plan->ViewOffset());
  EXPECT_FALSE(planAgain->ShowGrid());
  EXPECT_FALSE(planAgain->ToolManager().SnappingStates["Walls"]);
  EXPECT_FALSE(planAgain->ToolManager().SnappingStates[Settings::GridSnappingName]);

  const auto roomAgain = Make<View3D>();
  State.SetView3D(roomAgain);
  EXPECT_EQ(roomAgain->Camera->Pan(), Angle::FromDegrees(30));
}

TEST_F(UiProxyTest, KeepsTheMiddleOfThePlanWhenTheWindowGetsAnotherSize) {
  Proxy.Actions.QuickRoomSelection.OnTShapeRoomButtonClick();
  Frame();
  const auto placeAt = [&](Float2 pixel) { return Proxy.CurrentView()->CalculateWorldPosition(pixel).World2DPosition; };
  const Distance2 middle = placeAt({500, 400});
  // The visible part now runs from (100, 0) to (700, 500), so its middle is the pixel (400, 250),
  // where the place from the old middle (500, 400) must be.
  Proxy.UpdateViewSize({700, 500}, {{100, 0}, {700, 500}}, {200, 150});
  EXPECT_LT((placeAt({400, 250}) - middle).ToMM().Length(), 0.01f);
}

TEST_F(UiProxyTest, KeepsReplacedViewsUntilTheNextFrame) {
  // A weak pointer, so that the test itself doesn't keep the view alive.
  std::weak_ptr<IView> old = ShowPlan();
  ShowPlan();
  EXPECT_FALSE(old.expired());
  Frame();
  EXPECT_TRUE(old.expired());
}

TEST_F(UiProxyTest, SendsInputOnlyToViewsThatAreShown) {
  const auto old = ShowPlan();
  ShowPlan();
  EXPECT_THROW(Proxy.Actions.Input.OnMouseMove({{}, {1, 1}, old}), InvalidOperationError);
  EXPECT_NO_THROW(Proxy.Actions.Input.OnMouseMove({{}, {1, 1}, Proxy.CurrentView()}));
  EXPECT_EQ(Proxy.GetExecutedEvents().size(), 2);  // the refused event is logged too

  for (int i = 0; i < 1100; ++i) Proxy.Actions.Input.OnMouseMove({{}, {1, 1}, Proxy.CurrentView()});
  // The log holds at most 1000 events, though 1102 have been sent by now.
  EXPECT_EQ(Proxy.GetExecutedEvents().size(), 1000);
}

TEST_F(UiProxyTest, LocksEditingWhileSomethingIsPlaced) {
  struct Nothing : CommandBase {
    void Do(CommandContext&) override {}
    void Undo(CommandContext&) override {}
  };
  ShowPlan();
  // A command without any effect gives the user something to undo and leaves the model alone.
  DoAndCommit(Context.CommandsManager(), New<Nothing>());
  const auto wall = AddWalls(ShownRoom(), {{0, 0}, {4000, 0}}, Outline::Open).front();
  Select(wall);
  EXPECT_TRUE(State.TopStrip.CanUndo());
  EXPECT_TRUE(State.RightPanel.DeleteButtonEnabled());
  EXPECT_FALSE(State.RightPanel.CanCopy());  // a wall can't be copied

  Proxy.Framework.SelectionManager->QueueForDeselect();
  State.IsCreateModeToolActive = true;
  Frame();
  EXPECT_FALSE(State.TopStrip.CanUndo());
  EXPECT_TRUE(State.RightPanel.DeleteButtonEnabled());  // while a tool is active, Delete ends the tool

  Proxy.Actions.Input.OnKeyDown({Key::Z, Modifier::Control, Proxy.CurrentView()});
  // The key was ignored, so the command can still be undone.
  EXPECT_TRUE(Context.CommandsManager().CanUndo());
  State.IsCreateModeToolActive = false;
  Proxy.Actions.Input.OnKeyDown({Key::Z, Modifier::Control | Modifier::Shift, Proxy.CurrentView()});
  // With Shift held as well, the keys don't undo.
  EXPECT_TRUE(Context.CommandsManager().CanUndo());
  Proxy.Actions.Input.OnKeyDown({Key::Z, Modifier::Control, Proxy.CurrentView()});
  EXPECT_FALSE(Context.CommandsManager().CanUndo());
}

TEST_F(UiProxyTest, DeselectsACoveringWhoseFaceIsGone) {
  ShowPlan();
  const auto wall = AddWalls(ShownRoom(), {{0, 0}, {4000, 0}}, Outline::Open).front();
  const auto region = wall->FrontFace->BackgroundRegion;
  Select(region);
  EXPECT_EQ(Proxy.Framework.SelectionManager->Selection(), region);
  // The wall is taken out without any notice, so the frame itself has to find that the region's
  // face has gone.
  std::erase(ShownRoom().Walls, wall);
  Frame();
  EXPECT_EQ(Proxy.Framework.SelectionManager->Selection(), nullptr);
}

// A fetcher whose pictures arrive when the test says so.
struct SlowPictures : NoResources {
  struct Picture : ResourceDownloaderBase<Ref<ITexture>> {
    void Start(std::function<void()> onCompleted, ICatalogService::Failed) override { Completed = onCompleted; }
    // Delivers an empty texture. Start must have been called before, or there is no callback to
    // run, and the result is set first so that the callback finds it.
    void Arrive() {
      SetResult({});
      Completed();
    }
    std::function<void()> Completed;
  };
  Downloader<Ref<ITexture>> FetchTexture(const TextureIdentifier&) override {
    // Each request gets a picture of its own, which the test can let arrive later.
    Pictures.push_back(New<Picture>());
    return Pictures.back();
  }
  std::vector<Ref<Picture>> Pictures;
};

TEST(ItemPreviewTest, ShowsNoPictureOfWhatIsNoLongerSelected) {
  const auto fetcher = New<SlowPictures>();
  PlannerStage stage(fetcher);
  int shown = 0;
  SubscribeTo(stage, stage.Proxy.WeakEvents.RightPanel.ShowSelectedObjectPreviewEvent, [&](const auto&) { ++shown; });
  const auto wall = AddWalls(stage.ShownRoom(), {{0, 0}, {4000, 0}}, Outline::Open).front();

  stage.Select(wall);
  ASSERT_EQ(fetcher->Pictures.size(), 1);
  stage.Proxy.Framework.SelectionManager->QueueForDeselect();
  stage.Frame();
  // The picture arrives after the wall was deselected and must not be shown.
  fetcher->Pictures.back()->Arrive();
  EXPECT_EQ(shown, 0);

  stage.Select(wall);
  // The preview may come at once, if the first picture is used again, or only when a picture
  // arrives. Either way it is shown once.
  if (shown == 0) fetcher->Pictures.back()->Arrive();
  EXPECT_EQ(shown, 1);
}

TEST_F(UiProxyTest, OffersTheWallHeightWhenNothingIsSelected) {
  ShowPlan();
  const EquippedRoom equipped(0);
  Proxy.Framework.Document->Room = equipped.Room;
  for (const Ref<IPickableItem>& element : {Ref<IPickableItem>(equipped.Slope), Ref<IPickableItem>(equipped.Pillar)}) {
    Select(element);
    // The element first has to bring up another page; otherwise the wall page below would prove
    // nothing.
    EXPECT_NE(State.RightPanel.ActiveTabPage(), UiTabPage::Wall);
    Proxy.Framework.SelectionManager->QueueForDeselect();
    Frame();
    EXPECT_EQ(State.RightPanel.ActiveTabPage(), UiTabPage::Wall);
  }
}

TEST_F(UiProxyTest, ShowsTheValuesOfWhatIsSelected) {
  ShowPlan();
  const auto walls = AddWalls(ShownRoom(), {{0, 0}, {4000, 0}, {4000, 3000}}, Outline::Open);
  IUpdatesManager& updates = *Proxy.Framework.UpdatesManager;
  WallTabStates& tab = State.RightPanel.WallTab;
  Select(walls[0]);
  EXPECT_EQ(tab.WallLength(), Distance::FromM(4));
  EXPECT_TRUE(tab.WallLengthInputEnabled());
  EXPECT_EQ(State.Misc.LastSelectedWall, walls[0]);

  walls[0]->Thickness = Distance::FromCM(24);
  updates.InvalidateObject(walls[0]);
  Frame();
  EXPECT_EQ(tab.WallThickness(), Distance::FromCM(24));

  walls[1]->Thickness = Distance::FromCM(11);  // not selected
  updates.InvalidateObject(walls[1]);
  Frame();
  // A change to a wall that isn't selected must not overwrite the values shown.
  EXPECT_EQ(tab.WallThickness(), Distance::FromCM(24));

  Proxy.Framework.SelectionManager->QueueForDeselect();
  std::erase(ShownRoom().Walls, walls[0]);
  // Erasing the wall from the list isn't enough here: the notice tells the UI that it was removed,
  // and the last selected wall must then be forgotten.
  updates.Wall().NotifyRemoved(walls[0]);
  Frame();
  EXPECT_FALSE(tab.WallLengthInputEnabled());
  EXPECT_EQ(State.Misc.LastSelectedWall, nullptr);
}

}  // namespace
}  // namespace tessor
