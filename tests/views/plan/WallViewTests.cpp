/*
 * Checks that the wall elevation shows the right wall and stays in step with the room. Most of the
 * tests build a small rectangular room, choose a wall with ChangeWall and read the visible shapes
 * or the coordinate space of the view. The first one instead edits recorded rooms at random and
 * compares the long-lived view with one that was just made.
 */
#include "views/plan/wall/WallView.h"

#include <gtest/gtest.h>

#include "commands/RandomEditor.h"
#include "commands/elements/BoxCommands.h"
#include "model/RecordedRooms.h"
#include "model/tiling/Tilings.h"
#include "views/base/Events.h"
#include "views/drawing/FindShape.h"
#include "views/plan/DescribeShapes.h"
#include "views/plan/PlanStage.h"

namespace tessor {
namespace {

// The fresh view has no earlier state to go stale, so any difference means that the long-lived
// view missed an edit or an undo.
TEST(WallView, FollowsEveryEditOfTheRoom) {
  for (unsigned seed = 0; seed < 4; seed++) {
    // Even seeds take the open chain of walls and odd ones the attic.
    PlanStage<WallView> stage(LoadRoom(seed % 2 ? "attic" : "open-chain"));
    stage.View->ChangeWall(stage.Room().Walls.front());
    RandomEditor editor(seed, stage.Framework.Document->Room, stage.Commands());
    editor.PlacesFaces = false;
    stage.Redraw();
    for (int i = 0; i < 30; i++) {
      editor.Edit();
      // Every fifth edit is undone at once, so that the view also has to follow changes backwards.
      if (i % 5 == 0 && stage.Commands().CanUndo()) stage.Commands().Undo();
      stage.Frame();
      const auto& walls = stage.Room().Walls;
      // Edits may remove the wall in view. The view must then show another one as long as the room
      // has any.
      ASSERT_EQ(bool(stage.View->Wall()), !walls.empty());

      const auto fresh = MakeView<WallView>(stage.Framework, nullptr);
      fresh->ChangeWall(stage.View->Wall());
      fresh->OnTick();
      const auto expected = Describe(fresh->VisibleShapes());
      // The fresh view is deactivated before the comparison, because a failing assertion leaves
      // the test at once.
      fresh->Deactivate();
      ASSERT_EQ(Describe(stage.View->VisibleShapes()), expected) << "seed " << seed << ", edit " << i;
    }
  }
}

TEST(WallView, ShowsAWallFromTheRoomWithItsTopAtZero) {
  PlanStage<WallView> stage;
  const auto walls = AddWalls(stage.Room(), {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, Outline::Closed);
  stage.Redraw();
  stage.View->ChangeWall(walls[1]);
  const auto placeOf = [&](Float3 point) { return stage.View->GetCoordinateSpace().Project(point); };
  // The upper end at the wall's start is the origin. The lower far end lands at (3000, 2500), so y
  // grows downwards.
  EXPECT_TRUE(placeOf({4000, 0, 2500}).EpsilonEquals({0, 0}, 0.01f));
  EXPECT_TRUE(placeOf({4000, 3000, 0}).EpsilonEquals({3000, 2500}, 0.01f));
  // The wall is at x 4000 and the room at smaller x, so a normal along -x points into the room.
  EXPECT_GT(Float3::Dot(stage.View->GetCoordinateSpace().Normal, {-1, 0, 0}), 0.99f);
  EXPECT_TRUE(stage.View->GetCenter().ToMM().EpsilonEquals({4000, 1500, 1250}, 0.01f));
}

TEST(WallView, ShowsTheTilesOfItsWallWhileTheyAreWanted) {
  PlanStage<WallView> stage;
  const auto walls = AddWalls(stage.Room(), {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, Outline::Closed);
  const TiledRegionFactory tiles(MakeSchema(500, 500));
  walls[1]->FrontFace->AddRegion(tiles.MakeRegion(Area(0, 0, 1000, 1000), {}));
  stage.Redraw();
  // The wish for tiles is sent as an event before the wall is changed, and the joints are counted
  // after a frame.
  const auto countWith = [&](bool areWanted, const Ref<Wall>& wall) {
    stage.View->ToolManager().EventBus.PushEvent(DrawTilesInFloorOrWallView(areWanted));
    stage.View->ChangeWall(wall);
    stage.Frame();
    return int(CountJoints(stage.View->VisibleShapes()));
  };
  EXPECT_EQ(countWith(true, {}), 0);
  EXPECT_EQ(countWith(true, walls[0]), 0);
  EXPECT_EQ(countWith(true, walls[1]), 4);
  // The wall is the same as in the line before, so the joints vanish because of the event alone.
  EXPECT_EQ(countWith(false, walls[1]), 0);
}

TEST(WallView, KeepsTheShapesOfElementsThatAreMovedOrZoomed) {
  PlanStage<WallView> stage;
  const auto walls = AddWalls(stage.Room(), {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, Outline::Closed);
  RoomsMaker::AddBlock(stage.Room(), Distance3::FromMM(800, 400, 1000), Distance3::FromMM(1000, 200, 500), {}, {});
  stage.Redraw();
  stage.View->ChangeWall(walls[0]);
  stage.Frame();
  const auto block = stage.Room().Murals.at(0);
  const auto findShape = [&] {
    return IUIAdapterShapeExtensions::FindShape<AreaShape>(stage.View->VisibleShapes(), *block);
  };
  // This reference is held across the move and the zoom. Finding the same object afterwards shows
  // that the shape was updated in place and not built anew.
  const auto shape = findShape();
  BoxObjectPositionInfo moved = *block->Position;
  moved.Location.X = Distance::FromMM(2000);
  DoAndCommit(stage.Commands(), New<MuralMoveResizeCommand>(stage.Room(), block, moved));
  stage.View->SetZoom(stage.View->Zoom() * 2);
  stage.Frame();
  EXPECT_EQ(findShape(), shape);
  // The centre follows the block from 1000 to 2000 and isn't doubled by the zoom, as shapes are
  // kept in millimetres of the wall.
  EXPECT_NEAR(shape->Shape()->GetBoundingRect().GetCenter().X, 2000, 0.1f);
}

TEST(WallView, HasArrowsAlsoBesideAWallWithoutAnArea) {
  PlanStage<WallView> stage;
  const auto walls = AddWalls(stage.Room(), {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, Outline::Closed);
  stage.Redraw();
  const auto getArrows = [&] {
    stage.View->ChangeWall(walls[0]);
    return GetBoundsOfTagged<SwitchingArrowTag>(stage.View->VisibleShapes());
  };
  const Texts arrows = getArrows();
  // With an empty area the face has no bounds to place the arrows by, yet they must stay where
  // they were so that the user can still leave this wall.
  walls[0]->FrontFace->Area = {};
  EXPECT_EQ(getArrows(), arrows);
}

}  // namespace
}  // namespace tessor
