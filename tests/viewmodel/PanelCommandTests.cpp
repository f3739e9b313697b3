/*
 * Calls the actions behind the panels, strips and plan as a user would trigger them, and checks
 * what becomes of room, selection, messages and undo steps. PanelCommandTest joins the test
 * fixture with PlannerStage, so that each test has a planner of its own. A test mostly shows a
 * room, selects an element, calls an action and runs Frame, after which model and panel state are
 * compared with the expected figures. Messages pile up in Dialogs, so tests clear it before the
 * action whose messages count. TryUndo shows how many steps an action has left. Plan coordinates
 * are millimetres.
 */
#include <gtest/gtest.h>

#include <map>
#include <nlohmann/json.hpp>

#include "commands/core/CommandsManager.h"
#include "commands/elements/BindingHelper.h"
#include "commands/elements/BoxCommands.h"
#include "commands/elements/MuralCommands.h"
#include "commands/walls/MoveWallsCommand.h"
#include "files/RoomJson.h"
#include "files/StringCompressor.h"
#include "math/vectors/VectorExtensions.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/WallExtensions.h"
#include "model/room/WallChain.h"
#include "model/room/WallTools.h"
#include "viewmodel/ChangableSettings.h"
#include "viewmodel/EquippedRoom.h"
#include "viewmodel/PlannerStage.h"
#include "viewmodel/SampleServices.h"
#include "viewmodel/UHelper.h"
#include "viewmodel/interactions/document/RoomInteractions.h"
#include "viewmodel/interactions/editing/SelectionInteractions.h"
#include "viewmodel/interactions/elements/BoxInteractions.h"
#include "views/drawing/ShapeTags.h"
#include "views/drawing/UiAdapterShape.h"

