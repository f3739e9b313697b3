/*
 * Puts doors, windows, roof slopes, a casing and corner murals into a room, edits the walls,
 * blocks, slopes or objects that they belong to, and compares where they end up with expected
 * numbers. Places are read back from the model after an edit, so the command and the update after
 * it are tested together. An element that no longer fits is pushed back or made smaller, and
 * several tests give the room back, by a later edit or by Undo(), to see that the former place was
 * kept. Edits within one test add up, while the fixture builds a new room for each test.
 */
#include "commands/updates/BindingUpdaters.h"

#include <gtest/gtest.h>

#include "commands/RoomStage.h"
#include "commands/core/EditInfos.h"
#include "commands/elements/BoxCommands.h"
#include "commands/elements/DeleteCommands.h"
#include "commands/elements/RoomObjectCommands.h"
#include "commands/walls/WallCommands.h"
#include "model/derived/ApertureBinding.h"
#include "model/derived/ApertureExtensions.h"

namespace tessor {
namespace {

// A room of 4000 x 3000 whose first wall runs along the x axis.
struct BoundElements : testing::Test, RoomStage {
  // Wall 1 is at the end of the first wall, x = 4000, and wall 3 at its start, x = 0. The tests
  // rely on these indices and on a ceiling at 2500.
  BoundElements() { AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}); }

  void MoveWall(size_t wall, Distance2 start, Distance2 end) {
    Edit(New<WallMoveCommand>(Room->Walls[wall], Room->Floor, Room->Ceiling, start, end));
  }
  static void ExpectAt(Float3 point, Float3 expected) {
    EXPECT_LT(point.DistanceTo(expected), 0.1f) << point.X << ", " << point.Y << ", " << point.Z;
  }
  // The origin lies at the top, so a door 2000 high that stands on the floor is expected at z =
  // 2000.
  static Float3 TopLeftOf(const Aperture& aperture) { return aperture.FrontHalfCoordinateSpace().OriginNative; }
  // The part of the face that its background doesn't cover, in m².
  static double HoleIn(const ConstructionFace& face) { return face.Area.CalculateArea() / 1e6 - BackgroundOf(face); }
};

TEST_F(BoundElements, DoorStaysInAWallThatGetsShorterAndComesBack) {
  const Ref<Aperture> door = AddAperture(Room->Walls[0], {900, 2000}, 2900, 0);
  // One door goes through all lengths in turn. At 2500 it is pushed back to 2500 - 900 = 1600, at
  // 700 it starts at 0 and is narrowed to the wall, and at 5000 it stands at 2900 again. That
  // fails if a pushed place replaces the one that was asked for.
  const struct { float WallLength, DoorStart; } cases[] = {{2500, 1600}, {3500, 2600}, {700, 0}, {5000, 2900}};
  for (const auto& [length, start] : cases) {
    SCOPED_TRACE(length);
    MoveWall(1, Mm(length, 0), Mm(length, 3000));
    ExpectAt(TopLeftOf(*door), {start, 0, 2000});
    EXPECT_NEAR(BindingHelper::GetPlaceInHost(*door, *Room).Along.ToMM(), start, 0.1);
    EXPECT_NEAR(door->Scale.X.ToMM(), std::min(length, 900.0f), 0.1);
    EXPECT_NEAR(HoleIn(*Room->Walls[0]->FrontFace), std::min(length, 900.0f) * 2000 / 1e6, 0.001);
  }
}

