/*
 * Drags blocks, windows, objects and corner murals in the elevation of a wall and checks where
 * they end and how large they are. The fixture builds a room, shows one of its walls and puts the
 * edit tools in use; a test then adds an item, which has to be selected before it can be dragged.
 * Pointer positions are in the elevation, where x runs along the wall and y down from the ceiling
 * at 0 to the floor at 2500, while expected boxes are mostly in room coordinates with z upwards. A
 * height z is thus seen at y = 2500 - z.
 */
#include <gtest/gtest.h>

#include "commands/elements/ApertureCommands.h"
#include "commands/elements/BindingCommands.h"
#include "commands/elements/BindingHelper.h"
#include "commands/elements/MuralCommands.h"
#include "commands/elements/RoofBevelCommands.h"
#include "math/vectors/Float2Extensions.h"
#include "model/derived/RoofedRooms.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/Aperture.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/Mural.h"
#include "model/elements/RoofBevel.h"
#include "model/elements/RoomObject.h"
#include "model/products/ConstructiveAperture.h"
#include "model/project/ISelectionManager.h"
#include "model/room/Bindings.h"
#include "views/base/Events.h"
#include "views/dimensions/IDimensionDrawer.h"
#include "views/plan/DescribeShapes.h"
#include "views/plan/PlanStage.h"
#include "views/plan/tools/SizeHandle.h"
#include "views/plan/wall/tools/ApertureMoveResizeBehavior.h"
#include "views/plan/wall/tools/BoxAtWallPlacingTool.h"
#include "views/plan/wall/tools/RectangularObjectMoveResizeBehavior.h"

namespace tessor {
namespace {

std::vector<Float2> Square(Angle turn) {
  std::vector<Float2> corners = {{0, 0}, {4000, 0}, {4000, 4000}, {0, 4000}};
  for (Float2& corner : corners) corner = Rotate(corner, turn);
  return corners;
}

// The elevation of a wall that runs up in the plan, 4 m long and 2.5 m high.
struct EditingInElevation : PlanStage<WallView> {
  explicit EditingInElevation(Angle turn = Angle::Zero) : EditingInElevation(Square(turn), 1) {}
  // Snapping is off, so that an item ends where the pointer and the limits of the room put it, and
  // not at some nearby line.
  EditingInElevation(const std::vector<Float2>& corners, size_t shownWall) {
    AddWalls(Room(), corners, Outline::Closed);
    Redraw();
    View->ToolManager().GlobalSnappingState = false;
    View->ChangeWall(Room().Walls[shownWall]);
    UseEditTools();
    // WasFree stays set once the mode has been on, so a test can still tell after the release what
    // happened during the drag.
    View->ToolManager().EventBus.EventPushed.Add(this, [this](const IEvent& e) {
      if (const auto* mode = dynamic_cast<const FreeMovementModeChangeEvent*>(&e)) IsFree = mode->Item;
      WasFree |= IsFree;
    });
  }
  // Called again by a test that has used another tool in between. The tool for corner murals isn't
  // among these three.
  void UseEditTools() {
    View->ReplaceBehaviors({New<WallBehaviors::ApertureMoveResizeBehavior>(),
                            New<WallBehaviors::MuralMoveResizeBehavior>(),
                            New<WallBehaviors::RoomObjectMoveResizeBehavior>()});
    Frame();
  }
  void Select(const Ref<IPickableItem>& item) {
    Framework.SelectionManager->QueueForSelection(item);
    Frame();
  }
  // Only fits items that were put into the room directly, such as blocks. After AddWindow the
  // creation is a step of its own, so something would be left to undo.
  void UndoTheOnlyStep() {
    Commands().Undo();
    Frame();
    EXPECT_FALSE(Commands().CanUndo());
  }
  // A selected window of 1000 × 800 mm, whose upper left corner is at that place of the face.
  Ref<Aperture> AddWindow(const Ref<Construction>& host, ConstructionFace& face, Float2 corner) {
    // The corner is measured on the face, from its own origin, so the same call serves walls and
    // roof slopes. The creation runs as a committed command, and a frame passes before the new
    // window is selected.
    const CoordinateSpace2d plane = *face.CoordinateSpace;
    const CoordinateSpace2d space(plane.ToGlobalSpace(corner), plane.DirectionY, plane.DirectionX);
    const auto creation = New<CreateApertureCommand>(Room(), Distance3::FromMM(1000, 150, 800),
                                                     New<ConstructiveAperture>(), space, host, face);
    DoAndCommit(Commands(), creation);
    Frame();
    Select(creation->NewAperture);
    return creation->NewAperture;
  }
  // A selected block, by default of 800 × 1000 mm in the middle of the wall.
  Ref<Mural> AddBlock(float heightOfMiddle) { return AddBlock({3800, 2000, heightOfMiddle}, {800, 400, 1000}); }
  Ref<Mural> AddBlock(Float3 center, Float3 size) {
    RoomsMaker::AddBlock(Room(), Distance3::FromMM(size), Distance3::FromMM(center),
                         WallExtensions::Angle(*View->Wall()), {});
    Redraw();
    Select(Room().Murals.back());
    return Room().Murals.back();
  }
  // A slope over the shown wall.
  Ref<RoofBevel> AddSlope(Distance mountingHeight) {
    // The command only serves to build the slope and is never run. Slope and binding go straight
    // into the room, so they leave no step to undo. The mounting height counts downwards from the
    // ceiling: at 45 degrees, 1500 gives a slope of 1500 · √2 = 2121 mm.
    const auto slope = CreateRoofBevelCommand(Room(), mountingHeight, Angle::FromDegrees(45)).NewRoofBevel;
    Room().RoofBevels.push_back(slope);
    Room().Bindings.push_back(New<Binding>(New<WallBindingParent>(View->Wall()), New<RoofBevelBindingChild>(slope)));
    Redraw();
    return slope;
  }
  Texts LengthsOfSelection() const { return GetLengths(View->GetDimensionDrawer()->GetDrawingLayer()->Items()); }