namespace tessor {
namespace {

// Context, State and Actions are references into Proxy. That belongs to the base class, so it
// exists before they are bound.
struct PanelCommandTest : testing::Test, PlannerStage {
  // Creates the room as the application does and runs one frame, so that the view and the panels
  // know it before a test goes on.
  void Show(const Ref<Room>& room) {
    RoomCreationHelper::CreateRoom(Context, room);
    Frame();
  }
  // Takes back one step and tells whether there was one. Tests count steps with it: two calls that
  // succeed and a third that fails mean exactly two.
  bool TryUndo() {
    if (!Context.CommandsManager().CanUndo()) return false;
    Context.CommandsManager().Undo();
    Frame();
    return true;
  }
  UiCommandContext& Context = Proxy.Actions.Context;
  UiState& State = Context.UiState;
  UiProxyActions& Actions = Proxy.Actions;
};

TEST_F(PanelCommandTest, ClosesAnOutlineByAJointOrOneMoreWall) {
  const struct {
    const char* Name;
    std::vector<Float2> Corners, OtherCorners;
    // The number after closing. An open outline of n corners has n - 1 walls: four corners make
    // three, so an expected 4 says that one wall was added and a 3 that the ends were joined.
    size_t Walls;
    // A message is the rule, both when a wall was changed to fit and when the room can't be
    // closed. Cases in which a wall simply fits in state false.
    bool IsClosed, HasMessage = true;
  } cases[] = {
      {"ends that touch", {{0, 0}, {4000, 0}, {4000, 3000}, {15, 10}}, {}, 3, true},
      {"ends that miss each other", {{0, 0}, {4000, 0}, {4000, 3000}, {0, 45}}, {}, 3, true},
      {"a last wall that is too short", {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}, {0, 80}}, {}, 4, true},
      {"ends apart", {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, {}, 4, true, false},
      {"ends apart, 20 mm beside a right angle", {{0, 0}, {4000, 0}, {4000, 3000}, {20, 3000}}, {}, 4, true},
      {"ends apart, 280 mm beside a right angle", {{0, 0}, {4000, 0}, {4000, 3000}, {280, 3000}}, {}, 4, true, false},
      {"ends 70 mm apart in line", {{0, 0}, {3000, 0}, {3000, 3000}, {-1000, 3000}, {-1000, 0}, {-70, 0}}, {}, 5, true},
      {"a wall between the ends",
       {{0, 0}, {1000, 0}, {1000, 900}, {-900, 900}, {-900, -900}, {2000, -900}, {2000, 2000}, {0, 2000}},
       {},
       7,
       false},
      {"one wall", {{0, 0}, {4000, 0}}, {}, 1, false},
      {"two chains", {{0, 0}, {4000, 0}, {4000, 3000}}, {{9000, 0}, {12000, 0}}, 3, false}};
  for (const auto& [name, corners, otherCorners, walls, isClosed, hasMessage] : cases) {
    SCOPED_TRACE(name);
    const auto room = New<Room>(Distance::FromMM(2500));
    AddWalls(*room, corners, Outline::Open);
    if (!otherCorners.empty()) AddWalls(*room, otherCorners, Outline::Open);
    Show(room);
    // Whatever was said when the room was shown doesn't count as a message about closing.
    Dialogs.clear();
    Actions.RightPanel.WallTab.OnCloseRoomButtonClick();
    Frame();
    EXPECT_EQ(room->Walls.size(), walls);
    EXPECT_EQ(RoomExtensions::IsClosed(*room), isClosed);
    EXPECT_EQ(Dialogs.empty(), !hasMessage);
    // An attempt that closes nothing must not leave an empty step behind.
    EXPECT_EQ(TryUndo(), isClosed);
  }
}

// The measured lengths end near the first corner. The user is told what has changed.
TEST_F(PanelCommandTest, ClosesARoomWithoutSpoilingItsRightAngles) {
  // Each end lies up to 100 mm beside the first corner. The last wall is drawn square, so closing
  // can keep the right angles only by changing a length: with the end at (50, 0), the sides of
  // 4000 and 3950 have to become equal.
  for (const Float2 end : {Float2(50, 0), Float2(-40, 0), Float2(80, 0), Float2(100, 0), Float2(60, 60)})
    for (const float degrees : {0.0f, 30.0f}) {
      SCOPED_TRACE(std::to_string(end.X) + ", " + std::to_string(end.Y) + ", turned by " + std::to_string(degrees));
      const auto room = New<Room>(Distance::FromMM(2500));
      // The outline is turned as a whole about its first corner. At 30 degrees no wall is parallel
      // to an axis, so right angles have to be found between walls.
      AddWalls(*room,
               RotateAround(std::vector<Float2>{{0, 0}, {4000, 0}, {4000, 3000}, {end.X, 3000}, end}, Float2(),
                            Angle::FromDegrees(degrees).ToRadians()),
               Outline::Open);
      Show(room);
      Dialogs.clear();
      Actions.RightPanel.WallTab.OnCloseRoomButtonClick();
      Frame();
      ASSERT_TRUE(RoomExtensions::IsClosed(*room));
      // The ends are joined. A short fifth wall would close the room as well, but spoil it.
      EXPECT_EQ(room->Walls.size(), 4u);
      EXPECT_FALSE(Dialogs.empty());
      for (const Ref<WallKnot>& corner : RoomExtensions::EnumerateKnots(*room))
        EXPECT_NEAR(WallTools::GetAngleBetweenWalls(*As<WallKnot2>(corner)).ToDegrees(), 90, 0.01);
      // The corrections of several walls and the joint are one step.
      EXPECT_TRUE(TryUndo());
      EXPECT_FALSE(RoomExtensions::IsClosed(*room));
    }
}

// All lengths are right. A wall that leaves no space for another one may have been pointed out beside its direction.
// Where one fits, it is missing.
TEST_F(PanelCommandTest, ClosesARoomByTheMissingWall) {
  const struct {
    const char* What;
    std::vector<Float2> Corners;  // as they were pointed out
    // Indexes of the walls that may turn when the room is closed. The others count as pointed out
    // square.
    std::vector<size_t> WithoutRightAngles;
    // One entry more than there were walls means that the missing one was drawn. The cut corner
    // ends at (-600, 150), and the root of 600² + 150² is about 618 mm, so 62 is added as the
    // fifth.
    std::vector<long> Lengths;  // in cm, in the order of drawing
  } cases[] = {
      {"a wall that leans by 25 cm was pointed out as square",
       {{0, 0}, {2150, 0}, {2150, 3810}, {-250, 3810}, {-250, 10}},
       {1},
       {215, 381, 240, 380}},
      {"a cut corner of 60 by 15 cm",
       {{0, 0}, {3400, 0}, {3400, 3000}, {-600, 3000}, {-600, 150}},
       {},
       {340, 300, 400, 285, 62}},
      {"begun beside a door", {{900, 0}, {4000, 0}, {4000, 3000}, {0, 3000}, {0, 0}}, {}, {310, 300, 400, 300, 90}},
      {"a gable with two slanted sides",
       {{0, 0}, {2553, -543}, {2553, 1637}, {-2547, 1637}, {-2547, -543}},
       {0, 1, 2, 3},
       {261, 218, 510, 218, 260}}};
  for (const auto& [what, corners, withoutRightAngles, lengths] : cases) {
    SCOPED_TRACE(what);
    const auto room = New<Room>(Distance::FromMM(2500));
    const auto walls = AddWalls(*room, corners, Outline::Open);
    TypeLengths(walls);
    // Frees these walls from their direction before the room is shown, while the typed lengths go
    // on to hold.
    for (const size_t i : withoutRightAngles) walls[i]->Measure->MayTurn = true;
    Show(room);
    Dialogs.clear();
    Actions.RightPanel.WallTab.OnCloseRoomButtonClick();
    Frame();
    EXPECT_TRUE(RoomExtensions::IsClosed(*room));
    std::vector<long> present;
    // Rounded to whole centimetres, since a wall that was turned or added seldom has an even
    // length.
    for (const Ref<Wall>& wall : room->Walls) present.push_back(std::lround(WallExtensions::Length(*wall).ToCM()));
    EXPECT_EQ(present, lengths);
    // No typed length was changed, so there is nothing to tell.
    EXPECT_TRUE(Dialogs.empty());
  }
}

// Nobody sees it at once if walls lean a little that were pointed out as square.
TEST_F(PanelCommandTest, ClosingTellsWhatWasAssumedWithoutRightAngles) {
  const struct {
    std::vector<Float2> Corners;
    // In the first case 4300 faces 4500, and two walls of 3300 that lean by 100 each make up the
    // 200 between them. In the second the side of 4000 would have to be 3100. In the third a wall
    // of 3000 is missing, which says nothing against the lengths.
    const char* Told;
  } cases[] = {
      {{{0, 0}, {4300, 0}, {4300, 3300}, {-200, 3300}, {-200, 0}},
       "The lengths only fit if walls are slanted: 330 cm by 10 cm. If these are straight, a length is wrong."},
      {{{0, 0}, {4000, 0}, {4000, 3000}, {900, 3000}, {900, 0}},
       "The lengths do not close the room: 400 cm became 310 cm."},
      {{{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, ""},
  };
  for (const auto& [corners, told] : cases) {
    const auto room = New<Room>(Distance::FromMM(2500));
    const auto walls = AddWalls(*room, corners, Outline::Open);
    TypeLengths(walls);
    for (const Ref<Wall>& wall : walls) wall->Measure->MayTurn = true;
    Show(room);
    Dialogs.clear();
    // The button switches the mode over, so it is pressed only if the mode is on.
    if (Context.UiState.RightPanel.WallTab.WallOrthogonalModeEnabled())
      Actions.RightPanel.WallTab.OnButtonOrthoModeClick();
    Actions.RightPanel.WallTab.OnCloseRoomButtonClick();
    Frame();
    // The last message counts, and no message is compared as an empty text.
    EXPECT_EQ(Dialogs.empty() ? "" : Dialogs.back().DialogText, told);
  }
}

// The room is a little out of square. Its other walls stand as people have seen them.
TEST_F(PanelCommandTest, ClosingTellsNothingOfARoomWhoseWallWasRemoved) {
  const auto room = New<Room>(Distance::FromMM(2500));
  // The side from (4060, 3000) to (0, 3050) is the one that is deleted below. Neither of its
  // corners is square.
  const auto walls = AddWalls(*room, {{0, 0}, {4000, 0}, {4060, 3000}, {0, 3050}}, Outline::Closed);
  TypeLengths(walls);
  Show(room);
  Select(walls[2]);
  SelectionInteractions::Delete(Context);
  Frame();
  // Without this the test would say nothing, as there would be no gap to close.
  ASSERT_FALSE(RoomExtensions::IsClosed(*room));
  Actions.RightPanel.WallTab.OnCloseRoomButtonClick();
  Frame();
  EXPECT_TRUE(RoomExtensions::IsClosed(*room));
  // The typed lengths of the three others still hold, and the gap is filled between corners that
  // were there before.
  EXPECT_TRUE(Dialogs.empty());
}

// Side 4 was misread. "Close room" draws what is missing of it, which goes again once the length is right.
TEST_F(PanelCommandTest, AWallThatOnlyFilledAGapGoesWithTheWrongLength) {
  for (const float up : {1.f, -1.f}) {  // drawn clockwise or not
    const auto room = New<Room>(Distance::FromMM(2500));
    // The fourth wall runs from 2640 to 250 and so is 2390 long. The missing 250 become the fifth
    // wall.
    const auto walls =
        AddWalls(*room, {{0, 0}, {3520, 0}, {3520, 2640 * up}, {0, 2640 * up}, {0, 250 * up}}, Outline::Open);
    TypeLengths(walls);
    Show(room);
    Actions.RightPanel.WallTab.OnCloseRoomButtonClick();
    Frame();
    EXPECT_EQ(room->Walls.size(), 5u);
    // Now the right length is typed for the fourth wall. It reaches the first corner, and nothing
    // remains for the wall that filled the gap.
    Select(walls.back());
    Actions.RightPanel.WallTab.WallLengthChanged(Distance::FromMM(2640));
    Frame();
    EXPECT_TRUE(RoomExtensions::IsClosed(*room));
    EXPECT_EQ(room->Walls.size(), 4u);
    EXPECT_TRUE(Dialogs.empty());
    // Walls 0 and 2 are the long sides of 3520, walls 1 and 3 the short ones of 2640.
    for (size_t i = 0; i < walls.size(); i++)
      EXPECT_NEAR(WallExtensions::Length(*walls[i]).ToMM(), i % 2 ? 2640 : 3520, 0.1);
    EXPECT_NEAR(walls[0]->StartKnot->Location.Y.ToMM(), 0, 0.1);  // the other walls have stayed
    EXPECT_NEAR(walls[2]->StartKnot->Location.Y.ToMM(), 2640 * up, 0.1);
    // Correcting the length and removing the filler is one step, so a single undo brings back five
    // walls.
    EXPECT_TRUE(TryUndo());
    EXPECT_EQ(room->Walls.size(), 5u);
  }
}

// Side 3 is dragged, so side 4 gives way as side 2 gets its length back. It isn't what others had left.
TEST_F(PanelCommandTest, AMeasuredWallStaysThoughItWasDragged) {
  const auto room = New<Room>(Distance::FromMM(2500));
  // A room with a step: the walls are 4000, 2000, 1000, 1000, 3000 and 3000 long.
  const auto walls =
      AddWalls(*room, {{0, 0}, {4000, 0}, {4000, 2000}, {3000, 2000}, {3000, 3000}, {0, 3000}}, Outline::Closed);
  TypeLengths(walls);
  Show(room);
  const Distance2 move(Distance::Zero, Distance::FromMM(100));
  // Moves the third wall by 100 mm along y. The second grows to 2100 and the fourth shrinks to
  // 900, so neither has its typed length any more.
  const WallPlaces dragged{{walls[2], walls[2]->StartKnot->Location + move, walls[2]->EndKnot->Location + move}};
  DoAndCommit(Context.CommandsManager(), New<MoveWallsCommand>(*room, dragged, MovedBy::Hand));
  Frame();
  Select(walls[1]);
  // The second wall goes back to 2000 and then on to 3000. There the third wall alone would reach
  // the line of the fifth and leave the fourth no length, yet all six walls have to remain.
  for (const float length : {2000.f, 3000.f}) {
    Actions.RightPanel.WallTab.WallLengthChanged(Distance::FromMM(length));
    Frame();
    EXPECT_EQ(room->Walls.size(), 6u) << length;
  }
}

// Drawing began beside a door, so that its wall was left to "Close room".
TEST_F(PanelCommandTest, AWallWithADoorStaysWhateverIsCorrected) {
  const auto room = New<Room>(Distance::FromMM(2500));
  // The outline starts at x = 900 and ends at (0, 0), so closing adds a wall of 900 mm as the last
  // one.
  const auto walls = AddWalls(*room, {{900, 0}, {4000, 0}, {4000, 3000}, {0, 3000}, {0, 0}}, Outline::Open);
  TypeLengths(walls);
  Show(room);
  Actions.RightPanel.WallTab.OnCloseRoomButtonClick();
  Frame();
  const ConstructionFace& face = *room->Walls.back()->FrontFace;
  const CoordinateSpace2d plane = face.CoordinateSpace.value();
  // The door starts 100 mm along the wall. The two directions change places, because an opening
  // takes its height as the first coordinate.
  const CoordinateSpace2d place(plane.ToGlobalSpace({100, 500}), plane.DirectionY, plane.DirectionX);
  DoAndCommit(Context.CommandsManager(),
              New<CreateApertureCommand>(*room, Distance3::FromMM(700, 150, 2000), New<ConstructiveAperture>(), place,
                                         face.Parent, face));
  Frame();
  // The first wall is 3100 long. With 4000 it would fill the whole side, and a wall that merely
  // filled a gap would go, as the test above shows. The door in it prevents that.
  Select(walls.front());
  Actions.RightPanel.WallTab.WallLengthChanged(Distance::FromMM(4000));
  Frame();
  EXPECT_EQ(room->Apertures.size(), 1u);
}

// Side 3 was misread, so side 4 ends beside side 1. Drawn square, the last wall would lie on side 1, and no length
// could be corrected any more.
TEST_F(PanelCommandTest, ClosesNoRoomByAWallThatLiesOnAnother) {
  const auto room = New<Room>(Distance::FromMM(2500));
  // The end lies 60 mm off the first wall and 500 mm along it. The straight way down would meet
  // that wall instead of its start.
  const auto walls = AddWalls(*room, {{0, 0}, {4000, 0}, {4000, 3000}, {500, 3000}, {500, 60}}, Outline::Open);
  TypeLengths(walls);
  Show(room);
  Actions.RightPanel.WallTab.OnCloseRoomButtonClick();
  Frame();
  ASSERT_TRUE(RoomExtensions::IsClosed(*room));
  Select(walls[1]);
  // The misread side is corrected from 3000 to 3100. That it really gets this length shows that
  // the closed room can still be edited.
  Actions.RightPanel.WallTab.WallLengthChanged(Distance::FromMM(3100));
  Frame();
  EXPECT_NEAR(WallExtensions::Length(*walls[1]).ToMM(), 3100, 0.1);
}

// A wall stands back by 120 mm.
TEST_F(PanelCommandTest, ClosesARoomWithASmallOffset) {
  const auto room = New<Room>(Distance::FromMM(2500));
  const auto walls =
      AddWalls(*room, {{0, 0}, {0, -500}, {4000, -500}, {4000, 2500}, {200, 2500}, {200, 1000}}, Outline::Open);
  Show(room);
  // Types a length for a wall and expects exactly that length afterwards, whatever the neighbours
  // have to do for it.
  const auto type = [&](const Ref<Wall>& wall, float length) {
    Select(wall);
    Actions.RightPanel.WallTab.WallLengthChanged(Distance::FromMM(length));
    Frame();
    EXPECT_NEAR(WallExtensions::Length(*wall).ToMM(), length, 0.01);
  };
  // The last wall now ends at (200, 0), which is 200 mm beside the start. Such a gap isn't joined
  // by typing; "Close room" adds a sixth wall for it.
  type(walls.back(), 2500);
  EXPECT_FALSE(RoomExtensions::IsClosed(*room));
  Actions.RightPanel.WallTab.OnCloseRoomButtonClick();
  Frame();
  EXPECT_TRUE(RoomExtensions::IsClosed(*room));
  ASSERT_EQ(room->Walls.size(), 6u);
  EXPECT_TRUE(Dialogs.empty());
  // Every wall grows by 10 and later shrinks by 5, the short one included. The loop goes over the
  // room's own list, so no typed length may add or remove a wall here.
  for (const float change : {10.0f, -5.0f})
    for (const Ref<Wall>& wall : room->Walls) type(wall, WallExtensions::Length(*wall).ToMM() + change);
}

TEST_F(PanelCommandTest, ATypedLengthThatClosesTheRoomTellsWhatBecameOfIt) {
  // The last wall starts at (0, 3000). Typed as 3000 it meets the first corner exactly, and there
  // is nothing to tell. With 2970 it ends 30 mm away, is joined all the same and so doesn't keep
  // the typed length.
  for (const auto& [typed, messages] : {std::pair(3000.f, 0u), {2970.f, 1u}}) {
    const auto room = New<Room>(Distance::FromMM(2500));
    const auto walls = AddWalls(*room, {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}, {0, 1000}}, Outline::Open);
    Show(room);
    Select(walls[1]);
    // The confirmed length also must not count as a step, which the last check of this test shows.
    Actions.RightPanel.WallTab.WallLengthChanged(Distance::FromMM(3000));  // which it has: so it won't give way
    Frame();
    Select(walls.back());
    Actions.RightPanel.WallTab.WallLengthChanged(Distance::FromMM(typed));
    Frame();
    EXPECT_TRUE(RoomExtensions::IsClosed(*room));
    EXPECT_EQ(Dialogs.size(), messages);
    EXPECT_TRUE(TryUndo());
    EXPECT_EQ(WallExtensions::Length(*walls.back()), Distance::FromMM(2000)) << "one step takes it back";
    EXPECT_FALSE(TryUndo()) << "a length that was only confirmed is no step";
  }
}

TEST_F(PanelCommandTest, AConfirmedLengthClosesTheRoomToo) {
  const auto room = New<Room>(Distance::FromMM(2500));
  // The last wall is 2970 long already and ends 30 mm from the start. Typing the same figure
  // changes no length, so closing can't depend on a change.
  const auto walls = AddWalls(*room, {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}, {0, 30}}, Outline::Open);
  Show(room);
  Select(walls.back());
  Actions.RightPanel.WallTab.WallLengthChanged(Distance::FromMM(2970));
  Frame();
  EXPECT_TRUE(RoomExtensions::IsClosed(*room));
}

TEST_F(PanelCommandTest, AClosedRoomFillsTheViewAsItDoesLater) {
  const auto room = New<Room>(Distance::FromMM(2500));
  AddWalls(*room, {{0, 0}, {3000, 0}, {3000, 2000}, {0, 2000}}, Outline::Open);
  Show(room);
  Actions.RightPanel.WallTab.OnCloseRoomButtonClick();
  Frame();
  // Asks where the view puts the plan's origin, which is also the first corner. It changes with
  // zoom and shift, so equal answers mean an unchanged view.
  const auto getPlaceOfCorner = [&] { return Proxy.CurrentView()->CalculateWorldPosition(Float2()).World2DPosition; };
  const Distance2 first = getPlaceOfCorner();
  // Closing has already fitted the view to the room. Framing everything again must not shift it by
  // a millimetre or more.
  Actions.BottomStrip.OnFrameAllButtonClick(false);
  Frame();
  EXPECT_LT((getPlaceOfCorner() - first).ToMM().Length(), 1);
}

TEST_F(PanelCommandTest, TheWallViewGoesOnWithTheWallWhoseCoveringWasSelected) {
  const EquippedRoom furniture(0);
  Show(furniture.Room);
  // Takes the strip and one of its buttons, and runs a frame after each click, so that the next
  // one meets a finished change of view.
  const auto click = [&](auto& strip, auto button) {
    (strip.*button)();
    Frame();
  };
  const Ref<Wall> wall = furniture.Room->Walls[2];
  click(Actions.LeftPanel, &LeftPanelActions::OnRegionTabClick);
  click(Actions.TopStrip, &TopStripActions::OnView3DButtonClick);
  // In 3D the covering is selected, not the wall. The wall view has to find the wall through the
  // covering, even after a detour over the floor view.
  Select(wall->FrontFace->BackgroundRegion);
  click(Actions.TopStrip, &TopStripActions::OnButtonFloorViewClick);
  click(Actions.TopStrip, &TopStripActions::OnButtonWallViewClick);
  EXPECT_EQ(UHelper::GetShownWall(Context), wall);

  click(Actions.TopStrip, &TopStripActions::OnView3DButtonClick);
  // The same again with a tab that doesn't show coverings. The wall must be kept through this
  // change too.
  click(Actions.LeftPanel, &LeftPanelActions::OnWallMuralTabClick);
  click(Actions.TopStrip, &TopStripActions::OnButtonWallViewClick);
  EXPECT_EQ(UHelper::GetShownWall(Context), wall);
  const auto view = Proxy.CurrentView2D();
  // In the wall view, coordinates run along the wall and upwards. If the lower corner at one end
  // and the upper corner at the other are in the work area, the whole wall is visible.
  for (const Distance2 corner : {Distance2(), Distance2(WallExtensions::Length(*wall), furniture.Room->WallHeight)})
    EXPECT_TRUE(view->WorkArea().Contains(view->CalculateWorldPosition(corner).PixelPosition));
}

TEST_F(PanelCommandTest, TheWallViewShowsWhatIsSelected) {
  const EquippedRoom furniture(0);
  const auto& walls = furniture.Room->Walls;
  Show(furniture.Room);
  Select(furniture.Door);
  Actions.TopStrip.OnButtonWallViewClick();
  Frame();
  // An opening and a slope lead to the wall that carries them, and a wall leads to itself.
  const std::pair<Ref<IPickableItem>, Ref<Wall>> cases[] = {
      {furniture.Door, furniture.FrontWall}, {furniture.Slope, walls[2]}, {walls[1], walls[1]}};
  for (const auto& [selected, shown] : cases) {
    // No frame follows, so the shown wall has to be right as soon as the selection has changed.
    Select(selected);
    EXPECT_EQ(UHelper::GetShownWall(Context), shown);
  }
  // The second wall is shown and has no opening. The tab therefore clears the selection instead of
  // going to a wall that has one.
  Actions.LeftPanel.OnApertureTabClick();
  Frame();
  EXPECT_EQ(UHelper::GetShownWall(Context), walls[1]) << "a tab doesn't leave the wall";
  EXPECT_EQ(Context.Framework.SelectionManager->Selection(), nullptr) << "the openings are in other walls";
}

// A wall can be chosen in the small plan while its coverings are shown.
TEST_F(PanelCommandTest, TheAreasOpenAlsoWhenAWallIsSelected) {
  const EquippedRoom furniture(0);
  Show(furniture.Room);
  Actions.TopStrip.OnButtonWallViewClick();
  Frame();
  // The second round opens the areas again while a wall is selected, which the end of the first
  // round has done. The third leaves them in the same situation.
  for (const bool isAreasTab : {true, true, false}) {
    isAreasTab ? Actions.LeftPanel.OnRegionTabClick() : Actions.LeftPanel.OnWallMuralTabClick();
    Frame();
    Frame();
    EXPECT_EQ(State.LeftPanel.ActiveTab(), isAreasTab ? UiTab::Region : UiTab::WallMural);
    Select(furniture.Room->Walls[2]);
    Frame();
  }
}

// A room of 4 × 3 m with a block. Places are counted from its upper left corner, which isn't that of the plan.
struct TypedBoxTest : PanelCommandTest {
  struct Sides {
    float Left, Top, Right, Bottom;
  };

