/*
 * Brings boxes to places where they may not fit and checks where they end up, or that none is
 * made. The main test runs a table of rooms, sizes and pointer places through both the floor view
 * and the 3D view and demands the same result. The others cover tight gaps, a low slope, a refused
 * box that stays with its tool, and walls that change while a tool is in use. Expected places are
 * box middles, so a box that touches a wall is half its depth away from it.
 */
#include <gtest/gtest.h>

#include "commands/core/ElementFactories.h"
#include "model/derived/RoofedRooms.h"
#include "model/derived/RoomExtensions.h"
#include "model/elements/Mural.h"
#include "model/elements/RoomObject.h"
#include "model/room/WallChain.h"
#include "views/3d/tools/PlacingTools3D.h"
#include "views/3d/tools/ToolStage3D.h"
#include "views/base/Events.h"
#include "views/plan/PlanStage.h"
#include "views/plan/floor/tools/MuralCreateTools.h"
#include "views/plan/floor/tools/MuralRoomObjectMoveResizeBehavior.h"
#include "views/plan/floor/tools/RoomObjectCreateBehavior.h"

namespace tessor {
namespace {

Ref<RoomObjectData> MakeNewObject(Float3 size, float mountingHeight = 0) {
  const auto data = New<RoomObjectData>();
  data->Metadata = New<RoomObjectData::SaniMetadata>();
  data->Dimensions = Distance3::FromMM(size);
  data->MountingHeight = Distance::FromMM(mountingHeight);
  return data;
}

// Both views ask for the place in the same way, so the plan and the 3D view must agree.
TEST(NewBoxes, GoToTheNearestPlaceWhereTheyFit) {
  using Corners = std::vector<Float2>;
  const auto makeRectangle = [](float width, float depth) {
    return Corners{{0, 0}, {width, 0}, {width, depth}, {0, depth}};
  };
  const Corners wc = makeRectangle(900, 1600), narrow = makeRectangle(1650, 3000);
  // Brought to (650, 2500), the bath has to lie lengthwise in the arm that is 1300 wide and end at
  // its far wall: 2600 - 850 = 1750.
  const Corners arm = {{0, 0}, {3000, 0}, {3000, 1200}, {1300, 1200}, {1300, 2600}, {0, 2600}};
  const Float3 block(1000, 200, 1200), bath(1700, 750, 570), none;
  // Width 0 marks a refusal: no box may be made, and NoRoomEvent has to come.
  struct Case {
    const char* Name;
    Corners Room;
    bool IsBlock;
    Float3 Size;
    Float2 Pointer;
    Float3 Expected;       // the middle
    float Width, Degrees;  // 0 if there is no place
  };
  // Blocks may shrink, but not below half their length. One of 1000 is cut to the 900 of its wall.
  // One of 2400 would need 1200 there, so it takes the side wall of 1600; one of 4000 would need
  // 2000 and finds no wall. Baths and wardrobes keep their length and turn instead: in the room
  // 1650 wide, the bath of 1700 stands with its middle at y = 850, half its length from the end
  // wall.
  const Case cases[] = {
      {"a block that is too long for its wall is shortened", wc, true, block, {450, 60}, {450, 100, 600}, 900, 0},
      {"but not where it fits", wc, true, block, {860, 800}, {800, 800, 600}, 1000, 90},
      {"one that is longer still goes to the wall beside it",
       wc,
       true,
       {2400, 200, 1200},
       {300, 60},
       {300, 800, 600},
       1600,
       90},
      {"less than half of a block is none", wc, true, {4000, 200, 1200}, {450, 60}, none, 0, 0},
      {"a bath is turned to the wall beside it", narrow, false, bath, {800, 100}, {800, 850, 285}, 1700, 90},
      {"a bath that is too long by half a millimetre fits",
       makeRectangle(1699.5f, 3000),
       false,
       bath,
       {800, 300},
       {849.75f, 375, 285},
       1700,
       0},
      {"a bath stays in the arm to which it is brought", arm, false, bath, {650, 2500}, {650, 1750, 285}, 1700, 90},
      {"a wardrobe that fits only parallel to the opposite wall is turned to that",
       {{0, 0}, {1200, 0}, {1280, 1500}, {0, 1500}},
       false,
       {1500, 600, 2000},
       {1000, 700},
       {900, 750, 1000},
       1500,
       90},
      {"a bath is refused that fits nowhere", makeRectangle(1200, 1450), false, bath, {600, 700}, none, 0, 0}};
  for (const Case& c : cases) {
    const auto expect = [&](const Room& room, bool isTold, const char* view) {
      SCOPED_TRACE(testing::Message() << view << ": " << c.Name);
      EXPECT_EQ(isTold, c.Width == 0);
      ASSERT_EQ(room.Murals.size() + room.Objects.size(), c.Width == 0 ? 0u : 1u);
      if (isTold) return;
      const BoxObjectPositionInfo& box = c.IsBlock ? *room.Murals[0]->Position : *room.Objects[0]->Position;
      EXPECT_TRUE(box.Location.ToMM().EpsilonEquals(c.Expected, 1)) << box.Location.ToMM().ToString();
      EXPECT_NEAR(box.Scale.X.ToMM(), c.Width, 0.01f);
      // Modulo half a turn, because a box looks the same from both ends here: -90 passes for 90.
      EXPECT_NEAR(std::abs(std::remainder(box.Rotation.ToDegrees() - c.Degrees, 180.0f)), 0, 0.1f);
    };
    bool isTold = false;
    // Or-ing keeps the answer through later events. The flag is declared before both stages, so it
    // outlives their listeners, and it is reset between them.
    const auto listen = [&](const IEvent& e) { isTold |= dynamic_cast<const NoRoomEvent*>(&e) != nullptr; };
    const auto factory = New<DefaultBlockFactory>(nullptr, Distance3::FromMM(c.Size));

    PlanStage<FloorView> plan;
    AddWalls(plan.Room(), c.Room, Outline::Closed);
    plan.Redraw();
    plan.View->ToolManager().GlobalSnappingState = false;
    plan.View->ToolManager().EventBus.EventPushed.Add(&plan, listen);
    if (c.IsBlock)
      plan.Use(New<FloorBehaviors::BlockCreateBehavior>(factory));
    else
      plan.Use(New<FloorBehaviors::RoomObjectCreateBehavior>(MakeNewObject(c.Size)));
    plan.Click(c.Pointer);
    expect(plan.Room(), isTold, "plan");

    isTold = false;
    ToolStage3D space;
    space.Framework.Document->Room = New<Room>(Distance::FromMM(2500));
    AddWalls(space.Room(), c.Room, Outline::Closed);
    space.Updates->InvalidateRoom();
    // From 9 m straight above, the ray of the click meets the floor at the pointer's own place.
    space.LookFrom({c.Pointer, 9000}, 0, 89);
    space.View->ToolManager().EventBus.EventPushed.Add(&space, listen);
    if (c.IsBlock)
      space.Use(New<BlockCreateBehavior3D>(factory));
    else
      space.Use(New<RoomObjectCreateBehavior3D>(MakeNewObject(c.Size)));
    space.Click(Float3(c.Pointer, 0));
    expect(space.Room(), isTold, "3D");
  }
}

// A gap is never measured to the millimetre. The bath snaps to the wall as it is placed, and again as it is dragged.
TEST(NewBoxes, TouchTheWallBehindThemAlsoInATightGap) {
  for (const float gap : {1700.0f, 1699.5f, 1699.0f, 1698.5f, 1698.0f}) {
    SCOPED_TRACE(gap);
    PlanStage<FloorView> stage;
    AddWalls(stage.Room(), {{0, 0}, {gap, 0}, {gap, 2400}, {0, 2400}}, Outline::Closed);
    stage.Redraw();
    ToolExtensions::EnableAllSnappings(stage.View->ToolManager());
    stage.Use(New<FloorBehaviors::RoomObjectCreateBehavior>(MakeNewObject({1700, 750, 570})));
    // 20 mm off the wall: snapping has to bring the bath to y = 375, half its depth, though it is
    // up to 2 mm longer than the gap.
    stage.Click({gap / 2, 375 + 20});
    const Ref<RoomObject> bath = stage.Room().Objects.at(0);
    EXPECT_NEAR(bath->Position->Location.Y.ToMM(), 375, 0.1f);

    stage.Use(New<MuralRoomObjectMoveResizeBehavior>());
    stage.Drag({gap / 2, 375}, {gap / 2, 1200});
    // The bath comes from the middle of the room and is let go at 2005, 20 mm before it touches
    // the opposite wall; snapping has to close this to 2025.
    stage.Drag({gap / 2, 1200}, {gap / 2, 2400 - 375 - 20});
    EXPECT_NEAR(bath->Position->Location.Y.ToMM(), 2400 - 375, 0.1f);
  }
}

TEST(NewBoxes, AreLoweredUnderASlopeRatherThanPutFarFromTheWall) {
  PlanStage<FloorView> stage(MakeRoofedRoom({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, {{0, 1250}}));
  stage.View->ToolManager().GlobalSnappingState = false;
  stage.Use(New<FloorBehaviors::RoomObjectCreateBehavior>(MakeNewObject({600, 460, 330}, 1000)));
  stage.Click({2000, 100});
  const Float3 place = stage.Room().Objects.at(0)->Position->Location.ToMM();
  // It still touches the wall, at half its depth of 460, and its middle at 1085 brings the top of
  // the 330 high box to 1250.
  EXPECT_TRUE(place.EpsilonEquals({2000, 230, 1250 - 165}, 2)) << place.ToString();
}

// With the switch "Ignore walls" it can be placed after all, even by a tap, which doesn't move it first.
TEST(NewBoxes, StayInHandWhereThereIsNoPlace) {
  PlanStage<FloorView> stage;
  AddWalls(stage.Room(), {{0, 0}, {1200, 0}, {1200, 1450}, {0, 1450}}, Outline::Closed);
  stage.Redraw();
  // Half of 4000 is more than the longest wall, 1450, so even a shortened block is refused.
  const auto size = Distance3::FromMM(4000, 750, 570);
  stage.Use(New<FloorBehaviors::BlockCreateBehavior>(New<DefaultBlockFactory>(nullptr, size)));
  stage.DragFinger({500, 600}, {600, 700});
  EXPECT_TRUE(stage.Room().Murals.empty());
  stage.View->ToolManager().EventBus.PushEvent(FreeMovementModeChangeEvent(true));
  stage.Tap({600, 700});
  EXPECT_EQ(stage.Room().Murals.size(), 1u);
}

// Undo works while a tool is in hand.
TEST(NewBoxes, KeepToTheWallsAsTheyAreNow) {
  PlanStage<FloorView> stage;
  AddWalls(stage.Room(), {{0, 0}, {3000, 0}, {3000, 2000}, {0, 2000}}, Outline::Closed);
  stage.Redraw();
  stage.View->ToolManager().GlobalSnappingState = false;
  stage.Use(New<FloorBehaviors::RoomObjectCreateBehavior>(MakeNewObject({600, 400, 800})));
  // The right wall moves to x = 2000 while the tool is in hand. The click at 2500 is then outside,
  // and the box has to come in to 2000 - 200 = 1800; by the old walls it would be inside.
  for (const Ref<WallKnot>& knot : RoomExtensions::EnumerateKnots(stage.Room()))
    if (knot->Location.X > Distance::Zero) knot->Location.X = Distance::FromMM(2000);
  stage.Redraw();
  stage.Click({2500, 1000});
  const Float3 place = stage.Room().Objects.at(0)->Position->Location.ToMM();
  EXPECT_TRUE(place.EpsilonEquals({1800, 1000, 400}, 2)) << place.ToString();
}

}  // namespace
}  // namespace tessor
