/*
 * Drags walls and corners of a room in the plan view and checks the outline that comes out. A test
 * builds a room from its corners, selects a wall, presses, moves and releases, and then compares
 * the outline as text with the corners that it expects. The wall is selected before the pointer
 * goes down, because the tool acts on the selected wall and not on whichever lies under the
 * pointer. Undo is checked as well: a drag that changed the room has to be taken back in full.
 * Lengths are in millimetres, and y grows downwards.
 */
#include <gtest/gtest.h>

#include <random>

#include "commands/elements/ApertureCommands.h"
#include "math/vectors/Float2Extensions.h"
#include "model/RandomOutlines.h"
#include "model/UseTextsOf.h"
#include "model/elements/ConstructionFace.h"
#include "model/products/ConstructiveAperture.h"
#include "model/project/ISelectionManager.h"
#include "model/room/WallChain.h"
#include "model/room/WallTools.h"
#include "model/settings/Settings.h"
#include "views/base/Events.h"
#include "views/plan/ExpectSoundRoom.h"
#include "views/plan/floor/tools/WallEditBehavior.h"

namespace tessor {
namespace {

using Corners = std::vector<Float2>;

// Building the room leaves nothing to undo, so a test can take CanUndo as the sign that its own
// gesture has changed something.
struct EditingWalls : PlanStage<FloorView> {
  EditingWalls(const Corners& corners, Outline outline) {
    Walls = AddWalls(Room(), corners, outline);
    Redraw();
    Tool = Use(New<WallEditBehavior>());
  }
  void Select(const Ref<Wall>& wall) {
    Framework.SelectionManager->QueueForSelection(wall);
    Frame();
  }
  // Needs at least one step. The last step has the part steps / steps = 1, so the last move is
  // already at the end and the release adds no further way.
  void DragInSteps(Float2 from, Float2 to, int steps) {
    Press(from);
    for (int step = 1; step <= steps; step++) MoveTo(Float2::Lerp(from, to, float(step) / float(steps)));
    Release(to);
  }