  // Moves the corners away from the plan's origin. A command that takes plan coordinates for
  // places in the room is then off by 1000 and 2000 mm and fails.
  explicit TypedBoxTest(std::vector<Float2> corners = {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}) {
    for (Float2& corner : corners) corner += Corner;
    AddWalls(*Room, corners, Outline::Closed);
    Show(Room);
  }
  // Puts one block into the room in place of the former one. It is 900 high with its centre at
  // 450, so it stands on the floor.
  void Stand(Float2 size, Float2 center, float degrees) {
    Room->Murals.clear();
    RoomsMaker::AddBlock(*Room, Distance3::FromMM(Float3(size, 900)), Distance3::FromMM(Float3(Corner + center, 450)),
                         Angle::FromDegrees(degrees), {});
    // The list of murals was changed without a command, so views and faces have to be told.
    Context.Framework.UpdatesManager->InvalidateRoom();
    // Clears the history, so that TryUndo counts typed figures only.
    Context.CommandsManager().Clear();
    Select(Room->Murals.back());
  }
  BoxObjectPositionInfo& Box() { return *Room->Murals.back()->Position; }
  void TypeSize(Float2 size) {
    // The panel hands over all three sizes, so the height is passed on as it is.
    Tab.OnMuralScaleChanged({Distance2::FromMM(size), Box().Scale.Z});
    Frame();
  }
  void TypeAngle(float degrees) {
    Tab.OnMuralRotationChanged(Angle::FromDegrees(degrees));
    Frame();
  }
  // Compares the rectangle that the block covers in the plan, measured from the room's corner. A
  // block of 1700 by 750 turned by -90 degrees covers 750 by 1700.
  void Expect(Sides sides) {
    Float2 low(1e9f), high(-1e9f);
    // Goes through the four corners of the turned block and keeps the smallest and largest
    // coordinates. The starting values lie far outside any room used here.
    for (const Float2 end : {Float2(-1, -1), {1, -1}, {1, 1}, {-1, 1}}) {
      const Float2 place = BoxObjectPositionInfoExtensions::Get2DKeyPointLocation(Box(), end).ToMM() - Corner;
      low = {std::min(low.X, place.X), std::min(low.Y, place.Y)};
      high = {std::max(high.X, place.X), std::max(high.Y, place.Y)};
    }
    EXPECT_TRUE(low.EpsilonEquals({sides.Left, sides.Top}, 0.1f)) << low.ToString();
    EXPECT_TRUE(high.EpsilonEquals({sides.Right, sides.Bottom}, 0.1f)) << high.ToString();
    // The panel must show the upper left corner of the same rectangle, also for a turned block.
    const Float2 shown = State.RightPanel.MuralTab.MuralPosition().XY().ToMM();
    EXPECT_TRUE(shown.EpsilonEquals({sides.Left, sides.Top}, 0.1f)) << "in the panel: " << shown.ToString();
  }