TEST_F(BoundElements, OpeningsStayInAWallThatGetsLowerAndComeBack) {
  const Ref<Aperture> door = AddAperture(Room->Walls[0], {900, 2000}, 500, 0);
  const Ref<Aperture> window = AddAperture(Room->Walls[0], {1000, 1200}, 2000, 800);
  const Ref<Aperture> inBlock =
      AddAperture(*AddBlock({2000, 1500}, {2000, 200, 2000})->Faces[0], {500, 500}, 100, 1200);
  const Float3 before = TopLeftOf(*inBlock);
  // At 1800 the door is cut to 1800, while the window keeps its height of 1200 and slides down
  // until its top is at 1800. The hole is then 1.62 + 1.2 = 2.82 m², and 3 m² once the height is
  // 2500 again.
  for (const float height : {1800.0f, 2500.0f}) {
    SCOPED_TRACE(height);
    Edit(New<SetWallHeightCommand>(*Room, Distance::FromMM(height)));
    ExpectAt(TopLeftOf(*door), {500, 0, std::min(height, 2000.0f)});
    ExpectAt(TopLeftOf(*window), {2000, 0, std::min(height, 2000.0f)});
    EXPECT_NEAR(HoleIn(*Room->Walls[0]->FrontFace), (900 * std::min(height, 2000.0f) + 1000 * 1200) / 1e6, 0.001);
    ExpectAt(TopLeftOf(*inBlock), before);
  }
}

TEST_F(BoundElements, DoorBeyondTheEndOfItsWallMovesInWhenTheRoomIsOpened) {
  const Ref<Aperture> door = AddAperture(Room->Walls[0], {900, 2000}, 2900, 0);
  // The knots are set without a command, which leaves the door at 2900 on a wall of 2500. The
  // rebuild alone has to push it back.
  Room->Walls[1]->StartKnot->Location = Mm(2500, 0);
  Room->Walls[1]->EndKnot->Location = Mm(2500, 3000);
  Rebuild();
  ExpectAt(TopLeftOf(*door), {1600, 0, 2000});
  EXPECT_NEAR(HoleIn(*Room->Walls[0]->FrontFace), 1.8, 0.001);
}

TEST_F(BoundElements, WindowStaysInABlockThatGetsSmaller) {
  const Ref<Mural> block = AddBlock({2000, 1500}, {2000, 200, 2000});
  // Picks the side that faces +y, the plane y = 1600. The reference is read again after the edit,
  // so the resize has to keep this face object.
  const ConstructionFace& side = **std::ranges::max_element(
      block->Faces, {}, [](const Ref<ConstructionFace>& face) { return face->CoordinateSpace->Normal.Y; });
  const Ref<Aperture> window = AddAperture(side, {500, 500}, 1400, 1200);
  const Float3 before = TopLeftOf(*window);

  // The location is the centre of the box, which now spans 1500 to 2500 in x and 0 to 1000 in z. A
  // window of 500 can start at most 500 along this side, at x = 2000, and its top comes down from
  // 1700 to 1000.
  const BoxObjectPositionInfo smaller{Distance3::FromMM(2000, 1500, 500), {}, Distance3::FromMM(1000, 200, 1000)};
  Edit(New<MuralMoveResizeCommand>(*Room, block, smaller));
  ExpectAt(TopLeftOf(*window), {2000, 1600, 1000});
  EXPECT_NEAR(HoleIn(side), 0.25, 0.001);
  Undo();
  ExpectAt(TopLeftOf(*window), before);
}

