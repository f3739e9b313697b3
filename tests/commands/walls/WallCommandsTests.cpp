/*
 * Runs the commands that draw, join, move, turn round and delete walls, and those that change the
 * height of a room or a slope, and checks the model after doing, undoing and redoing them. Rooms
 * come from the fixture, which draws wall by wall into an empty one, from RoomStage or from a
 * recording. The tests then add what hangs on the walls and compare places, sizes or lists of
 * references with what they were before. Walls are joined end to start, which is why some run the
 * other way than they were drawn.
 */
#include "commands/walls/WallCommands.h"

#include <gtest/gtest.h>

#include "commands/RoomStage.h"
#include "commands/core/CommandsManager.h"
#include "commands/elements/DeleteCommands.h"
#include "commands/elements/RoomObjectCommands.h"
#include "commands/walls/ReverseOutlineCommand.h"
#include "geometry/Convert.h"
#include "geometry/Point2DCollection.h"
#include "model/RecordedRooms.h"
#include "model/derived/ApertureExtensions.h"
#include "model/derived/RoomExtensions.h"
#include "model/products/Grout.h"
#include "model/room/Bindings.h"
#include "model/room/RoomVerifier.h"
#include "model/room/WallChain.h"
#include "model/tiling/RegionPlace.h"
#include "model/tiling/Tilings.h"

namespace tessor {
namespace {

struct WallCommands : testing::Test {
  // Draws one wall, 150 thick, as a step of undo of its own. The wall returned can run against
  // start and end, since the command turns it to suit the wall it meets.
  Ref<Wall> Draw(Distance2 start, Distance2 end, bool doNotAttachOpenWalls = false) {
    const auto drawn = New<CreateAttachedWallCommand>(*Drawn, start, end, Distance::FromMM(150), doNotAttachOpenWalls);
    DoAndCommit(Commands, drawn);
    EXPECT_TRUE(RoomVerifier::VerifyWallsConnections(*Drawn));
    return drawn->NewWall;
  }