  // Wall i starts at corner i. A closed room has as many walls as corners, an open one has one
  // fewer.
  std::vector<Ref<Wall>> Walls;
  // The first tool. After another call of Use, a test has to go on with the tool that Use returns,
  // since this field doesn't follow.
  Ref<WallEditBehavior> Tool;
};

const Corners PlainRoom{{2000, 2000}, {6000, 2000}, {6000, 5000}, {2000, 5000}};

TEST(WallEdit, MovesTheSelectedWallOrOneOfItsKnots) {
  struct Case {
    const char* What;
    bool IsOrthogonal;
    Float2 From, To;
    Corners Expected;
  };
  // The first drag goes by (300, -500). Freely, both ends take all of it; in square mode only the
  // part across the wall counts, so y becomes 1500 and x stays. A corner in square mode takes its
  // neighbours along: (2000, 2000) gets the new y and (6000, 5000) the new x. A grip 30 and 20 mm
  // beside the corner still ends at (6500, 1500), because the way of the pointer counts and not
  // its place.
  const std::vector<Case> cases{
      {"the wall", false, {4000, 1950}, {4300, 1450}, {{2300, 1500}, {6300, 1500}, {6000, 5000}, {2000, 5000}}},
      {"the wall, square", true, {4000, 1950}, {4300, 1450}, {{2000, 1500}, {6000, 1500}, {6000, 5000}, {2000, 5000}}},
      {"its end", false, {6000, 2000}, {6500, 1500}, {{2000, 2000}, {6500, 1500}, {6000, 5000}, {2000, 5000}}},
      {"its end, square", true, {6000, 2000}, {6500, 1500}, {{2000, 1500}, {6500, 1500}, {6500, 5000}, {2000, 5000}}},
      {"its end, not quite by the middle",
       false,
       {6030, 2020},
       {6530, 1520},
       {{2000, 2000}, {6500, 1500}, {6000, 5000}, {2000, 5000}}},
      {"a click that trembles", false, {4000, 1950}, {4010, 1930}, PlainRoom},
      {"another wall", false, {6050, 3500}, {6550, 3500}, PlainRoom},
      {"the wall through the room", false, {4000, 1950}, {4000, 7000}, PlainRoom}};
  // The last three drags change nothing: 10 and 20 mm still count as a click, (6050, 3500) is on
  // wall 1 while wall 0 is selected, and y = 7000 would carry the wall past the lower side at
  // 5000.
  for (const Case& edit : cases) {
    SCOPED_TRACE(edit.What);
    EditingWalls editing(PlainRoom, Outline::Closed);
    editing.Select(editing.Walls[0]);
    editing.Tool->PushEvent(OrthogonalModeChangeEvent(edit.IsOrthogonal));
    editing.Press(edit.From);
    editing.MoveTo(edit.To);
    editing.Release(edit.To);
    EXPECT_EQ(OutlineOf(editing.Room()), TextOf(edit.Expected));
    ExpectSoundRoom(editing);
    // One undo has to bring the whole outline back. A second step left over would mean that the
    // drag was committed in pieces.
    const bool isMoved = edit.Expected != PlainRoom;
    EXPECT_EQ(editing.Commands().CanUndo(), isMoved);
    if (isMoved) editing.Commands().Undo();
    EXPECT_EQ(OutlineOf(editing.Room()), TextOf(PlainRoom));
    EXPECT_FALSE(editing.Commands().CanUndo());
  }
}

// The upper side consists of two walls. Whichever of them or of their ends is dragged, they go together, and the one
// that goes along holds nothing back.
TEST(WallEdit, DragsWallsInLineAsOneSide) {
  // From 1950 to 1627 is 323 mm up, so all three knots of the side go from 2000 to 1677, while the
  // 200 mm along the wall are dropped. The corner in the last case moves by 323 mm both ways and
  // takes the right side along too.
  const struct {
    size_t Wall;
    Float2 From, To;
    Corners Expected;
  } cases[] = {{0, {2700, 1950}, {2900, 1627}, {{2000, 1677}, {3500, 1677}, {6000, 1677}, {6000, 5000}, {2000, 5000}}},
               {1, {5000, 1950}, {4800, 2377}, {{2000, 2427}, {3500, 2427}, {6000, 2427}, {6000, 5000}, {2000, 5000}}},
               {1, {6000, 2000}, {6323, 1677}, {{2000, 1677}, {3500, 1677}, {6323, 1677}, {6323, 5000}, {2000, 5000}}}};
  for (const auto& [wall, from, to, expected] : cases)
    for (const int steps : {1, 40}) {
      SCOPED_TRACE(to.ToString() + " in " + std::to_string(steps));
      EditingWalls editing({{2000, 2000}, {3500, 2000}, {6000, 2000}, {6000, 5000}, {2000, 5000}}, Outline::Closed);
      editing.View->ToolManager().GlobalSnappingState = true;
      // Other snapping stays on, but the grid could pull odd results such as 1677 or 2427
      // elsewhere.
      editing.View->ToolManager().SnappingStates[Settings::GridSnappingName] = false;
      editing.Select(editing.Walls[wall]);
      editing.Use(New<WallEditBehavior>())->OrthogonalMode = true;
      editing.DragInSteps(from, to, steps);
      EXPECT_EQ(OutlineOf(editing.Room()), TextOf(expected));
      ExpectSoundRoom(editing);
    }
}

// The upper side ends in a short wall. What comes from the right pushes it together, but not back over its neighbour.
TEST(WallEdit, AShortWallInLineStopsWhatShortensIt) {
  // Both drags go 700 mm to the left, which would bring the right side to x = 5300, past the knot
  // at 5500. It stops at 5600, where the short wall still has 100 of its 500 mm. The halves of the
  // right side are in line, so both come along whichever is pulled.
  const struct {
    const char* What;
    size_t Wall;
    Float2 From, To;
  } cases[] = {{"the lower right corner", 3, {6000, 5000}, {5300, 5000}},
               {"the upper half of the right side", 2, {6050, 2750}, {5350, 2750}}};
  for (const auto& [what, wall, from, to] : cases) {
    SCOPED_TRACE(what);
    EditingWalls editing({{2000, 2000}, {5500, 2000}, {6000, 2000}, {6000, 3500}, {6000, 5000}, {2000, 5000}},
                         Outline::Closed);
    editing.Select(editing.Walls[wall]);
    editing.Tool->OrthogonalMode = true;
    editing.DragInSteps(from, to, 14);
    EXPECT_EQ(OutlineOf(editing.Room()),
              TextOf({{2000, 2000}, {5500, 2000}, {5600, 2000}, {5600, 3500}, {5600, 5000}, {2000, 5000}}));
  }
}

// Two narrow stubs face each other. The left one is as wide as two walls are thick, so that the body of its end wall is
// a triangle.
TEST(WallEdit, AStubStopsAtTheOneThatItFaces) {
  EditingWalls editing({{1000, 1000},
                        {6000, 1000},
                        {6000, 2450},
                        {4000, 2450},
                        {4000, 2550},
                        {6000, 2550},
                        {6000, 4000},
                        {1000, 4000},
                        {1000, 2650},
                        {3000, 2650},
                        {3000, 2350},
                        {1000, 2350}},
                       Outline::Closed);
  const Ref<Wall> end = editing.Walls[9];
  editing.Select(end);
  editing.Tool->OrthogonalMode = true;
  // 1200 mm to the right would bring the end wall from 3000 to 4200. The tip of the right stub is
  // at 4000, and its 100 mm lie within the 300 mm of the left one, so they meet there.
  editing.DragInSteps({2950, 2500}, {4150, 2500}, 24);
  EXPECT_NEAR(end->StartKnot->Location.X.ToMM(), 4000, 1);
}

TEST(WallEdit, EndsInTheSameRoomAfterOneStepOrTen) {
  RandomOutlines random(9);
  int moved = 0;
  for (int round = 0; round < 40; round++) {
    Corners corners = random.Next();
    for (Float2& corner : corners) corner = corner + Float2(5000, 4000);
    EditingWalls editing(corners, Outline::Closed);
    const Ref<Wall> wall = editing.Walls[random.Below(corners.size())];
    editing.Select(wall);
    editing.Tool->OrthogonalMode = round % 2;
    const Float2 middle = Float2::Lerp(wall->StartKnot->Location.ToMM(), wall->EndKnot->Location.ToMM(), 0.5f);
    // The pointer starts on the body of the wall, 50 mm outside its line, and goes 40 to 150 mm in
    // a random direction.
    const Float2 from = middle - WallTools::GetDirection(*wall).CwOrt() * 50,
                 to = from + Rotate(Float2(random.Between(40, 150), 0), Angle::FromDegrees(random.Between(0, 360)));
    // The ends are copied before the undo puts the knots back. After the undo and a frame, the
    // next call starts from the same room.
    const auto dragIn = [&](int steps) {
      editing.DragInSteps(from, to, steps);
      const std::pair ends(wall->StartKnot->Location, wall->EndKnot->Location);
      moved += editing.Commands().CanUndo();
      if (editing.Commands().CanUndo()) editing.Commands().Undo();
      editing.Frame();
      return ends;
    };
    const auto atOnce = dragIn(1), inSteps = dragIn(10);
    EXPECT_LT(atOnce.first.DistanceTo(inSteps.first).ToMM(), 0.1f) << round;
    EXPECT_LT(atOnce.second.DistanceTo(inSteps.second).ToMM(), 0.1f) << round;
  }
  // 40 rounds of two drags. Drags that moved nothing would agree without proving anything, so
  // every one has to count.
  EXPECT_EQ(moved, 80);
}

// Drags a wall pixel by pixel across the grid, in a room whose walls are off the grid.
TEST(WallEdit, NeverGoesAgainstThePointer) {
  for (const float degrees : {0, 20, 45}) {
    Corners corners = PlainRoom;
    for (Float2& corner : corners)
      corner = RotateAround(corner, Float2(4000, 3500), Angle::FromDegrees(degrees)) + Float2(33, 17);
    EditingWalls editing(corners, Outline::Closed);
    editing.View->ToolManager().GlobalSnappingState = true;
    editing.Select(editing.Walls[0]);
    editing.Use(New<WallEditBehavior>())->OrthogonalMode = true;
    const Float2 outwards = -WallTools::GetDirection(*editing.Walls[0]).CwOrt();
    const Float2 from = Float2::Lerp(corners[0], corners[1], 0.5f) + outwards * 50;
    editing.Press(from);
    float last = -INFINITY;
    for (float way = 30; way < 400; way += 10) {
      editing.MoveTo(from + outwards * way);
      const float moved = Float2::Dot(editing.Walls[0]->StartKnot->Location.ToMM() - corners[0], outwards);
      // Snapping may hold the wall still while the pointer goes on, but may not take it back. The
      // first move passes because last begins at minus infinity.
      EXPECT_GT(moved, last - 0.1f) << degrees << "°, " << way;
      EXPECT_NEAR(moved, way, 75) << degrees << "°";
      last = moved;
    }
  }
}

TEST(WallEdit, JoinsOpenEndsThatAreDroppedOnEachOther) {
  EditingWalls editing({{2000, 2000}, {6000, 2000}, {6000, 5000}, {2000, 5000}, {2000, 3000}}, Outline::Open);
  editing.Select(editing.Walls[3]);
  // The free end lands 40 mm beside and 30 mm above the first corner, so 50 mm away, and the two
  // become one corner: four are left of five.
  editing.Drag({2000, 3000}, {2040, 1970});
  EXPECT_TRUE(RoomExtensions::IsClosed(editing.Room()));
  EXPECT_EQ(OutlineOf(editing.Room()), TextOf(PlainRoom));
  ExpectSoundRoom(editing);
  editing.Commands().Undo();
  EXPECT_TRUE(OutlineOf(editing.Room()).ends_with("2000,3000 "));
}

// Nobody knows on which side of a zigzag the room will lie.
TEST(WallEdit, ClosesARoomWithItsWallsOutside) {
  // The closed room is the triangle of the first three corners. It lies below the first wall for 1
  // and above it for -1, so no fixed side for the bodies of the walls would suit both runs.
  for (const float side : {-1, 1}) {
    const Corners corners{{2000, 4000}, {5000, 4000}, {5000, 4000 + side * 2000}, {8000, 4000 + side * 2000}};
    EditingWalls editing(corners, Outline::Open);
    editing.Select(editing.Walls[2]);
    editing.Drag(corners[3], corners[0]);
    EXPECT_TRUE(RoomExtensions::IsClosed(editing.Room()));
    ExpectSoundRoom(editing);
    editing.Commands().Undo();
    EXPECT_EQ(OutlineOf(editing.Room()), TextOf(corners));
  }
}

TEST(WallEdit, SaysThatTheWallsOfANarrowCasingBecameThinner) {
  UseTextsOf("English");
  // In the slot between x = 3000 and 3100 two walls of 150 mm stand back to back. Each gets half
  // of the 100 mm, hence the 5 cm in the message, which comes only when the second drag closes the
  // room.
  EditingWalls editing({{1000, 1000},
                        {5000, 1000},
                        {5000, 4000},
                        {3100, 4000},
                        {3100, 2500},
                        {3000, 2500},
                        {3000, 4000},
                        {1000, 4000},
                        {1000, 1500}},
                       Outline::Open);
  std::string told;
  editing.View->ToolManager().EventBus.EventPushed.Add(&editing, [&](const IEvent& e) {
    if (const auto* adjusted = dynamic_cast<const WallsAdjustedEvent*>(&e)) told += adjusted->Item;
  });
  editing.Select(editing.Walls.back());
  editing.Drag({1000, 1500}, {1000, 1300});
  EXPECT_EQ(told, "");
  editing.Drag({1000, 1300}, {1000, 1000});
  EXPECT_EQ(told, "There is not enough space for the thickness of all walls: 15 cm became 5 cm.");
}

// Whatever is done, even if the tool changes in the middle of a drag, the room stays sound and can be taken back.
TEST(WallEdit, SurvivesRandomGestures) {
  std::mt19937 random(7);
  const auto below = [&](int count) { return std::uniform_int_distribution(0, count - 1)(random); };
  for (int round = 0; round < 4; round++) {
    EditingWalls editing({{2000, 2000}, {6000, 2000}, {6000, 4000}, {4000, 4000}, {4000, 6000}, {2000, 6000}},
                         round % 2 ? Outline::Open : Outline::Closed);
    editing.View->ToolManager().GlobalSnappingState = true;
    const std::string first = OutlineOf(editing.Room());
    for (int i = 0; i < 25; i++) {
      SCOPED_TRACE("round " + std::to_string(round) + ", gesture " + std::to_string(i));
      const Ref<Wall> wall = editing.Room().Walls[below(int(editing.Room().Walls.size()))];
      const Float2 start = wall->StartKnot->Location.ToMM(), end = wall->EndKnot->Location.ToMM();
      editing.Select(wall);
      editing.Use(New<WallEditBehavior>())->OrthogonalMode = below(2);
      editing.Press(Float2::Lerp(start, end, below(3) / 2.0f));
      const Float2 target(500 + 10.0f * below(900), 500 + 10.0f * below(700));
      // The way begins at the start knot even if the wall was grabbed elsewhere, so the first move
      // can be a jump.
      for (const float part : {0.1f, 0.4f, 1.0f}) editing.MoveTo(Float2::Lerp(start, target, part));
      // In one gesture of four on average, the new tool gets a release without having seen the
      // press.
      if (below(4) == 0) editing.Use(New<WallEditBehavior>());
      editing.Release(target);
      ExpectSoundRoom(editing);
      EXPECT_FALSE(editing.View->ToolManager().ToolContext().IsSelectionLocked);
      // Further gestures would start from a broken room and bury the first failure.
      if (testing::Test::HasFailure()) return;
    }
    const std::string last = OutlineOf(editing.Room());
    while (editing.Commands().CanUndo()) editing.Commands().Undo();
    EXPECT_EQ(OutlineOf(editing.Room()), first);
    while (editing.Commands().CanRedo()) editing.Commands().Redo();
    EXPECT_EQ(OutlineOf(editing.Room()), last);
  }
}

TEST(WallEdit, AWallIsNotGrabbedThroughItsWindow) {
  EditingWalls editing(PlainRoom, Outline::Closed);
  const Ref<Wall> wall = editing.Walls[0];
  const CoordinateSpace2d front = *wall->FrontFace->CoordinateSpace;
  // The window covers 1500 to 2500 of the wall's 4000 mm, its middle part from whichever end one
  // measures. The grip at x = 4000 is 2000 mm from the corner and so hits the window, not the
  // wall.
  const CoordinateSpace2d frame(front.ToGlobalSpace(Float2(1500, 500)), front.DirectionY, front.DirectionX);
  DoAndCommit(editing.Commands(),
              New<CreateApertureCommand>(editing.Room(), Distance3::FromMM(1000, 150, 800), New<ConstructiveAperture>(),
                                         frame, wall, *wall->FrontFace));
  editing.Select(wall);
  editing.Drag({4000, 1950}, {4000, 1450});
  EXPECT_EQ(OutlineOf(editing.Room()), TextOf(PlainRoom));
}

}  // namespace
}  // namespace tessor