  const Float2 Corner{1000, 2000};
  // The member has the name of its type and hides it, hence the qualified name.
  const Ref<tessor::Room> Room = New<tessor::Room>(Distance::FromMM(2500));
  MuralTabActions& Tab = Actions.RightPanel.MuralTab;
};

TEST_F(TypedBoxTest, StaysAtItsWallsWhateverIsTyped) {
  // A side that touches a wall stays there, and the block grows away from it. The first case
  // covers 0 to 750 by 0 to 1700 in the corner, and 1800 lengthens it downwards. With no wall
  // near, turning keeps the centre and deepening keeps the back. The last case stands 8 mm in the
  // wall, from 3548 to 4008, and keeps these 8 mm.
  const struct {
    const char* What;
    Float2 Size, Center;
    float Turn;
    Float2 TypedSize;
    float TypedTurn;
    Sides Expected;
  } cases[] = {
      {"longer in a corner", {1700, 750}, {375, 850}, -90, {1800, 750}, -90, {0, 0, 750, 1800}},
      {"turned in a corner", {1700, 750}, {375, 850}, -90, {1700, 750}, 0, {0, 0, 1700, 750}},
      {"longer in the other corner", {600, 400}, {3700, 200}, 0, {800, 400}, 0, {3200, 0, 4000, 400}},
      {"longer at the lower wall", {600, 400}, {2000, 2800}, 180, {800, 400}, 180, {1700, 2600, 2500, 3000}},
      {"deeper at the lower wall", {600, 400}, {2000, 2800}, 180, {600, 500}, 180, {1700, 2500, 2300, 3000}},
      {"deeper, with its front to a wall", {600, 400}, {2000, 200}, 180, {600, 500}, 180, {1700, 0, 2300, 500}},
      {"turned at a wall", {600, 400}, {2000, 200}, 0, {600, 400}, 90, {1800, 0, 2200, 600}},
      {"shorter between two walls", {4000, 400}, {2000, 200}, 0, {3000, 400}, 0, {0, 0, 3000, 400}},
      {"turned between two walls", {3000, 400}, {2000, 1500}, 90, {3000, 400}, 0, {500, 0, 3500, 400}},
      {"longer than there is room beside it", {600, 400}, {3600, 200}, 0, {1000, 400}, 0, {3000, 0, 4000, 400}},
      {"turned where nothing is near", {600, 400}, {2000, 1500}, 0, {600, 400}, 90, {1800, 1200, 2200, 1800}},
      {"deeper where nothing is near", {600, 400}, {2000, 1500}, 0, {600, 500}, 0, {1700, 1300, 2300, 1800}},
      {"less deep, and some millimetres in the wall",
       {800, 460},
       {3778, 600},
       90,
       {800, 400},
       90,
       {3608, 200, 4008, 1000}}};
  for (const auto& [what, size, center, turn, typedSize, typedTurn, expected] : cases) {
    SCOPED_TRACE(what);
    Stand(size, center, turn);
    const BoxObjectPositionInfo before = Box();
    TypeSize(typedSize);
    TypeAngle(typedTurn);
    Expect(expected);
    // The former figures must bring back the very same place, not just one nearby.
    TypeSize(size);
    TypeAngle(turn);
    EXPECT_EQ(Box(), before) << "typed back";
    // Each case changes either the size or the angle. Typing the value that is there makes no
    // step, so the way there and back is two steps.
    EXPECT_TRUE(TryUndo() && TryUndo());
    EXPECT_FALSE(TryUndo()) << "each is one step";
  }
}

TEST_F(TypedBoxTest, AWrongFigureLeavesNothingBehind) {
  // Covers 3300 to 3900, which leaves 100 mm to the right wall.
  Stand({600, 400}, {3600, 200}, 0);
  const BoxObjectPositionInfo before = Box();
  // 3900 fits only if the block is pushed left to 100. This place comes from the wrong figure and
  // must not count for the next one.
  TypeSize({3900, 400});
  Expect({100, 0, 4000, 400});
  TypeSize({700, 400});
  // Reckoned from the first place, 700 goes from 3300 to 4000. Shrunk about the centre of the wide
  // block it would be 1700 to 2400.
  Expect({3300, 0, 4000, 400});
  TypeAngle(90);
  Expect({3600, 0, 4000, 700});
  TypeSize({800, 400});
  Expect({3600, 0, 4000, 800});
  TypeSize({600, 400});
  TypeAngle(0);
  // After five other figures the block is back exactly where it stood, because none of the places
  // in between was taken as a new start.
  EXPECT_EQ(Box(), before);
}

// With an arm that is 1195 mm wide and a niche of 897 mm.
struct TypedBoxInNicheTest : TypedBoxTest {
  // Arm and niche are both 1000 mm deep and open downwards into the wide part of the room, which
  // begins at y = 1000. The part from 1195 to 2000 between them is outside.
  TypedBoxInNicheTest()
      : TypedBoxTest({{0, 0},
                      {1195, 0},
                      {1195, 1000},
                      {2000, 1000},
                      {2000, 0},
                      {2897, 0},
                      {2897, 1000},
                      {4000, 1000},
                      {4000, 4000},
                      {0, 4000}}) {}
};

TEST_F(TypedBoxInNicheTest, StaysThoughItIsSomeMillimetresTooLong) {
  // The niche is 897 wide, so 900 is 3 mm too long and stays, reaching into a wall. In the arm 5
  // mm are accepted as well. At 910 it is 13 mm, and the block moves down to y = 1000, where there
  // is room. Which wall is entered depends on the corner in which the block stood.
  const struct {
    const char* What;
    Float2 Size, Center, TypedSize;
    Sides Expected;
  } cases[] = {{"in a corner of the niche", {800, 800}, {2400, 400}, {900, 800}, {2000, 0, 2900, 800}},
               {"in its other corner", {800, 800}, {2497, 400}, {900, 800}, {1997, 0, 2897, 800}},
               {"between its corners", {887, 800}, {2448.5f, 400}, {900, 800}, {2000, 0, 2900, 800}},
               {"in a corner of the arm, whose side goes on", {600, 450}, {300, 225}, {1200, 450}, {0, 0, 1200, 450}},
               {"too long by more than that", {800, 800}, {2400, 400}, {910, 800}, {2000, 1000, 2910, 1800}}};
  for (const auto& [what, size, center, typedSize, expected] : cases) {
    SCOPED_TRACE(what);
    Stand(size, center, 0);
    TypeSize(typedSize);
    Expect(expected);
  }
}

TEST_F(TypedBoxInNicheTest, IsStillHeldInTheRoomWhenTheNextFigureIsTyped) {
  // Stands 3 mm too long in the niche from the start.
  Stand({900, 800}, {2450, 400}, 0);
  // The width is typed again unchanged, so the small overlap must not push the block out while
  // only its depth grows.
  TypeSize({900, 850});
  Expect({2000, 0, 2900, 850});
  // 1200 is far too wide for the niche. The block leaves it downwards and keeps its left side at
  // 2000.
  TypeSize({1200, 850});
  Expect({2000, 1000, 3200, 1850});
}

TEST_F(TypedBoxTest, TheLengthOfABlockThatJutsOutIsEditedAsSuch) {
  Stand({1000, 200}, {2000, 100}, 0);
  // The block was 1000 wide and 200 deep at the upper wall. Turned, it covers 1900 to 2100 and
  // juts out by 1000.
  TypeAngle(90);
  Frame();
  for (const auto& shape : Context.CurrentView2D()->VisibleShapes()) {
    const auto tag = shape->Tags.FindTagOfType<EditableDimensionTextTag>();
    const auto* text = dynamic_cast<const Text*>(shape->Shape());
    // Looks for the length of 1000 mm, which the plan shows as "100" in centimetres. Other lengths
    // and plain texts are passed over.
    if (!tag || !text || text->TheText != "100") continue;
    Actions.Misc.OnDimensionEdited(tag->Direction, tag->Measured, tag->EditType, Distance::FromMM(1500));
    Frame();
    // Ends the test at the first fitting text. The block has to grow into the room from its wall,
    // not about its centre.
    return Expect({1900, 0, 2100, 1500});
  }
  // Is reached only if the plan shows no such length, so that the test can't pass without editing
  // anything.
  FAIL() << "no such length";
}

// Its other end is open. Measured lengths are corrected in any order.
TEST_F(PanelCommandTest, ATypedLengthMovesTheOpenStartOfAnOutline) {
  const EquippedRoom furniture(0);
  Show(furniture.Room);
  // Takes away the wall before the front wall, whose start is then free. Its end still belongs to
  // a corner.
  Select(furniture.Room->Walls[3]);
  Actions.Misc.OnDeleteButtonClick();
  Frame();
  // Taken before the lengths change. The door has to keep its place in the room, although its
  // distance from the start of the wall changes.
  const Float2 door = furniture.Door->FrontHalfCoordinateSpace().OriginNative.XY();
  for (const float length : {4500, 3800}) {
    Select(furniture.FrontWall);
    Actions.RightPanel.WallTab.WallLengthChanged(Distance::FromMM(length));
    Frame();
    // The start moves along the wall: 4500 puts it at -500 and 3800 at 200, while the corner at
    // 4000 stays.
    EXPECT_EQ(furniture.FrontWall->StartKnot->Location, Distance2::FromMM(4000 - length, 0));
    EXPECT_EQ(furniture.FrontWall->EndKnot->Location, Distance2::FromMM(4000, 0));
    EXPECT_TRUE(door.EpsilonEquals(furniture.Door->FrontHalfCoordinateSpace().OriginNative.XY(), 0.1f));
  }
}

// A niche was deleted.
TEST_F(PanelCommandTest, AnOpenStartIsJoinedToTheEndThatItMeets) {
  const auto room = New<Room>(Distance::FromMM(2500));
  AddWalls(*room, {{0, 1800}, {0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}, {0, 2400}}, Outline::Open);
  Show(room);
  Select(room->Walls.front());
  // The first wall runs from (0, 1800) to the corner at (0, 0). With 2400 its open start comes to
  // (0, 2400), where the last wall ends, and the two are joined.
  Actions.RightPanel.WallTab.WallLengthChanged(Distance::FromMM(2400));
  Frame();
  EXPECT_TRUE(RoomExtensions::IsClosed(*room));
}

// A block in a corner has its place and direction from there, so only its height can be typed.
TEST_F(PanelCommandTest, ACornerBlockStaysInItsCorner) {
  const auto room = RoomsMaker::MakeRectangle();
  Show(room);
  // 400 by 400 and 600 high, with its centre at half of each, so it fits exactly into the corner
  // at the origin.
  const BoxObjectPositionInfo box{Distance3::FromMM(200, 200, 300), {}, Distance3::FromMM(400, 400, 600)};
  const auto creation = New<CreateCornerMuralCommand>(
      *room, box, New<MuralMetadata>(MultilingualStringContainer(), "4", MultilingualStringContainer()),
      room->Walls[0]->StartKnot);
  DoAndCommit(Context.CommandsManager(), creation);
  Frame();
  // Forgets the creation, so that TryUndo answers for the typed figures alone.
  Context.CommandsManager().Clear();
  Select(creation->NewCornerMural);
  const Observable<Distance3>& shown = State.RightPanel.MuralTab.MuralPosition;
  const Distance3 before = shown();
  // A new place along x and then an angle are typed. Both must be refused without a trace, in the
  // panel as well as in the history.
  Actions.RightPanel.MuralTab.OnMuralPositionChanged(before + Distance3::FromMM(120, 0, 0));
  Actions.RightPanel.MuralTab.OnMuralRotationChanged(Angle::FromDegrees(15));
  Frame();
  EXPECT_EQ(shown(), before);
  EXPECT_FALSE(TryUndo());
  // Only the height differs from what is shown, and that is accepted as a step.
  Actions.RightPanel.MuralTab.OnMuralPositionChanged(before + Distance3::FromMM(0, 0, 50));
  Frame();
  EXPECT_EQ(shown().Z, before.Z + Distance::FromMM(50));
  EXPECT_TRUE(TryUndo());
}

TEST_F(PanelCommandTest, TilesStartAtAKeyPointOfTheirRegionHoweverItIsTurned) {
  const EquippedRoom furniture(0);
  Show(furniture.Room);
  for (const float degrees : {0.f, 30.f}) {
    SCOPED_TRACE(degrees);
    const auto placement =
        AffineTransform::CreateTransform(1000, 800, Angle::FromDegrees(degrees).ToRadians(), {1500, 1200});
    // A unit square about the origin, scaled to 1000 by 800, turned and moved to (1500, 1200). The
    // origin of the placement thus is the middle of the region.
    const auto region = New<TiledSurfaceRegion>(Area(-0.5, -0.5, 1, 1).Transform(placement), placement,
                                                MakeSchema(100, 100), GroutFactory::GetDefaultGrout());
    furniture.Room->Floor->Face->AddRegion(region);
    // The region was added directly and not by a command, so the change has to be announced.
    Context.Framework.UpdatesManager->InvalidateRoom();
    Select(region);
    // With the middle as key point, the offset from the placement's origin is zero at either
    // angle.
    Actions.RightPanel.TileTab.OnTiledRegionKeyPointClick(KeyPoint::Middle);
    EXPECT_TRUE(region->StartingPointOffset.EpsilonEquals({}, Distance::FromMM(1)));
    Actions.RightPanel.TileTab.OnTiledRegionRightStepButtonClick(Distance::FromMM(5));
    Actions.RightPanel.TileTab.OnTiledRegionUpStepButtonClick(Distance::FromMM(2));
    // To the right is positive and up is negative, because y points down. The steps follow the
    // region's own directions, so 30 degrees change nothing.
    EXPECT_TRUE(region->StartingPointOffset.EpsilonEquals(Distance2::FromMM(5, -2), Distance::FromMM(1)));
  }
}

TEST_F(PanelCommandTest, ABackgroundIsAsLargeAsTheFacesThatItCoversNow) {
  RoomStage stage;
  stage.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
  // The blocks are 800 wide around 1000 and 1800. They touch at 1400, and their tops form one
  // surface from 600 to 2200.
  const auto first = stage.AddBlock({1000, 1500}, {800, 400, 1000}),
             second = stage.AddBlock({1800, 1500}, {800, 400, 1000});
  Show(stage.Room);
  Ref<SurfaceRegion> joined;
  // Finds the joined top: at 1600 it is wider than the limit of 1500, which a single block with
  // 800 stays below.
  for (const auto& block : {first, second})
    for (const auto& face : block->AllFaces())
      if (face->VisibleArea.GetBounds().Width > 1500) joined = face->BackgroundRegion;
  Select(joined);
  const RegionTabStates& tab = State.RightPanel.RegionTab;
  const auto expectWidth = [&](float width) {
    // The height is worked out from the area, so width, height and area have to describe the same
    // rectangle.
    const Distance depth = tab.AreaValue() / width;
    EXPECT_NEAR(tab.WidthValue().ToMM(), width, 0.1);
    EXPECT_NEAR(tab.HeightValue().ToMM(), depth.ToMM(), 0.1);
  };
  expectWidth(1600);
  BoxObjectPositionInfo moved = *second->Position;
  // Pulls the blocks apart. The selected region keeps the first block's top, so the panel goes
  // back to 800 without a new selection.
  moved.Location.X += Distance::FromMM(1000);
  DoAndCommit(Context.CommandsManager(), New<MuralMoveResizeCommand>(*stage.Room, second, moved));
  Frame();
  expectWidth(800);

  Select(stage.Room->Floor->Face->BackgroundRegion);
  EXPECT_NEAR(tab.WidthValue().ToMM(), 4000, 0.1) << "without the floor below the walls";
}

// Of two blocks with one top, the first one's region is seen. Undo makes the second one's top a surface of its own.
TEST_F(PanelCommandTest, SelectsWhatIsSeenOfASurface) {
  RoomStage stage;
  stage.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
  stage.AddBlock({1000, 1500}, {800, 400, 1000});
  const auto second = stage.AddBlock({2700, 1500}, {600, 400, 1000});
  Show(stage.Room);
  Actions.TopStrip.OnView3DButtonClick();
  Frame();
  BoxObjectPositionInfo besideFirst = *second->Position;
  // The second block is 600 wide and now stands from 1400 to 2000. With the first, from 600 to
  // 1400, it makes a top of 1400.
  besideFirst.Location.X -= Distance::FromMM(1000);
  DoAndCommit(Context.CommandsManager(), New<MuralMoveResizeCommand>(*stage.Room, second, besideFirst));
  Frame();
  // The region of the second block isn't seen while the tops are joined, so the first block's
  // region is selected in its place.
  Select(second->TopFace->BackgroundRegion);
  Frame();
  // A reference into the panel's state, which is why it shows the new value after the undo.
  const Distance& width = State.RightPanel.RegionTab.WidthValue();
  EXPECT_NEAR(width.ToMM(), 1400, 0.1);
  TryUndo();
  Frame();
  // The width of the first block alone: the selection doesn't return to the second block's region.
  EXPECT_NEAR(width.ToMM(), 800, 0.1);
}

TEST_F(PanelCommandTest, CentersElementsAtTheirWall) {
  const EquippedRoom furniture(30);
  Show(furniture.Room);
  const auto centerOf = [&](const IBoxPositionedItem& item) { return item.Position->Location.XY(); };

  Select(furniture.Cabinet);  // 800 mm from the left wall, 200 mm off that wall's middle
  // At turns places in the room into plan coordinates, here by 30 degrees. The cabinet is put
  // there directly, without a step.
  furniture.Cabinet->Position->Location = {Distance2::FromMM(furniture.At(800, 1300)), Distance::FromMM(400)};
  Actions.Misc.OnCenterSelectionButtonClick();
  // The distance to the wall stays 800. Along the wall it goes from 1300 to 1500, the middle of
  // 3000.
  EXPECT_TRUE(
      centerOf(*furniture.Cabinet).EpsilonEquals(Distance2::FromMM(furniture.At(800, 1500)), Distance::FromMM(0.1f)));

  Select(furniture.Door);
  Actions.Misc.OnCenterSelectionButtonClick();
  Frame();
  EXPECT_NEAR(State.RightPanel.ApertureTab.ApertureDistance().ToMM(), 1550, 0.1);
}

TEST_F(PanelCommandTest, CentersABoxAtTheNearestSideOfTheElevation) {
  const struct {
    const char* Name;
    // Near the floor or the ceiling the box is centred along the wall, at 2000 of 4000. Near a
    // side it is centred in height, at 1250 of 2500. The other coordinate stays.
    Float2 From, To;  // along the wall, and above the floor
  } cases[] = {{"floor", {900, 400}, {2000, 400}},
               {"ceiling", {3000, 2000}, {2000, 2000}},
               {"left", {400, 700}, {400, 1250}},
               {"right", {3600, 1800}, {3600, 1250}}};
  for (const float degrees : {0.f, 30.f}) {
    const EquippedRoom furniture(degrees);
    Show(furniture.Room);
    Actions.TopStrip.OnButtonWallViewClick();
    for (const auto& [name, from, to] : cases) {
      SCOPED_TRACE(name);
      // 300 mm from the front wall, so that this wall is the one shown for the cabinet.
      const auto at = [&](Float2 place) { return Distance3::FromMM(Float3(furniture.At(place.X, 300), place.Y)); };
      furniture.Cabinet->Position->Location = at(from);
      Select(furniture.Cabinet);
      // The figures above are counted along the front wall and would mean nothing in another
      // elevation.
      ASSERT_EQ(UHelper::GetShownWall(Context), furniture.FrontWall);
      Actions.Misc.OnCenterSelectionButtonClick();
      Frame();
      EXPECT_LT((furniture.Cabinet->Position->Location - at(to)).ToMM().Length(), 0.1f);
    }
  }
}

TEST_F(PanelCommandTest, ALaserMeasuresWallByWallAndElseWhatIsSelected) {
  const EquippedRoom furniture(30);
  Show(furniture.Room);
  const auto measure = [&](float mm) {
    // A reading of the laser comes in without telling what it is for. The selection decides that.
    Actions.Input.OnDistanceMeterDistanceChanged(Distance::FromMM(mm));
    Frame();
  };
  // A new room has its first wall selected, so the reading becomes the length of that wall, and
  // the selection moves on to the next one.
  measure(4200);
  EXPECT_NEAR(WallExtensions::Length(*furniture.FrontWall).ToMM(), 4200, 0.1);
  EXPECT_EQ(Proxy.Framework.SelectionManager->Selection(), furniture.Room->Walls[1]);
  for (const Ref<IPickableItem>& item :
       std::vector<Ref<IPickableItem>>{furniture.Pillar, furniture.Door, furniture.Slope}) {
    Select(item);
    // For pillar and door the reading is the width and leaves the other sizes alone. For a slope
    // it is the height at which it starts.
    measure(1100);
  }
  EXPECT_EQ(furniture.Pillar->Position->Scale, Distance3::FromMM(1100, 400, 2200));
  EXPECT_EQ(furniture.Door->Scale.XZ(), Distance2::FromMM(1100, 2000));
  EXPECT_NEAR(State.RightPanel.RoofBevelTab.RoofBevelMountingheight().ToMM(), 1100, 0.1);
}

TEST_F(PanelCommandTest, ASlopeStaysAsHighAsItCanWhenTheWallHeightChanges) {
  const EquippedRoom furniture(0);  // its slope starts 1500 mm above the floor
  Show(furniture.Room);
  // The slope keeps its 1500 mm as long as the wall allows it. A wall of 800 leaves it at 790,
  // which is 10 mm below the top.
  for (const auto& [wallHeight, slopeHeight] : {std::pair(2700.f, 1500.f), {2000.f, 1500.f}, {800.f, 790.f}}) {
    Actions.RightPanel.WallTab.WallHeightChanged(Distance::FromMM(wallHeight));
    Frame();
    EXPECT_NEAR(furniture.Slope->GetMountingHeight(furniture.Room->WallHeight).ToMM(), slopeHeight, 0.01);
    // Wall height and slope are one step, so a single undo restores both.
    EXPECT_TRUE(TryUndo());
    EXPECT_EQ(furniture.Room->WallHeight.ToMM(), 2500);
    EXPECT_EQ(furniture.Slope->DistanceFromWallTop.ToMM(), 1000);
  }
  // The heights follow each other without undo. At 700 the slope has to come down further, yet at
  // 2500 it must be back at 1500, so the forced places must not replace the wanted one.
  for (const float wallHeight : {800.f, 700.f, 2500.f}) {
    Actions.RightPanel.WallTab.WallHeightChanged(Distance::FromMM(wallHeight));
    Frame();
  }
  EXPECT_NEAR(furniture.Slope->DistanceFromWallTop.ToMM(), 1000, 0.01);
}

TEST_F(PanelCommandTest, AReadingThatDoesNotFitChangesNothingAndIsToldOf) {
  const EquippedRoom furniture(30);
  Show(furniture.Room);
  const Distance length = WallExtensions::Length(*furniture.FrontWall);
  // Nothing, too short for a wall, more than three kilometres, and a number beyond any use. All
  // are refused in the same way.
  for (const float mm : {0.0f, 50.0f, 3'450'000.0f, 1e33f}) {
    Dialogs.clear();
    Actions.Input.OnDistanceMeterDistanceChanged(Distance::FromMM(mm));
    Frame();
    EXPECT_EQ(WallExtensions::Length(*furniture.FrontWall), length) << mm;
    // After a good reading the selection would go on to the next wall. Here it stays, so that the
    // same wall can be measured again.
    EXPECT_EQ(Proxy.Framework.SelectionManager->Selection(), furniture.FrontWall) << mm;
    EXPECT_EQ(Dialogs.size(), 1u) << mm;
  }
  Dialogs.clear();
  // The same length is refused in the panel and in the plan too, with one message each.
  Actions.RightPanel.WallTab.WallLengthChanged(Distance::FromMM(50));
  EXPECT_EQ(Dialogs.size(), 1u) << "typed in the panel";
  Dialogs.clear();
  Actions.Misc.OnDimensionEdited({1, 0}, length, EditType::Self, Distance::FromMM(50));
  EXPECT_EQ(Dialogs.size(), 1u) << "typed in the plan";
}

TEST_F(PanelCommandTest, ARoomThatOpensWithoutOneOfItsPartsSaysSo) {
  const Ref<Room> room = RoomsMaker::MakeRectangle();
  const auto restore = [&] {
    // Takes the way of the automatic backup: the room is written as JSON, compressed and read back
    // from there.
    Actions.SaveUI.DeserializeAutoSaveRoom(StringCompressor::Compress(WriteJson(SerializeRoom(*room))));
    Frame();
  };
  restore();
  EXPECT_TRUE(Dialogs.empty());
  room->RoofBevels.push_back(New<RoofBevel>());  // on no wall
  restore();
  EXPECT_EQ(Dialogs.size(), 1u);
  // The slope without a wall is left out, and the rest of the room opens.
  EXPECT_TRUE(Proxy.Framework.Room().RoofBevels.empty());
}

TEST_F(PanelCommandTest, TheWallThatWasShownLastIsShownAgain) {
  Show(RoomsMaker::MakeRectangle());
  Actions.TopStrip.OnButtonWallViewClick();
  // Leaves the wall that the view shows at first. Otherwise coming back to the first wall would
  // pass as well.
  SelectionInteractions::SwitchWall(Context, WallIterationType::Right);
  Frame();
  const auto next = UHelper::GetShownWall(Context);
  Actions.TopStrip.OnButtonFloorViewClick();
  Actions.TopStrip.OnButtonWallViewClick();
  EXPECT_EQ(UHelper::GetShownWall(Context), next);
}

TEST_F(PanelCommandTest, TheFloorOfAnotherRoomIsShownAsAWhole) {
  std::vector<float> zooms;
  // The second room is ten times as wide, so its zoom should be about a tenth. A factor of five
  // leaves room for margins and fails if the zoom of the former room is kept.
  for (const float side : {2000.f, 20000.f}) {
    const auto room = New<Room>(Distance::FromMM(2500));
    AddWalls(*room, {{0, 0}, {side, 0}, {side, side}, {0, side}}, Outline::Closed);
    Show(room);
    Actions.LeftPanel.OnRegionTabClick();
    Frame();
    zooms.push_back(Context.CurrentView2D()->Zoom());
  }
  EXPECT_GT(zooms[0], 5 * zooms[1]);
}

TEST_F(PanelCommandTest, GivesAllWallsTheTilesOfOneAsOneStep) {
  const EquippedRoom furniture(0);
  Show(furniture.Room);
  // Counts the walls with tiles on the front and the tiled faces of the pillar, which are walls to
  // the user as well.
  const auto countTiled = [&] {
    int tiled = 0;
    for (const auto& wall : furniture.Room->Walls)
      tiled += As<TiledSurfaceRegion>(wall->FrontFace->BackgroundRegion) != nullptr;
    for (const auto& face : furniture.Pillar->AllFaces())
      tiled += As<TiledSurfaceRegion>(face->BackgroundRegion) != nullptr;
    return tiled;
  };
  State.LeftPanel.ActiveTab.Set(UiTab::Tile);
  // Nothing has been placed yet whose tiles could be copied. The call throws before it changes a
  // face.
  EXPECT_THROW(Actions.Misc.ApplyToAllWallsYesButtonClick(), InvalidOperationError);
  EXPECT_EQ(countTiled(), 1);

  // Stands for the user's last placed tiles, from which the others are made.
  State.RightPanel.TileTab.LastPlacedRegion = furniture.Tiles;
  Actions.Misc.ApplyToAllWallsYesButtonClick();
  Frame();
  EXPECT_EQ(countTiled(), 4 + int(furniture.Pillar->AllFaces().size()));
  EXPECT_EQ(Proxy.Framework.SelectionManager->Selection(), furniture.Tiles);
  // All faces change in one step, so one undo leaves the single tiled wall and an empty history.
  EXPECT_TRUE(TryUndo());
  EXPECT_EQ(countTiled(), 1);
  EXPECT_FALSE(TryUndo());

  // Older projects can have tiles on the outside of a wall.
  std::swap(furniture.Room->Walls[1]->FrontFace->BackgroundRegion,
            furniture.Room->Walls[1]->BackFace->BackgroundRegion);
  // The covering of the second wall's front now comes from its back face. The result has to be the
  // same as before.
  Actions.Misc.ApplyToAllWallsYesButtonClick();
  EXPECT_EQ(countTiled(), 4 + int(furniture.Pillar->AllFaces().size()));
}

TEST_F(PanelCommandTest, NoRegionStaysSelectedOnAWallThatIsNotShown) {
  const EquippedRoom furniture(0);
  Show(furniture.Room);
  State.LeftPanel.ActiveTab.Set(UiTab::Tile);
  // Shows the third wall, so that the placed tiles, which would become the selection, may lie on a
  // wall out of sight.
  UHelper::SetWallRegionView(Context, furniture.Room->Walls[2]);
  State.RightPanel.TileTab.LastPlacedRegion = furniture.Tiles;
  Actions.Misc.ApplyToAllWallsYesButtonClick();
  Frame();
  // In the test before, the tiles are selected after the same call. Here that would select
  // something that the view doesn't show.
  EXPECT_FALSE(Proxy.Framework.SelectionManager->Selection());
  EXPECT_TRUE(TryUndo());  // the undo selects the first wall's former covering
  EXPECT_FALSE(Proxy.Framework.SelectionManager->Selection());
}

TEST_F(PanelCommandTest, TheCameraStaysWithinItsLimits) {
  // Before a 3D view is shown there is no camera that could be moved.
  EXPECT_THROW(Actions.BottomStrip.OnTopViewpointButtonClick(), InvalidOperationError);
  Show(RoomsMaker::MakeRectangle());
  Actions.TopStrip.OnView3DButtonClick();
  Frame();
  const Camera& camera = *Context.CurrentView3D()->Camera;
  // The angle is held between 30 and 130 degrees. Values at or within the limits pass unchanged.
  for (const auto& [typed, expected] : std::map<float, float>{{10, 30}, {30, 30}, {90, 90}, {150, 130}}) {
    Actions.BottomStrip.OnFieldOfViewChanged(Angle::FromDegrees(typed));
    EXPECT_FLOAT_EQ(camera.FieldOfView().ToDegrees(), expected);
  }
  // The height doesn't go below 25. One step up then adds 200, and the view from above lies higher
  // than 2500.
  Actions.CameraSlider.SetCameraHight(1);
  EXPECT_EQ(camera.Location().Z, 25);
  Actions.CameraSlider.IncreaseCameraHight();
  EXPECT_EQ(camera.Location().Z, 225);
  Actions.BottomStrip.OnTopViewpointButtonClick();
  EXPECT_GT(camera.Location().Z, 2500);
}

TEST_F(PanelCommandTest, ThePanButtonGivesBackTheToolOfThePage) {
  Show(RoomsMaker::MakeCShapeRoom());
  // Drawing starts with its own view and tool, which the pan button has to put away properly.
  Actions.RightPanel.WallTab.OnButtonDrawWallsClick();
  Frame();
  EXPECT_EQ(State.ActiveViewType, ViewTypes::WallDrawing);
  // The first click ends drawing, returns to the floor view and releases the draw button. The
  // second gives up panning.
  Actions.BottomStrip.OnPanButtonClick();
  Frame();
  EXPECT_EQ(State.ActiveViewType, ViewTypes::Floor);
  EXPECT_TRUE(State.BottomStrip.PanButtonState());
  EXPECT_FALSE(State.RightPanel.WallTab.WallDrawButtonHeld());
  Actions.BottomStrip.OnPanButtonClick();
  EXPECT_FALSE(State.BottomStrip.PanButtonState());
}

TEST_F(PanelCommandTest, ABoxInACornerStandsAtTheWallBehindIt) {
  const auto room = RoomsMaker::MakeRectangle();
  Show(room);
  for (size_t i = 0; i < 4; i++) {
    // Every corner is tried from both of its walls. The place is the same kind of corner, and only
    // the turn tells at which wall the box stands.
    for (const bool isAtStart : {true, false}) {
      SCOPED_TRACE(testing::Message() << "wall " << i << (isAtStart ? ", start" : ", end"));
      const Ref<Wall> wall = room->Walls[i];
      const Float2 corner = (isAtStart ? wall->StartKnot : wall->EndKnot)->Location.ToMM();
      // At a right angle to the wall. The walls go clockwise round the room, so this side is the
      // inside.
      const Float2 along = WallTools::GetDirection(*wall), intoRoom = along.CwOrt();
      // The box is 800 by 400. With its centre 400 from the corner and 200 from the wall it
      // touches both walls, so distance alone can't decide.
      const Float2 place = corner + along * (isAtStart ? 400.0f : -400.0f) + intoRoom * 200;
      RoomsMaker::AddBlock(*room, Distance3::FromMM(800, 400, 900), {Distance2::FromMM(place), Distance::FromMM(450)},
                           WallExtensions::Angle(*wall), {});
      // The block was added directly to the room, so the views must be told before it is selected.
      Context.Framework.UpdatesManager->InvalidateRoom();
      const Ref<Mural> cabinet = room->Murals.back();
      Select(cabinet);

      Actions.TopStrip.OnButtonWallViewClick();
      Frame();
      EXPECT_EQ(UHelper::GetShownWall(Context), wall);
      Actions.TopStrip.OnButtonFloorViewClick();
      Frame();
      Select(cabinet);
      Actions.Misc.OnCenterSelectionButtonClick();
      Frame();
      // The middle of the wall's inner side. The box has to come there with its centre still 200
      // mm off the wall.
      const Float2 centered = WallExtensions::GetInternalSegmentInNativeUnits(*wall).GetSegmentCenterPoint();
      EXPECT_LT(cabinet->Position->Location.XY().ToMM().DistanceTo(centered + intoRoom * 200), 1);
      // The next round needs an empty room, as back() and the corner places count on a single box.
      room->Murals.clear();
    }
  }
}

TEST_F(PanelCommandTest, ABoxIsCentredAlongTheWallAtWhichItStands) {
  const std::vector<Float2> withTwoWallsInLine = {{0, 0}, {200, 0}, {4000, 0}, {4000, 3000}, {0, 3000}};
  const std::vector<Float2> withCutCorner = {{350, 0}, {2600, 0}, {2600, 2450}, {0, 2450}, {0, 350}};
  const std::vector<Float2> withNiche = {{0, 0},    {925, 0},  {925, -250},  {1825, -250},
                                         {1825, 0}, {2750, 0}, {2750, 2100}, {0, 2100}};
  const std::vector<Float2> withJog = {{0, 0}, {1640, 0}, {1640, 650}, {1900, 650}, {1900, 1450}, {0, 1450}};
  const std::vector<Float2> withChimney = {{0, 0},    {1200, 0}, {1200, 400},  {1780, 400},
                                           {1780, 0}, {3000, 0}, {3000, 2500}, {0, 2500}};
  const struct {
    const char* What;
    std::vector<Float2> Corners;
    Float2 Size, Place;
    float Turn;
    // The middle of the wall that counts. Of two walls in line it is the one from 200 to 4000, so
    // 2100. By the jog it is the lower wall of 1900, so 950, and at the chimney its front from
    // 1200 to 1780, so 1490. Before the niche the box stands at 1375 already, the middle of both
    // the niche and the room.
    Float2 Expected;
  } cases[] = {{"with its back to the room", withTwoWallsInLine, {400, 600}, {400, 300}, 180, {2100, 300}},
               {"in a corner, a little off its wall", withTwoWallsInLine, {600, 600}, {300, 350}, 0, {2100, 350}},
               {"with its back to a cut corner, between the walls beside",
                withCutCorner,
                {900, 900},
                {636.4f, 636.4f},
                -45,
                {636.4f, 636.4f}},
               {"before a niche", withNiche, {1700, 750}, {1375, 375}, 0, {1375, 375}},
               {"with its front to a wall, by a jog", withJog, {1700, 750}, {1050, 1075}, 0, {950, 1075}},
               {"a little off a narrow chimney", withChimney, {1200, 460}, {1800, 640}, 0, {1490, 640}}};
  for (const auto& [what, corners, size, place, turn, expected] : cases) {
    SCOPED_TRACE(what);
    const auto room = New<Room>(Distance::FromMM(2500));
    AddWalls(*room, corners, Outline::Closed);
    RoomsMaker::AddBlock(*room, Distance3::FromMM(Float3(size, 900)), Distance3::FromMM(Float3(place, 450)),
                         Angle::FromDegrees(turn), {});
    Show(room);
    Select(room->Murals[0]);
    Actions.Misc.OnCenterSelectionButtonClick();
    Frame();
    const Float2 centred = room->Murals[0]->Position->Location.XY().ToMM();
    // The other coordinate is compared as well: centring must not pull a box to the wall that it
    // stands a little off.
    EXPECT_LT(centred.DistanceTo(expected), 1) << centred.ToString();
  }
}

TEST_F(PanelCommandTest, OnlyWhatIsInTheRoomStaysSelectedInEachView) {
  using Button = void (TopStripActions::*)();
  for (const Button view : {&TopStripActions::OnButtonFloorViewClick, &TopStripActions::OnButtonWallViewClick,
                            &TopStripActions::OnView3DButtonClick}) {
    Show(RoomsMaker::MakeRectangle());
    (Actions.TopStrip.*view)();
    const DefaultBlockFactory factory(nullptr, Distance3::FromMM(400, 200, 900));
    // A block by the wall, created through a command, so that undo can take it out of the room
    // while it is selected.
    const auto creation = New<CreateBlockCommand>(ShownRoom(), Distance3::FromMM(1000, 100, 450), Angle(), factory);
    DoAndCommit(Context.CommandsManager(), creation);
    // Once the block itself is selected and once the covering of its top. The covering goes with
    // its block, although it isn't an element of its own.
    for (const Ref<IPickableItem>& item :
         {Ref<IPickableItem>(creation->NewBlock), Ref<IPickableItem>(creation->NewBlock->TopFace->BackgroundRegion)}) {
      Select(item);
      ASSERT_EQ(Context.Framework.SelectionManager->Selection(), item);
      Context.CommandsManager().Undo();
      Frame();
      EXPECT_EQ(Context.Framework.SelectionManager->Selection(), nullptr);
      // Brings the same block back, so that the next round can select something on it.
      Context.CommandsManager().Redo();
      Frame();
    }
  }
}

TEST_F(PanelCommandTest, NoWallHidesTheRoomIn3DOnlyBecauseTheRoomIsNew) {
  // Shows a new room, lets the given choices follow each other and tells whether the first wall is
  // still selected in 3D.
  const auto selectedIn3D = [&](auto... chosen) {
    const auto room = RoomsMaker::MakeRectangle();
    Show(room);
    // A new room selects its first wall by itself. In 3D this must not hide the view, but a wall
    // that the user chose stays selected.
    EXPECT_EQ(Context.Framework.SelectionManager->Selection(), room->Walls[0]);
    (chosen(*room), ...);
    Actions.TopStrip.OnView3DButtonClick();
    Frame();
    return Context.Framework.SelectionManager->Selection() == room->Walls[0];
  };
  const auto first = [&](Room& room) { Select(room.Walls[0]); };
  const auto second = [&](Room& room) { Select(room.Walls[1]); };
  const auto none = [&](Room&) {
    Context.Framework.SelectionManager->QueueForDeselect();
    Frame();
  };
  EXPECT_FALSE(selectedIn3D());
  // The choice ends at the same wall as the automatic selection, so comparing walls isn't enough:
  // it has to be known that a choice was made.
  EXPECT_TRUE(selectedIn3D(second, first));
  EXPECT_TRUE(selectedIn3D(none, first));
  // A choice made in a former room must not count for the next one.
  EXPECT_FALSE(selectedIn3D()) << "after another room";
}

TEST_F(PanelCommandTest, TheArrowsPassWhatNoWallViewShows) {
  const auto room = RoomsMaker::MakeRectangle();
  const Float2 corner = room->Walls[0]->StartKnot->Location.ToMM();
  // The first and third block are 200 deep with their centre at 100, so they stand at the first
  // wall. The second stands free in the room.
  for (const Float2 place : {Float2(1000, 100), Float2(1500, 1200), Float2(2000, 100)})
    RoomsMaker::AddBlock(*room, Distance3::FromMM(400, 200, 900), Distance3::FromMM(Float3(corner + place, 450)), {},
                         {});
  Show(room);
  Select(room->Murals[0]);
  const auto goOn = [&] {
    Actions.Misc.OnNextItemButtonClick();
    Frame();
    return Context.Framework.SelectionManager->Selection();
  };
  // The plan shows all three, so the next one is simply the second.
  EXPECT_EQ(goOn(), room->Murals[1]) << "in the plan";
  Select(room->Murals[0]);
  Actions.TopStrip.OnButtonWallViewClick();
  Frame();
  // The elevation passes over the block that stands free. After the third it begins again with the
  // first.
  EXPECT_EQ(goOn(), room->Murals[2]);
  EXPECT_EQ(goOn(), room->Murals[0]);
}

// A basin with a socket and a tap with a pin, plugged together by the same kind of command that
// the application uses. The tap is selected and the history empty when a test begins.
struct PluggedTapTest : PanelCommandTest {
  PluggedTapTest() {
    Punkt socket, pin;
    socket.ConnectionPointType = Punkt::PunktType::Socket;
    // Connection points are counted from a corner of the object. For the basin of 600 by 400 by
    // 800 this is the middle of its top, for the tap of 100 by 100 the middle of its foot.
    socket.Location = {300, 200, 800};
    pin.Location = {50, 50, 0};
    const auto room = RoomsMaker::MakeRectangle();
    const auto add = [&](Float3 center, Float3 size, const Punkt& point) {
      const auto data = New<RoomObjectData>();
      data->Metadata = New<RoomObjectData::SaniMetadata>();
      data->Dimensions = Distance3::FromMM(size);
      data->Punkts = {New<Punkt>(point)};
      const auto object = New<RoomObject>(data);
      *object->Position = {Distance3::FromMM(center), {}, data->Dimensions};
      room->Objects.push_back(object);
      return object;
    };
    Basin = add({1000, 1000, 400}, {600, 400, 800}, socket);
    // The tap's foot is at 900 - 100 = 800, which is the top of the basin. Both points thus lie at
    // (1000, 1000, 800), and the tap can be bound.
    Tap = add({1000, 1000, 900}, {100, 100, 200}, pin);
    Show(room);
    DoAndCommit(Context.CommandsManager(),
                BindingHelper::TryMakeRebindCommand(*room, CoordinateSpace2d::XYSpace(), Tap, room->Objects));
    Frame();
    Context.CommandsManager().Clear();
    Select(Tap);
  }
  bool IsPluggedIn() { return BindingExtensions::IsBoundTo(*Tap, *Basin, ShownRoom()); }
  // Being bound isn't enough: both points are worked out in the room and have to meet within 0.1
  // mm.
  void ExpectPinInSocket() {
    const Float3 pin = PunktExtensions::GetWorldSocketPosition(*Tap->Data->Punkts[0], *Tap);
    const Float3 socket = PunktExtensions::GetWorldSocketPosition(*Basin->Data->Punkts[0], *Basin);
    EXPECT_TRUE(pin.EpsilonEquals(socket, 0.1f)) << pin.ToString();
  }