  Ref<Room> Drawn = New<Room>(Distance::FromMM(2500));
  CommandsManager Commands{New<UpdatesManager>()};
};

TEST_F(WallCommands, DrawWallsInTheDirectionOfTheirNeighbours) {
  const Ref<Wall> first = Draw(Mm(0, 0), Mm(2000, 0));
  // Drawn away from the start of the first wall, but it has to end there to come before it, so it
  // runs from (0, 2000) to (0, 0).
  const Ref<Wall> before = Draw(Mm(0, 0), Mm(0, 2000));
  EXPECT_EQ(WallExtensions::PreviousWall(*first), before);
  EXPECT_EQ(before->StartKnot->Location, Mm(0, 2000));
  const Ref<Wall> after = Draw(Mm(2000, 2000), Mm(2010, 10));
  EXPECT_EQ(WallExtensions::NextWall(*first), after) << "ends that are 20 mm apart are joined";

  // The last argument leaves its far end loose although the wall drawn second starts at that very
  // point. JoinKnotsCommand then closes the ring: first, after, open, before.
  const Ref<Wall> open = Draw(Mm(2000, 2000), Mm(0, 2000), true);
  EXPECT_EQ(WallExtensions::PreviousWall(*open), after);
  EXPECT_FALSE(WallExtensions::NextWall(*open)) << "only where the drawing began";
  DoAndCommit(Commands, New<JoinKnotsCommand>(*Drawn, As<WallKnot1>(before->StartKnot), As<WallKnot1>(open->EndKnot),
                                              Mm(0, 2000)));
  EXPECT_TRUE(RoomExtensions::IsClosed(*Drawn));
  EXPECT_EQ(WallExtensions::NextWall(*open), before);
}

// Both ends of the new wall meet the starts of other walls. Walls join end to start, so only one end can be joined.
TEST_F(WallCommands, JoinOneEndWhereBothWouldBeStarts) {
  const Ref<Wall> first = Draw(Mm(0, 0), Mm(0, 2000)), second = Draw(Mm(3000, 0), Mm(3000, 2000));
  // Turned to run from (3000, 0) to (0, 0), it ends where the first wall starts. Its own start
  // then lies on the start of the second wall, and two starts can't be joined.
  const Ref<Wall> between = Draw(Mm(0, 0), Mm(3000, 0));
  EXPECT_EQ(WallExtensions::NextWall(*between), first);
  EXPECT_FALSE(WallExtensions::PreviousWall(*between));
  EXPECT_THROW(DoAndCommit(Commands, New<JoinKnotsCommand>(*Drawn, As<WallKnot1>(first->EndKnot),
                                                           As<WallKnot1>(second->EndKnot), Mm(0, 0))),
               InvalidOperationError);
}

TEST_F(WallCommands, ReportWhatADragReaches) {
  const Ref<Room> room = LoadRoom("u-shape");
  const Ref<UpdatesManager> updates = New<UpdatesManager>();
  CommandsManager commands(updates);
  std::vector<Ref<Wall>> walls;
  std::vector<Ref<WallKnot>> knots;
  WeakEventHandle handle;
  // Every call is recorded, so a wall that is reported twice makes the comparison below fail.
  updates->Wall().Invalidated().Subscribe(handle, [&](const Ref<Wall>& wall) { walls.push_back(wall); });
  updates->WallKnot().Invalidated().Subscribe(handle, [&](const Ref<WallKnot>& knot) { knots.push_back(knot); });

  const Ref<Wall> wall = room->Walls[4];
  // Ten steps of 10 without a commit between them, as in a drag. The events are raised after them,
  // and each wall that was reached is expected once, not ten times.
  for (int step = 1; step <= 10; step++)
    commands.Do(New<WallMoveCommand>(wall, room->Floor, room->Ceiling, wall->StartKnot->Location + Mm(0, 10),
                                     wall->EndKnot->Location + Mm(0, 10)));
  updates->UpdateConnectorsAndRaiseEvents(*room);
  commands.Commit();
  std::ranges::sort(walls);
  // Walls 2 to 6: the dragged one, which is 4, and two on either side. Both lists are sorted
  // because the order of the events doesn't matter.
  std::vector<Ref<Wall>> reached(room->Walls.begin() + 2, room->Walls.begin() + 7);
  std::ranges::sort(reached);
  EXPECT_EQ(walls, reached) << "two walls on either side";
  EXPECT_EQ(knots.size(), 4);

  commands.Undo();
  EXPECT_FALSE(commands.CanUndo());
  EXPECT_EQ(wall->StartKnot->Location, Mm(4000, 1500));
}

// An outline that was drawn clockwise, with a door in its second wall.
TEST(ReverseOutlineCommand, TurnsARoomThatWasDrawnInsideOut) {
  for (const Outline outline : {Outline::Open, Outline::Closed}) {
    RoomStage stage;
    Room& room = *stage.Room;
    const std::vector<Ref<Wall>> walls = AddWalls(room, {{0, 0}, {0, 3000}, {4000, 3000}, {4000, 0}}, outline);
    stage.Rebuild();
    const Ref<Aperture> door = stage.AddAperture(walls[1], {900, 2000}, 500, 0);
    const BoxObjectPositionInfo corner{{}, {}, Distance3::FromMM(300, 1000, 900)};
    const auto creation = New<CreateCornerMuralCommand>(room, corner, nullptr, walls[1]->EndKnot);
    stage.Edit(creation);
    const BoxObjectPositionInfo& block = *creation->NewCornerMural->Position;
    // Its back is at 2650 + 200 = 2850, on the inner side of the wall, whose body takes up the 150
    // from there to 3000.
    const BoxObjectPositionInfo place{Distance3::FromMM(1000, 2650, 400), {}, Distance3::FromMM(600, 400, 800)};
    const auto placing = New<CreateRoomObjectCommand>(room, place, New<RoomObjectData>());
    stage.Edit(placing);
    const Ref<RoomObject> object = placing->NewRoomObject;
    stage.Edit(BindingHelper::MakeObjectBindingCommand(room, walls[1], New<RoomObjectBindingChild>(object)));
    ASSERT_FALSE(RoomExtensions::IsClockwiseWindingOrder(room));
    // 500 to the door's near side and half of its 900 make 950; 3000 less half of the wall's
    // thickness makes 2925. Once the body is on the other side, Y is 3075.
    const Float3 middle = ApertureExtensions::GetCenter(*door);
    EXPECT_NEAR(middle.X, 950, 0.1f);
    EXPECT_NEAR(middle.Y, 2925, 0.1f);

    DoAndCommit(stage.Commands, New<ReverseOutlineCommand>(room));
    stage.Frame();
    EXPECT_TRUE(RoomExtensions::IsClockwiseWindingOrder(room));
    EXPECT_TRUE(RoomVerifier::VerifyWallsConnections(room));
    // The list itself has to follow the new direction, not the knots alone.
    EXPECT_EQ(RoomExtensions::EnumerateWallsInDirectOrder(room), room.Walls);
    EXPECT_TRUE(ApertureExtensions::GetCenter(*door).EpsilonEquals(middle + Float3(0, 150, 0), 0.1f))
        << "in the same place of the wall, whose body is on the other side now";
    EXPECT_EQ(block.Scale, Distance3::FromMM(1000, 300, 900)) << "as long as before along each of the two walls";
    EXPECT_TRUE(object->Position->Location.ToMM().EpsilonEquals(place.Location.ToMM(), 0.1f));
    // The cosine makes angles equal that differ by full turns.
    EXPECT_NEAR(std::cos((object->Position->Rotation - place.Rotation).ToRadians()), 1, 1e-5);

    DoAndCommit(stage.Commands, New<ReverseOutlineCommand>(room));
    stage.Frame();
    EXPECT_EQ(room.Walls, walls);
    EXPECT_TRUE(ApertureExtensions::GetCenter(*door).EpsilonEquals(middle, 0.1f));
    EXPECT_EQ(block.Scale, corner.Scale);
  }
}

// What the room sees of a wall stays there, and nothing is left outside.
TEST(TurnBodiesOutwardsCommand, KeepsCoveringsInside) {
  for (const bool isInsideOut : {true, false}) {
    SCOPED_TRACE(isInsideOut);
    RoomStage stage;
    std::vector<Float2> corners{{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}};
    if (isInsideOut) std::ranges::reverse(corners);
    stage.AddWalls(corners);
    // A copy, so an index means the same wall even if the command reorders the room's list.
    const std::vector<Ref<Wall>> walls = stage.Room->Walls;
    const auto cover = [&](const Ref<ConstructionFace>& face, float size) {
      const auto tiles =
          New<TiledSurfaceRegion>(face->BackgroundRegion->OriginalArea, face->BackgroundRegion->Transform,
                                  MakeSchema(size, size), GroutFactory::GetDefaultGrout());
      tiles->FinalArea = face->Area;
      tiles->StartingPointOffset = GetStartAtKeyPoint(*tiles, KeyPoint::BottomLeft);
      face->BackgroundRegion = tiles;
    };
    cover(walls[0]->BackFace, 130);
    cover(walls[1]->FrontFace, 170);
    cover(walls[2]->FrontFace, 170);
    cover(walls[2]->BackFace, 130);
    const auto placement = AffineTransform::CreateTransform(800, 600, 0.2, {1200, 900});
    const auto area = New<EmptyRegion>(Area(-0.5, -0.5, 1, 1).Transform(placement), placement);
    walls[1]->FrontFace->AddRegion(area);
    // The coverings and the area were put into the model directly, without commands, so the single
    // undo below reaches the turning alone.
    stage.Rebuild();
    // Which region lies on which face and where its tiling starts, to compare the state before the
    // command with that after undo and redo.
    const auto getPlaces = [&] {
      std::vector<std::pair<Ref<SurfaceRegion>, Distance2>> places;
      for (const Ref<Wall>& wall : walls)
        for (const auto& face : {wall->FrontFace, wall->BackFace})
          places.emplace_back(face->BackgroundRegion, face->BackgroundRegion->StartingPointOffset);
      return places;
    };
    const auto getCorners = [&] {  // of the drawn area, in the room
      std::vector<Float3> corners;
      for (const Point2D& corner : area->OriginalArea.GetBounds().GetBoundPoints())
        corners.push_back(walls[1]->FrontFace->CoordinateSpace->ToGlobalSpace(Geom2D::Convert::Cast(corner)));
      // A face that is turned round can give its corners in another order, so they are sorted
      // before they are compared.
      std::ranges::sort(corners, {}, [](Float3 p) { return std::tuple(p.X, p.Y, p.Z); });
      return corners;
    };
    const auto before = getPlaces();
    const std::vector<Float3> areaBefore = getCorners();

    stage.Edit(New<TurnBodiesOutwardsCommand>(*stage.Room));
    // The tile sizes tell where a covering came from. In the room that is inside out, the 130 on
    // the backs comes to the front of the first and third wall; the second has no tiles on its
    // back and keeps its 170. The right way round, the fronts stay as they are and the 130 outside
    // goes.
    const float insides[] = {isInsideOut ? 130.0f : 0, 170, isInsideOut ? 130.0f : 170, 0};
    for (size_t i = 0; i < walls.size(); i++) {
      const auto inside = As<TiledSurfaceRegion>(walls[i]->FrontFace->BackgroundRegion);
      EXPECT_EQ(inside ? inside->TilingSchema->TileSize().X.ToMM() : 0, insides[i]) << i;
      if (inside) {
        EXPECT_EQ(As<BaseTilingSchema>(inside->TilingSchema)->StartsAt(KeyPoint::BottomLeft, GetTilingPlace(*inside)),
                  std::pair(true, true))
            << i;
      }
      EXPECT_TRUE(As<EmptyRegion>(walls[i]->BackFace->BackgroundRegion)) << i;
    }
    const std::vector<Float3> areaAfter = getCorners();
    for (size_t i = 0; i < areaBefore.size(); i++)
      EXPECT_TRUE(areaAfter[i].EpsilonEquals(areaBefore[i], 0.01f)) << areaAfter[i].ToString();
    const auto after = getPlaces();
    for (int i = 0; i < 2; i++) {
      stage.Undo();
      EXPECT_EQ(getPlaces(), before);
      stage.Commands.Redo();
      stage.Frame();
      EXPECT_EQ(getPlaces(), after);
    }
  }
}

TEST(DeleteCommands, TakeEverythingBoundAlong) {
  const Ref<Room> room = LoadRoom("attic");
  const auto add = [&](Ref<Mural> mural) {
    room->Murals.push_back(mural);
    return mural;
  };
  // The holder is the parent and the plugged object its child, and deletion follows the bindings
  // from parent to child.
  const auto plug = [&](const Ref<RoomObject>& holder, const Ref<RoomObject>& plugged) {
    room->Bindings.push_back(New<Binding>(New<RoomObjectSocketBindingParent>(holder, New<Punkt>()),
                                          New<RoomObjectPinBindingChild>(plugged, New<Punkt>())));
  };
  const Ref<Mural> corner = add(New<CornerMural>(nullptr)), boxing = add(New<CornerMural>(nullptr));
  room->Bindings.push_back(
      New<Binding>(New<WallKnotBindingParent>(room->Walls[0]->EndKnot), New<CornerMuralBindingChild>(corner)));
  for (int i = 0; i < 3; i++) room->Objects.push_back(New<RoomObject>(New<RoomObjectData>()));
  const std::vector<Ref<RoomObject>> objects = room->Objects;
  plug(objects[0], objects[1]);
  plug(objects[1], objects[2]);
  plug(objects[2], objects[0]);  // a cycle, as an old file may contain
  room->Bindings.push_back(
      New<Binding>(New<RoomObjectBindingParent>(objects[2]), New<SanitaryMuralBindingChild>(boxing)));

  const Ref<UpdatesManager> updates = New<UpdatesManager>();
  CommandsManager commands(updates);
  const std::vector<Ref<Binding>> bindings = room->Bindings;
  // From the first object the bindings lead to the second, to the third with the boxing, and back
  // to the first, so the search has to end at what it has already found. The corner hangs on a
  // wall and stays.
  DoAndCommit(commands, RoomObjectDeleteCommandMaker::CreateRoomObjectDeleteCommand(*room, objects[0]));
  EXPECT_TRUE(room->Objects.empty());
  EXPECT_EQ(room->Murals, std::vector{corner});
  DoAndCommit(commands, WallDeleteCommandMaker::CreateWallDeleteCommand(room->Walls[0], *room));
  EXPECT_TRUE(room->Murals.empty());
  EXPECT_EQ(room->RoofBevels.size(), 2);
  EXPECT_EQ(room->Bindings.size(), 2) << "of the other slopes";
  commands.Undo();
  commands.Undo();
  EXPECT_EQ(room->Bindings, bindings);
  EXPECT_EQ(room->Objects, objects);
}

TEST(SetWallHeight, AreasStayWhereTheyAreAboveTheFloorAndTheFootOfASlope) {
  RoomStage stage;
  stage.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
  const Ref<RoofBevel> slope = stage.AddSlope(stage.Room->Walls[0], 1200, 45);
  const std::array faces{slope->FrontFace, stage.Room->Walls[2]->FrontFace};
  std::vector<double> before;
  for (const Ref<ConstructionFace>& face : faces) {
    // Y grows downwards on a face, so MaxY is the floor, or the foot of the slope. The area's
    // lower edge is at bottom - 700 + 400, which is 300 above it.
    const double bottom = face->Area.GetBounds().MaxY();
    const auto placement = AffineTransform::CreateTransform(600, 400, 0, {1500, bottom - 500});
    face->AddRegion(New<EmptyRegion>(Area(1200, bottom - 700, 600, 400), placement), ConstructionFace::OnTop);
    before.push_back(face->Regions()[0]->OriginalArea.GetBounds().Y);
  }
  const Ref<CommandBase> corrections[] = {
      New<SetWallHeightCommand>(*stage.Room, Distance::FromMM(2700)),
      New<SetWallHeightCommand>(*stage.Room, Distance::FromMM(2350)),
      New<SetRoofBevelAngleCommand>(*stage.Room, slope, Angle::FromDegrees(50)),
      New<SetRoofBevelMountingHeightCommand>(*stage.Room, slope, Distance::FromMM(1400)),
  };
  for (const Ref<CommandBase>& correction : corrections) {
    stage.Edit(correction);
    for (const Ref<ConstructionFace>& face : faces) {
      const SurfaceRegion& area = *face->Regions()[0];
      EXPECT_NEAR(face->Area.GetBounds().MaxY() - area.OriginalArea.GetBounds().MaxY(), 300, 0.01);
      EXPECT_NEAR(area.FinalArea.CalculateArea(), 600 * 400, 1);
    }
  }
  for (size_t i = 0; i < std::size(corrections); i++) stage.Undo();
  for (size_t i = 0; i < faces.size(); i++) EXPECT_EQ(faces[i]->Regions()[0]->OriginalArea.GetBounds().Y, before[i]);
}

TEST(SetWallHeight, AShaftStillReachesTheCeiling) {
  RoomStage stage;
  stage.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
  const Ref<Mural> shaft = stage.AddBlock({200, 200}, {400, 400, 2500}),
                   ledge = stage.AddBlock({2000, 100}, {900, 200, 1200});
  const Ref<Mural> beam = stage.AddBlock({3000, 1500}, {200, 3000, 2500});
  // Made 2500 high and then cut to 300 around 2350, so it hangs from 2200 to 2500. It reaches as
  // high as the shaft but not down to the floor, and isn't expected to follow the ceiling.
  beam->Position->SetScaleZ(Distance::FromMM(300));
  beam->Position->Location.Z = Distance::FromMM(2350);
  stage.Rebuild();
  const auto getBottom = [&] { return shaft->Faces[0]->Area.GetBounds().MaxY(); };
  const auto placement = AffineTransform::CreateTransform(200, 500, 0, {0, getBottom() - 1000});
  const auto tiles = New<EmptyRegion>(Area(-100, getBottom() - 1250, 200, 500), placement);
  shaft->Faces[0]->AddRegion(tiles, ConstructionFace::OnTop);
  const auto expectHeights = [&](float room) {
    EXPECT_NEAR(getBottom() - tiles->OriginalArea.GetBounds().MaxY(), 750, 0.1);
    EXPECT_EQ(shaft->Position->Scale.Z, Distance::FromMM(room));
    EXPECT_EQ(shaft->Position->Location, Distance3::FromMM(200, 200, room / 2));
    EXPECT_NEAR(shaft->Faces[0]->Area.GetBounds().Height, room, 0.1);
    EXPECT_EQ(ledge->Position->Scale.Z, Distance::FromMM(1200));
    EXPECT_EQ(beam->Position->Location.Z, Distance::FromMM(2350));
  };
  // 251 is less than the 750 at which the area's lower edge lies, so the area is above the ceiling
  // for a while and still has to keep its height.
  for (const float height : {2510.f, 251.f, 2480.f}) {
    stage.Edit(New<SetWallHeightCommand>(*stage.Room, Distance::FromMM(height)));
    expectHeights(height);
  }
  stage.Undo();
  expectHeights(251);
  stage.Commands.Redo();
  stage.Frame();
  expectHeights(2480);
}

TEST(SetWallHeight, ASlopeKeepsItsDepthOrItsAngleWhicheverWasGivenLast) {
  RoomStage stage;
  stage.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
  const Ref<RoofBevel> slope = stage.AddSlope(stage.Room->Walls[0], 1000, 45);
  const auto setHeight = [&](float height) {
    stage.Edit(New<SetWallHeightCommand>(*stage.Room, Distance::FromMM(height)));
  };
  // From here on the depth is what was given last, so it has to hold while the room gets lower and
  // higher.
  stage.Edit(New<SetRoofBevelDepthCommand>(*stage.Room, slope, Distance::FromMM(1600)));
  for (const float height : {2380.f, 1400.f, 2600.f}) {  // below 1500, the slope goes down with the wall
    setHeight(height);
    EXPECT_NEAR(slope->Depth().ToMM(), 1600, 0.1) << height;
  }
  EXPECT_NEAR(slope->GetMountingHeight(stage.Room->WallHeight).ToMM(), 1500, 0.1);

  const Angle angle = slope->Angle;  // another mounting height keeps it, so the depth is no longer what was given
  stage.Edit(New<SetRoofBevelMountingHeightCommand>(*stage.Room, slope, Distance::FromMM(700)));
  setHeight(2500);
  EXPECT_NEAR(slope->Angle.ToDegrees(), angle.ToDegrees(), 0.001);
  // These two take back the height and the mounting height, so the depth is again the value that
  // was given last.
  stage.Undo();
  stage.Undo();

  stage.Edit(New<SetRoofBevelAngleCommand>(*stage.Room, slope, Angle::FromDegrees(50)));
  setHeight(2400);
  EXPECT_NEAR(slope->Angle.ToDegrees(), 50, 0.001);
  stage.Undo();
  stage.Undo();
  // The angle of 50 is undone together with the fact that it was given last, so the depth of 1600
  // holds again.
  setHeight(2400);
  EXPECT_NEAR(slope->Depth().ToMM(), 1600, 0.1);
}

}  // namespace
}  // namespace tessor
