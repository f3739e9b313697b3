/*
 * Drags, sizes and turns blocks and objects in the floor plan and compares the result with places
 * worked out by hand. The fixture builds the walls and takes up the tool, and its helpers put
 * boxes straight into the room, so that the undo history holds what the tool did and not the
 * setup. The usual order is to add a box, redraw so that the view knows it, select it and then
 * drag. Snapping is off unless a test turns it on, which keeps the other results exact.
 */
#include "views/plan/floor/tools/MuralRoomObjectMoveResizeBehavior.h"

#include <gtest/gtest.h>

#include "commands/core/ElementFactories.h"
#include "commands/elements/BindingCommands.h"
#include "commands/elements/BindingHelper.h"
#include "math/vectors/Float2Extensions.h"
#include "math/vectors/VectorExtensions.h"
#include "model/derived/RoofedRooms.h"
#include "model/elements/ConstructionFace.h"
#include "model/elements/FloorAndCeiling.h"
#include "model/elements/Mural.h"
#include "model/elements/RoomObject.h"
#include "model/project/ISelectionManager.h"
#include "model/room/Bindings.h"
#include "model/settings/Settings.h"
#include "model/tiling/Tilings.h"
#include "views/base/Events.h"
#include "views/drawing/CoordinateSpaceConverter.h"
#include "views/plan/DescribeShapes.h"
#include "views/plan/ExpectSoundRoom.h"