TEST_F(BoundElements, RoofWindowStaysInASlopeThatGetsSteeper) {
  // The slope drops 1600 from the ceiling, so it is 1600 / sin 38° = 2599 long, and a window from
  // 1000 to 2200 fits.
  const Ref<RoofBevel> slope = AddSlope(Room->Walls[0], 1600, 38);
  const Ref<Aperture> window = AddAperture(*slope->FrontFace, {1000, 1200}, 1500, 1000);
  const Float3 before = TopLeftOf(*window);

  Edit(New<SetRoofBevelAngleCommand>(*Room, slope, Angle::FromDegrees(60)));
  // At 60° the slope is 1600 / sin 60° = 1847.5 long, less than 2200. The window slides down until
  // its top is at the ceiling edge, y = 1600 / tan 60° = 923.76, with 647.5 left below it.
  ExpectAt(TopLeftOf(*window), {1500, 923.76f, 2500});
  EXPECT_NEAR(BindingHelper::GetPlaceInHost(*window, *Room).MountingHeight.ToMM(), 1847.5 - 1200, 2);
  EXPECT_NEAR(HoleIn(*slope->FrontFace), 1.2, 0.001);

  // A window that is longer than its slope fills it from the foot to the ceiling.
  Edit(New<SetRoofBevelMountingHeightCommand>(*Room, slope, Distance::FromMM(1800)));
  // A foot at 1800 leaves 700 / sin 60° = 808 of slope, less than the window's 1200.
  ExpectAt(ApertureExtensions::GetCorners(*window).LeftBottomFront, {1500, 0, 1800});
  EXPECT_NEAR(TopLeftOf(*window).Z, 2500, 0.1);
  Undo();
  Undo();
  ExpectAt(TopLeftOf(*window), before);
}

TEST_F(BoundElements, WindowOfAWallStaysWhereASlopePassesThroughIt) {
  const Ref<Aperture> window = AddAperture(Room->Walls[0], {1000, 1200}, 1500, 1000);
  // The slope meets the wall at 2500 - 1250 = 1250, within a window that spans 1000 to 2200.
  AddSlope(Room->Walls[0], 1250, 45);
  ExpectAt(TopLeftOf(*window), {1500, 0, 2200});
}

// The lower slope on the neighbouring wall cuts off the left end of the window's slope.
TEST_F(BoundElements, RoofWindowStaysWhenAnotherSlopeIsChanged) {
  // At the ceiling the slope beside reaches 1500 / tan 31° = 2496 into the room, and at 54° just
  // 1090. The left end of the window's slope moves with it, so a place counted from that end has
  // to be counted anew.
  const Ref<RoofBevel> beside = AddSlope(Room->Walls[3], 1500, 31), slope = AddSlope(Room->Walls[0], 1250, 45);
  const Ref<Aperture> window = AddAperture(*slope->FrontFace, {660, 780}, 2500, 200);
  const Float3 place = TopLeftOf(*window);
  EXPECT_NEAR(place.X, 2500, 0.1);

  Edit(New<SetRoofBevelAngleCommand>(*Room, beside, Angle::FromDegrees(54)));
  ExpectAt(TopLeftOf(*window), place);
  Edit(RoofBevelDeleteCommandMaker::CreateRoofBevelDeleteCommand(beside, *Room));
  ExpectAt(TopLeftOf(*window), place);
  for (int step = 0; step < 2; step++) {
    Undo();
    ExpectAt(TopLeftOf(*window), place);
  }
}

TEST_F(BoundElements, EditsAreUndoneWithoutAnUpdateInBetween) {
  const Ref<RoofBevel> beside = AddSlope(Room->Walls[3], 1500, 31), slope = AddSlope(Room->Walls[0], 1250, 45);
  const Ref<Aperture> window = AddAperture(*slope->FrontFace, {660, 780}, 2500, 200);
  const Float3 place = TopLeftOf(*window);
  const CoordinateSpace2d& frame = window->FrontHalfCoordinateSpace();
  const ApertureEditInfo moved{window->Scale, frame.MoveTo(place + Float3(300, 0, 0))};
  Edit(New<ApertureMoveResizeCommand>(*Room, window, slope, moved, slope->FrontFace));
  Edit(New<SetRoofBevelAngleCommand>(*Room, beside, Angle::FromDegrees(54)));
  // This takes back the angle without an update, and Undo() then takes back the move by 300.
  Commands.Undo();
  Undo();
  ExpectAt(TopLeftOf(*window), place);
}

