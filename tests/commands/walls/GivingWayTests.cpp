#include "commands/walls/GivingWay.h"

#include <gtest/gtest.h>

#include "commands/RoomStage.h"
#include "model/derived/WallExtensions.h"

namespace tessor {
namespace {

// Three sides of a room whose last one is slanted by 2°, and the longest of all.
TEST(GivingWay, ASquareWallFitsTheSquareWallsAndTurnsNoOther) {
  for (const float error : {0.0f, 30.0f}) {
    Room room(Distance::FromMM(2500));
    const auto walls = AddWalls(room, {{0, 0}, {4000, 0}, {4000, 3000}, {error, 3140}}, Outline::Open);
    for (const Ref<Wall>& wall : walls) {
      const Distance length = WallExtensions::Length(*wall);
      wall->Measure = {.Length = length, .Present = length, .MayTurn = wall == walls.back()};
    }
    const WallPlaces places = GivingWay::FindPlacesForSquareWall(*As<WallKnot1>(walls.back()->EndKnot));
    ASSERT_EQ(places.size(), 3u);
    EXPECT_NEAR(places.front().Start.X.ToMM(), places.back().End.X.ToMM(), 0.1) << error;
    EXPECT_NEAR(places.back().End.Y.ToMM(), 3140, 2) << error;
  }
}

}  // namespace
}  // namespace tessor
