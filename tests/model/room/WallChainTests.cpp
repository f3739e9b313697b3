/*
 * Checks how walls are put in order by their knots and how wrong links are reported. AddWalls
 * links walls along an outline; the tests then shuffle the room's list or bend single links.
 * Enumeration has to follow the links and come to an end even when they are wrong, whereas the
 * verifier returns false for an incomplete room and throws for a contradictory one.
 */
#include "model/room/WallChain.h"

#include <gtest/gtest.h>

#include "model/AddWalls.h"
#include "model/room/RoomVerifier.h"

namespace tessor {
namespace {

using namespace RoomExtensions;

const std::vector<Float2> Rectangle{{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}};

struct WallChain : testing::Test {
  Room room{Distance::FromMM(2500)};
};

TEST_F(WallChain, GoesRoundAClosedOutline) {
  const auto walls = AddWalls(room, Rectangle, Outline::Closed);
  // The room now lists the walls as 0, 3, 2, 1, so the right order can only come from the knots.
  std::swap(room.Walls[1], room.Walls[3]);
  EXPECT_TRUE(RoomVerifier::VerifyWallsConnections(room));
  EXPECT_EQ(EnumerateWallsInDirectOrder(room), walls);
  EXPECT_EQ(WallExtensions::NextWall(*walls[3]), walls[0]);
  EXPECT_EQ(WallExtensions::PreviousWall(*walls[0]), walls[3]);

  const auto knots = TryEnumerateKnotsInOrder(room);
  ASSERT_EQ(knots.size(), 4u);
  for (int i = 0; i < 4; i++) EXPECT_EQ(knots[i]->Location.ToMM(), Rectangle[i]);
}

TEST_F(WallChain, ListsOpenChainsOneAfterTheOther) {
  const auto first = AddWalls(room, {{0, 0}, {1000, 0}, {1000, 1000}, {0, 1000}}, Outline::Open);
  const auto closed = AddWalls(room, {{5000, 0}, {6000, 0}, {6000, 1000}}, Outline::Closed);
  const auto second = AddWalls(room, {{9000, 0}, {9000, 1000}}, Outline::Open);
  room.Walls = {closed[1], second[0], first[2], closed[0], first[0], closed[2], first[1]};
  EXPECT_TRUE(RoomVerifier::VerifyWallsConnections(room));
  // Open chains come first, in the order in which their first walls stand in the room. The closed
  // walls follow in plain list order 1, 0, 2, not round the outline, which would be 1, 2, 0.
  EXPECT_EQ(EnumerateWallsInDirectOrder(room),
            (std::vector<Ref<Wall>>{second[0], first[0], first[1], first[2], closed[1], closed[0], closed[2]}));
  EXPECT_FALSE(WallExtensions::NextWall(*first[2]));

  room.Walls = first;
  // An open chain has one knot more than it has walls: the first start, then each end.
  EXPECT_EQ(TryEnumerateKnotsInOrder(room),
            (std::vector<Ref<WallKnot>>{first[0]->StartKnot, first[0]->EndKnot, first[1]->EndKnot, first[2]->EndKnot}));
  room.Walls.clear();
  EXPECT_TRUE(TryEnumerateKnotsInOrder(room).empty());
}

TEST_F(WallChain, FindsKnotsInASquareAroundALocation) {
  const auto walls = AddWalls(room, {{0, 0}, {1000, 0}, {1000, 1000}}, Outline::Open);
  const Distance epsilon = Distance::FromMM(10);
  const Ref<WallKnot> joint = walls[0]->EndKnot;
  // The point is about 14 mm away, but each axis is off by just 10 mm, which still counts.
  EXPECT_EQ(GetWallKnotAtLocation(room, Distance2::FromMM(1010, -10), epsilon), joint);
  EXPECT_FALSE(GetWallKnotAtLocation(room, Distance2::FromMM(1010.1f, 0), epsilon));
  EXPECT_FALSE(GetWallKnotAtLocation(room, Distance2::FromMM(1000, 0), epsilon, {joint}));
  // The joint is a WallKnot2, so a search for the other kind passes it over.
  EXPECT_FALSE(GetWallKnotAtLocation<WallKnot1>(room, Distance2::FromMM(1000, 0), epsilon));
}

TEST_F(WallChain, VerifierNamesWhatIsWronglyLinked) {
  const auto walls = AddWalls(room, Rectangle, Outline::Open);
  const auto message = [&] {
    try {
      return std::string(RoomVerifier::VerifyWallsConnections(room) ? "sound" : "incomplete");
    } catch (const InvalidOperationError& error) {
      return std::string(error.what());
    }
  };
  EXPECT_EQ(message(), "sound");

  const Ref<WallKnot> start = walls[0]->StartKnot, end = walls[2]->EndKnot;
  walls[2]->EndKnot = nullptr;
  EXPECT_EQ(message(), "incomplete");
  // The start knot now ends the chain as well, so it is met twice.
  walls[2]->EndKnot = start;
  EXPECT_EQ(message(), "WallKnot1 must be met only once.");
  As<WallKnot1>(end)->Wall = walls[1];
  walls[2]->EndKnot = end;
  EXPECT_EQ(message(), "WallKnot1 is not properly referenced");
  As<WallKnot1>(end)->Wall = nullptr;
  EXPECT_EQ(message(), "WallKnot1 must be attached");

  // Leaving out walls[2] also takes its altered end knot out of the check.
  room.Walls = {walls[0], walls[1]};
  EXPECT_EQ(message(), "incomplete") << "the second joint leads out of the room";
  const Ref<WallKnot2> joint = As<WallKnot2>(walls[0]->EndKnot);
  // A contradictory link is reported even though the room is still incomplete.
  joint->PreviousWall = walls[1];
  EXPECT_EQ(message(), "Knot is not properly shared");
  joint->PreviousWall = nullptr;
  EXPECT_EQ(message(), "Wallknot2 must have 2 walls attached.");
}

TEST_F(WallChain, EndsWhereWrongLinksGoRoundInACircle) {
  const auto walls = AddWalls(room, Rectangle, Outline::Closed);
  // From walls[3] the way now leads back to walls[1], so the walk must stop at a wall it has
  // already listed.
  As<WallKnot2>(walls[3]->EndKnot)->NextWall = walls[1];
  EXPECT_EQ(EnumerateWallsInDirectOrder(room), walls);

  walls[3]->EndKnot = New<WallKnot1>();
  // Going backwards now runs 0, 2, 1, 0 and never meets a first wall, though walls[3] has a free
  // end.
  As<WallKnot2>(walls[0]->StartKnot)->PreviousWall = walls[2];
  EXPECT_EQ(EnumerateWallsInDirectOrder(room), walls);
}

}  // namespace
}  // namespace tessor
