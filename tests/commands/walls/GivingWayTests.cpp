#include "commands/walls/GivingWay.h"

#include <gtest/gtest.h>

#include "commands/RoomStage.h"
#include "model/derived/WallExtensions.h"

namespace tessor {
namespace {

// In an L-shaped room, one of two walls has to follow the lower one.
TEST(GivingWay, WallsStayAtWhichSomethingStands) {
  for (const bool isAtRightWall : {false, true}) {
    RoomStage stage;
    stage.AddWalls({{0, 0}, {4000, 0}, {4000, 2000}, {2500, 2000}, {2500, 3000}, {0, 3000}});
    isAtRightWall ? stage.AddBlock({3900, 1000}, {200, 600, 800}) : stage.AddBlock({2400, 2500}, {200, 600, 800});
    const auto ways = GivingWay::FindCorrections(*stage.Room, stage.Room->Walls[4], Distance::FromMM(2550), true);
    ASSERT_FALSE(ways.empty());
    const WallPlace& place = ways.front().Places[isAtRightWall ? 3 : 5];  // counted from the lower wall
    EXPECT_EQ(place.Start, place.Wall->StartKnot->Location) << isAtRightWall;
    EXPECT_EQ(place.End, place.Wall->EndKnot->Location) << isAtRightWall;
  }
}

// Something stands at each wall of a room that is out of square. If all walls kept their lines, the correction by 16 mm
// would take 80 cm from one of them.
TEST(GivingWay, WallsLeaveWhatStandsAtThemBeforeAnotherGetsMuchShorter) {
  RoomStage stage;
  stage.AddWalls({{0, 0}, {3106, 0}, {3178, 3745}, {0, 3955}});
  for (const Float3 place : {Float3(1500, 100, 0), {3030, 1800, 0}, {1500, 3750, 0}, {100, 2000, 0}})
    stage.AddBlock({place.X, place.Y}, {200, 200, 800});
  const auto ways = GivingWay::FindCorrections(*stage.Room, stage.Room->Walls[2], Distance::FromMM(3169), true);
  ASSERT_FALSE(ways.empty());
  for (const WallPlace& place : ways.front().Places)
    EXPECT_NEAR(place.Start.DistanceTo(place.End).ToMM(), WallExtensions::Length(*place.Wall).ToMM(), 20);
}

// Three corners of a measured room were dragged, so two walls are much longer than they were measured.
TEST(GivingWay, DraggedWallsDontComeBackByMoreThanWasCorrected) {
  RoomStage stage;
  stage.AddWalls({{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}});
  TypeLengths(stage.Room->Walls);
  stage.Room->Walls[1]->StartKnot->Location = Distance2::FromMM(5500, -200);
  stage.Room->Walls[2]->StartKnot->Location = Distance2::FromMM(5700, 3200);
  stage.Room->Walls[3]->StartKnot->Location = Distance2::FromMM(300, 2500);
  stage.Rebuild();
  const Distance length = WallExtensions::Length(*stage.Room->Walls[1]) - Distance::FromMM(100);
  const auto ways = GivingWay::FindCorrections(*stage.Room, stage.Room->Walls[1], length, true);
  ASSERT_FALSE(ways.empty());
  for (const WallPlace& place : ways.front().Places)
    EXPECT_NEAR(place.Start.DistanceTo(place.End).ToMM(), WallExtensions::Length(*place.Wall).ToMM(), 101);
}

}  // namespace
}  // namespace tessor
