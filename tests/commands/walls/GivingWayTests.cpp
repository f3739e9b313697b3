#include "commands/walls/GivingWay.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "commands/RoomStage.h"
#include "model/derived/WallExtensions.h"

namespace tessor {
namespace {

void Measure(const std::vector<Ref<Wall>>& walls, const std::vector<size_t>& withRightAngles) {
  TypeLengths(walls);
  for (size_t i = 0; i < walls.size(); i++) walls[i]->Measure->MayTurn = std::ranges::count(withRightAngles, i) == 0;
}

// Three sides of a room whose last one is slanted by 2°, and the longest of all.
TEST(GivingWay, ASquareWallFitsTheSquareWallsAndTurnsNoOther) {
  for (const float error : {0.0f, 30.0f}) {
    Room room(Distance::FromMM(2500));
    const auto walls = AddWalls(room, {{0, 0}, {4000, 0}, {4000, 3000}, {error, 3140}}, Outline::Open);
    Measure(walls, {0, 1});
    const WallPlaces places = GivingWay::FindPlacesForLastWall(room, *As<WallKnot1>(walls.back()->EndKnot), true);
    ASSERT_EQ(places.size(), 3u);
    EXPECT_NEAR(places.front().Start.X.ToMM(), places.back().End.X.ToMM(), 0.1) << error;
    EXPECT_NEAR(places.back().End.Y.ToMM(), 3140, 2) << error;
  }
}

TEST(GivingWay, AWallMayStillComeUntilSomebodyClosesTheRoom) {
  const struct {
    const char* Name;
    std::vector<Float2> Corners;
    std::vector<size_t> WithRightAngles;
  } cases[] = {
      {"begun 21 cm beside a corner; the slanted walls of the bay could turn instead",
       {{0, 0}, {-1150, 0}, {-1150, 2420}, {4030, 2420}, {4030, 0}, {1330, 0}, {1120, -390}, {420, -390}, {210, 0}},
       {0, 1, 2, 3, 4, 6}},
      {"all but one side of a chimney; the longest wall could lean by its 165 mm instead",
       {{0, 0}, {0, 575}, {-165, 575}, {-165, 4300}, {2000, 4300}, {2000, -765}, {-165, -765}, {-165, -5}},
       {}},
  };
  for (const auto& [name, corners, withRightAngles] : cases) {
    Room room(Distance::FromMM(2500));
    const auto walls = AddWalls(room, corners, Outline::Open);
    Measure(walls, withRightAngles);
    const auto start = As<WallKnot1>(walls.front()->StartKnot), end = As<WallKnot1>(walls.back()->EndKnot);
    EXPECT_TRUE(GivingWay::FindPlacesToMeet(room, *end, *start, false).empty()) << name;
    EXPECT_FALSE(GivingWay::FindPlacesToMeet(room, *end, *start, true).empty()) << name;
  }
}

// All walls were drawn without right angles, so none of them is surely square.
TEST(GivingWay, WallsLeanBeforeALengthChangesThatWasMeasured) {
  const struct {
    const char* Name;
    std::vector<Float2> Corners;
    bool IsLastClicked = false;
  } cases[] = {
      {"two walls of an old room lean", {{0, 0}, {2280, 0}, {1930, 4346}, {250, 4413}, {120, 70}}},
      {"one wall leans, and the first one ends on the last one",
       {{0, 0}, {0, 2300}, {-1700, 2300}, {-1700, 0}, {100, 0}}},
      {"the last wall was clicked beside its direction",
       {{0, 0}, {92, 3519}, {1416, 3565}, {1387, 2465}, {2686, 2511}, {2623, 92}, {0, 0}},
       true},
  };
  for (const auto& [name, corners, isLastClicked] : cases) {
    SCOPED_TRACE(name);
    Room room(Distance::FromMM(2500));
    const auto walls = AddWalls(room, corners, Outline::Open);
    Measure(walls, {});
    if (isLastClicked) walls.back()->Measure.reset();
    const auto start = As<WallKnot1>(walls.front()->StartKnot), end = As<WallKnot1>(walls.back()->EndKnot);
    const auto ways = GivingWay::FindPlacesToMeet(room, *end, *start, isLastClicked);
    ASSERT_FALSE(ways.empty());
    for (const WallPlace& place : ways.front())
      if (place.Wall->Measure) {
        EXPECT_NEAR(place.Start.DistanceTo(place.End).ToMM(), WallExtensions::Length(*place.Wall).ToMM(), 2);
      }
  }
}

// 345 cm were typed as 435. Walls of any four lengths would meet if they lean enough.
TEST(GivingWay, WallsDontLeanSoThatAMistypedLengthFits) {
  Room room(Distance::FromMM(2500));
  const auto walls = AddWalls(room, {{0, 0}, {4600, 0}, {4600, 3450}, {0, 3450}, {0, -900}}, Outline::Open);
  Measure(walls, {});
  EXPECT_TRUE(GivingWay::FindPlacesToMeet(room, *As<WallKnot1>(walls.back()->EndKnot),
                                          *As<WallKnot1>(walls.front()->StartKnot), false)
                  .empty());
}

// In an L-shaped room, one of two walls has to follow the lower one.
TEST(GivingWay, WallsStayAtWhichSomethingStands) {
  for (const bool isAtRightWall : {false, true}) {
    RoomStage stage;
    stage.AddWalls({{0, 0}, {4000, 0}, {4000, 2000}, {2500, 2000}, {2500, 3000}, {0, 3000}});
    isAtRightWall ? stage.AddBlock({3900, 1000}, {200, 600, 800}) : stage.AddBlock({2400, 2500}, {200, 600, 800});
    const auto ways = GivingWay::FindPlacesForLength(*stage.Room, stage.Room->Walls[4], Distance::FromMM(2550), true);
    ASSERT_FALSE(ways.empty());
    const WallPlace& place = ways.front()[isAtRightWall ? 3 : 5];  // counted from the lower wall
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
  const auto ways = GivingWay::FindPlacesForLength(*stage.Room, stage.Room->Walls[2], Distance::FromMM(3169), true);
  ASSERT_FALSE(ways.empty());
  for (const WallPlace& place : ways.front())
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
  const auto ways = GivingWay::FindPlacesForLength(*stage.Room, stage.Room->Walls[1], length, true);
  ASSERT_FALSE(ways.empty());
  for (const WallPlace& place : ways.front())
    EXPECT_NEAR(place.Start.DistanceTo(place.End).ToMM(), WallExtensions::Length(*place.Wall).ToMM(), 101);
}

}  // namespace
}  // namespace tessor