  Ref<RoomObject> Basin, Tap;
  SaniTabActions& Panel = Actions.RightPanel.SaniTab;
};

TEST_F(PluggedTapTest, IsUnpluggedByTypedPlacesAsByADrag) {
  // The panel counts from the tap's corner, so 950 along x and y and 800 in height mean the place
  // in the socket.
  const auto type = [&](float x, float z) { Panel.OnRoomObjectPositionChanged(Distance3::FromMM(x, 950, z)); };
  // Four ways to move the tap without a drag. Each has to leave the socket, as a bound tap would
  // go on following its basin.
  const std::pair<const char*, std::function<void()>> moves[] = {
      {"position", [&] { type(1450, 800); }},
      {"mounting height", [&] { type(950, 900); }},
      {"distance",
       [&] {
         Actions.Misc.OnDimensionEdited({1, 0}, Distance::FromMM(900), EditType::Relative, {});
       }},
      {"centre", [&] { Actions.Misc.OnCenterSelectionButtonClick(); }}};
  for (const auto& [name, move] : moves) {
    SCOPED_TRACE(name);
    EXPECT_TRUE(IsPluggedIn());
    move();
    Frame();
    EXPECT_FALSE(IsPluggedIn());
    const BoxObjectPositionInfo typed = *Tap->Position;
    // The basin is moved as a test of the bond: a tap that is unplugged keeps its place exactly.
    DoAndCommit(
        Context.CommandsManager(),
        New<RoomObjectMoveResizeCommand>(
            ShownRoom(), Basin, BoxObjectPositionInfo{Distance3::FromMM(2000, 2000, 400), {}, Basin->Position->Scale}));
    Frame();
    EXPECT_EQ(*Tap->Position, typed) << "it doesn't follow the basin any more";
    // Takes back the basin's move, so that the socket is where the typed place expects it.
    EXPECT_TRUE(TryUndo());
    type(950, 800);
    Frame();
    EXPECT_TRUE(IsPluggedIn()) << "typed back";
    // What remains is plugging in again and the move before it. After both are undone the tap is
    // plugged in, as the next case needs it.
    EXPECT_TRUE(TryUndo() && TryUndo());
    EXPECT_FALSE(TryUndo()) << "each is one step";
  }
}

TEST_F(PluggedTapTest, StaysPluggedInAndOnItsFootWhenItIsSized) {
  Panel.OnRoomObjectScaleChanged(Distance3::FromMM(150, 100, 300));
  // The first round checks the typed height of 300. The button at its end restores the original
  // 200, which the second round checks.
  for (const float height : {300.0f, 200.0f}) {
    Frame();
    EXPECT_TRUE(IsPluggedIn());
    EXPECT_EQ(Tap->Position->Scale.Z, Distance::FromMM(height));
    // The foot stays on the basin at 800, so the tap grows upwards and not about its centre.
    EXPECT_EQ(Tap->Position->Location.Z - Tap->Position->Scale.Z / 2, Distance::FromMM(800));
    ExpectPinInSocket();
    Panel.OnResetSaniSizeButtonClick();
  }
}

TEST_F(PluggedTapTest, TurnsAboutItsPinWhenAnAngleIsTyped) {
  // The pin is the point that must not move. It is compared with the socket after the turn, not
  // with a stored place.
  Panel.OnRoomObjectRotationChanged(Angle::FromDegrees(90));
  Frame();
  EXPECT_TRUE(IsPluggedIn());
  ExpectPinInSocket();
}

// A gap of a fifth of a millimetre would have the wall behind the object tiled.
TEST_F(PluggedTapTest, ABoxStaysAtItsWallWhenItsTypedSizeIsRounded) {
  Select(Basin);
  // The corner from which the panel counts. Growing or shrinking may not move it, or the object
  // would leave its wall.
  const auto getCorner = [&] { return BoxInteractions::GetPanelPosition(ShownRoom(), *Basin->Position).ToMM(); };
  const Float3 before = getCorner();
  // Half millimetres on purpose. Sizes are rounded to whole ones, and the place has to be worked
  // out from the rounded size.
  Panel.OnRoomObjectScaleChanged(Distance3::FromMM(652.5f, 402.5f, 802.5f));
  EXPECT_TRUE(getCorner().EpsilonEquals(before, 0.01f)) << getCorner().ToString();
  Actions.Misc.OnDimensionEdited({1, 0}, Basin->Position->Scale.X, EditType::Self, Distance::FromMM(700.5f));
  // 700.5 becomes 700, also when the length was typed in the plan.
  EXPECT_EQ(Basin->Position->Scale.X, Distance::FromMM(700));
  EXPECT_TRUE(getCorner().EpsilonEquals(before, 0.01f)) << getCorner().ToString();
  // Even the object's own size may have fractions. Resetting gives 452 for 452.4 and keeps the
  // corner.
  Basin->Data->Dimensions.Z = Distance::FromMM(452.4f);
  Panel.OnResetSaniSizeButtonClick();
  EXPECT_EQ(Basin->Position->Scale, Distance3::FromMM(600, 400, 452));
  EXPECT_TRUE(getCorner().EpsilonEquals(before, 0.01f)) << getCorner().ToString();
}

TEST(SanitaryMuralTest, ACasingEndsWhereThereIsNoRoomForIt) {
  const struct {
    const char* Name;
    Float2 Center;
    float Bottom, Stretching;  // of the cabinet, upwards
    // The casing reaches from the floor to the cabinet's top: raised by 50 and twice as high, 500
    // becomes 50 + 2 * 500 = 1050. At the wall it is cut off, so 0.75 m² shrink to 0.675. Let in
    // by 496, only 4 mm of the cabinet are above the floor, and there is no casing.
    double Area, Height;       // of its casing, in m² and mm; 0 if there is none
  } cases[] = {{"free", {1000, 1500}, 0, 1, 0.75, 500},
               {"at the wall", {400, 1500}, 0, 1, 0.675, 500},
               {"raised and made higher", {1000, 1500}, 50, 2, 0.75, 1050},
               {"let into the floor", {1000, 1500}, -496, 1, 0, 0},
               {"outside", {9000, 0}, 0, 1, 0, 0}};
  for (const auto& [name, center, bottom, stretching, area, height] : cases) {
    SCOPED_TRACE(name);
    const EquippedRoom furniture(0);
    // Changed before the room is shown on a stage, so none of this becomes a step.
    BoxObjectPositionInfo& place = *furniture.Cabinet->Position;
    place.Scale.Z = place.Scale.Z * stretching;
    place.Location = {Distance2::FromMM(center), Distance::FromMM(bottom) + place.Scale.Z / 2};
    place.Rotation = {};
    // Each case has a planner of its own, so that messages and steps of the case before don't
    // count.
    PlannerStage stage(New<SampleResources>());
    UiCommandContext& context = stage.Proxy.Actions.Context;
    RoomCreationHelper::CreateRoom(context, furniture.Room);
    context.Framework.SelectionManager->QueueForSelection(furniture.Cabinet);
    stage.Proxy.Actions.RightPanel.SaniTab.OnAddSanitaryMuralButtonClick();
    // One mural is in the furnished room from the start. The casing is the second.
    ASSERT_EQ(furniture.Room->Murals.size(), area > 0 ? 2 : 1);
    // If no casing can be made, the user gets one message instead.
    ASSERT_EQ(stage.Dialogs.size(), area > 0 ? 0 : 1);
    if (area == 0) continue;
    const auto casing = As<SanitaryMural>(furniture.Room->Murals.back());
    EXPECT_NEAR(casing->Position->Scale.X.ToM() * casing->Position->Scale.Y.ToM(), area, 0.001);
    EXPECT_NEAR(casing->Position->Scale.Z.ToMM(), height, 0.1);
    const auto& canBeMoved = context.UiState.RightPanel.SaniTab.SaniInputFieldsState;
    stage.Frame();
    // As long as the casing is there, the cabinet's fields are locked.
    EXPECT_FALSE(canBeMoved());
    const Distance3 size = furniture.Cabinet->Position->Scale;
    // The length in the plan is another way to the same size, which must be closed as well.
    stage.Proxy.Actions.Misc.OnDimensionEdited({1, 0}, size.X, EditType::Self, Distance::FromMM(900));
    EXPECT_EQ(furniture.Cabinet->Position->Scale, size) << "it would no longer fit into its casing";
    context.CommandsManager().Undo();
    stage.Frame();
    // Undo removes the casing, and the cabinet's fields take input again.
    EXPECT_EQ(furniture.Room->Murals.size(), 1);
    EXPECT_TRUE(canBeMoved());
  }
}

struct SettingsCommandTest : PanelCommandTest {
  SettingsCommandTest() { State.PersistentConfigurationProvider = Store; }
  // Settings are static and outlive the test. Without this, later tests would go on with inches or
  // another language.
  ~SettingsCommandTest() override {
    Settings::SetMetricSystem();
    Settings::Language = "English";
    Settings::DefaultWindowApertureMountingHeight = Distance::FromCM(100);
  }
  // Must stand before Stored, which refers to a section inside it. Tests read and write the stored
  // values through that reference.
  const Ref<MemoryConfiguration> Store = New<MemoryConfiguration>();
  std::map<std::string, std::string>& Stored = Store->Sections["SETTINGS"];
};

TEST_F(SettingsCommandTest, TheFirstStartChoosesUnitsByCountry) {
  const struct {
    const char *Stored, *Country, *Expected;
    // 243.84 cm are eight feet. A stored choice of units wins over the country, and without either
    // nothing is stored and the metric height holds.
    float WallHeight;  // cm
  } cases[] = {{"", "", "", 250},
               {"", "DE", "Metric", 250},
               {"", "US", "Imperial", 243.84f},
               {"Metric", "US", "Metric", 250},
               {"Imperial", "", "Imperial", 243.84f}};
  for (const auto& [stored, country, expected, wallHeight] : cases) {
    SCOPED_TRACE(std::string(stored) + " in " + country);
    // Undoes what the case before has set, as a new start of the program would begin with these
    // values.
    Settings::SetMetricSystem();
    Stored = {{"UNITS", stored}};
    // No language is stored here, so the one that is passed in gets written.
    Actions.Misc.LoadSettings(country, "German");
    EXPECT_EQ(Stored["UNITS"], expected);
    EXPECT_EQ(Stored["LANGUAGE"], "German");
    EXPECT_FLOAT_EQ(Settings::DefaultWallHeight.ToCM(), wallHeight);
  }
  Stored["GRID_STEP"] = "wide";  // a damaged value stops none of the others
  Stored["WALL_THICKNESS"] = "0";
  Stored["ROOM_HEIGHT"] = "2400";
  Actions.Misc.LoadSettings("", "");
  EXPECT_EQ(Settings::DefaultWallHeight, Distance::FromMM(2400)) << "what the user chose wins over the units";
  // The last case left imperial units in the store. A thickness of 0 is refused, so the default of
  // these units remains.
  EXPECT_EQ(Settings::DefaultWallThickness, Distance::FromInches(6));
}

TEST_F(SettingsCommandTest, SavedSettingsHoldAtOnceAndAfterARestart) {
  Show(RoomsMaker::MakeRectangle());
  ChangableSettings page;
  page.Language = "English";
  // 20 metres are more than the grid allows. The value is brought down to 10 metres, which is
  // stored as 10000 mm.
  page.GridStepping = Distance::FromCM(2000);
  page.GridState = false;
  page.Environment = "Garden";
  page.RoomHeight = Distance::FromMM(2700);
  page.WallThickness = Distance::FromMM(240);
  page.WindowMountingHeight = Distance::FromMM(900);
  Actions.TopStrip.OnSaveSettingsButtonClick(page);
  Frame();
  EXPECT_FALSE(Context.CurrentView2D()->ShowGrid());
  EXPECT_EQ(Stored["GRID_STEP"], "10000");

  // Stands for a restart: the static values and the environment are reset, and LoadSettings has to
  // get them back from the store.
  Settings::SetMetricSystem();
  State.Misc.Active3DEnvironment = "";
  Actions.Misc.LoadSettings("", "");
  EXPECT_EQ(Settings::SmallGridLineStep, Distance::FromM(10));
  EXPECT_EQ(Settings::DefaultWallHeight, page.RoomHeight);
  EXPECT_EQ(Settings::DefaultWallThickness, page.WallThickness);
  EXPECT_EQ(State.Misc.Active3DEnvironment, "Garden");

  // Only the units change on the page. Its wall thickness stays as typed, while defaults that the
  // page doesn't show, such as the block size, go over to inches.
  page.Units = Settings::Units::Imperial;
  Actions.TopStrip.OnSaveSettingsButtonClick(page);
  EXPECT_EQ(Settings::DefaultWallThickness, page.WallThickness) << "what the page shows holds for other units, too";
  EXPECT_EQ(Settings::DefaultBlockSize.X, Distance::FromInches(40));
  EXPECT_EQ(Stored["UNITS"], "Imperial");
}

TEST_F(SettingsCommandTest, TheWallHeightHoldsForARoomWithoutWallsButForNoOther) {
  ChangableSettings page;
  page.Language = "English";
  // Creates a room without walls, which the first round needs.
  Actions.Misc.CreateDefaultRoom();
  for (const bool hasWalls : {false, true}) {
    if (hasWalls) Show(RoomsMaker::MakeRectangle());
    const Distance former = ShownRoom().WallHeight;
    page.RoomHeight = former + Distance::FromMM(100);
    Actions.TopStrip.OnSaveSettingsButtonClick(page);
    // As long as there are no walls, the new default height also changes the room. Once there are
    // some, it leaves the room's height alone.
    EXPECT_EQ(ShownRoom().WallHeight, hasWalls ? former : page.RoomHeight);
  }
}

}  // namespace
}  // namespace tessor
