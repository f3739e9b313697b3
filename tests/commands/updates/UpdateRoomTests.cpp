/*
 * Builds small rooms on a RoomStage, changes them by commands or by hand, and compares the covered
 * areas, places and events with numbers worked out from the dimensions. Edits made through the
 * stage are checked straight away, while changes made through Commands or the notifications of
 * Updates take effect in the following Frame. Several tests then undo everything and expect the
 * first state again. Lengths are in mm, and the areas from BackgroundOf in m².
 */
#include <gtest/gtest.h>

#include "commands/RoomStage.h"
#include "commands/elements/BindingCommands.h"
#include "commands/elements/BindingHelper.h"
#include "commands/elements/RoofBevelCommands.h"
#include "commands/walls/WallCommands.h"
#include "math/vectors/Float2Extensions.h"
#include "model/elements/Indicators.h"
#include "model/products/ApertureElements.h"
#include "model/products/Grout.h"
#include "model/products/SurfaceMaterial.h"
#include "model/tiling/Tilings.h"

namespace tessor {
namespace {

std::vector<Float2> TurnAll(std::vector<Float2> points, float degrees) {
  for (Float2& point : points) point = Rotate(point, Angle::FromDegrees(degrees));
  return points;
}

TEST(UpdateRoom, CutsAndCoversTheFacesOfARoom) {
  // The turned room must have the same areas, so nothing may depend on walls being parallel to the
  // axes.
  for (const float degrees : {0.0f, 30.0f}) {
    SCOPED_TRACE(degrees);
    const auto turn = [&](Float2 point) { return TurnAll({point}, degrees).front(); };
    RoomStage stage;
    stage.AddWalls(TurnAll({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, degrees));
    const Ref<Wall> withDoor = stage.Room->Walls[0], withWindow = stage.Room->Walls[2];
    stage.AddAperture(withDoor, {900, 2000}, 500, 0);
    stage.AddAperture(withWindow, {1200, 1200}, 500, 1000);
    // The block is 200 deep around y = 2900, so it reaches from 2800 to 3000 and touches the wall
    // with the window.
    stage.AddBlock(turn({1000, 2900}), {800, 200, 1000}, degrees);

    // The numbers follow from walls 2.5 m high and 0.15 m thick. The door wall has 4 * 2.5 - 0.9 *
    // 2 = 8.2 in front and, being 0.3 longer outside, 4.3 * 2.5 - 1.8 = 8.95 at the back. The
    // window takes 1.44 from both sides of its wall, the block another 0.8 from the front. The
    // floor loses 0.16 under the block and gains 0.9 * 0.15 = 0.135 in the doorway: 12 - 0.16 +
    // 0.135 = 11.975.
    const auto expectAreas = [&] {
      EXPECT_NEAR(BackgroundOf(*withDoor->FrontFace), 8.2, 0.001);
      EXPECT_NEAR(BackgroundOf(*withDoor->BackFace), 8.95, 0.001);
      EXPECT_NEAR(BackgroundOf(*withWindow->FrontFace), 7.76, 0.001);
      EXPECT_NEAR(BackgroundOf(*withWindow->BackFace), 9.31, 0.001);
      EXPECT_NEAR(BackgroundOf(*stage.Room->Floor->Face), 11.975, 0.001);
      EXPECT_NEAR(BackgroundOf(*stage.Room->Ceiling->Face), 12, 0.001);
    };
    expectAreas();
    const size_t indicators = stage.Room->Indicators.size();
    // What the single steps have left must also be what a rebuild from scratch gives, without
    // doubled or lost indicators.
    stage.Rebuild();
    expectAreas();
    EXPECT_EQ(stage.Room->Indicators.size(), indicators);
  }
}

// Behind the frame, the reveal of a wall is outdoors.
TEST(UpdateRoom, CoversTheRevealOfAWallUpToTheFrame) {
  RoomStage stage;
  stage.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
  const Ref<Mural> block = stage.AddBlock({2000, 1500}, {1000, 1000, 2000});
  // Covered is the outline of the opening times the depth up to the frame. An opening of 1.2 by 1
  // m has an outline of 4.4 m. Opening inside, a frame at 40 mm leaves 0.04 m to cover; opening
  // outside, the depth counts from the other side and leaves 0.15 - 0.04 = 0.11 m. A depth of 600
  // is cut to the wall's 0.15 m. In the block the depth doesn't matter: the outline of 2.8 m is
  // covered over the whole 1 m.
  const struct {
    Ref<Aperture> Opening;
    float Depth;
    OpeningDirections Opens;
    double Covered;  // m² of the reveal, all sides together
  } cases[] = {
      {stage.AddAperture(stage.Room->Walls[0], {1200, 1000}, 500, 900), 40, OpeningDirections::Inside, 4.4 * 0.04},
      {stage.AddAperture(stage.Room->Walls[1], {1200, 1000}, 500, 900), 40, OpeningDirections::Outside, 4.4 * 0.11},
      {stage.AddAperture(stage.Room->Walls[2], {1200, 1000}, 500, 900), 600, OpeningDirections::Inside, 4.4 * 0.15},
      {stage.AddAperture(stage.Room->Walls[3], {800, 2000}, 500, 0), 0, OpeningDirections::Inside, 0},
      {stage.AddAperture(*block->Faces[0], {800, 600}, 100, 900), 40, OpeningDirections::Inside, 2.8 * 1},
  };
  const auto framed = New<ConstructiveAperture>();
  framed->Elements = {New<GlassElement>()};
  for (const auto& [opening, depth, opens, covered] : cases) {
    opening->Data = framed;
    opening->OpeningDirection = opens;
    const Ref<ConstructionFace> tiled = opening->FrontHalf->SideFaces[0];
    // One side gets tiles, so the sum is right only if a tiled background is cut to the frame like
    // the other three.
    tiled->BackgroundRegion =
        New<TiledSurfaceRegion>(tiled->Area, AffineTransform(), MakeSchema(200, 200), GroutFactory::GetDefaultGrout());
    // No case has a depth of 30, so the second command always changes something and the reveal has
    // to follow a frame that moves. Data and direction were assigned directly before, and it is
    // these edits that bring the reveal up to date with them.
    for (const float any : {30.0f, depth}) stage.Edit(New<SetApertureMountingDepth>(opening, Distance::FromMM(any)));
    double sum = 0;
    for (const Ref<ConstructionFace>& side : opening->FrontHalf->SideFaces) sum += BackgroundOf(*side);
    EXPECT_NEAR(sum, covered, 0.001);
  }
  // The block takes 1 m² of the floor and the door adds its width times the thickness of the wall:
  // 12 - 1 + 0.12 = 11.12.
  EXPECT_NEAR(BackgroundOf(*stage.Room->Floor->Face), 12 - 1 + 0.8 * 0.15, 0.001) << "it goes on under the door";
}

// The outer side of a slope isn't parallel to its front, and the further away the thicker the wall below is.
TEST(UpdateRoom, CoversTheRevealOfARoofWindowUpToTheFrame) {
  for (const float thickness : {150.0f, 365.0f}) {
    RoomStage stage;
    stage.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
    const Ref<Wall> wall = stage.Room->Walls[0];
    wall->Thickness = Distance::FromMM(thickness);
    const Ref<RoofBevel> slope = stage.AddSlope(wall, 1500, 50);
    const Ref<Aperture> window = stage.AddAperture(*slope->FrontFace, {940, 1180}, 500, 300);
    const auto framed = New<ConstructiveAperture>();
    framed->Elements = {New<GlassElement>()};
    window->Data = framed;
    stage.Edit(New<SetApertureMountingDepth>(window, Distance::FromMM(100)));
    // Length of the side times the mounting depth of 100: 1180 * 100 = 118000 mm² and 940 * 100 =
    // 94000 mm². The thickness doesn't enter, so both walls have to give the same areas.
    const float covered[] = {118, 94, 118, 94};  // in 1000 mm²
    for (size_t side = 0; side < 4; side++)
      EXPECT_NEAR(BackgroundOf(*window->FrontHalf->SideFaces[side]) * 1000, covered[side], 0.1) << thickness << side;

    // The frame stands no deeper than the slope is thick, so that the reveal is covered up to it.
    stage.Edit(New<SetApertureMountingDepth>(window, Distance::FromMM(150)));
    // Reads back the depth that was really used, which is less than the 150 asked for. The covered
    // area grows in proportion to it: at 140, for example, a side of 118 would have 118 * 140 /
    // 100 = 165.2.
    const float depth = window->DepthInHost().ToMM();
    EXPECT_LT(depth, 149);
    for (size_t side = 0; side < 4; side++)
      EXPECT_NEAR(BackgroundOf(*window->FrontHalf->SideFaces[side]) * 1000, covered[side] * depth / 100, 0.1);
  }
}

// The transform of a background isn't read from a file, so it must not depend on what the face has been before.
TEST(UpdateRoom, ResetsTheBackgroundOfAFloorThatLosesItsArea) {
  RoomStage stage;
  stage.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
  // The reference is kept through the deletions and their undoing, so the test also relies on the
  // floor keeping its face object.
  const ConstructionFace& floor = *stage.Room->Floor->Face;
  const auto fitted = floor.BackgroundRegion->Transform.GetMatrix();
  // If the fitted transform were the default one already, the comparison after the deletions would
  // prove nothing.
  ASSERT_NE(fitted, AffineTransform().GetMatrix());

  while (!stage.Room->Walls.empty()) stage.Edit(New<DeleteWallCommand>(*stage.Room, stage.Room->Walls[0]));
  ASSERT_TRUE(floor.Area.IsEmpty());
  EXPECT_EQ(floor.BackgroundRegion->Transform.GetMatrix(), AffineTransform().GetMatrix());

  while (stage.Commands.CanUndo()) stage.Undo();
  EXPECT_EQ(floor.BackgroundRegion->Transform.GetMatrix(), fitted);
}

// Two walls of one thickness in line, and a block against the shorter one.
TEST(UpdateRoom, CoversWhatLiesOnAJoinedFace) {
  RoomStage stage;
  stage.AddWalls({{0, 0}, {3000, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
  // The two faces are joined into one of 4 by 2.5 m. The longer wall carries all of its 10 m² and
  // the shorter one shows none. The block stands against the shorter wall, yet its 0.8 * 1 m² has
  // to be taken from the longer: 9.2.
  const ConstructionFace &longer = *stage.Room->Walls[0]->FrontFace, &shorter = *stage.Room->Walls[1]->FrontFace;
  EXPECT_NEAR(BackgroundOf(longer), 10, 0.001);
  EXPECT_EQ(BackgroundOf(shorter), 0);
  stage.AddBlock({3500, 100}, {800, 200, 1000});
  EXPECT_NEAR(BackgroundOf(longer), 9.2, 0.001);
  EXPECT_EQ(BackgroundOf(shorter), 0);
}

TEST(UpdateRoom, LeavesNothingOfACornerBlockBetweenWallsInLine) {
  // Runs from 3 to 343 degrees. None of these is a multiple of 90, so the walls never lie along an
  // axis and their coordinates are rounded, which makes it hard to tell that two walls are exactly
  // in line.
  for (float degrees = 3; degrees < 360; degrees += 17) {
    SCOPED_TRACE(degrees);
    const std::vector<Float2> corners = TurnAll({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, degrees);
    RoomStage stage;
    stage.AddWalls(corners);
    const Ref<Wall> wall = stage.Room->Walls[0];
    const BoxObjectPositionInfo place{Distance3::FromMM(0, 0, 500), {}, Distance3::FromMM(450, 450, 1000)};
    const auto creation = New<CreateCornerMuralCommand>(*stage.Room, place, nullptr, wall->EndKnot);
    stage.Edit(creation);
    const auto& faces = creation->NewCornerMural->Faces;
    // The front runs across the corner between two legs of 450 mm, so it is 0.45 * √2 = 0.636 m
    // wide, and it is 1 m high.
    EXPECT_NEAR(BackgroundOf(*faces[0]), 0.45 * std::sqrt(2), 0.001);

    // The middle of the room's diagonal, (2000, 1500) before turning. With the shared corner moved
    // there, the first two walls lie on one line and no corner is left for the block to fill.
    const Distance2 between = Distance2::FromMM(Float2::Lerp(corners[0], corners[2], 0.5f));
    stage.Edit(New<SetWallParametersCommand>(wall, between, wall->Thickness, *stage.Room));
    for (const Ref<ConstructionFace>& face : faces) EXPECT_TRUE(face->Area.IsEmpty());
    // The block has lost its area but not its faces, so undoing must fill the same face objects
    // again.
    stage.Undo();
    EXPECT_NEAR(BackgroundOf(*faces[0]), 0.45 * std::sqrt(2), 0.001);
  }
}

// A slope across a wall gives it a slanted cap, and a flat one takes all of its top.
TEST(UpdateRoom, KeepsWhatCoversTheCapsOfAWallUnderASlope) {
  // The slope starts 900 above the floor at the first wall and rises along this one, which is 3000
  // long and 2500 high. At 45 degrees it reaches the top after 1600, so part of the top remains.
  // At 10 degrees it has risen by about 529 at the far end, to 1429, and the whole top is cut
  // away.
  for (const auto& [degrees, topUnderSlope] : {std::pair(45.0f, true), std::pair(10.0f, false)}) {
    SCOPED_TRACE(degrees);
    RoomStage stage;
    stage.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
    const Ref<Wall> wall = stage.Room->Walls[1];
    // A copy, as the wall's own list may change under the slope and is compared with this one at
    // the end.
    const std::vector<Ref<ConstructionFace>> caps = wall->AdditionalFaces;
    // The top is the cap whose normal points up the most.
    const Ref<ConstructionFace> top =
        *std::ranges::max_element(caps, {}, [](const auto& cap) { return cap->CoordinateSpace->Normal.Z; });
    // A covering of its own makes it visible whether the background outlives the time in which the
    // cap has no area.
    top->BackgroundRegion = New<TexturedSurfaceRegion>(top->Area, AffineTransform(), New<SurfaceMaterial>());
    const double covered = top->Area.CalculateArea();

    const auto slope = New<CreateRoofBevelCommand>(*stage.Room, Distance::FromMM(900), Angle::FromDegrees(degrees));
    stage.Commands.Do(slope);
    DoAndCommit(stage.Commands,
                BindingHelper::MakeObjectBindingCommand(*stage.Room, stage.Room->Walls[0],
                                                        New<RoofBevelBindingChild>(slope->NewRoofBevel)));
    stage.Frame();
    EXPECT_EQ(!top->BackgroundRegion->OriginalArea.IsEmpty(), topUnderSlope);

    // The wall turns and turns back while the slope is there.
    DoAndCommit(stage.Commands,
                New<SetWallParametersCommand>(wall, Distance2::FromMM(5000, 3000), wall->Thickness, *stage.Room));
    stage.Frame();
    // A frame after each undo lets the updates work on the states in between too, not just on the
    // last one.
    while (stage.Commands.CanUndo()) {
      stage.Commands.Undo();
      stage.Frame();
    }
    std::vector<Ref<ConstructionFace>> shown = wall->AdditionalFaces;
    // Caps without an area may stay in the wall's list, so they are left out. The rest must be the
    // first caps again, in their old order, and not new faces that look alike.
    std::erase_if(shown, [](const Ref<ConstructionFace>& cap) { return cap->Area.IsEmpty(); });
    EXPECT_EQ(shown, caps);
    EXPECT_NEAR(top->CoordinateSpace->Normal.Z, 1, 0.001);
    EXPECT_NEAR(top->BackgroundRegion->OriginalArea.CalculateArea(), covered, 1);
  }
}

TEST(UpdateRoom, TellsOnlyWhatLooksDifferent) {
  RoomStage stage;
  stage.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
  const Ref<Wall> wall = stage.Room->Walls[0];
  const Ref<Aperture> window = stage.AddAperture(wall, {1200, 1200}, 500, 1000);

  WeakEventHandle handle;
  std::vector<Ref<ModelObject>> heard;
  // Subscribed after the room has been set up, so that what is heard comes from moving the window.
  // One list for all kinds also shows their order.
  const auto listen = [&](auto& updates) {
    updates.Invalidated().Subscribe(handle, [&](const auto& item) { heard.push_back(item); });
  };
  listen(stage.Updates->Wall());
  listen(stage.Updates->Floor());
  listen(stage.Updates->Ceiling());
  listen(stage.Updates->ConstructionFace());
  listen(stage.Updates->Aperture());

  const Ref<Binding> binding = BindingExtensions::TryGetParentBinding(*window, *stage.Room);
  DoAndCommit(stage.Commands, New<SetApertureRelativeDistanceCommand>(binding, Distance2::FromMM(700, 0)));
  stage.Frame();
  // Sliding the window changes the hole in its wall, so wall and window are told, in this order.
  // Floor and ceiling look the same and stay silent, and no face is told on its own.
  EXPECT_EQ(heard, (std::vector<Ref<ModelObject>>{wall, window}));
  // The origin is at the top of the window: 1000 above the floor plus a height of 1200 makes 2200.
  EXPECT_TRUE(window->FrontHalfCoordinateSpace().OriginNative.EpsilonEquals({700, 0, 2200}, 0.01f));
}

// A drag that is committed in a later frame, without another step.
TEST(UpdateRoom, BringsBoundElementsAlongAfterACommit) {
  RoomStage stage;
  stage.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
  const Ref<Wall> wall = stage.Room->Walls[0];
  const Ref<Aperture> window = stage.AddAperture(wall, {1200, 1200}, 500, 1000);
  const Float3 before = window->FrontHalfCoordinateSpace().OriginNative;

  for (const float y : {-100.0f, -200.0f}) {
    stage.Commands.Do(New<WallMoveCommand>(wall, stage.Room->Floor, stage.Room->Ceiling, Distance2::FromMM(0, y),
                                           Distance2::FromMM(4000, y)));
    stage.Frame();
    // While the wall is dragged without a commit, the window stays exactly where it was.
    EXPECT_EQ(window->FrontHalfCoordinateSpace().OriginNative, before);
  }
  stage.Commands.Commit();
  stage.Frame();
  // The window follows by the whole drag of 200, not by the last step of 100. The wall keeps its
  // length, so its front is still 10 m² less the window's 1.2 * 1.2.
  EXPECT_TRUE(window->FrontHalfCoordinateSpace().OriginNative.EpsilonEquals(before - Float3(0, 200, 0), 0.01f));
  EXPECT_NEAR(BackgroundOf(*wall->FrontFace), 10 - 1.44, 0.001);
}

// Puts the object into the room without a binding and without telling the updates. The caller has
// to do both before the next frame.
Ref<RoomObject> AddObject(RoomStage& stage, Float3 location) {
  const Ref<RoomObject> object = New<RoomObject>(New<RoomObjectData>());
  object->Position->Location = Distance3::FromMM(location);
  stage.Room->Objects.push_back(object);
  return object;
}

TEST(UpdateRoom, TurnsBoundObjectsWithTheirWall) {
  RoomStage stage;
  const Ref<Wall> wall = AddWalls(*stage.Room, {{0, 0}, {2000, 0}}, Outline::Open).front();
  const Ref<RoomObject> object = AddObject(stage, {1000, 500, 0});
  const Ref<RoomObject> follower = AddObject(stage, {1000, 600, 0});
  // The object has two parents, the wall and its own follower. The update has to come to an end
  // despite the cycle, with the wall deciding where the object goes.
  stage.Room->Bindings = {
      New<Binding>(New<WallBindingParent>(wall), New<RoomObjectBindingChild>(object)),
      New<Binding>(New<RoomObjectBindingParent>(object), New<RoomObjectBindingChild>(follower)),
      New<Binding>(New<RoomObjectBindingParent>(follower), New<RoomObjectBindingChild>(object))};  // a cycle
  for (const Ref<RoomObject>& placed : {object, follower}) stage.Updates->RoomObject().NotifyAdded(placed);
  stage.Updates->Wall().NotifyAdded(wall);
  stage.Frame();

  wall->EndKnot->Location = Distance2::FromMM(0, 2000);
  // The knot was moved directly and not by a command, so the knot and its wall have to be reported
  // by hand.
  stage.Updates->WallKnot().NotifyInvalidated(wall->EndKnot);
  stage.Updates->Wall().NotifyInvalidated(wall);
  stage.Frame();
  // The wall turns by 90 degrees around its start at the origin, which takes (x, y) to (-y, x). So
  // (1000, 500) goes to (-500, 1000) and the follower from (1000, 600) to (-600, 1000).
  EXPECT_NEAR(object->Position->Rotation.ToDegrees(), 90, 0.001);
  EXPECT_TRUE(object->Position->Location.ToMM().EpsilonEquals({-500, 1000, 0}, 0.1f));
  EXPECT_TRUE(follower->Position->Location.ToMM().EpsilonEquals({-600, 1000, 0}, 0.1f));
}

// An object's place is stored relative to the middle of its wall's face, which a slope or a new room height moves.
TEST(UpdateRoom, LeavesObjectsAtTheirHeightWhenTheirWallGetsAnother) {
  RoomStage stage;
  stage.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
  const Ref<RoomObject> object = AddObject(stage, {1000, 200, 400});
  stage.Room->Bindings = {
      New<Binding>(New<WallBindingParent>(stage.Room->Walls[0]), New<RoomObjectBindingChild>(object))};
  stage.Updates->RoomObject().NotifyAdded(object);
  stage.Updates->Wall().NotifyInvalidated(stage.Room->Walls[0]);
  stage.Frame();

  DoAndCommit(stage.Commands, New<SetWallHeightCommand>(*stage.Room, Distance::FromMM(1500)));
  stage.Frame();
  // Lowering the room from 2500 to 1500 moves the middle of the face from 1250 to 750. The object
  // at 400 was 850 below it and must now be 350 below. Had the old offset been kept, it would end
  // up at -100.
  EXPECT_TRUE(object->Position->Location.ToMM().EpsilonEquals({1000, 200, 400}, 0.1f));
}

// An element that can't be updated doesn't keep the others from being updated, nor the events from being raised.
TEST(UpdateRoom, SkipsWhatItCannotUpdate) {
  RoomStage stage;
  stage.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
  struct Log : IOrvLoggerOutput {
    void EmitLogString(LogLevel, const std::string& line) override { Text += line + "\n"; }
    std::string Text;
  };
  const auto log = std::make_shared<Log>();
  OrvLogger::InitializeLogger(log);
  // A corner block without a corner, which makes its update fail.
  const Ref<CornerMural> unbound = New<CornerMural>(nullptr);
  stage.Room->Murals.push_back(unbound);
  WeakEventHandle handle;
  int added = 0;
  stage.Updates->Mural().Added().Subscribe(handle, [&](const Ref<Mural>&) { added++; });
  stage.Updates->Mural().NotifyAdded(unbound);
  // Adding the block also brings the update that deals with the unbound one reported before. Both
  // are in the same run, so the failure of the first could hold up the second.
  const Ref<Mural> block = stage.AddBlock({2000, 1500}, {1000, 500, 800});
  EXPECT_EQ(added, 2);
  EXPECT_NE(log->Text.find("tessor::CornerMural can't be updated: "), std::string::npos) << log->Text;
  // The block that could be updated has its full top of 1 * 0.5 m², and the floor has lost as
  // much.
  EXPECT_NEAR(BackgroundOf(*block->TopFace), 0.5, 0.001);
  EXPECT_NEAR(BackgroundOf(*stage.Room->Floor->Face), 11.5, 0.001);
}

}  // namespace
}  // namespace tessor