TEST_F(BoundElements, StoredRoofWindowStaysWhateverItsPlaceWasCountedFrom) {
  const Ref<RoofBevel> slope = AddSlope(Room->Walls[0], 1600, 38);
  const Ref<Aperture> window = AddAperture(*slope->FrontFace, {1000, 1200}, 1500, 1000);
  const Ref<Binding> binding = BindingExtensions::TryGetParentBinding(*window, *Room);
  const Float3 before = TopLeftOf(*window);
  const auto reopenAndEdit = [&] {
    Room->Floor->Face->CoordinateSpace.reset();  // as in a project that has just been read
    Rebuild();
    Updates->InvalidateObject(slope);
    Frame();
  };

  // The two stored numbers are changed while the geometry isn't. The window must stay where its
  // geometry is.
  As<ApertureBindingChild>(binding->Child)->RelativeDistance.X = Distance::FromMM(1200);
  window->MountingHeight = Distance::FromMM(600);
  reopenAndEdit();
  ExpectAt(TopLeftOf(*window), before);

  // A window that was stored while it was held back still comes back.
  Edit(New<SetRoofBevelAngleCommand>(*Room, slope, Angle::FromDegrees(60)));
  // At 60° the window is held 352.5 lower than it was put. The place it was put at has to survive
  // the rebuild.
  reopenAndEdit();
  Edit(New<SetRoofBevelAngleCommand>(*Room, slope, Angle::FromDegrees(38)));
  ExpectAt(TopLeftOf(*window), before);
}

TEST_F(BoundElements, SlopeIsMeasuredFromWhereItMeetsTheCeiling) {
  const RoofBevelBindingUpdateInfo info = GetUpdateInfo(*AddSlope(Room->Walls[1], 1000, 45));
  // The slope drops 1000 at 45°, so it meets the ceiling 1000 before the wall. From there, 3000
  // along and 1000 / sin 45° = 1414.2 down lead to its foot at the far end, 1500 high.
  ExpectAt(info.CurrentOrigin.ToMM(), {3000, 0, 2500});
  ExpectAt(info.CoordinateSpace2d.ToGlobalSpace(Float2(3000, 1414.2f)), {4000, 3000, 1500});
}

TEST_F(BoundElements, CasingFollowsItsObject) {
  const BoxObjectPositionInfo start{Distance3::FromMM(1500, 1000, 300), {}, Distance3::FromMM(1700, 700, 600)};
  const auto placed = New<CreateRoomObjectCommand>(*Room, start, New<RoomObjectData>());
  Edit(placed);
  const BoxObjectPositionInfo around{Distance3::FromMM(1600, 1000, 250), {}, Distance3::FromMM(2000, 800, 500)};
  // The inner area spans -950 to 750, so its middle is 100 left of the casing's: 1600 - 100 =
  // 1500, the middle of the object.
  const auto cased = New<CreateSanitaryMuralCommand>(*Room, Area(-1000, -400, 2000, 800), Area(-950, -350, 1700, 700),
                                                     50, 50, 500, false, around, nullptr);
  const Ref<SanitaryMural> casing = cased->NewSanitaryMural;
  Commands.Do(cased);
  Edit(BindingHelper::TryMakeSanitaryMuralBindingCommand(*Room, placed->NewRoomObject, casing));

  const BoxObjectPositionInfo atWall{Distance3::FromMM(3600, 1400, 300), Angle::FromDegrees(90), start.Scale};
  Edit(New<RoomObjectMoveResizeCommand>(*Room, placed->NewRoomObject, atWall));
  // Turned by 90°, the offset of 100 points along y: 1400 + 100 = 1500. The casing spans x 3200 to
  // 4000 and so hides 2000 x 500 of wall 1.
  ExpectAt(casing->TopFace->CoordinateSpace->OriginNative, {3600, 1500, 500});
  EXPECT_NEAR(HoleIn(*Room->Walls[1]->FrontFace), 2 * 0.5, 0.001);
  Undo();
  ExpectAt(casing->TopFace->CoordinateSpace->OriginNative, {1600, 1000, 500});
  EXPECT_NEAR(HoleIn(*Room->Walls[1]->FrontFace), 0, 0.001);
}