namespace tessor {
namespace {

// A room of 4 × 3 m.
struct EditingBoxes : PlanStage<FloorView> {
  // Turns the corners about the room's centre, (4000, 3500). Tests that turn their own places
  // about the same point can therefore be written in the numbers of the upright room.
  explicit EditingBoxes(Angle turn = {})
      : EditingBoxes(RotateAround(std::vector<Float2>{{2000, 2000}, {6000, 2000}, {6000, 5000}, {2000, 5000}},
                                  Float2(4000, 3500), turn.ToRadians()),
                     Outline::Closed) {}
  EditingBoxes(const std::vector<Float2>& corners, Outline outline) {
    AddWalls(Room(), corners, outline);
    Redraw();
    View->ToolManager().GlobalSnappingState = false;
    Use(New<MuralRoomObjectMoveResizeBehavior>());
  }
  void Select(const Ref<IPickableItem>& item) {
    // The selection is queued, so a frame has to pass before the tool can work with it.
    Framework.SelectionManager->QueueForSelection(item);
    Frame();
  }
  // Fails if a drag has left more than one step behind. It also checks the room before the undo,
  // while the result of the drag is still there.
  void UndoTheOnlyStep() {
    ExpectSoundRoom(*this);
    Commands().Undo();
    Frame();
    EXPECT_FALSE(Commands().CanUndo());
  }
  // Drags the rotation handle of the selected box.
  void TurnTo(const BoxObjectPositionInfo& box, float degrees) {
    // The gizmo's offset is given in screen units, so its distance from the box in millimetres
    // depends on the zoom.
    const float reach = CoordinateSpaceConverter::ScreenToWorld(Settings::RotationGizmoOffset, View->Zoom()).ToMM();
    const Float2 center = box.Location.ToMM().XY(), handle(0, -box.Scale.Y.ToMM() / 2 - reach);
    // Both places are worked out before the drag begins to change the box. The target is three
    // times as far from the centre as the handle, which leaves its direction, and so the angle, as
    // asked for.
    Drag(center + Rotate(handle, box.Rotation), center + Rotate(handle * 3, Angle::FromDegrees(degrees)));
  }
  // Adds and selects a block of 800 × 400 mm.
  Ref<Mural> AddBlock(Float2 center) {
    // A centre at a height of 500 makes the block of 1000 stand on the floor.
    RoomsMaker::AddBlock(Room(), Distance3::FromMM(800, 400, 1000), Distance3::FromMM(Float3(center, 500)), {}, {});
    Redraw();
    Select(Room().Murals.back());
    return Room().Murals.back();
  }
  // Neither redraws nor selects, so that a test can still turn the object or change its data. The
  // test must call Redraw and Select itself.
  Ref<RoomObject> AddObject(Float3 center, Float3 size, Punkt point) {
    const auto data = New<RoomObjectData>();
    data->Metadata = New<RoomObjectData::SaniMetadata>();
    data->Dimensions = Distance3::FromMM(size);
    data->Punkts = {New<Punkt>(point)};
    const auto object = New<RoomObject>(data);
    *object->Position = {Distance3::FromMM(center), Angle::Zero, data->Dimensions};
    Room().Objects.push_back(object);
    return object;
  }
};

// Compares in plan alone; tests that care about the height check it themselves. The remainder
// folds the difference of the angles into -180 to 180, so that 200 and -160 count as equal.
void ExpectBox(const BoxObjectPositionInfo& box, Float2 center, Float2 size, float degrees) {
  constexpr float Tolerance = 1.1f;  // sizes are whole millimetres
  EXPECT_TRUE(box.Location.ToMM().XY().EpsilonEquals(center, Tolerance)) << box.Location.ToMM().ToString();
  EXPECT_TRUE(box.Scale.ToMM().XY().EpsilonEquals(size, Tolerance)) << box.Scale.ToMM().ToString();
  EXPECT_NEAR(std::remainder(box.Rotation.ToDegrees() - degrees, 360.0f), 0, 0.1f);
}

TEST(BoxEdit, MovesSizesAndTurnsABlock) {
  const Float2 center(4000, 3500), size(800, 400);
  for (const float degrees : {0, 30, 90, 200}) {
    SCOPED_TRACE(degrees);
    EditingBoxes editing;
    RoomsMaker::AddBlock(editing.Room(), Distance3::FromMM(800, 400, 1000), Distance3::FromMM(4000, 3500, 500),
                         Angle::FromDegrees(degrees), {});
    editing.Redraw();
    const auto block = editing.Room().Murals.at(0);
    editing.Select(block);
    // `at` gives a point relative to the block's centre, along the block's own axes.
    const auto at = [&](float x, float y) { return center + Rotate(Float2(x, y), Angle::FromDegrees(degrees)); };

    editing.Click(center);
    EXPECT_FALSE(editing.Commands().CanUndo());
    // The block is taken beside its centre. It must move by the way of the hand, (300, -200), and
    // not jump with its centre to the pointer.
    editing.Drag(center + Float2(50, 20), center + Float2(350, -180));
    ExpectBox(*block->Position, center + Float2(300, -200), size, degrees);
    editing.UndoTheOnlyStep();

    // A side follows the hand along its own axis alone: 110 is added to the width, half of it
    // moves the centre to 55, and the 60 across is ignored.
    editing.Drag(at(400, 0), at(510, 60));  // a side
    ExpectBox(*block->Position, at(55, 0), {910, 400}, degrees);
    editing.UndoTheOnlyStep();
    // A corner changes both sizes, by 100 and 60, and the opposite corner stays, so the centre
    // moves by half of each.
    editing.Drag(at(-400, -200), at(-500, -260));  // a corner
    ExpectBox(*block->Position, at(-50, -30), {900, 460}, degrees);
    editing.UndoTheOnlyStep();
    // The left side stays at -400, and a width of 350 puts the right one at -50. That is half way
    // from 400 to -500.
    editing.Drag(at(400, 0), at(-500, 0));  // past the opposite side: the last valid size stays
    ExpectBox(*block->Position, at(-225, 0), {350, 400}, degrees);
    editing.UndoTheOnlyStep();

    editing.KeyDown(Key::LeftShift);
    // Shift keeps the proportions. From the fixed corner the hand is at (1000, 400), and its
    // projection on the diagonal (800, 400) is 960000 / 800000 = 1.2 times as long. This gives 960
    // × 480 and moves the centre by (80, 40).
    editing.Drag(at(400, 200), at(600, 200));
    editing.KeyUp(Key::LeftShift);
    ExpectBox(*block->Position, at(80, 40), {960, 480}, degrees);
    editing.UndoTheOnlyStep();

    const float reach =
        CoordinateSpaceConverter::ScreenToWorld(Settings::RotationGizmoOffset, editing.View->Zoom()).ToMM();
    // The handle is above the upper side, so a hand straight below the centre means 180°, whatever
    // the angle was before.
    editing.Drag(at(0, -200 - reach), center + Float2(0, 700));
    ExpectBox(*block->Position, center, size, 180);
    editing.UndoTheOnlyStep();
  }
}

TEST(BoxEdit, SnapsToMultiplesOf45DegreesAlone) {
  const Float2 center(4000, 3500);
  // Angles that are 3° from a multiple of 45° or closer are pulled to it. 25 and 62 are at least
  // 17° away and stay as they are, although 30 and 60 are near: those must not attract.
  for (const auto& [pointer, expected] :
       {std::pair(3.0f, 0.0f), {42, 45}, {48, 45}, {87, 90}, {182, 180}, {317, 315}, {25, 25}, {62, 62}}) {
    EditingBoxes editing;
    ToolExtensions::EnableAllSnappings(editing.View->ToolManager());
    RoomsMaker::AddBlock(editing.Room(), Distance3::FromMM(1000, 200, 1000), Distance3::FromMM(Float3(center, 500)), {},
                         {});
    editing.Redraw();
    const auto block = editing.Room().Murals.at(0);
    editing.Select(block);
    editing.TurnTo(*block->Position, pointer);
    EXPECT_NEAR(std::remainder(block->Position->Rotation.ToDegrees() - expected, 360.0f), 0, 0.1f) << pointer;
  }
}

TEST(BoxEdit, TurnsParallelToAWallThatLeansButOnlyBesideIt) {
  // The upper wall leans by atan(105 / 4000), about 1.5°. The first block is some 12 mm from it
  // and takes its angle. The second is beside the straight lower wall and the third in the middle
  // of the room, so 181.5 and 91.5, which would suit the leaning wall, must end at 180 and 90.
  const struct {
    Float2 Center;
    float From, Pointer, Expected;
  } cases[] = {{{4000, 2265}, 0, 2.5f, 1.5f}, {{4000, 4700}, 170, 181.5f, 180}, {{4000, 3000}, 0, 91.5f, 90}};
  for (const auto& [center, from, pointer, expected] : cases) {
    EditingBoxes editing({{2000, 2000}, {6000, 2105}, {6000, 5000}, {2000, 5000}}, Outline::Closed);
    ToolExtensions::EnableAllSnappings(editing.View->ToolManager());
    const auto block = editing.AddBlock(center);
    block->Position->Rotation = Angle::FromDegrees(from);
    // The angle was set after AddBlock had drawn the block, so its handle has to be drawn again at
    // the new place.
    editing.Redraw();
    editing.TurnTo(*block->Position, pointer);
    ExpectBox(*block->Position, center, {800, 400}, expected);
  }
}

TEST(BoxEdit, WallsHoldABlockThatIsInside) {
  EditingBoxes editing;
  const auto block = editing.AddBlock({4000, 3500});
  // The hand goes 900 past the wall at 5000. The block stops where its side touches it, at 5000 -
  // 200 = 4800, while it still follows the hand sideways.
  editing.Drag({4000, 3500}, {4100, 5900});
  ExpectBox(*block->Position, {4100, 4800}, {800, 400}, 0);
  editing.Drag({4100, 4600}, {4100, 4500});  // a side
  // The side already touches the wall and can't go further, so of the two drags the first alone
  // counts: 100 more in depth, and a centre at 4750.
  editing.Drag({4100, 5000}, {4100, 5500});  // the side at the wall
  ExpectBox(*block->Position, {4100, 4750}, {800, 500}, 0);
}

TEST(BoxEdit, AQuickHandGetsAsFarAsASlowOne) {
  EditingBoxes editing;
  const auto block = editing.AddBlock({4000, 4800});
  // There is no move between pressing and releasing. The tool can't come near the wall in small
  // steps and has to find the furthest valid place from one far target.
  const auto pull = [&](Float2 from, Float2 to) {  // by one event of the mouse
    editing.Press(from);
    editing.Release(to);
  };
  // The right side follows to 5500, so the width is 5500 - 3600 = 1900. Downwards the block is at
  // the wall already, and this must not hold back the other direction.
  pull({4400, 5000}, {5500, 5140});  // a corner, along the wall and a little into it
  ExpectBox(*block->Position, {4550, 4800}, {1900, 400}, 0);
  pull({5500, 4800}, {9000, 4800});  // a side, past the wall
  ExpectBox(*block->Position, {4800, 4800}, {2400, 400}, 0);
  // The straight way leads far through the opposite wall, where the block stops at 2000 + 200. Its
  // width of 2400 around 4700 still fits between the side walls.
  pull({4800, 4800}, {4700, -3000});  // from its wall to the opposite one
  ExpectBox(*block->Position, {4700, 2200}, {2400, 400}, 0);
}

// Moving an object rounds its size to whole millimetres.
TEST(BoxEdit, AnObjectWhoseSizeIsNotWholeMillimetresStillTouchesItsWall) {
  EditingBoxes editing;
  const auto radiator = editing.AddObject({4000, 3500, 950}, {494, 86.574f, 1500}, {});
  editing.Redraw();
  editing.Select(radiator);
  editing.Press({4000, 3500});
  editing.Release({4000, 1900});
  ExpectBox(*radiator->Position, {4000, 2043.5f}, {494, 87}, 0);
  // ExpectBox would let an error of a millimetre pass. If the place were found with the old depth,
  // the centre would be at 2043.287, and the rounded object would stand 0.2 mm in the wall.
  EXPECT_NEAR(radiator->Position->Location.Y.ToMM(), 2043.5f, 0.01f);
}

// Snapping to a slanted wall leaves a block some thousandths of a millimetre in it.
TEST(BoxEdit, FreePositionIsOnWhileABlockIsDraggedThatSticksOutNoticeably) {
  for (const auto& [depthInWall, isFree] : {std::pair(0.01f, false), {200.0f, true}}) {
    EditingBoxes editing;
    const auto block = editing.AddBlock({4000, 4800 + depthInWall});
    bool isOn = false, wasOn = false;
    editing.View->ToolManager().EventBus.EventPushed.Add(&editing, [&](const IEvent& e) {
      // The inner assignment runs first: `isOn` keeps the latest state, and `wasOn` remembers
      // whether the mode has been on at any time.
      if (const auto* mode = dynamic_cast<const FreeMovementModeChangeEvent*>(&e)) wasOn |= isOn = mode->Item;
    });
    editing.Click({4000, 4900});
    EXPECT_FALSE(wasOn) << "a click moves nothing";
    editing.Drag({4400, 4800 + depthInWall}, {4500, 4800 + depthInWall});  // a side
    editing.Drag({4000, 4900}, {4000, 5900});
    EXPECT_EQ(wasOn, isFree);
    EXPECT_FALSE(isOn);
    // The side drag has made the width 900 and moved the centre to 4050. A block that stuck out by
    // 200 goes on freely by 1000, from 5000 to 6000. The other is held at the wall, which also
    // takes back its 0.01 mm.
    ExpectBox(*block->Position, {4050, isFree ? 6000.0f : 4800.0f}, {900, 400}, 0);
  }
}

TEST(BoxEdit, FreePositionStaysOnAfterADragIfTheUserHasSwitchedItOn) {
  EditingBoxes editing;
  const auto block = editing.AddBlock({4000, 4700});
  // The block starts wholly inside, with its lower side at 4900. So it is this switch, and not a
  // block that sticks out, that lets the first drag pass the wall.
  editing.View->ToolManager().EventBus.PushEvent(FreeMovementModeChangeEvent(true));
  for (const float y : {5200, 5700}) {
    editing.Drag({4000, y - 500}, {4000, y});
    ExpectBox(*block->Position, {4000, y}, {800, 400}, 0);
  }
}

TEST(BoxEdit, TheRoofHoldsObjectsButCutsBlocks) {
  EditingBoxes editing;
  AddSlope(editing.Room(), editing.Room().Walls[2], 1500, 45);  // 1 m above the floor at the wall
  const auto cabinet = editing.AddObject({4000, 3500, 750}, {600, 400, 1500}, {});
  editing.Redraw();
  editing.Select(cabinet);
  editing.Drag({4000, 3500}, {4000, 4900});
  // At 45° the roof is as high as the cabinet, 1500, at 500 from the wall. The cabinet's side
  // stops there, at 4500, and its centre at 4300.
  ExpectBox(*cabinet->Position, {4000, 4300}, {600, 400}, 0);
  const auto block = editing.AddBlock({3000, 3500});
  block->Position->SetScaleZ(Distance::FromMM(1500));
  editing.Drag({3000, 3500}, {3000, 4900});
  // The block is higher than the 1 m at the wall too, but the roof just cuts it, so it goes all
  // the way to the wall.
  ExpectBox(*block->Position, {3000, 4800}, {800, 400}, 0);
}

TEST(BoxEdit, TheRoofHoldsABlockThatTouchesIt) {
  EditingBoxes editing;
  AddSlope(editing.Room(), editing.Room().Walls[0], 1250, 35);
  const auto block = editing.AddBlock({4000, 3500});
  block->Position->Location.Z = Distance::FromMM(2000);
  editing.Redraw();
  // The block hangs from 1500 to 2500, and the roof starts at 1250. What counts is the underside:
  // the roof reaches 1500 at 250 / tan 35°, about 357 mm from the wall. Half the depth of 200
  // comes on top.
  const float atRoof = 2000 + 250 / std::tan(Angle::FromDegrees(35).ToRadians()) + 200;
  // The second drag starts where the first has ended. A block that touches the roof must neither
  // slip into it nor be taken for one that sticks out.
  for (const float from : {3500.0f, atRoof}) {
    editing.Drag({4000, from}, {4000, 2050});
    ExpectBox(*block->Position, {4000, atRoof}, {800, 400}, 0);
  }
}

TEST(BoxEdit, ASingleWallHoldsNothingAndIsLeftByNothing) {
  // Two corners and an open outline give one wall and no inside. So there is nothing that a block
  // could be kept in, and no reason to switch the free position on.
  EditingBoxes editing({{2000, 2000}, {6000, 2000}}, Outline::Open);
  const auto block = editing.AddBlock({4000, 2200});
  bool isSwitched = false;
  editing.View->ToolManager().EventBus.EventPushed.Add(&editing, [&](const IEvent& e) {
    isSwitched |= dynamic_cast<const FreeMovementModeChangeEvent*>(&e) != nullptr;
  });
  editing.Drag({4000, 2200}, {4000, 1500});
  EXPECT_FALSE(isSwitched);
  ExpectBox(*block->Position, {4000, 1500}, {800, 400}, 0);
}

TEST(BoxEdit, AFingerThatRestsEndsTheDrag) {
  EditingBoxes editing;
  const auto block = editing.AddBlock({4000, 3500});
  editing.Finger({4000, 3500}, TouchPhase2::Start);
  editing.Finger({4200, 3500}, TouchPhase2::Move);
  // The resting finger ends the drag at 4200, so the move that follows must not carry the block on
  // to 4400.
  editing.Finger({4200, 3500}, TouchPhase2::Stationary);
  editing.Finger({4400, 3500}, TouchPhase2::Move);
  ExpectBox(*block->Position, {4200, 3500}, {800, 400}, 0);
}

TEST(BoxEdit, TheOutlineOfABlockFollowsTheDrag) {
  EditingBoxes editing;
  editing.AddBlock({4000, 3500});
  const auto getOutlines = [&] {
    return GetBoundsOfTagged<BlockRoomObjectResizePreviewTag>(editing.View->VisibleShapes());
  };
  editing.Press({4000, 3500});
  editing.MoveTo({4500, 3000});
  // The bounds are left, top, right and bottom: a block of 800 × 400 around the hand at (4500,
  // 3000). After the release no preview may be left over.
  EXPECT_EQ(getOutlines(), Texts{"4100 2800 4900 3200"});
  editing.Release({4500, 3000});
  EXPECT_EQ(getOutlines(), Texts());
}

TEST(BoxEdit, AHandleIsLitUnderThePointerAndWhileAFingerDragsIt) {
  EditingBoxes editing;
  editing.AddBlock({4000, 3500});
  const auto countLit = [&] {
    return std::ranges::count_if(editing.View->VisibleShapes(),
                                 [](const auto& shape) { return shape->ZIndexHint() == ZIndexHint::HighlightedGizmo; });
  };
  editing.MoveTo({4400, 3500});
  EXPECT_EQ(countLit(), 1);
  editing.MoveTo({5000, 3500});
  EXPECT_EQ(countLit(), 0);
  // The handle moves along with the finger and stays lit. When the finger is lifted the light goes
  // out, although the handle is still at that place: a finger doesn't hover.
  for (const auto& [phase, x, lit] :
       {std::tuple(TouchPhase2::Start, 4400.0f, 1), {TouchPhase2::Move, 4600.0f, 1}, {TouchPhase2::End, 4600.0f, 0}}) {
    editing.Finger({x, 3500}, phase);
    EXPECT_EQ(countLit(), lit) << x;
  }
}

TEST(BoxEdit, AnObjectFollowsItsWallUntilItIsDraggedAwayFromIt) {
  EditingBoxes editing;
  const auto toilet = editing.AddObject({4000, 2300, 200}, {400, 600, 400}, {});
  // Without connection points, the binding to the wall is the one thing that ties the toilet.
  toilet->Data->Punkts.clear();
  const Ref<Wall> wall = editing.Room().Walls[0];
  editing.Redraw();
  DoAndCommit(editing.Commands(),
              BindingHelper::MakeObjectBindingCommand(editing.Room(), wall, New<RoomObjectBindingChild>(toilet)));
  const auto isBound = [&] { return BindingExtensions::IsBoundTo(*toilet, *wall, editing.Room()); };
  editing.Select(toilet);
  editing.Drag({4000, 2300}, {5000, 2300});
  EXPECT_TRUE(isBound());
  // At 4700 the toilet touches the opposite wall, 2700 mm from its own. Moving and unbinding must
  // be one step, so that one undo brings back the place and the binding together.
  editing.Drag({5000, 2300}, {5000, 4700});
  EXPECT_FALSE(isBound());
  editing.Commands().Undo();
  editing.Frame();
  EXPECT_TRUE(isBound());
  ExpectBox(*toilet->Position, {5000, 2300}, {400, 600}, 0);
}

TEST(BoxEdit, SlidesAlongASlantedWallIntoTheCorner) {
  const Angle turn = Angle::FromDegrees(25);
  const auto at = [&](float x, float y) { return RotateAround(Float2(x, y), Float2(4000, 3500), turn); };
  EditingBoxes editing(turn);
  ToolExtensions::EnableAllSnappings(editing.View->ToolManager());
  const auto cabinet = editing.AddObject({at(3500, 3000), 400}, {600, 450, 800}, {});
  cabinet->Position->Rotation = turn;
  editing.Redraw();
  editing.Select(cabinet);
  editing.Press(at(3500, 3000));
  // The hand runs along the wall with the object's centre 15 mm too far from it. At each stop the
  // object must touch the wall, at 2000 + 225, with no jumps between.
  for (float x = 3500; x < 5500; x += 130) {
    editing.MoveTo(at(x, 2240));
    // Turning the place back by the room's angle makes the distance from the slanted wall a plain
    // Y.
    const Float2 center = RotateAround(cabinet->Position->Location.ToMM().XY(), Float2(4000, 3500), -turn);
    EXPECT_NEAR(center.Y, 2225, 0.1f) << x;
  }
  editing.MoveTo(at(5670, 2250));
  ExpectBox(*cabinet->Position, at(5700, 2225), {600, 450}, 25);
  const auto isLitWall = [](const auto& shape) { return shape->ZIndexHint() == ZIndexHint::SnappingBody; };
  // The drag has not been released, so both walls of the corner are still shown as those to which
  // the object snaps.
  EXPECT_EQ(std::ranges::count_if(editing.View->VisibleShapes(), isLitWall), 2);
}

TEST(BoxEdit, TouchesTheWallAtWhichItIsLetGoAlsoOverTiles) {
  for (const DimensioningType type : {DimensioningType::Sides, DimensioningType::TopCenter})
    for (const float gap : {0, 15, 30, 45}) {
      EditingBoxes editing;
      ToolExtensions::EnableAllSnappings(editing.View->ToolManager());
      const TiledRegionFactory tiles(MakeSchema(600, 600), Distance2::FromMM(347, 347));
      editing.Room().Floor->Face->AddRegion(tiles.MakeRegion(Area(2000, 2000, 4000, 3000), {}));
      const auto bath = editing.AddObject({4000, 3500, 285}, {1700, 750, 570}, {});
      bath->Data->DimensioningType = type;
      editing.Redraw();
      editing.Select(bath);
      // Half the depth of 750 puts the centre at 2375 when the bath touches the wall. It is let go
      // up to 45 mm before that, and whatever the tiles offer nearby, the wall must win.
      editing.Drag({4000, 3500}, {4100, 2375 + gap});
      EXPECT_NEAR(bath->Position->Location.Y.ToMM(), 2375, 0.1f) << gap << " " << int(type);
    }
}

// The casing of a bath in a corner is 53 mm thick, and only before the bath's free sides.
TEST(BoxEdit, ABlockTouchesTheSideOfACasing) {
  for (const float degrees : {0, 30, 90}) {
    SCOPED_TRACE(degrees);
    const auto turned = [&](Float2 place) { return RotateAround(place, {4000, 3500}, Angle::FromDegrees(degrees)); };
    EditingBoxes editing(Angle::FromDegrees(degrees));
    ToolExtensions::EnableAllSnappings(editing.View->ToolManager());
    // The outline is not centred on the casing's place: it runs from -850 to 903 and from -375 to
    // 428. Placed at (2850, 2375) it starts in the corner at (2000, 2000) and ends at 3753. A box
    // of its size centred on its place would end at 3726.5 instead, so the block shows which of
    // the two was used.
    const Area outline(-850, -375, 1753, 803);
    const auto casing = New<SanitaryMural>(nullptr, outline, Area(-800, -325, 1600, 650), 20, 40, 545, true);
    *casing->Position = {Distance3::FromMM(Float3(turned({2850, 2375}), 272.5f)), Angle::FromDegrees(degrees),
                         Distance3::FromMM(1753, 803, 545)};
    editing.Room().Murals.push_back(casing);
    const auto block = editing.AddBlock(turned({4800, 3000}));
    block->Position->Rotation = Angle::FromDegrees(degrees);
    editing.Redraw();
    // The block is let go 12 mm from the casing and 10 mm from the wall and must come to touch
    // both.
    editing.Drag(turned({4800, 3000}), turned({4165, 2210}));
    ExpectBox(*block->Position, turned({2000 + 1753 + 400, 2200}), {800, 400}, degrees);
  }
}

// The click selects the higher object, although it was added first.
TEST(BoxEdit, AClickSelectsWhatStandsOnTheSelectedObject) {
  EditingBoxes editing;
  // The tap stands from 800 to 1000, right on the basin, which ends at 800. Both are centred at
  // the point that is clicked.
  const auto tap = editing.AddObject({4000, 3000, 900}, {100, 100, 200}, {});
  const auto basin = editing.AddObject({4000, 3000, 400}, {600, 400, 800}, {});
  editing.Redraw();
  editing.Select(basin);
  editing.Click({4000, 3000});
  EXPECT_EQ(editing.Framework.SelectionManager->Selection(), tap);
  EXPECT_FALSE(editing.Commands().CanUndo());
}

// As of a block that was made in inches.
TEST(BoxEdit, AHandleKeepsTheOppositeCornerWhenTheSizeBecomesWholeMillimetres) {
  for (const Float2 handle : {Float2(-1, -1), Float2(1, 1), Float2(-1, 1)}) {
    EditingBoxes editing;
    RoomsMaker::AddBlock(editing.Room(), Distance3::FromMM(799.6f, 399.6f, 1000), Distance3::FromMM(4000, 3500, 500),
                         Angle::FromDegrees(30), {});
    editing.Redraw();
    const auto block = editing.Room().Murals.at(0);
    editing.Select(block);
    const auto at = [&](Float2 place) {
      return BoxObjectPositionInfoExtensions::Get2DKeyPointLocation(*block->Position, place).ToMM();
    };
    // `at` reads the current position of the block, so the opposite corner has to be kept before
    // the drag changes it.
    const Float2 opposite = at(-handle);
    editing.Drag(at(handle), at(handle * 1.2f));
    EXPECT_GT(block->Position->Scale.X, Distance::FromMM(850));
    // Rounding about the centre would move this corner: from 879.56 to 880 by 0.22 mm along the
    // width. So the block has to be placed anew from the fixed corner after its size has been
    // rounded.
    EXPECT_LT(at(-handle).DistanceTo(opposite), 0.01f) << handle.ToString();
  }
}

// Objects have no handles for their size.
TEST(BoxEdit, PlugsObjectsIntoOthersAndOutAgain) {
  EditingBoxes editing;
  Punkt socket, pin;
  socket.ConnectionPointType = Punkt::PunktType::Socket;
  // Connection points are measured from a corner of the box at its bottom. This one is in the
  // middle of the basin's top, and the pin in the middle of the tap's underside.
  socket.Location = {300, 200, 800};
  pin.Location = {50, 50, 0};
  const auto basin = editing.AddObject({4000, 3000, 400}, {600, 400, 800}, socket);
  const auto tap = editing.AddObject({5000, 4000, 100}, {100, 100, 200}, pin);
  basin->Position->Rotation = Angle::FromDegrees(90);
  editing.Redraw();

  editing.Select(tap);
  editing.Drag({5000, 4000}, {4000, 3000});
  ExpectBox(*tap->Position, {4000, 3000}, {100, 100}, 90);
  // The tap has taken over the basin's angle, and its underside is at the socket's height: 800 +
  // 100 = 900 for its centre.
  EXPECT_NEAR(tap->Position->Location.Z.ToMM(), 900, 0.1f);
  EXPECT_EQ(editing.Room().Bindings.size(), 1u);
  editing.Drag({4000, 3000}, {4010, 3010});  // goes back into the socket, so it is no step

  editing.Select(basin);
  // Turned by 90°, the basin covers 3800 to 4200 by 2700 to 3300. The hand takes it near a corner,
  // beside the tap, and the plugged tap must come along by the same (200, 200).
  editing.Drag({4150, 2750}, {4350, 2950});
  EXPECT_EQ(GetBoundsOfTagged<SocketTag>(editing.View->VisibleShapes()).size(), 1u) << "its own socket";
  ExpectBox(*basin->Position, {4200, 3200}, {600, 400}, 90);
  ExpectBox(*tap->Position, {4200, 3200}, {100, 100}, 90);

  editing.Select(tap);
  // Pulled out, the tap loses its binding but keeps the angle that it got from the basin.
  editing.Drag({4200, 3200}, {5000, 4000});
  ExpectBox(*tap->Position, {5000, 4000}, {100, 100}, 90);
  EXPECT_TRUE(editing.Room().Bindings.empty());
  ExpectSoundRoom(editing);

  // Three steps are to be undone: plugging in, moving the basin and pulling out. The drag that
  // went back into the socket must not have added a fourth.
  for (int step = 0; step < 3; step++) {
    editing.Commands().Undo();
    editing.Frame();
  }
  ExpectBox(*tap->Position, {5000, 4000}, {100, 100}, 0);
  EXPECT_FALSE(editing.Commands().CanUndo());
}

TEST(BoxEdit, ADragEndsWhenItsLastStepFails) {
  struct FailingAtRelease : MuralRoomObjectMoveResizeBehavior {
    // Throws when the drag is about to be finished, after the block has already followed the hand.
    Ref<CommandBase> MakeLastStep() override { throw InvalidOperationError("No."); }
  };
  EditingBoxes editing;
  editing.Use(New<FailingAtRelease>());
  const Ref<Mural> block = editing.AddBlock({4000, 3500});
  EXPECT_THROW(editing.Drag({4000, 3500}, {4500, 3500}), InvalidOperationError);
  // If the drag were still on after the failure, this move would take the block along. It must
  // stay at 4500, and what was done before the failure must be one step that can be undone.
  editing.MoveTo({5000, 3500});
  ExpectBox(*block->Position, {4500, 3500}, {800, 400}, 0);
  editing.UndoTheOnlyStep();
}

}  // namespace
}  // namespace tessor
