/*
 * Checks how walls are joined at knots and parted again, and what can be asked about a wall from
 * one of its knots. The walls come from AddWalls or from a recorded room, and after a change
 * RoomVerifier confirms that walls and knots still agree. A wall and a knot that don't belong
 * together must lead to an InvalidOperationError.
 */
#include "model/room/WallTools.h"

#include <gtest/gtest.h>

#include "model/AddWalls.h"
#include "model/RecordedRooms.h"
#include "model/derived/WallExtensions.h"
#include "model/room/RoomVerifier.h"
#include "model/room/WallChain.h"

namespace tessor {
namespace {

// A room with one wall from (0, 0) to (2000, 0), and one from (5000, 0) to (5000, 2000) that isn't joined yet.
struct TwoWalls {
  // Has to stay the first member: members are initialised in the order of their declaration, and
  // both calls of AddWalls below draw into this room.
  Ref<Room> Drawn = New<Room>(Distance::FromMM(2500));
  Ref<Wall> First = AddWalls(*Drawn, {{0, 0}, {2000, 0}}, Outline::Open)[0];
  Ref<Wall> Second = AddWalls(*Drawn, {{5000, 0}, {5000, 2000}}, Outline::Open)[0];
};

TEST(WallTools, JoinsAndPartsWalls) {
  TwoWalls atEnd;
  // The joined wall gives way, not the knot: the start of Second moves from (5000, 0) to (2000,
  // 0).
  WallTools::AddWall(atEnd.First->EndKnot, atEnd.Second);
  EXPECT_TRUE(RoomVerifier::VerifyWallsConnections(*atEnd.Drawn));
  EXPECT_EQ(WallExtensions::NextWall(*atEnd.First), atEnd.Second);
  EXPECT_EQ(atEnd.Second->StartKnot->Location, Distance2::FromMM(2000, 0));
  EXPECT_EQ(WallTools::GetWalls(*atEnd.First->EndKnot), (std::vector{atEnd.First, atEnd.Second}));

  TwoWalls atStart;
  WallTools::AddWall(atStart.First->StartKnot, atStart.Second);
  EXPECT_TRUE(RoomVerifier::VerifyWallsConnections(*atStart.Drawn));
  EXPECT_EQ(WallExtensions::PreviousWall(*atStart.First), atStart.Second);

  const Ref<Room> room = LoadRoom("rectangle");
  const Ref<Wall> wall = room->Walls[1], next = room->Walls[2];
  // Walls 0 and 1 already meet at this knot, so it takes no third wall.
  EXPECT_THROW(WallTools::AddWall(wall->StartKnot, New<Wall>()), InvalidOperationError);
  // The wall leaves both knots before it leaves the room's list, and the room is verified only
  // after all three steps.
  WallTools::RemoveWall(wall->StartKnot, *wall);
  WallTools::RemoveWall(wall->EndKnot, *wall);
  std::erase(room->Walls, wall);
  EXPECT_TRUE(RoomVerifier::VerifyWallsConnections(*room));
  // The ring is open now, so the order begins with the wall behind the gap.
  EXPECT_EQ(RoomExtensions::EnumerateWallsInDirectOrder(*room).front(), next);
  EXPECT_EQ(next->StartKnot->Location, wall->EndKnot->Location);
}

TEST(WallTools, KnowsTheDirectionOfAWallOnceItHasANeighbour) {
  using enum WallTools::WallDrawDirection;
  TwoWalls room;
  const Wall& wall = *room.First;
  EXPECT_EQ(WallTools::GetDrawDirection(wall, *wall.StartKnot), Unknown);
  WallTools::AddWall(room.First->EndKnot, room.Second);
  EXPECT_EQ(WallTools::GetDrawDirection(wall, *wall.StartKnot), Outgoing);
  EXPECT_EQ(WallTools::GetDrawDirection(wall, *wall.EndKnot), Incoming);
  EXPECT_THROW(WallTools::GetDrawDirection(wall, *room.Second->EndKnot), InvalidOperationError);
}

TEST(WallTools, FindsTheOtherEndAndTheOtherWall) {
  const Ref<Room> room = LoadRoom("rectangle");
  const Ref<Wall> wall = room->Walls[0], next = room->Walls[1], opposite = room->Walls[2];
  const Ref<WallKnot2> joint = As<WallKnot2>(wall->EndKnot);
  EXPECT_EQ(WallTools::GetAnotherKnot(*wall, *joint), wall->StartKnot);
  EXPECT_EQ(WallTools::GetAnotherWall(*joint, *wall), next);
  EXPECT_EQ(WallTools::GetAnotherWall(*joint, *next), wall);
  EXPECT_THROW(WallTools::GetAnotherKnot(*opposite, *joint), InvalidOperationError);
  EXPECT_THROW(WallTools::GetAnotherWall(*joint, *opposite), InvalidOperationError);
}

TEST(WallTools, MeasuresTheAngleOnTheRoomSide) {
  // End is where the second wall ends; it starts at (2000, 0). An End of (2000, 2000) gives 90°,
  // its mirror image (2000, -2000) gives 270° and not 90° again, so the side counts.
  const struct {
    Float2 End;
    float Degrees;
  } cases[] = {{{4000, 0}, 180}, {{2000, 2000}, 90}, {{2000, -2000}, 270}, {{1000, 1000}, 45}};
  for (const auto& [end, degrees] : cases) {
    Room room(Distance::FromMM(2500));
    const auto walls = AddWalls(room, {{0, 0}, {2000, 0}, end}, Outline::Open);
    EXPECT_NEAR(WallTools::GetAngleBetweenWalls(*As<WallKnot2>(walls[0]->EndKnot)).ToDegrees(), degrees, 1e-3);
  }
}

}  // namespace
}  // namespace tessor
