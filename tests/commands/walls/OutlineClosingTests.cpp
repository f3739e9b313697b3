#include "commands/walls/OutlineClosing.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "commands/RoomStage.h"
#include "commands/walls/WallAddRemoveHelper.h"
#include "model/derived/WallExtensions.h"

namespace tessor {
namespace {

void Measure(const std::vector<Ref<Wall>>& walls, const std::vector<size_t>& withRightAngles) {
  TypeLengths(walls);
  for (size_t i = 0; i < walls.size(); i++) walls[i]->Measure->MayTurn = std::ranges::count(withRightAngles, i) == 0;
}

Ref<WallKnot1> GetFirstEnd(const std::vector<Ref<Wall>>& walls) { return As<WallKnot1>(walls.front()->StartKnot); }
Ref<WallKnot1> GetLastEnd(const std::vector<Ref<Wall>>& walls) { return As<WallKnot1>(walls.back()->EndKnot); }

// Three sides of a room whose last one is slanted by 2°, and the longest of all. Right angles were off for it alone.
TEST(OutlineClosing, ASquareWallFitsTheSquareWallsAndTurnsNoOther) {
  Room room(Distance::FromMM(2500));
  const auto walls = AddWalls(room, {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3140}}, Outline::Open);
  Measure(walls, {0, 1});
  const auto meeting = FindLastMeeting(room, GetLastEnd(walls), GetFirstEnd(walls), LastWall::Square);
  ASSERT_TRUE(meeting && meeting->IsWallMissing);
  for (const auto& [wall, start, end, turned] : meeting->Places) {
    EXPECT_EQ(start, wall->StartKnot->Location);
    EXPECT_EQ(end, wall->EndKnot->Location);
  }
}

// The first length is 1000 too long, and a wall is missing. Without it, the room would close if another length were
// wrong, too, or if the fourth wall leaned.
TEST(OutlineClosing, AClickOnTheFirstPointLeavesOutNoWallForTwoMistakes) {
  const struct {
    std::vector<Float2> Points;
    std::vector<size_t> WithRightAngles;
  } cases[] = {
      {{{0, 0}, {-4400, 0}, {-4400, -4100}, {-400, -4100}, {-400, -500}, {-1000, -500}}, {0, 1, 2, 3, 4}},
      {{{0, 0}, {-1540, 0}, {-1540, -3040}, {1160, -3040}, {1160, 600}, {-1000, 600}}, {0, 1, 2, 4}},
  };
  for (const auto& [points, withRightAngles] : cases) {
    Room room(Distance::FromMM(2500));
    const auto walls = AddWalls(room, points, Outline::Open);
    Measure(walls, withRightAngles);
    const auto meeting = FindLastMeeting(room, GetLastEnd(walls), GetFirstEnd(walls), LastWall::DrawnSquare);
    EXPECT_TRUE(!meeting || meeting->IsWallMissing);
  }
}

// The last wall, drawn by hand, ends straight beside the clicked end. The one that would follow leads to a real corner,
// or it only makes up for what the third wall lacks, or it would run back over the wall at that end.
TEST(OutlineClosing, AClickOnTheOtherEndLeavesNoPieceInLine) {
  const struct {
    float X;
    bool ClosesAtStart, ClosesAtEnd;
  } cases[] = {{150, true, true}, {-150, true, true}, {900, true, false}, {-900, false, true}};
  for (const auto& [x, closesAtStart, closesAtEnd] : cases) {
    Room room(Distance::FromMM(2500));
    const auto walls = AddWalls(room, {{0, 0}, {4000, 0}, {4000, 3000}, {x, 3000}}, Outline::Open);
    Measure(walls, {0, 1, 2});
    const auto closes = [&](const Ref<WallKnot1>& from, const Ref<WallKnot1>& to) {
      return FindLastMeeting(room, from, to, LastWall::DrawnSquare).has_value();
    };
    EXPECT_EQ(closes(GetLastEnd(walls), GetFirstEnd(walls)), closesAtStart) << x;
    EXPECT_EQ(closes(GetFirstEnd(walls), GetLastEnd(walls)), closesAtEnd) << x;
  }
}

// A partition of 12 is removed. Were the 4120 misread, 120 of them would go.
TEST(OutlineClosing, RemovedWallsLeaveTheOthersAsTheyAre) {
  Room room(Distance::FromMM(2500));
  const auto walls =
      AddWalls(room, {{0, 0}, {2000, 0}, {2000, 800}, {2120, 800}, {2120, 0}, {4120, 0}, {4120, 3000}, {0, 3000}},
               Outline::Closed);
  TypeLengths(walls);
  for (size_t i = 1; i < 4; i++) WallAddRemoveHelper::RemoveWall(room, walls[i]);
  const auto meeting =
      FindLastMeeting(room, As<WallKnot1>(walls[0]->EndKnot), As<WallKnot1>(walls[4]->StartKnot), LastWall::Square);
  ASSERT_TRUE(meeting && meeting->IsWallMissing);
  for (const WallPlace& place : meeting->Places) EXPECT_EQ(place.Start, place.Wall->StartKnot->Location);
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
      {"the last wall leans by 24", {{0, 0}, {5360, 0}, {5360, 2030}, {240, 2030}, {240, -15}}},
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
    const auto meeting = isLastClicked ? FindLastMeeting(room, GetLastEnd(walls), GetFirstEnd(walls), LastWall::Square)
                                       : FindMeeting(room, GetLastEnd(walls));
    ASSERT_TRUE(meeting && !meeting->IsWallMissing);
    for (const WallPlace& place : meeting->Places)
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
  EXPECT_FALSE(FindMeeting(room, GetLastEnd(walls)));
}

}  // namespace
}  // namespace tessor
