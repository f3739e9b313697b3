#include "commands/walls/OutlineClosing.h"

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
TEST(OutlineClosing, ASquareWallFitsTheSquareWallsAndTurnsNoOther) {
  for (const float error : {0.0f, 30.0f}) {
    Room room(Distance::FromMM(2500));
    const auto walls = AddWalls(room, {{0, 0}, {4000, 0}, {4000, 3000}, {error, 3140}}, Outline::Open);
    Measure(walls, {0, 1});
    const WallPlaces places = OutlineClosing::FindPlacesForLastWall(room, *As<WallKnot1>(walls.back()->EndKnot), true);
    ASSERT_EQ(places.size(), 3u);
    EXPECT_NEAR(places.front().Start.X.ToMM(), places.back().End.X.ToMM(), 0.1) << error;
    EXPECT_NEAR(places.back().End.Y.ToMM(), 3140, 2) << error;
  }
}

TEST(OutlineClosing, AWallMayStillComeUntilSomebodyClosesTheRoom) {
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
    EXPECT_TRUE(OutlineClosing::FindPlacesToMeet(room, *end, *start, false).empty()) << name;
    EXPECT_FALSE(OutlineClosing::FindPlacesToMeet(room, *end, *start, true).empty()) << name;
  }
}

// All walls were drawn without right angles, so none of them is surely square.
TEST(OutlineClosing, WallsLeanBeforeALengthChangesThatWasMeasured) {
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
    const auto ways = OutlineClosing::FindPlacesToMeet(room, *end, *start, isLastClicked);
    ASSERT_FALSE(ways.empty());
    for (const WallPlace& place : ways.front())
      if (place.Wall->Measure) {
        EXPECT_NEAR(place.Start.DistanceTo(place.End).ToMM(), WallExtensions::Length(*place.Wall).ToMM(), 2);
      }
  }
}

// 345 cm were typed as 435. Walls of any four lengths would meet if they lean enough.
TEST(OutlineClosing, WallsDontLeanSoThatAMistypedLengthFits) {
  Room room(Distance::FromMM(2500));
  const auto walls = AddWalls(room, {{0, 0}, {4600, 0}, {4600, 3450}, {0, 3450}, {0, -900}}, Outline::Open);
  Measure(walls, {});
  EXPECT_TRUE(OutlineClosing::FindPlacesToMeet(room, *As<WallKnot1>(walls.back()->EndKnot),
                                               *As<WallKnot1>(walls.front()->StartKnot), false)
                  .empty());
}

}  // namespace
}  // namespace tessor
