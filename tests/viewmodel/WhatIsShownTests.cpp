/*
 * Plays a user's input on a staged planner and checks what the plan, the wall views and the 3D
 * view show afterwards. The tests start from the fixture's framed rectangle and send clicks, keys,
 * typed sizes and new window sizes, mostly through the action groups of the user interface.
 * Helpers such as Press, Click, Type and Resize end with Frame(), so a check sees the state after
 * the views have had a frame to react. The checks compare zoom and place before and after, or ask
 * ShareOfRoom whether the whole room is still in the work area at a useful size.
 */
#include <gtest/gtest.h>

#include "commands/core/CommandsManager.h"
#include "commands/core/ElementFactories.h"
#include "commands/elements/RoomObjectCommands.h"
#include "commands/walls/MoveWallsCommand.h"
#include "math/primitives/BoundingBoxExtensions.h"
#include "model/AddWalls.h"
#include "model/derived/RoomExtensions.h"
#include "model/elements/Aperture.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/RoomObject.h"
#include "model/tiling/Tilings.h"
#include "viewmodel/PlannerStage.h"
#include "viewmodel/SampleServices.h"
#include "viewmodel/UHelper.h"
#include "views/3d/ViewpointHelper.h"
#include "views/plan/region/RegionView.h"

namespace tessor {
namespace {

// A new rectangle of 4 × 3 m in the plan, with its upper wall selected.
struct WhatIsShown : testing::Test, PlannerStage {
  // The assignment through the base reference replaces just the PlannerServices part of UiState
  // and leaves its other fields alone. It comes before Begin, whose actions already run with these
  // services.
  WhatIsShown() : PlannerStage(New<SampleResources>()) {
    static_cast<PlannerServices&>(Context.UiState) = MakeSampleServices();
    Begin();
  }
  // Gives a fresh room, framed and with a selection, and can be called again in the middle of a
  // test. It keeps the window as it is, so a test that needs a certain size calls Resize first.
  void Begin() {
    Proxy.Actions.Misc.CreateDefaultRoom();
    AddWalls(ShownRoom(), {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, Outline::Closed);
    // AddWalls changes the room directly and not by a command, so the update has to be asked for
    // by hand before the room is framed.
    Proxy.Framework.UpdatesManager->InvalidateRoom();
    Proxy.Actions.BottomStrip.OnFrameAllButtonClick(false);
    Select(ShownRoom().Walls[0]);
  }

  // Takes the button as a member pointer, so the overloads below can find the action group from
  // the button's class and a test names nothing but the button.
  template <class Group>
  void Press(Group& group, void (Group::*button)()) {
    (group.*button)();
    Frame();
  }
  void Press(void (TopStripActions::*button)()) { Press(Proxy.Actions.TopStrip, button); }
  void Press(void (LeftPanelActions::*button)()) { Press(Proxy.Actions.LeftPanel, button); }
  void Press(void (BottomStripActions::*button)()) { Press(Proxy.Actions.BottomStrip, button); }
  // Puts a door into the lower wall.
  Ref<Aperture> AddDoor() {
    const auto data = New<ConstructiveAperture>();
    data->Metadata = New<ConstructiveAperture::ApertureMetadata>("D 1", MultilingualStringContainer());
    data->OpeningType = OpeningType::Door;
    data->BaseScale = Distance3::FromMM(900, 100, 2000);
    data->DoorTransformationType = DoorTransformationType::Rotate;
    UHelper::SetApertureCreateModeTool(Context, data);
    Frame();
    // The click lies 50 mm beyond the wall's line at y = 3000 and halfway along its 4 m. The frame
    // before it lets the new tool take effect.
    Click(Plan().CalculateWorldPosition(Distance2::FromMM(2000, 3050)).PixelPosition);
    // Frames once more, so that tests with a door also begin with a fitted room.
    Proxy.Actions.BottomStrip.OnFrameAllButtonClick(false);
    Frame();
    return ShownRoom().Apertures.at(0);
  }
  // Takes centimetres, while the walls of Begin are given in millimetres: Type(900) asks for 9 m,
  // and Type(400) gives the upper wall its first length back. It acts on the selected wall, so a
  // wall must be selected before.
  void Type(float length) {
    Proxy.Actions.RightPanel.WallTab.WallLengthChanged(Distance::FromCM(length));
    Frame();
  }
  void TypeHeight(float height) {
    Proxy.Actions.RightPanel.WallTab.WallHeightChanged(Distance::FromCM(height));
    Frame();
  }
  void Click(Float2 pixel) { Click(Proxy.CurrentView(), pixel); }
  // Moves the pointer to the place before it presses there, as a real mouse would. The second
  // button in each event is the one still held: Left on the press, None on the release. The whole
  // click is handled before one frame runs.
  void Click(const Ref<IView>& view, Float2 pixel) {
    InputActions& input = Proxy.Actions.Input;
    input.OnMouseMove({{}, pixel, view});
    input.OnMouseDown({{MouseButton::Left, MouseButton::Left}, pixel, view});
    input.OnMouseUp({{MouseButton::Left, MouseButton::None}, pixel, view});
    Frame();
  }
  void Press(Key key, Modifier modifier = Modifier::None) {
    Proxy.Actions.Input.OnKeyDown({key, modifier, Proxy.CurrentView()});
    Proxy.Actions.Input.OnKeyUp({key, modifier, Proxy.CurrentView()});
    Frame();
  }
  void Undo() { Press(Key::Z, Modifier::Control); }
  void Redo() { Press(Key::Y, Modifier::Control); }
  // Leaves the whole window as work area, with nothing covering its left side.
  void Resize(Float2 window) {
    Proxy.UpdateViewSize(window, {{0, 0}, window}, {200, 150});
    Frame();
  }
  // Needs the frame after the tool is set, because the click aims at the middle of the view that
  // is current by then. Going back to the edit mode at the end keeps later clicks from placing
  // tiles again.
  void Tile(const Ref<Wall>& wall) {
    UHelper::SetWallRegionView(Context, wall);
    UHelper::SetRegionAssignTool(Context, New<TiledRegionFactory>(MakeSchema(300, 300)));
    Frame();
    Click(Proxy.CurrentView()->PixelSize() / 2);
    UHelper::SetRegionEditModeTool(Context);
    Frame();
  }

  const View2DBase& Plan() const { return *Proxy.CurrentView2D(); }
  const Camera& Eye() const { return *Context.CurrentView3D()->Camera; }
  Distance2 Middle() const { return Plan().CalculateWorldPosition(Plan().PixelSize() / 2).World2DPosition; }
  // The part of the view that the room takes up, or 0 if not all of it is seen.
  float ShareOfRoom() {
    const auto bounds = RoomExtensions::GetTopViewWallBounds(ShownRoom());
    // When a wall is shown, the view has the wall's own coordinates, so the rectangle runs from
    // its origin to its length and the room's height. Otherwise it is the outline of the room in
    // the plan.
    const Ref<Wall> wall = UHelper::GetShownWall(Context);
    const Distance2 from = wall ? Distance2() : bounds.Minimum;
    const Distance2 to = wall ? Distance2(WallExtensions::Length(*wall), ShownRoom().WallHeight) : bounds.Maximum;
    const BoundingBoxN<Float2> seen(Plan().CalculateWorldPosition(from).PixelPosition,
                                    Plan().CalculateWorldPosition(to).PixelPosition);
    const BoundingBoxN<Float2> workArea = Plan().WorkArea();
    // One corner outside is enough for 0, so a test with a lower limit fails both when the room is
    // cut off and when it is too small.
    if (!workArea.Contains(seen.Minimum) || !workArea.Contains(seen.Maximum)) return 0;
    // The larger ratio counts, as a long room can fill one direction only. If 9 × 3 m cover 900 ×
    // 300 pixels of 1000 × 800, the ratios are 0.9 and 0.375, and the room still counts as well
    // framed.
    return std::max(Width(seen) / Width(workArea), Height(seen) / Height(workArea));
  }

  // Bound once the base PlannerStage exists and before the constructor's body runs, which already
  // uses it.
  UiCommandContext& Context = Proxy.Actions.Context;
};

constexpr auto ToPlan = &TopStripActions::OnButtonFloorViewClick, ToWall = &TopStripActions::OnButtonWallViewClick,
               To3D = &TopStripActions::OnView3DButtonClick;
// Names declared with one auto must share one type, so the buttons of another action class need a
// declaration of their own.
constexpr auto ToWalls = &LeftPanelActions::OnWallMuralTabClick, ToTiles = &LeftPanelActions::OnTileTabClick;
// Small has other proportions than Large: half the width, but only three eighths of the height, so
// for the 4 × 3 m room the height sets the limit there.
const Float2 Large(1000, 800), Small(500, 300);

// Each case starts with a fitted room and changes the room, the window or both, partly while
// another view is open. Afterwards the room must again be wholly visible and fill more than 0.6 of
// the work area in one direction.
TEST_F(WhatIsShown, WhoSawAllOfTheRoomStillSeesAll) {
  const struct {
    const char* After;
    std::function<void()> Change;
  } cases[] = {
      {"a length", [&] { Type(900); }},
      {"undo and redo",
       [&] {
         Type(900);
         Undo();
         Redo();
       }},
      {"a wrong length that was taken back",
       [&] {
         // This is 40 m instead of 4 m. If the view stayed zoomed out after the undo, the room
         // would take up only about a tenth of it.
         Type(4000);
         Undo();
       }},
      {"a height",
       [&] {
         Press(ToWall);
         TypeHeight(900);
       }},
      {"a length, seen when the surface is opened again",
       [&] {
         // The length changes while the surface is not shown, so its view has to catch up when it
         // is opened again.
         Press(ToTiles);
         Press(ToWalls);
         Select(ShownRoom().Walls[0]);
         Type(900);
         Press(ToTiles);
       }},
      {"a length that was typed in 3D",
       [&] {
         Press(To3D);
         Select(ShownRoom().Walls[0]);
         Type(900);
         Press(ToPlan);
       }},
      {"a smaller window", [&] { Resize(Small); }},
      {"a window that became smaller while 3D was open",
       [&] {
         Press(To3D);
         Resize(Small);
         Press(ToPlan);
       }},
      {"a window that was smaller for a while",
       [&] {
         // At most 0.1 pixels per mm fit the 3 m into 300 pixels. Kept in the large window, that
         // zoom would give 400 × 300 of 1000 × 800 pixels, a share of 0.4, so the zoom has to grow
         // back.
         Resize(Small);
         Resize(Large);
       }},
      {"a length that was typed in a smaller window",
       [&] {
         Resize(Small);
         Type(900);
         Resize(Large);
       }},
      {"a window that was dragged to a smaller size and back",
       [&] {
         // Each step is a resize with its own frame, so the view zooms out in several small steps
         // and has to take back all of them, not just the last.
         for (const float share : {0.9f, 0.8f, 0.7f, 0.6f, 0.5f, 0.6f, 0.7f, 0.8f, 0.9f, 1.0f}) Resize(Large * share);
       }},
      {"a window that became larger again while 3D was open",
       [&] {
         Resize(Small);
         Press(To3D);
         Resize(Large);
         Press(ToPlan);
       }},
  };
  for (const auto& [after, change] : cases) {
    // The case before may have left a small window, and Begin frames the room for the size it
    // finds.
    Resize(Large);
    Begin();
    EXPECT_GT(ShareOfRoom(), 0.6f);
    change();
    EXPECT_GT(ShareOfRoom(), 0.6f) << after;
  }
}

TEST_F(WhatIsShown, WhoHasZoomedInKeepsTheZoomAndTheMiddle) {
  for (int i = 0; i < 8; i++) Press(&BottomStripActions::OnZoomInButtonClick);
  // Lets the animation of the zoom buttons run out, so that the values recorded below are final.
  Clock->Time += std::chrono::seconds(1);
  Frame();
  const float zoom = Plan().Zoom();
  const Distance2 middle = Middle();
  const auto expectSame = [&](const char* after) {
    // The zoom must be the very same number, since nothing may touch it. The middle is calculated
    // back from pixels and gets 1 mm of tolerance for rounding.
    EXPECT_EQ(Plan().Zoom(), zoom) << after;
    EXPECT_LT((Middle() - middle).ToMM().Length(), 1) << after;
  };
  Type(900);
  expectSame("a length");
  Undo();
  expectSame("undo");
  Resize(Small);
  expectSame("a smaller window");
  Press(To3D);
  Resize(Large);
  Press(ToPlan);
  expectSame("a window that became larger while 3D was open");
}

// Else the room would be framed for all of the window, and the list would cover a part of it when it is opened again.
TEST_F(WhatIsShown, ARoomIsWhereItWasBeforeTheWindowWasSmallerEvenIfTheListWasFoldedMeanwhile) {
  const auto resize = [&](Float2 window, float list) {
    Proxy.UpdateViewSize(window, {{list, 0}, window}, {200, 150});
    Frame();
  };
  resize(Large, 200);
  Begin();
  Frame();
  // A copy, because the plan's own value changes with the window sizes that follow.
  const AnimatableScaleOffset before = Plan().AnimatableScaleOffset();
  resize(Small, 200);
  // The list is folded only while the window is small, so the last size differs from the first by
  // the list alone.
  resize(Small, 0);
  resize(Large, 0);
  EXPECT_EQ(Plan().Zoom(), before.Zoom);
  EXPECT_LT(Float2::Distance(Plan().AnimatableScaleOffset().PixelOffset, before.PixelOffset), 0.1f);
}

TEST_F(WhatIsShown, ALargerWindowZoomsInOnlyToTakeBackWhatASmallerOneHasDone) {
  const auto expectSameZoomIn = [&](Float2 window, const char* who) {
    const float zoom = Plan().Zoom();
    Resize(window);
    EXPECT_EQ(Plan().Zoom(), zoom) << who;
  };
  expectSameZoomIn(Large * 1.5f, "never in a smaller window");
  // The room was framed for 1000 × 800 and still fits when the window returns to that size from
  // 1500 × 1200. Nothing was zoomed out, so there is nothing to take back.
  Resize(Large);
  expectSameZoomIn(Large * 1.5f, "in a smaller one that showed all of the room, too");
  Resize(Small);
  // 600 × 360 pixels are still far less than the height that the room had in the large window, so
  // the former zoom would cut it off.
  expectSameZoomIn(Small * 1.2f, "in a window that is still too small for the former zoom");
  // Moves the right wall 3 m outwards, from x = 4000 to x = 7000. It counts as a move by hand,
  // after which the room is expected to reach out of the view instead of being framed again.
  const Ref<Wall> right = ShownRoom().Walls[1];
  const Distance2 way = Distance2::FromMM(3000, 0);
  const WallPlaces places{{right, right->StartKnot->Location + way, right->EndKnot->Location + way}};
  DoAndCommit(Context.CommandsManager(), New<MoveWallsCommand>(ShownRoom(), places, MovedBy::Hand));
  Frame();
  expectSameZoomIn(Large, "sees only a part of the room");

  Begin();
  Resize(Small);
  // From here on the zoom is the user's own choice, and a larger window must not replace it.
  Proxy.CurrentView2D()->SetZoom(Plan().Zoom() * 0.9f);
  expectSameZoomIn(Large, "zoomed out in the smaller window");
}

TEST_F(WhatIsShown, ASmallChangeMovesNothing) {
  const float zoom = Plan().Zoom();
  const Distance2 middle = Middle();
  // 4.1 m and 3.8 m hardly differ from the framed 4 m, and the last value restores it. The view
  // must not be moved at all, which is why even the middle is compared exactly below.
  for (const float length : {410, 380, 400}) Type(length);
  Undo();
  Redo();
  EXPECT_EQ(Plan().Zoom(), zoom);
  EXPECT_EQ(Middle(), middle);
}

TEST_F(WhatIsShown, APressedViewStaysInPlaceUntilItIsReleasedOrMoved) {
  // Covers the two ways in which the wait ends. The moved case must come last, as it leaves
  // IsPressed true.
  for (const bool isMoved : {false, true}) {
    Begin();
    const float zoom = Plan().Zoom();
    Adapter.IsPressed = true;
    Type(900);
    EXPECT_EQ(Plan().Zoom(), zoom);
    if (isMoved)
      Proxy.CurrentView2D()->SetViewOffset(Plan().ViewOffset() + Distance2::FromMM(100, 0));
    else
      Adapter.IsPressed = false;
    Frame();
    EXPECT_GT(ShareOfRoom(), 0.6f) << isMoved;
  }
}

// Runs the same input twice, without and with a drag, and compares the final places. If the room
// is framed first and dragged then, the two differ by exactly the way of the finger, (80, 40)
// pixels.
TEST_F(WhatIsShown, ARoomIsFramedBeforeItFollowsTheFingerThatHasEnteredALength) {
  const Float2 start(500, 400), way(80, 40);
  const auto drag = [&](TouchPhase2 phase, Float2 pixel) {
    TouchEvent e;
    e.Phase = phase;
    e.PixelSpacePosition = pixel;
    e.TargetView = Proxy.CurrentView();
    Proxy.Actions.Input.OnDrag(e);
  };
  AnimatableScaleOffset places[2];
  for (const bool isDragged : {false, true}) {
    Begin();
    Adapter.IsPressed = true;
    Type(900);
    if (isDragged) {
      drag(TouchPhase2::Start, start);
      // Two moves with a frame after each, so the room has to follow in steps and must not be
      // framed again between them.
      for (const float part : {0.5f, 1.0f}) {
        drag(TouchPhase2::Move, start + way * part);
        Frame();
      }
      drag(TouchPhase2::End, start + way);
    }
    Adapter.IsPressed = false;
    Frame();
    places[isDragged] = Plan().AnimatableScaleOffset();
  }
  EXPECT_EQ(places[1].Zoom, places[0].Zoom);
  EXPECT_LT(Float2::Distance(places[1].PixelOffset, places[0].PixelOffset + way), 0.1f);
}

TEST_F(WhatIsShown, TheArrowsBesideAWallStayInSight) {
  const auto areArrowsSeen = [&] {
    // Returns true as well when no shape has the tag; the ASSERT_FALSE further down shows that
    // there are arrows in this view.
    for (const auto& shape : Plan().VisibleShapes()) {
      if (!shape->Tags.FindTagOfType<SwitchingArrowTag>()) continue;
      const Float2 place = shape->Shape()->GetBoundingRect().GetCenter();
      const Float2 pixel = Plan().CalculateWorldPosition(Distance2::FromMM(place)).PixelPosition;
      if (!Plan().WorkArea().Contains(pixel)) return false;
    }
    return true;
  };
  // Opens the wall once at 4 m, so its view already has a place of its own when the length changes
  // to 4.8 m in the plan.
  Press(ToWall);
  Press(ToPlan);
  Type(480);
  Press(ToWall);
  EXPECT_TRUE(areArrowsSeen());

  Proxy.CurrentView2D()->SetZoom(Plan().Zoom() * 1.2f);
  const float zoom = Plan().Zoom();
  // Makes sure that only the arrows are out of sight while the wall itself is still wholly
  // visible, so nothing but the arrows could be a reason to zoom out.
  ASSERT_FALSE(areArrowsSeen());
  ASSERT_GT(ShareOfRoom(), 0.6f);
  Type(470);
  EXPECT_EQ(Plan().Zoom(), zoom) << "whoever has zoomed in a little stays there";
}

TEST_F(WhatIsShown, TheArcOfADoorMayBeOutOfSight) {
  AddDoor();
  const float zoom = Plan().Zoom();
  // The right wall grows from 3 m to 3.5 m, which still fits. Only the door's arc, beyond the
  // lower wall, could ask for more space, and it must not change the zoom.
  Select(ShownRoom().Walls[1]);
  Type(350);
  EXPECT_GT(ShareOfRoom(), 0.6f);
  EXPECT_EQ(Plan().Zoom(), zoom);
}

TEST_F(WhatIsShown, AClickInTheSmallPlanLeavesThePlanAsItWas) {
  const Ref<Aperture> door = AddDoor();
  Press(&BottomStripActions::OnNavigationViewButtonClick);
  // Half the fitted zoom is a value that framing would not give, so the last check would notice if
  // the click framed the plan again.
  Proxy.CurrentView2D()->SetZoom(Plan().Zoom() / 2);
  const float zoom = Plan().Zoom();
  Press(ToTiles);
  const Ref<View2DBase> small = Proxy.CurrentNavigationView();
  Click(small, small->CalculateWorldPosition(Distance2::FromMM(2000, 3050)).PixelPosition);
  ASSERT_EQ(Proxy.Framework.SelectionManager->Selection(), door);
  EXPECT_EQ(Context.UiState.ActiveViewType, ViewTypes::Floor);
  EXPECT_EQ(Plan().Zoom(), zoom);
}

TEST_F(WhatIsShown, ATabForElementsStaysAtTheWallAtWhichItsElementStands) {
  const auto data = New<RoomObjectData>();
  data->Dimensions = Distance3::FromMM(600, 350, 800);
  data->Metadata = New<RoomObjectData::SaniMetadata>();
  // Turned by 90°, the object has its depth of 350 along x and its width of 600 along y. Its
  // centre at (175, 300) thus puts it against both x = 0 and y = 0, the lines of Walls[3] and
  // Walls[0].
  const BoxObjectPositionInfo inCorner{Distance3::FromMM(175, 300, 400), Angle::FromDegrees(-90)};
  DoAndCommit(Context.CommandsManager(), New<CreateRoomObjectCommand>(ShownRoom(), inCorner, data));
  Frame();
  for (const int wall : {0, 3}) {
    Press(ToWalls);
    Select(ShownRoom().Walls[wall]);
    Press(ToTiles);
    Press(ToWall);
    ASSERT_EQ(UHelper::GetShownWall(Context), ShownRoom().Walls[wall]);
    // The object stands at both walls, so the tab could show either; it has to stay at the one
    // that is open.
    Press(&LeftPanelActions::OnSaniTabClick);
    EXPECT_TRUE(Proxy.Framework.SelectionManager->GetSelection<RoomObject>());
    EXPECT_EQ(UHelper::GetShownWall(Context), ShownRoom().Walls[wall]);
  }
}

// A height is typed while a long wall follows the pointer, which is dropped for that.
TEST_F(WhatIsShown, TheWallInHandMovesNothingWhenItGoes) {
  Proxy.Actions.Misc.CreateDefaultRoom();
  Frame();
  Press(Proxy.Actions.RightPanel.WallTab, &WallTabActions::OnButtonDrawWallsClick);
  const auto pointAt = [&](Float2 pixel) {
    Proxy.Actions.Input.OnMouseMove({{}, pixel, Proxy.CurrentView()});
    Frame();
  };
  const float zoom = Plan().Zoom();
  // Two clicks fix one short wall of 100 pixels. Pointing further down then adds a second one of
  // 380 pixels, which the counts below include as long as it is in hand.
  for (const Float2 corner : {Float2(200, 400), Float2(300, 400)}) Click(corner);
  pointAt({300, 780});
  ASSERT_EQ(ShownRoom().Walls.size(), 2);
  TypeHeight(260);
  EXPECT_EQ(ShownRoom().Walls.size(), 1);
  EXPECT_EQ(Plan().Zoom(), zoom);
  pointAt({300, 700});
  ASSERT_EQ(ShownRoom().Walls.size(), 2);
  Press(&BottomStripActions::OnPanButtonClick);
  EXPECT_EQ(ShownRoom().Walls.size(), 1);
  EXPECT_EQ(Plan().Zoom(), zoom);
}

TEST_F(WhatIsShown, UndoDoesNotZoomInOnTheFirstWallsOfARoom) {
  Press(ToPlan);
  Proxy.Actions.Misc.CreateDefaultRoom();
  Frame();
  const float zoom = Plan().Zoom();
  Press(Proxy.Actions.RightPanel.WallTab, &WallTabActions::OnButtonDrawWallsClick);
  // Draws 100 pixels across and then 400 down. The undo leaves just the short wall, which would be
  // magnified a lot if the view were fitted to it.
  for (const Float2 corner : {Float2(200, 100), Float2(300, 100), Float2(300, 500)}) Click(corner);
  Press(Key::Escape);
  ASSERT_EQ(ShownRoom().Walls.size(), 2);
  Undo();
  ASSERT_EQ(ShownRoom().Walls.size(), 1);
  EXPECT_EQ(Plan().Zoom(), zoom);
  Redo();
  EXPECT_EQ(Plan().Zoom(), zoom);
}

TEST_F(WhatIsShown, EachRoomIsSeenFromAboveWhen3DIsOpenedFirst) {
  const auto isAbove = [&] {
    // The location must match exactly, while the tilt only has to be close to 90°, as angles are
    // rounded.
    return Eye().Location() == ViewpointHelper::GetTopViewpoint(ShownRoom()).Location && Eye().Tilt().ToDegrees() > 89;
  };
  Press(To3D);
  EXPECT_TRUE(isAbove());
  // Stands 200 mm from the left wall and looks straight at it: tilt 0 and pan -90° point along -x.
  const Viewpoint atTheWall{Settings::DefaultFieldOfView, {200, 200, 1500}, Angle(), Angle::FromDegrees(-90)};
  Context.CurrentView3D()->Camera->AssignFrom(atTheWall);
  Press(ToPlan);
  Press(To3D);
  EXPECT_EQ(Eye().Location(), atTheWall.Location) << "the same room";

  Begin();
  Press(To3D);
  EXPECT_TRUE(isAbove()) << "another room";

  Context.CurrentView3D()->Camera->SetTilt(Angle::FromDegrees(-20));
  Press(ToPlan);
  Press(To3D);
  EXPECT_TRUE(isAbove()) << "only the sky was left in sight";

  // The camera looks straight down again after the last reset. The corners lie 2500 mm to the side
  // of the room's middle, at a height difference of 2700 about 43° off the line of sight.
  const Float3 closeToTheFloor(2000, 1500, 2700);
  Context.CurrentView3D()->Camera->SetLocation(closeToTheFloor);
  Press(ToPlan);
  Press(To3D);
  EXPECT_EQ(Eye().Location(), closeToTheFloor) << "no corner is in sight, but the floor is";
}

TEST_F(WhatIsShown, TheCameraFollowsTheRoomUntilItIsMoved) {
  const auto drag = [&](float pixels) {
    InputActions& input = Proxy.Actions.Input;
    const auto mouseAt = [&](float x, MouseButton pressed) {
      return FrontendMouseEvent{{MouseButton::Left, pressed}, {x, 400}, Proxy.CurrentView()};
    };
    input.OnMouseDown(mouseAt(500, MouseButton::Left));
    input.OnMouseMove(mouseAt(500 + pixels, MouseButton::Left));
    input.OnMouseUp(mouseAt(500 + pixels, MouseButton::None));
    Frame();
  };
  const auto type = [&](float length) {
    Select(ShownRoom().Walls[0]);
    Type(length);
  };
  // Opens 3D once for the 4 m room, so the camera has a place that must then follow the change to
  // 9 m made in the plan.
  Press(To3D);
  Press(ToPlan);
  type(900);
  Press(To3D);
  EXPECT_EQ(Eye().Location(), ViewpointHelper::GetTopViewpoint(ShownRoom()).Location);
  Press(&BottomStripActions::OnRightViewpointButtonClick);
  // One pixel of movement still counts as a click, so the camera goes on following the room; the
  // 50 pixels further down are a real drag and end that.
  drag(1);
  type(1200);
  EXPECT_EQ(Eye().Location(), ViewpointHelper::GetRightViewPoint(ShownRoom()).Location) << "a click moves nothing";

  drag(50);
  const Float3 place = Eye().Location();
  type(400);
  EXPECT_EQ(Eye().Location(), place);
}

TEST_F(WhatIsShown, TheTabOfTheWallsSelectsNoneThatIsHiddenIn3D) {
  Press(To3D);
  Press(&LeftPanelActions::OnSaniTabClick);
  // From behind, the camera stands beyond y = 0, so the upper wall, Walls[0], is between it and
  // the room and gets hidden.
  Press(&BottomStripActions::OnBackViewpointButtonClick);
  Frame();
  const auto isHidden = [&](const Ref<Wall>& wall) { return Context.CurrentView3D()->IsCurrentlyHidden(wall); };
  ASSERT_TRUE(isHidden(ShownRoom().Walls[0]));
  const auto hidden = ShownRoom().Walls[0];
  Press(ToWalls);
  EXPECT_TRUE(Proxy.Framework.SelectionManager->GetSelection<Wall>());
  EXPECT_NE(Proxy.Framework.SelectionManager->Selection(), hidden);
  EXPECT_TRUE(isHidden(hidden));
}

TEST_F(WhatIsShown, UndoShowsTheWallWhoseTilesItChanges) {
  const auto& walls = ShownRoom().Walls;
  const auto isTiled = [](const Ref<Wall>& wall) {
    return bool(As<TiledSurfaceRegion>(wall->FrontFace->BackgroundRegion));
  };
  Press(ToTiles);
  Tile(walls[0]);
  Tile(walls[1]);
  ASSERT_TRUE(isTiled(walls[0]) && isTiled(walls[1]));
  // Undo runs backwards: the first takes the tiles from walls[1], the second those from walls[0],
  // and each has to show its wall.
  Undo();
  EXPECT_EQ(UHelper::GetShownWall(Context), walls[1]);
  Undo();
  EXPECT_FALSE(isTiled(walls[0]));
  EXPECT_EQ(UHelper::GetShownWall(Context), walls[0]);
  EXPECT_GT(ShareOfRoom(), 0.6f);
  Redo();
  Redo();
  EXPECT_EQ(UHelper::GetShownWall(Context), walls[1]);

  // The tiles of walls[1] are the pattern for the other walls. Undoing that changes several walls
  // at once, so the view has no single one to go to and stays.
  Context.UiState.RightPanel.TileTab.LastPlacedRegion = As<TiledSurfaceRegion>(walls[1]->FrontFace->BackgroundRegion);
  Proxy.Actions.Misc.ApplyToAllWallsYesButtonClick();
  Frame();
  Undo();
  EXPECT_EQ(UHelper::GetShownWall(Context), walls[1]) << "several other walls have changed";
}

TEST_F(WhatIsShown, UndoLeavesASurfaceInViewAsLongAsThereIsOne) {
  Proxy.Actions.Misc.CreateDefaultRoom();
  Press(Proxy.Actions.RightPanel.WallTab, &WallTabActions::OnButtonDrawWallsClick);
  for (const Float2 corner : {Float2(200, 200), Float2(600, 200), Float2(600, 500)}) Click(corner);
  Press(Key::Escape);
  ASSERT_EQ(ShownRoom().Walls.size(), 2);
  for (const auto view : {ToWall, ToPlan}) {
    Press(ToTiles);
    Press(view);
    // The first undo takes one of the two walls and leaves a surface to show; the second takes the
    // last one, and Face() becomes null. The two redos bring both walls back for the next round.
    Undo();
    const auto face = [&] { return As<RegionView>(Proxy.CurrentView())->Face(); };
    EXPECT_TRUE(face());
    Undo();
    EXPECT_FALSE(face());
    Redo();
    EXPECT_TRUE(face());
    EXPECT_GT(ShareOfRoom(), 0.3f);
    Redo();
  }
}

}  // namespace
}  // namespace tessor