  bool IsFree = false, WasFree = false;  // whether a tool has switched free position on: now, or at any time
};

// The centre is in room coordinates, but the size follows the box's own directions: width, depth,
// height. The tolerance lets a value pass that was rounded to whole millimetres and is thus up to
// 0.5 off.
void ExpectBox(const BoxObjectPositionInfo& box, Float3 center, Float3 size) {
  EXPECT_TRUE(box.Location.ToMM().EpsilonEquals(center, 0.6f)) << box.Location.ToMM().ToString();
  EXPECT_TRUE(box.Scale.ToMM().EpsilonEquals(size, 0.6f)) << box.Scale.ToMM().ToString();
}

TEST(WallItemEdit, MovesAndSizesABlockAtTheWall) {
  // The turned block has width and depth swapped and stands at 90 degrees to the wall. It looks
  // the same in the elevation, so the same drags must give the same result.
  for (const bool isTurned : {false, true}) {
    EditingInElevation editing;
    const Angle along = WallExtensions::Angle(*editing.View->Wall());
    const auto size = [&](float width, float height) {
      return isTurned ? Float3(400, width, height) : Float3(width, 400, height);
    };
    RoomsMaker::AddBlock(editing.Room(), Distance3::FromMM(size(800, 1000)), Distance3::FromMM(3800, 2000, 500),
                         isTurned ? along + Angle::FromDegrees(90) : along, {});
    editing.Redraw();
    const auto block = editing.Room().Murals.at(0);
    editing.Select(block);

    editing.Drag({2000, 2000}, {2500, 1500});
    ExpectBox(*block->Position, {3800, 2500, 1000}, size(800, 1000));
    editing.UndoTheOnlyStep();
    // The way of (1900, 1000) would bring the middle to 3900 along the wall and 500 mm below the
    // floor. Half the width keeps it at 4000 - 400 = 3600, and the floor keeps it at 500.
    editing.Drag({2000, 2000}, {3900, 3000});  // the wall's edges stop the block
    ExpectBox(*block->Position, {3800, 3600, 500}, size(800, 1000));
    editing.UndoTheOnlyStep();

    // The opposite corner stays, so the middle moves by half of what the size gains: 100 mm wider
    // and 200 mm higher shift it by 50 and 100. At a side handle, the part of the pull along that
    // side is dropped.
    editing.Drag({2400, 1500}, {2500, 1300});  // a corner
    ExpectBox(*block->Position, {3800, 2050, 600}, size(900, 1200));
    editing.UndoTheOnlyStep();
    editing.Drag({1600, 2000}, {1500, 2100});  // a side
    ExpectBox(*block->Position, {3800, 1950, 500}, size(900, 1000));
    editing.UndoTheOnlyStep();
    editing.Click({2000, 2000});
    EXPECT_FALSE(editing.Commands().CanUndo());
  }
}

TEST(WallItemEdit, SizesAlikeInOneStepAndInManyAtAnyWall) {
  for (const float degrees : {30.0f, 197.0f}) {
    EditingInElevation editing(Angle::FromDegrees(degrees));
    // Shifted by half the depth of 400 mm, the plane goes through the middle of the block, so
    // points on it can be compared with the block's location.
    const CoordinateSpace2d plane = editing.View->GetCoordinateSpace().Shift(200);
    const Float2 center(2000, 1250), half(400, 500), pull(70, 42);
    RoomsMaker::AddBlock(editing.Room(), Distance3::FromMM(800, 400, 1000),
                         Distance3::FromMM(plane.ToGlobalSpace(center)), WallExtensions::Angle(*editing.View->Wall()),
                         {});
    editing.Redraw();
    const auto block = editing.Room().Murals.at(0);
    editing.Select(block);
    for (const Float2 side : SizeHandlePlaces)
      for (const int steps : {1, 50}) {
        const Float2 handle = center + Float2(side.X * half.X, side.Y * half.Y);
        editing.Press(handle);
        for (int step = 1; step <= steps; step++) editing.MoveTo(handle + pull * (float(step) / float(steps)));
        editing.Release(handle + pull);
        // A handle on the left has side.X = -1: pulled 70 mm to the right, it makes the block 730
        // mm wide, one on the right makes it 870 mm. Either way the middle moves 35 mm to the
        // right, hence the absolute value. A zero leaves that direction alone.
        ExpectBox(*block->Position,
                  plane.ToGlobalSpace(center + Float2(std::abs(side.X) * pull.X, std::abs(side.Y) * pull.Y) / 2),
                  {800 + side.X * pull.X, 400, 1000 + side.Y * pull.Y});
        editing.UndoTheOnlyStep();
      }
  }
}

TEST(WallItemEdit, AHandleKeepsTheOppositeCornerWhenTheSizeBecomesWholeMillimetres) {
  for (const Float2 handle : {Float2(-1, -1), Float2(1, 1), Float2(-1, 1)}) {
    EditingInElevation editing;
    const auto block = editing.AddBlock({3800, 2000, 1200}, {799.6f, 400, 999.6f});
    // Gives a point of the block in the elevation, with -1 and 1 for its edges. Size and location
    // are read anew at each call, so the same place can be compared before and after the drag.
    const auto at = [&](Float2 place) {
      const Float3 size = block->Position->Scale.ToMM();
      return editing.View->GetCoordinateSpace().Project(block->Position->Location.ToMM()) +
             Float2(place.X * size.X, place.Y * size.Z) / 2;
    };
    const Float2 opposite = at(-handle);
    // 1.2 times the half width is 80 mm further out, enough to pass 850 mm and so to prove that
    // the handle was caught.
    editing.Drag(at(handle), at(handle * 1.2f));
    EXPECT_GT(block->Position->Scale.X, Distance::FromMM(850));
    EXPECT_LT(at(-handle).DistanceTo(opposite), 0.01f) << handle.ToString();
  }
}

TEST(WallItemEdit, MovesAndSizesAWindow) {
  EditingInElevation editing;
  const Ref<Wall> wall = editing.View->Wall();
  const CoordinateSpace2d front = editing.View->GetCoordinateSpace();
  const auto window = editing.AddWindow(wall, *wall->FrontFace, {1000, 500});
  // Centimetres along the wall, then from the floor up: 100 + 100 + 200 make 4 m, and 120 + 80 +
  // 50 make 2.5 m.
  EXPECT_EQ(editing.LengthsOfSelection(), (Texts{"100", "100", "200", "120", "80", "50"}));
  const auto expectAt = [&](Float2 corner, Float3 size) {
    const Float2 shown = front.Project(window->FrontHalfCoordinateSpace().OriginNative);
    EXPECT_TRUE(shown.EpsilonEquals(corner, 0.6f)) << shown.ToString();
    EXPECT_TRUE(window->Scale.ToMM().EpsilonEquals(size, 0.6f)) << window->Scale.ToMM().ToString();
    editing.Commands().Undo();
    editing.Frame();
  };
  editing.Drag({1500, 900}, {1700, 1000});
  expectAt({1200, 600}, {1000, 150, 800});
  editing.Drag({1000, 500}, {900, 300});
  expectAt({900, 300}, {1100, 150, 1000});
  editing.View->ToolManager().EventBus.PushEvent(FreeMovementModeChangeEvent(true));
  // Free movement doesn't let a window leave its wall: from its top at 500 there are 2000 mm down
  // to the floor.
  editing.Drag({1500, 1300}, {1500, 2900});  // further than the wall
  EXPECT_NEAR(window->Scale.Z.ToMM(), 2000, 0.6f);
}

TEST(WallItemEdit, AWindowThatSticksOutIsPulledIntoItsWallOrMadeSmaller) {
  struct Case {
    const char* What;
    float Height;  // of the window, whose top is at the ceiling, 300 mm above the foot of a roof slope
    Float2 From, To;
    float ExpectedTop, ExpectedHeight;
  };
  // The slope leaves 2200 mm of wall below it. A window of 800 mm that is moved is pulled in
  // fully, so its top ends between 300 and 2500 - 800 = 1700. One of 2400 mm can't fit and stays
  // where it is. Sizing by the lower edge leaves the top at 0, even though it sticks out, and ends
  // at the floor at the latest.
  const Case cases[] = {{"dragged below the floor", 800, {1500, 600}, {1500, 4000}, 1700, 800},
                        {"dragged further up", 800, {1500, 600}, {1500, 310}, 300, 800},
                        {"sized through the floor", 800, {1500, 800}, {1500, 4000}, 0, 2500},
                        {"too high to be moved", 2400, {1500, 600}, {1500, 2000}, 0, 2400},
                        {"too high, made lower", 2400, {1500, 2400}, {1500, 2000}, 0, 2000}};
  for (const Case& edit : cases) {
    SCOPED_TRACE(edit.What);
    EditingInElevation editing;
    const Ref<Wall> wall = editing.View->Wall();
    const auto window = editing.AddWindow(wall, *wall->FrontFace, {1000, 0});
    window->SetSize(Distance3::FromMM(1000, 150, edit.Height));
    window->MountingHeight = Distance::FromMM(2500 - edit.Height);
    AddSlope(editing.Room(), wall, 300, 45);
    editing.Redraw();
    ASSERT_NEAR(window->FrontHalfCoordinateSpace().OriginNative.Z, 2500, 0.6f);
    editing.Drag(edit.From, edit.To);
    EXPECT_NEAR(2500 - window->FrontHalfCoordinateSpace().OriginNative.Z, edit.ExpectedTop, 0.6f);
    EXPECT_NEAR(window->Scale.Z.ToMM(), edit.ExpectedHeight, 0.6f);
  }
}

TEST(WallItemEdit, AWindowStaysBelowTheRoofSlopeOverTheNextWall) {
  EditingInElevation editing;
  const Ref<Wall> wall = editing.View->Wall();
  AddSlope(editing.Room(), editing.Room().Walls[0], 1250, 45);
  editing.Redraw();
  const auto window = editing.AddWindow(wall, *wall->FrontFace, {2000, 1000});
  const auto getCorner = [&] {
    return editing.View->GetCoordinateSpace().Project(window->FrontHalfCoordinateSpace().OriginNative);
  };
  // The slope over the next wall cuts the elevation along x + y = 1250. (500, 200) lacks 550 of
  // that, and the window is pushed back square to the line, by 275 each way, to (775, 475).
  editing.Drag({2500, 1400}, {1000, 600});  // its corner would come to (500, 200)
  EXPECT_TRUE(getCorner().EpsilonEquals({775, 475}, 1.5f)) << getCorner().ToString();
  editing.Drag({775, 475}, {500, 200});  // by its handle
  EXPECT_GE(getCorner().X + getCorner().Y, 1250 - 2) << getCorner().ToString();
}

TEST(WallItemEdit, TheOutlineAndTheDimensionsOfABlockFollowTheDrag) {
  EditingInElevation editing;
  editing.AddBlock(500);
  const auto getOutlines = [&] {
    return GetBoundsOfTagged<BlockRoomObjectResizePreviewTag>(editing.View->VisibleShapes());
  };
  editing.Press({2000, 2000});
  editing.MoveTo({2500, 1700});
  // Checked before the release: the block's 1600 to 2400 by 1500 to 2500 has moved by (500, -300),
  // and the dimensions already measure from the outline, not from the old place.
  EXPECT_EQ(getOutlines(), Texts{"2100 1200 2900 2200"});
  EXPECT_EQ(editing.LengthsOfSelection(), (Texts{"210", "80", "110", "30", "100", "120"}));
  editing.Release({2500, 1700});
  EXPECT_EQ(getOutlines(), Texts());
}

TEST(WallItemEdit, ShiftKeepsTheProportions) {
  EditingInElevation editing;
  const auto block = editing.AddBlock(500);
  editing.KeyDown(Key::LeftShift);
  // The pointer goes 205 mm sideways, and only the part along the diagonal of 800 × 1000 counts:
  // 205 · 800 / (800² + 1000²) = 0.1. So both sides grow by a tenth, from the lower left corner,
  // which stays.
  editing.Drag({2400, 1500}, {2605, 1500});
  ExpectBox(*block->Position, {3800, 2040, 550}, {880, 400, 1100});
}

TEST(WallItemEdit, ShiftPressedInMidDragKeepsTheProportionsOfThatMoment) {
  EditingInElevation editing;
  const auto block = editing.AddBlock(500);
  editing.Press({2400, 1500});
  editing.MoveTo({2800, 1500});
  editing.KeyDown(Key::LeftShift);
  // Pressing the key alone must not change the size, so the pointer stays where it is.
  editing.MoveTo({2800, 1500});
  ExpectBox(*block->Position, {3800, 2200, 500}, {1200, 400, 1000});
  // From 1200 × 1000, another (120, -100) is a tenth more both ways. With the proportions of the
  // press, 800 to 1000, the width would not come to 1320.
  editing.Release({2920, 1400});
  ExpectBox(*block->Position, {3800, 2260, 550}, {1320, 400, 1100});
}

TEST(WallItemEdit, FreePositionIsOnWhileABlockIsDraggedThatSticksOut) {
  // Half a millimetre in the floor doesn't count as sticking out, so the floor still holds the
  // block at 500. With 100 mm it does count: the middle goes from 400 down to 100, and the mode
  // has to be off again after the release.
  for (const auto& [depthInFloor, isFree] : {std::pair(0.5f, false), {100.0f, true}}) {
    EditingInElevation editing;
    const auto block = editing.AddBlock(500 - depthInFloor);
    editing.Drag({2000, 2000}, {2000, 2300});
    EXPECT_EQ(editing.WasFree, isFree);
    EXPECT_FALSE(editing.IsFree);
    EXPECT_NEAR(block->Position->Location.Z.ToMM(), isFree ? 100 : 500, 0.6f);
  }
}

TEST(WallItemEdit, ABlockPastTheEndOfItsWallStaysInTheRoom) {
  EditingInElevation editing({{0, 0}, {4000, 0}, {4000, 2000}, {2000, 2000}, {2000, 4000}, {0, 4000}}, 2);
  const auto block = editing.AddBlock({2200, 1800, 500}, {800, 400, 1000});  // 200 mm past the inner corner
  // x runs against the room's x at this wall, so 100 mm to the left in the elevation takes the
  // block from 2200 to 2300. It may still reach 100 mm past the corner, where the room goes on,
  // but the floor holds it.
  editing.Drag({1800, 2000}, {1700, 2400});                                  // to the side and down
  EXPECT_FALSE(editing.WasFree);
  ExpectBox(*block->Position, {2300, 1800, 500}, {800, 400, 1000});
}

TEST(WallItemEdit, ABlockThatIsLongerThanItsWallStaysBeforeItWithItsMiddle) {
  EditingInElevation editing({{0, 0}, {4000, 0}, {4000, 2000}, {3500, 2000}, {3500, 4000}, {0, 4000}}, 2);
  const auto block = editing.AddBlock({3500, 1800, 500}, {900, 400, 1000});
  // The wall is 500 mm long, from 4000 to 3500. To the left, the side wall stops the block at 4000
  // - 450 = 3550. To the right the room is open, and it goes on until its middle is at the end of
  // the wall, so that the view still shows it.
  editing.Drag({500, 2000}, {100, 2000});
  ExpectBox(*block->Position, {3550, 1800, 500}, {900, 400, 1000});
  editing.Drag({450, 2000}, {9000, 2000});
  EXPECT_FALSE(editing.WasFree);
  ExpectBox(*block->Position, {3500, 1800, 500}, {900, 400, 1000});
  EXPECT_TRUE(editing.View->Shows(*block));
}

TEST(WallItemEdit, WallsAlsoHoldWhatIsSunkOrTooHigh) {
  for (const float heightOfMiddle : {450.0f, 2100.0f}) {  // 50 mm in the floor, 100 mm in the ceiling
    EditingInElevation editing;
    const auto block = editing.AddBlock(heightOfMiddle);
    const float y = 2500 - heightOfMiddle;
    // The sunk block is pulled only sideways and keeps its level of 450. The high one is also
    // pulled down 3000 mm and comes to stand on the floor, at 500.
    editing.Drag({2000, y}, {9000, y + (heightOfMiddle > 1000 ? 3000 : 0)});
    ExpectBox(*block->Position, {3800, 3600, heightOfMiddle > 1000 ? 500.0f : 450.0f}, {800, 400, 1000});
  }
}

TEST(WallItemEdit, AFloorLevelTrayStaysAtItsLevelWhenItIsDraggedDown) {
  EditingInElevation editing;
  const auto tray = editing.AddBlock({3800, 2000, -17}, {900, 400, 34});
  // The tray's top is level with the floor. The pull of 483 mm down is dropped, while the 500 mm
  // along the wall count.
  editing.Drag({1750, 2517}, {2250, 3000});  // beside its handles
  ExpectBox(*tray->Position, {3800, 2500, -17}, {900, 400, 34});
}

TEST(WallItemEdit, AQuickPullSizesABlockUpToTheRoofAndDownToTheSmallestSize) {
  EditingInElevation editing;
  editing.AddSlope(Distance::FromMM(1250));
  const auto block = editing.AddBlock({3800, 2000, 300}, {800, 400, 600});
  // A single move far past the limit still has to reach it: the slope begins at 1250 mm, which
  // becomes the height. The next grip is therefore at y = 2500 - 625 = 1875.
  editing.Drag({2000, 1900}, {2000, -2000});
  EXPECT_NEAR(block->Position->Scale.Z.ToMM(), 1250, 2);
  editing.Drag({2400, 1875}, {-3000, 1875});
  EXPECT_NEAR(block->Position->Scale.X.ToMM(), 10, 0.1f);
}

TEST(WallItemEdit, AHandleThatIsPulledPastTheOppositeSideStopsAtTheLeastSize) {
  constexpr float Least = 10;
  const Float2 middle(2000, 1250), half(400, 500);
  for (const Float2 side : SizeHandlePlaces) {
    EditingInElevation editing;
    const auto block = editing.AddBlock(1250);
    const Float2 grip(side.X * half.X, side.Y * half.Y);
    // How far the middle moves towards the opposite side, which stays in place. For the right
    // handle it ends 5 mm inside the left edge, so 400 - 5 = 395 mm from where it was.
    const Float2 left(side.X * (half.X - Least / 2), side.Y * (half.Y - Least / 2));
    editing.Drag(middle + grip, middle - grip * 1.5f);
    ExpectBox(*block->Position, editing.View->GetCoordinateSpace().Shift(200).ToGlobalSpace(middle - left),
              {side.X == 0 ? 800 : Least, 400, side.Y == 0 ? 1000 : Least});
  }
  EditingInElevation editing;
  const Ref<Wall> wall = editing.View->Wall();
  const auto window = editing.AddWindow(wall, *wall->FrontFace, {1000, 500});
  editing.Drag({2000, 1300}, {300, 100});
  EXPECT_TRUE(window->Scale.ToMM().EpsilonEquals({Least, 150, Least}, 0.6f)) << window->Scale.ToMM().ToString();
}

TEST(WallItemEdit, ALedgeReachesFromWallToWallHoweverOftenItIsPulledPastThem) {
  // In the second room the right wall leans in by 55 mm over 3000. At the front of the ledge, 300
  // mm from the shown wall, that is 5.5 mm, which leaves 3994 whole millimetres.
  for (const auto& [corner, length] : {std::pair(4000.0f, 4000.0f), {3945.0f, 3994.0f}}) {  // square, and out of square
    EditingInElevation editing({{0, 0}, {4000, 0}, {corner, 3000}, {0, 3000}}, 0);
    const auto ledge = editing.AddBlock({2000.4f, 150, 500}, {800, 300, 1000});
    // Pulls go left and right in turn, each from where the edge is now, so an error that a pull
    // added would pile up and show in the exact comparison below.
    for (int pull = 0; pull < 6; pull++) {
      const float end = pull % 2 ? 1 : -1;
      const float middle = ledge->Position->Location.X.ToMM(), reach = ledge->Position->Scale.X.ToMM() / 2;
      editing.Drag({middle + end * reach, 2000}, {middle + end * 6000, 2000});
    }
    EXPECT_FALSE(editing.WasFree);
    EXPECT_FLOAT_EQ(ledge->Position->Scale.X.ToMM(), length);
    EXPECT_NEAR(ledge->Position->Location.X.ToMM(), length / 2, 0.6f);
  }
}

TEST(WallItemEdit, ABlockIsNotLiftedIntoTheRoof) {
  EditingInElevation editing;
  editing.AddSlope(Distance::FromMM(1250));
  const auto block = editing.AddBlock({3800, 2000, 500}, {800, 400, 1000});
  // 1400 mm up are asked for, but the top may only rise from 1000 to 1250, where the slope meets
  // the wall.
  editing.Drag({2000, 1900}, {2000, 500});
  ExpectBox(*block->Position, {3800, 2000, 750}, {800, 400, 1000});
}

TEST(WallItemEdit, WallsHoldABlockThatGoesThroughTheRoof) {
  // The slope rises at 45 degrees away from the wall, so behind the block it is at 1340 or 1260
  // mm. The block is 1300 mm high: it clears the roof in the first case and goes through it in the
  // second, and the floor has to hold it in both.
  for (const float gap : {90, 10}) {
    EditingInElevation editing;
    editing.AddSlope(Distance::FromMM(1250));
    const auto block = editing.AddBlock({3800 - gap, 2000, 650}, {800, 400, 1300});
    editing.Drag({2000, 1900}, {2100, 2200});
    EXPECT_FALSE(editing.WasFree) << gap;
    EXPECT_NEAR(block->Position->Location.Y.ToMM(), 2100, 0.6f);
    EXPECT_NEAR(block->Position->Location.Z.ToMM(), 650, 0.6f);
  }
}

TEST(WallItemEdit, MeasuresAndMovesARoofWindowWithinItsSlope) {
  EditingInElevation editing;
  const auto slope = editing.AddSlope(Distance::FromMM(1500));
  const CoordinateSpace2d plane = *slope->FrontFace->CoordinateSpace, front = editing.View->GetCoordinateSpace();
  const Rectangle2D bounds = slope->FrontFace->Area.GetBounds();
  const auto window = editing.AddWindow(slope, *slope->FrontFace, {1000, float(bounds.Y) + 300});
  // The slope is 212.1 cm long, and heights are measured along it.
  EXPECT_EQ(editing.LengthsOfSelection(), (Texts{"100", "100", "200", "102.1", "80", "30"}));

  const Float2 corner = front.Project(window->FrontHalfCoordinateSpace().OriginNative);
  // The pointer's way is measured in the elevation, so 300 mm down there are about 424 mm along
  // the slope. The window has to follow the pointer and still lie in the plane of the slope.
  editing.Drag(corner + Float2(300, 200), corner + Float2(500, 500));
  const Float3 origin = window->FrontHalfCoordinateSpace().OriginNative;
  EXPECT_TRUE(front.Project(origin).EpsilonEquals(corner + Float2(200, 300), 1))
      << front.Project(origin).ToString() << corner.ToString();
  EXPECT_NEAR(Float3::Dot(origin - plane.OriginNative, plane.Normal), 0, 0.5f);
}

TEST(WallItemEdit, MovesACornerMuralUpAndDownAlone) {
  EditingInElevation editing;
  const Float3 size(400, 400, 1000);
  const auto creation = New<CreateCornerMuralCommand>(
      editing.Room(), BoxObjectPositionInfo{Distance3::FromMM(3800, 200, 500), {}, Distance3::FromMM(size)}, nullptr,
      editing.View->Wall()->StartKnot);
  DoAndCommit(editing.Commands(), creation);
  editing.Frame();
  editing.Select(creation->NewCornerMural);
  // The general edit tools leave a corner mural alone. With its own tool, the same drag counts
  // only upwards, 300 mm, since the mural is bound to its corner.
  editing.Drag({200, 2000}, {700, 1700});
  ExpectBox(*creation->NewCornerMural->Position, {3800, 200, 500}, size);
  editing.Use(New<WallBehaviors::CornerMuralMoveResizeBehavior>());
  editing.Select(creation->NewCornerMural);
  editing.Drag({200, 2000}, {700, 1700});
  ExpectBox(*creation->NewCornerMural->Position, {3800, 200, 800}, size);
}

TEST(WallItemEdit, PlugsIntoSocketsAtTheShownWallAlone) {
  EditingInElevation editing;
  const auto makeData = [](Float3 size, Float3 point, Punkt::PunktType type) {
    const auto data = New<RoomObjectData>();
    data->Metadata = New<RoomObjectData::SaniMetadata>();
    data->Dimensions = Distance3::FromMM(size);
    data->Punkts = {New<Punkt>(Punkt{point, {}, {}, type})};
    return data;
  };
  for (const Float3 center : {Float3(3800, 1000, 400), Float3(200, 3000, 400)}) {  // here, and across the room
    const auto basin = New<RoomObject>(makeData({400, 400, 800}, {200, 200, 800}, Punkt::PunktType::Socket));
    *basin->Position = {Distance3::FromMM(center), Angle::Zero, basin->Data->Dimensions};
    editing.Room().Objects.push_back(basin);
  }
  editing.Redraw();
  const Float3 size(100, 100, 200);
  editing.Use(New<WallBehaviors::RoomObjectCreateBehavior>(makeData(size, {50, 50, 0}, Punkt::PunktType::Pin)));
  // Each basin has its socket in the middle of its top, at z = 800, and the tap has its pin in the
  // middle of its bottom. Plugged in, the tap has its middle at 800 + 100 = 900 and stands as far
  // from the wall as the basin.
  editing.Click({1000, 1700});
  const auto tap = editing.Room().Objects.back();
  ExpectBox(*tap->Position, {3800, 1000, 900}, size);
  EXPECT_EQ(editing.Room().Bindings.size(), 1u);

  editing.UseEditTools();
  editing.Select(tap);
  // The end of this drag is over the socket of the basin across the room, as seen in the
  // elevation. The tap must not plug in there: it just moves by (2000, 100) and loses its binding.
  editing.Drag({1000, 1600}, {3000, 1700});
  ExpectBox(*tap->Position, {3800, 3000, 800}, size);
  EXPECT_TRUE(editing.Room().Bindings.empty());
  tap->Position->Location.X = Distance::FromMM(3950);  // or the tap is too far from the wall to be shown
  editing.Redraw();
  // The drag goes level, yet the tap rises from 800 to 900 and comes back to 3800, because the
  // socket decides its place and not the pointer.
  editing.Drag({3000, 1700}, {1000, 1700});
  ExpectBox(*tap->Position, {3800, 1000, 900}, size);
  EXPECT_EQ(editing.Room().Bindings.size(), 1u);
}

TEST(WallItemEdit, MovesObjectsButKeepsTheirSize) {
  EditingInElevation editing;
  const auto data = New<RoomObjectData>();
  data->Metadata = New<RoomObjectData::SaniMetadata>();
  const auto object = New<RoomObject>(data);
  *object->Position = {Distance3::FromMM(3800, 2000, 500), WallExtensions::Angle(*editing.View->Wall()),
                       Distance3::FromMM(800, 400, 1000)};
  editing.Room().Objects.push_back(object);
  editing.Redraw();
  editing.Select(object);
  // 5 mm inside the upper right corner. An object has no handle there, so the same pull moves it
  // by 100 mm each way.
  editing.Drag({2395, 1505}, {2495, 1405});  // where a block has a handle
  ExpectBox(*object->Position, {3800, 2100, 600}, {800, 400, 1000});

  const Area outline(-500, -300, 1000, 600);
  const auto casing = New<SanitaryMural>(nullptr, outline, outline, 500, 10, 500, false);
  editing.Room().Murals.push_back(casing);
  DoAndCommit(editing.Commands(), BindingHelper::TryMakeSanitaryMuralBindingCommand(editing.Room(), object, casing));
  editing.Frame();
  editing.Drag({2100, 1900}, {2300, 1700});
  ExpectBox(*object->Position, {3800, 2300, 600}, {800, 400, 1000});  // its casing keeps it on the floor
}

}  // namespace
}  // namespace tessor