TEST_F(BoundElements, CornerMuralKeepsItsFrontWhenItsCornerMoves) {
  const BoxObjectPositionInfo size{Distance3::FromMM(0, 0, 500), {}, Distance3::FromMM(450, 450, 1000)};
  for (size_t i = 0; i < Room->Walls.size(); i++) {
    const Ref<Wall> wall = Room->Walls[i];
    const Distance2 corner = wall->StartKnot->Location, next = wall->EndKnot->Location;
    const auto placed = New<CreateCornerMuralCommand>(*Room, size, nullptr, wall->StartKnot);
    Edit(placed);
    const Ref<ConstructionFace> front = *std::ranges::max_element(
        placed->NewCornerMural->Faces, {}, [](const Ref<ConstructionFace>& face) { return BackgroundOf(*face); });
    // The front cuts across the corner: 450 x √2 = 636 wide and 1000 high. It is looked up by
    // reference, so a new face in the same place would fail.
    const auto expectFrontShows = [&] {
      EXPECT_TRUE(std::ranges::count(placed->NewCornerMural->Faces, front));
      EXPECT_NEAR(front->Area.CalculateArea() / 1e6, 0.636, 0.01);
    };
    for (const Distance2 by : {Mm(0, 1), Mm(0, -30), Mm(30, 0), Mm(-30, 30)}) {
      MoveWall(i, corner + by, next);
      expectFrontShows();
      Undo();
    }

    // The middle of the room lies on the line between the neighbouring corners, so there is no
    // corner until the undo.
    MoveWall(i, Mm(2000, 1500), next);  // in line with the corners beside it
    Undo();
    expectFrontShows();
  }
}

// Drawing began 300 mm beside the corner, so the first side is two walls.
TEST(CornerMural, GoesOnAlongWallsInLine) {
  RoomStage stage;
  // The leg along x covers the 300 of wall 4 and 150 of wall 0.
  stage.AddWalls({{300, 0}, {4000, 0}, {4000, 3000}, {0, 3000}, {0, 0}});
  const auto& walls = stage.Room->Walls;
  const BoxObjectPositionInfo size{Distance3::FromMM(0, 0, 500), {}, Distance3::FromMM(450, 450, 1000)};
  const auto placed = New<CreateCornerMuralCommand>(*stage.Room, size, nullptr, walls[4]->StartKnot);
  stage.Edit(placed);
  const auto expectLegs = [&](float along, float beside) {
    const Geom2D::Rectangle2D bounds = placed->NewCornerMural->TopFace->Area.GetBounds();
    EXPECT_NEAR(bounds.Width, along, 0.1);
    EXPECT_NEAR(bounds.Height, beside, 0.1);
  };
  expectLegs(450, 450);
  stage.Edit(stage.Correct(1, Mm(400, 0), Mm(400, 3000)));
  expectLegs(400, 450);
  stage.Undo();
  expectLegs(450, 450);
  // Wall 4 now ends at (300, 200), out of line with wall 0, so the leg stops there.
  stage.Edit(New<SetWallParametersCommand>(walls[4], Mm(300, 200), walls[4]->Thickness, *stage.Room));
  expectLegs(300, 450);
}

TEST_F(BoundElements, OpeningGetsTheSidesOfItsRevealThatADamagedProjectLacks) {
  const Ref<Aperture> door = AddAperture(Room->Walls[0], {900, 2000}, 500, 0);
  // With two side faces left, at(2) throws unless the rebuild makes the third, which is 150 x
  // 2000.
  door->FrontHalf->SideFaces.resize(2);
  Rebuild();
  EXPECT_NEAR(BackgroundOf(*door->FrontHalf->SideFaces.at(2)), 0.15 * 2, 0.001);
}

}  // namespace
}  // namespace tessor
