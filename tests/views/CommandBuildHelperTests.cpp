/*
 * Typing a length for one wall must move the right corners, let the right other walls give way,
 * and tell the user only what matters. Most tests go through a table of cases: each puts a new
 * room into the document, builds its walls from corners in mm, types one or more lengths and
 * compares the resulting lengths or corners. Wall i starts at corner i, and in a closed outline
 * the last wall leads back to corner 0. TypeLengths makes the drawn lengths count as typed ones,
 * and clearing a wall's Measure afterwards takes that back for this wall.
 */
#include "commands/walls/CommandBuildHelper.h"

#include <gtest/gtest.h>

#include "commands/core/CommandsManager.h"
#include "commands/walls/EnteredSizes.h"
#include "commands/walls/OutlineClosing.h"
#include "files/DocumentDeserializer.h"
#include "files/DocumentSerializer.h"
#include "files/MemoryStorage.h"
#include "model/AddWalls.h"
#include "model/RecordedRooms.h"
#include "model/UseTextsOf.h"
#include "model/derived/WallExtensions.h"
#include "model/elements/ConstructionFace.h"
#include "model/products/SurfaceMaterial.h"
#include "model/project/Framework.h"
#include "model/project/ISelectionManager.h"
#include "model/room/WallChain.h"

namespace tessor {
namespace {

using CommandBuildHelper::TryBuildAndCommitSetWallLengthCommand;

// GoogleTest makes a new fixture for each test, but the cases within one test share the Planner,
// and with it the history of commands.
struct TypedWallLengths : testing::Test {
  void Open(const std::string& room) { Planner.Document->Room = LoadRoom(room); }
  // Types a new length for the selected wall.
  bool Type(float length, bool orthogonal) {
    return TryBuildAndCommitSetWallLengthCommand(Planner, Distance::FromMM(length), orthogonal);
  }
  // Does the same for this wall, with right angles. Returns what the user is told, without the advice.
  std::string TypeAndListen(const Ref<Wall>& wall, float length) {
    // A new object for each call, so whatever keeps a message from being repeated has to be
    // remembered outside of it.
    EnteredSizes entered;
    // Has to come before the command, while the wall still has its old length.
    entered.NoteCorrection(Planner.Room(), wall, Distance::FromMM(length));
    EXPECT_TRUE(TryBuildAndCommitSetWallLengthCommand(wall, Planner, Distance::FromMM(length), true));
    const std::string told = entered.DescribeChanges();
    // If the advice is missing, find returns npos and substr keeps the whole text, so an empty
    // message stays empty.
    return told.substr(0, told.find(" If a wall is slanted"));
  }
  Ref<Wall> Select(size_t index) {
    const Ref<Wall> wall = Planner.Room().Walls[index];
    Planner.SelectionManager->QueueForSelection(wall);
    return wall;
  }
  // Counts by undoing, so afterwards the room is as it was before the first command and the
  // history has nothing left to undo. Call it once the results have been checked.
  size_t CountUndoSteps() const {
    CommandsManager& commands = *As<CommandsManager>(Planner.CommandsAcceptor);
    size_t steps = 0;
    for (; commands.CanUndo(); steps++) commands.Undo();
    return steps;
  }

  Framework Planner;
};

TEST_F(TypedWallLengths, MoveTheEndOfTheWall) {
  Open("rectangle");
  // A missing selection is an error of the caller and throws, while a length that can't be had
  // only returns false.
  EXPECT_THROW(Type(1000, false), InvalidOperationError) << "no wall is selected";

  const Ref<Wall> wall = Select(0), next = Planner.Room().Walls[1];
  Type(3500, false);
  EXPECT_EQ(WallExtensions::Length(*wall), Distance::FromMM(3500));
  // Without right angles only the knot between both walls moves, here to x = 3500, and the far end
  // of the next wall stays.
  EXPECT_EQ(next->EndKnot->Location, Distance2::FromMM(4000, 3000)) << "the next wall turns";
  Type(3000, true);
  EXPECT_FALSE(Type(50, true));
  EXPECT_EQ(WallExtensions::Length(*wall), Distance::FromMM(3000)) << "no wall is that short";
  // The steps are those for 3500 and 3000. The refused 50 has left none.
  EXPECT_EQ(CountUndoSteps(), 2);
  EXPECT_EQ(WallExtensions::Length(*wall), Distance::FromMM(4000));
}

TEST_F(TypedWallLengths, TurnNoWallRound) {
  Open("l-shape");
  // A negative length would put the end of the wall on the other side of its start, so each wall
  // must refuse it.
  for (const Ref<Wall>& wall : Planner.Room().Walls)
    EXPECT_FALSE(TryBuildAndCommitSetWallLengthCommand(wall, Planner, Distance::FromMM(-1000), true));
}

// The walls 0 to 2 are one side of the room.
TEST_F(TypedWallLengths, KeepWallsInLineOneSide) {
  // A wall within the side takes its change from the next one: if wall 0 grows to 1020, wall 1
  // shrinks from 1500 to 1480 and the side still ends at 3640. Wall 2 is the last in line, so 1160
  // moves the right side of the room to 3660. If wall 5 grows by 50, the whole side moves to y =
  // -50 and stays straight.
  const struct {
    size_t Wall;
    float Length;
    std::vector<Float2> Corners;
  } cases[] = {
      {0, 1020, {{0, 0}, {1020, 0}, {2500, 0}, {3640, 0}, {3640, 3000}, {0, 3000}}},
      {1, 1450, {{0, 0}, {1000, 0}, {2450, 0}, {3640, 0}, {3640, 3000}, {0, 3000}}},
      {2, 1160, {{0, 0}, {1000, 0}, {2500, 0}, {3660, 0}, {3660, 3000}, {0, 3000}}},
      {5, 3050, {{0, -50}, {1000, -50}, {2500, -50}, {3640, -50}, {3640, 3000}, {0, 3000}}},
  };
  for (const auto& [wall, length, corners] : cases) {
    const Ref<Room> room = Planner.Document->Room = New<Room>(Distance::FromMM(2500));
    const auto walls =
        AddWalls(*room, {{0, 0}, {1000, 0}, {2500, 0}, {3640, 0}, {3640, 3000}, {0, 3000}}, Outline::Closed);
    // The length is typed twice: the second time the wall already has it, which must neither be
    // refused nor move anything.
    for (int i = 0; i < 2; i++)
      EXPECT_TRUE(TryBuildAndCommitSetWallLengthCommand(walls[wall], Planner, Distance::FromMM(length), true));
    for (size_t i = 0; i < walls.size(); i++)
      EXPECT_TRUE(walls[i]->StartKnot->Location.ToMM().EpsilonEquals(corners[i], 0.01f)) << wall << ", corner " << i;
  }
}

// Walls are measured again in a closed room. All measures fit together, so all hold in the end.
TEST_F(TypedWallLengths, HoldOnceAllAreCorrected) {
  // In the first case wall 0 grows by 30 while the wall opposite keeps its 3650. The slanted wall
  // then spans 4030 - 3650 = 380 over a height of 3000, and its length goes from 3020.4 to about
  // 3024.
  const struct {
    const char* What;
    std::vector<Float2> Corners;
    // Applied in this order to the same room, so a later correction meets what the earlier ones
    // have left. A wall may occur twice, as where 3700 is taken back to 3650.
    std::vector<std::pair<size_t, float>> Corrections;  // the wall and its length
    // The expected length of each wall, in the order of the corners. For a jump from 4000 to 6000
    // the slanted wall keeps its lean of 300 instead of turning: the wall opposite grows by the
    // same 2000 to 5700, and the slanted one stays 3015 long.
    std::vector<float> Lengths;
    // Goes to the command as its flag for right angles. The cases that say false expect results
    // that must come out without it.
    bool HasRightAngles = true;
  } cases[] = {
      {"the slanted wall turns, and no other wall changes",
       {{0, 0}, {4000, 0}, {3650, 3000}, {0, 3000}},
       {{0, 4030}},
       {4030, 3023.9f, 3650, 3000}},
      {"a room out of square, in which no angle is known",
       {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}},
       {{0, 4020}, {1, 3080}, {2, 4100}, {3, 3030}},
       {4020, 3080, 4100, 3030},
       false},
      {"a wall that leaned because of the wrong length stands at right angles again",
       {{0, 0}, {2900, 0}, {2900, 2000}, {-100, 2000}},
       {{0, 3000}},
       {3000, 2000, 3000, 2000},
       false},
      {"a slanted wall that is upright for a moment",
       {{0, 0}, {3970, 0}, {3970, 1280}, {2540, 1280}, {2540, 3750}, {30, 3750}},
       {{2, 1460}, {4, 2520}},
       {3970, 1280, 1460, 2470, 2520, 3750.01f}},
      {"a correction that is taken back",
       {{0, 0}, {4000, 0}, {3650, 3000}, {0, 3000}},
       {{2, 3700}, {3, 3020}, {3, 3000}, {2, 3650}},
       {4000, 3020.35f, 3650, 3000}},
      {"a correction that is taken back after another one was",
       {{0, 0}, {3600, 0}, {4458, 616}, {4458, 2676}, {528, 2676}, {0, 1790}},
       {{4, 1041.4f}, {4, 1031.4f}, {5, 1780}, {5, 1790}},
       {3600, 1056.2f, 2060, 3930, 1031.4f, 1790}},
      {"a correction that is taken back beside walls that had turned for another one",
       {{0, 0}, {2940, 0}, {3614, 467}, {3614, 2230}, {0, 2230}},
       {{2, 1730}, {1, 850}, {1, 839.2f}},
       {2940, 839.2f, 1730, 3614, 2230}},
      {"a jog isn't wrong by a quarter of its length",
       {{0, 0}, {3000, 0}, {3000, 2600}, {1500, 2600}, {1500, 2500}, {0, 2500}},
       {{5, 2530}},
       {3000, 2630, 1500, 100, 1500, 2530}},
      {"nor by a third, though fewer walls would move",
       {{0, 0}, {3000, 0}, {3000, 2000}, {2900, 2000}, {2900, 2500}, {0, 2500}},
       {{0, 3030}},
       {3030, 2000, 100, 500, 2930, 2500}},
      {"a slanted wall doesn't turn for quite another size",
       {{0, 0}, {4000, 0}, {3700, 3000}, {0, 3000}},
       {{0, 6000}},
       {6000, 3015, 5700, 3000}},
      {"nor does it lean to the other side then",
       {{0, 0}, {4000, 0}, {3950, 3000}, {0, 3000}},
       {{0, 3000}},
       {3000, 3000.4f, 2950, 3000}},
      {"but after a small correction it turns to where it belongs",
       {{0, 0}, {-420, 470}, {-5240, 470}, {-5240, -3030}, {0, -3030}},
       {{0, 540.5f}, {1, 4820}, {2, 3500}, {3, 5240}, {4, 3159.8f}},
       {540.5f, 4820, 3500, 5240, 3159.8f}},
      {"neither does a cut corner turn",
       {{0, 0}, {3000, 0}, {4000, 1000}, {4000, 3000}, {0, 3000}},
       {{4, 1800}},
       {3000, 1414.2f, 800, 4000, 1800}},
      {"a triangle in which a length was mistyped",
       {{0, 0}, {6350, 0}, {6350, 5300}},
       {{1, 530}, {0, 6350}},
       {6350, 5300, 8271.3f}},
  };
  for (const auto& [what, corners, corrections, lengths, hasRightAngles] : cases) {
    SCOPED_TRACE(what);
    Planner.Document->Room = New<Room>(Distance::FromMM(2500));
    const auto walls = AddWalls(Planner.Room(), corners, Outline::Closed);
    for (const auto& [wall, length] : corrections)
      EXPECT_TRUE(
          TryBuildAndCommitSetWallLengthCommand(walls[wall], Planner, Distance::FromMM(length), hasRightAngles));
    for (size_t i = 0; i < walls.size(); i++)
      EXPECT_NEAR(WallExtensions::Length(*walls[i]).ToMM(), lengths[i], 1) << "wall " << i;
  }
}

// Two walls are parallel but for 2 cm, so they meet nearly a kilometre away if the one between them gets shorter.
TEST_F(TypedWallLengths, AreRefusedIfTheOthersOnlyMeetFarAway) {
  UseTextsOf("English");
  // Wall 5 lies between walls 0 and 4, which are 3920 apart and approach each other by 20 on a
  // length of 4950. They would meet after 3920 × 4950 / 20, which is about 970,000 mm.
  const auto walls = AddWalls(
      Planner.Room(), {{0, 0}, {4950, -20}, {4950, 2630}, {1110, 2630}, {1110, 3920}, {10, 3920}}, Outline::Closed);
  // The last length is just below the limit of 1321 mm. The limit comes from the other walls, so
  // the explanation is the same for all three.
  for (const float length : {390.0f, 700.0f, 1290.0f}) {
    const Distance typed = Distance::FromMM(length);
    EXPECT_FALSE(TryBuildAndCommitSetWallLengthCommand(walls[5], Planner, typed, true)) << length;
    EXPECT_EQ(CommandBuildHelper::ExplainRefusal(walls[5], Planner, typed, true),
              "The other walls need this one to be at least 132.1 cm long.");
  }
}

// The lengths were measured with right angles, which are off now.
TEST_F(TypedWallLengths, KeepRightAnglesForAnotherSize) {
  // A change of 50 counts as a correction, and the wall beside may lean for it. Changes of 200 and
  // more make a room of another size, in which it stays upright although right angles are not
  // asked for.
  const struct {
    float Length;
    bool StaySquare;
  } cases[] = {{4200, true}, {3600, true}, {6000, true}, {4050, false}};
  for (const auto& [length, staySquare] : cases) {
    Planner.Document->Room = New<Room>(Distance::FromMM(2500));
    const auto walls =
        AddWalls(Planner.Room(), {{0, 0}, {4000, 0}, {4000, 3000}, {600, 3000}, {0, 2400}}, Outline::Closed);
    TypeLengths(walls);
    EXPECT_TRUE(TryBuildAndCommitSetWallLengthCommand(walls[0], Planner, Distance::FromMM(length), false));
    // Wall 1 is upright if both of its ends have the same x.
    EXPECT_EQ(std::abs(walls[1]->StartKnot->Location.X.ToMM() - walls[1]->EndKnot->Location.X.ToMM()) < 0.1f,
              staySquare)
        << length;
  }
}

// One length was misread by 15 cm, and the room was closed by what this had left. It was saved since, so nobody knows
// any more who typed which length.
TEST_F(TypedWallLengths, LeaveNothingOfAMisreadOne) {
  // In both cases wall 2 is 4150 long and becomes 4000. In the first one this moves the corner
  // from x = -150 to 0, so the last wall of 150 has no length left and goes: five walls become
  // four. In the second one the last wall spanned 150 over a height of 1000 and stands upright
  // again, 1000 long.
  const struct {
    const char* What;
    std::vector<Float2> Corners;
    std::vector<float> Lengths;
  } cases[] = {
      {"a piece in line with the first wall",
       {{0, 0}, {4000, 0}, {4000, 3000}, {-150, 3000}, {-150, 0}},
       {4000, 3000, 4000, 3000}},
      {"a wall that leans",
       {{0, 0}, {2500, 0}, {2500, 3000}, {-1650, 3000}, {-1650, 1000}, {-150, 1000}},
       {2500, 3000, 4000, 2000, 1500, 1000}},
  };
  for (const auto& [what, corners, lengths] : cases) {
    SCOPED_TRACE(what);
    Planner.Document->Room = New<Room>(Distance::FromMM(2500));
    TypeLengths(AddWalls(Planner.Room(), corners, Outline::Closed));
    EXPECT_TRUE(TryBuildAndCommitSetWallLengthCommand(Planner.Room().Walls[2], Planner, Distance::FromMM(4000), true));
    // Read from the room again, because the command may have removed a wall.
    const auto& walls = Planner.Room().Walls;
    // Ends the test if the number is wrong, since the loop would otherwise read past the expected
    // lengths.
    ASSERT_EQ(walls.size(), lengths.size());
    for (size_t i = 0; i < walls.size(); i++)
      EXPECT_NEAR(WallExtensions::Length(*walls[i]).ToMM(), lengths[i], 0.1) << "wall " << i;
  }
}

// One side consists of two walls. Somebody types its whole length for the first one.
TEST_F(TypedWallLengths, TakeAwayTheRestOfASideOnlyIfItIsBare) {
  // The side is 2200 + 1800 = 4000 long. If the second wall carries nothing, the first one takes
  // the whole side and the second one goes; otherwise it has to stay. The empty name marks the
  // bare case.
  const struct {
    const char* What;
    std::function<void(Wall&)> Put;
  } cases[] = {{"", [](Wall&) {}},
               {"an area", [](Wall& wall) { wall.FrontFace->AddRegion(New<EmptyRegion>()); }},
               {"a note", [](Wall& wall) { wall.Attachments.push_back(Guid::New()); }},
               {"a covering", [](Wall& wall) {
                  wall.FrontFace->BackgroundRegion =
                      New<TexturedSurfaceRegion>(Area(), AffineTransform(), New<SurfaceMaterial>());
                }}};
  for (const auto& [what, put] : cases) {
    SCOPED_TRACE(what);
    Planner.Document->Room = New<Room>(Distance::FromMM(2500));
    const auto walls =
        AddWalls(Planner.Room(), {{0, 0}, {2200, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, Outline::Closed);
    // The vector keeps a reference to this wall, so it can still be looked for after it has left
    // the room.
    put(*walls[1]);
    EXPECT_TRUE(TryBuildAndCommitSetWallLengthCommand(walls[0], Planner, Distance::FromMM(4000), true));
    EXPECT_EQ(WallExtensions::Length(*walls[0]), Distance::FromMM(4000));
    // Tests the first character of the name, which is the terminating zero in the bare case alone.
    EXPECT_EQ(std::ranges::count(Planner.Room().Walls, walls[1]), *what ? 1 : 0);
    // The new length and the removal of the wall are one step. Counting also undoes it, so the
    // next line finds the same wall in the room again.
    EXPECT_EQ(CountUndoSteps(), 1);
    EXPECT_EQ(std::ranges::count(Planner.Room().Walls, walls[1]), 1);
  }
}

// One length is mistyped, and then the wall gets its length back that this has changed.
TEST_F(TypedWallLengths, LeaveAShaftWhoseLastSideNobodyTyped) {
  Planner.Document->Room = New<Room>(Distance::FromMM(2500));
  const auto walls =
      AddWalls(Planner.Room(), {{0, 2500}, {0, 0}, {4000, 0}, {4000, 3000}, {500, 3000}, {500, 2500}}, Outline::Closed);
  TypeLengths(walls);
  // The last side, 500 long, now counts as drawn and not as typed.
  walls.back()->Measure = {};
  for (const auto& [wall, length] : {std::pair(1, 3400.0f), {3, 3500.0f}})
    EXPECT_TRUE(TryBuildAndCommitSetWallLengthCommand(walls[wall], Planner, Distance::FromMM(length), true));
  // These are the lengths from before the mistake. Once wall 3 is 3500 again, wall 1 goes back
  // from 3400 to 3500 + 500 = 4000, and the shaft keeps its width although nobody typed it.
  const float lengths[] = {2500, 4000, 3000, 3500, 500, 500};
  for (size_t i = 0; i < walls.size(); i++) EXPECT_NEAR(WallExtensions::Length(*walls[i]).ToMM(), lengths[i], 1) << i;
}

// Two walls of an L-shaped room are corrected, and one of them is mistyped before.
TEST_F(TypedWallLengths, LeaveNoTraceIfTheyAreTypedAgain) {
  std::vector<std::vector<Float2>> rooms;
  // Each list ends with 2900, so only the detours differ: none, one much too short length, or two
  // wrong ones.
  for (const std::vector<float>& typed : {std::vector<float>{2900}, {2000, 2900}, {3400, 2750, 2900}}) {
    Planner.Document->Room = New<Room>(Distance::FromMM(2500));
    const auto walls = AddWalls(
        Planner.Room(), {{0, 0}, {2870, 0}, {2870, 1980}, {1690, 1980}, {1690, 3090}, {0, 3090}}, Outline::Closed);
    TypeLengths(walls);
    // This correction comes first, and the wrong lengths typed after it must not spoil it.
    EXPECT_TRUE(TryBuildAndCommitSetWallLengthCommand(walls[2], Planner, Distance::FromMM(1190), true));
    for (const float length : typed)
      EXPECT_TRUE(TryBuildAndCommitSetWallLengthCommand(walls[0], Planner, Distance::FromMM(length), true));
    rooms.emplace_back();
    for (const Ref<Wall>& wall : walls) rooms.back().push_back(wall->StartKnot->Location.ToMM());
  }
  // Compared without a tolerance: the detours must leave the very same corners.
  EXPECT_EQ(rooms[1], rooms[0]);
  EXPECT_EQ(rooms[2], rooms[0]);
}

// With right angles off, opposite walls may have different lengths, and another one leans. Only the first correction
// makes a room of another size.
TEST_F(TypedWallLengths, StayThoughTheOneOppositeIsCorrectedToo) {
  Planner.Document->Room = New<Room>(Distance::FromMM(2500));
  const auto walls = AddWalls(Planner.Room(), {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, Outline::Closed);
  TypeLengths(walls);
  for (const auto& [wall, length] : {std::pair(0, 4120.0f), {2, 4000.0f}})
    EXPECT_TRUE(TryBuildAndCommitSetWallLengthCommand(walls[wall], Planner, Distance::FromMM(length), false));
  // Opposite walls now differ by 120, so one wall leans and may be as long as √(3000² + 120²),
  // about 3002.4. The tolerance of 3 allows for that.
  for (const auto& [wall, length] : {std::pair(0, 4120.0f), {1, 3000.0f}, {2, 4000.0f}, {3, 3000.0f}})
    EXPECT_NEAR(WallExtensions::Length(*walls[wall]).ToMM(), length, 3) << wall;
}

// One side of a shaft was dragged by 20 cm. Once the wall beside it is typed, the shaft is as wide as it was measured.
TEST_F(TypedWallLengths, ChangeWhatWasOnlyDraggedFirst) {
  Planner.Document->Room = New<Room>(Distance::FromMM(2500));
  const std::vector<Float2> corners{{0, 0}, {3400, 0}, {3400, 500}, {4000, 500}, {4000, 3000}, {0, 3000}};
  const auto walls = AddWalls(Planner.Room(), corners, Outline::Closed);
  TypeLengths(walls);
  // The knots are moved without a command, so walls 0 and 2 are 3200 and 800 long now, while 3400
  // and 600 remain what was typed for them. Typing 3400 again has to bring all corners back.
  walls[1]->StartKnot->Location = Distance2::FromMM(3200, 0);
  walls[1]->EndKnot->Location = Distance2::FromMM(3200, 500);
  EXPECT_TRUE(TryBuildAndCommitSetWallLengthCommand(walls[0], Planner, Distance::FromMM(3400), true));
  for (size_t i = 0; i < walls.size(); i++)
    EXPECT_TRUE(walls[i]->StartKnot->Location.ToMM().EpsilonEquals(corners[i], 0.1f)) << i;
}

// A chimney gets deeper, and then the room gets longer.
TEST_F(TypedWallLengths, ChangeTogetherWithTheOneOpposite) {
  Planner.Document->Room = New<Room>(Distance::FromMM(2500));
  const auto walls = AddWalls(
      Planner.Room(), {{0, 0}, {1500, 0}, {1500, 400}, {2100, 400}, {2100, 0}, {3500, 0}, {3500, 2800}, {0, 2800}},
      Outline::Closed);
  TypeLengths(walls);
  // The chimney stays rectangular, so wall 3 grows from 400 to 600 together with wall 1. Likewise
  // wall 7 follows wall 5 to 2900 below. Nothing is told in either case.
  EXPECT_EQ(TypeAndListen(walls[1], 600), "");
  EXPECT_EQ(TypeAndListen(walls[5], 2900), "");
  const float lengths[] = {1500, 600, 600, 600, 1400, 2900, 3500, 2900};
  for (size_t i = 0; i < walls.size(); i++) EXPECT_NEAR(WallExtensions::Length(*walls[i]).ToMM(), lengths[i], 1) << i;
}

// The upper side consists of three walls. Whatever the lower one becomes, one of them has to follow.
TEST_F(TypedWallLengths, AreToldEachTimeTheyChange) {
  UseTextsOf("English");
  Planner.Document->Room = New<Room>(Distance::FromMM(2500));
  const auto walls =
      AddWalls(Planner.Room(), {{0, 0}, {1000, 0}, {1900, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, Outline::Closed);
  // Afterwards the upper side measures 1100 + 920 + 2150 = 4170, and the lower wall has followed
  // without a message.
  for (const auto& [wall, length] : {std::pair(0, 1100.0f), {1, 920.0f}, {2, 2150.0f}})
    EXPECT_EQ(TypeAndListen(walls[wall], length), "");
  // To reach 4200, the first wall has to take the missing 30, so 1100 becomes 1130.
  EXPECT_EQ(TypeAndListen(walls[4], 4200), "The lengths do not close the room: 110 cm became 113 cm.");
  // Now 4000 - 920 - 2150 = 930 is left for the first wall. The message starts from the typed 110
  // cm and not from the 113 cm in between.
  EXPECT_EQ(TypeAndListen(walls[4], 4000), "The lengths do not close the room: 110 cm became 93 cm.");
  EXPECT_EQ(TypeAndListen(walls[3], 3010), "") << "no wall changes again";
}

// A box for each change would be a nuisance, since some wall has to follow nearly each time.
TEST_F(TypedWallLengths, AreToldOnceIfTheyWereRight) {
  UseTextsOf("English");
  const std::vector<Float2> rectangle{{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}};
  const std::vector<Float2> lShape{{0, 0}, {2870, 0}, {2870, 1980}, {1690, 1980}, {1690, 3090}, {0, 3090}};
  const std::vector<Float2> shaft{{0, 2500}, {0, 0}, {4000, 0}, {4000, 3000}, {500, 3000}, {500, 2500}};
  // The corrections of a case follow each other in the same room, so an empty text can mean that
  // this change was told before. In the L, 2900 leaves 2900 - 1690 = 1210 for wall 2, which is
  // told; 2920 then passes in silence, but 2970 makes it 1280, which is told again.
  const struct {
    const char* What;
    std::vector<Float2> Corners;
    std::vector<std::tuple<size_t, float, const char*>> Corrections;  // the wall, its length and what is told
    // Indices of the walls whose typed length is cleared. Such a wall may follow in silence, as
    // the one opposite in the rectangle does; an empty list means that all lengths count as typed.
    std::vector<size_t> Clicked = {2};                                // these walls have no typed length
  } cases[] = {
      {"the wall opposite has to follow", rectangle, {{0, 4030, ""}, {1, 2980, ""}}},
      {"but not if it was corrected itself",
       rectangle,
       {{0, 4030, ""}, {2, 4050, "The lengths do not close the room: 403 cm became 405 cm."}}},
      {"nobody knows which wall of an L follows",
       lShape,
       {{0, 2900, "The lengths do not close the room: 118 cm became 121 cm."}, {0, 2920, ""}, {0, 2870, ""}},
       {}},
      {"once it goes much further, people have to know",
       lShape,
       {{0, 2900, "The lengths do not close the room: 118 cm became 121 cm."},
        {0, 2970, "The lengths do not close the room: 118 cm became 128 cm."}},
       {}},
      {"the last side of a shaft follows, which nobody has typed", shaft, {{1, 4200, ""}}, {5}},
      {"but people have to know if the shaft becomes quite another one",
       shaft,
       {{1, 4300, "Other walls have changed: 50 cm became 80 cm."}},
       {5}},
      {"it is as it was drawn once the right length is typed again",
       shaft,
       {{1, 3700, "Other walls have changed: 50 cm became 20 cm."}, {1, 4000, ""}},
       {5}},
      {"people also have to know if a wall goes whose length was typed",
       {{0, 0}, {2200, 0}, {4000, 0}, {4000, 3000}, {0, 3000}},
       {{0, 4000, "Other walls have changed: a wall of 180 cm is gone."}},
       {}},
      {"whoever has clicked several walls is planning", lShape, {{0, 2900, ""}}, {2, 3, 4}},
  };
  for (const auto& [what, corners, corrections, clicked] : cases) {
    SCOPED_TRACE(what);
    Planner.Document->Room = New<Room>(Distance::FromMM(2500));
    const auto walls = AddWalls(Planner.Room(), corners, Outline::Closed);
    TypeLengths(walls);
    // Has to come after TypeLengths, which would fill these lengths in again.
    for (const size_t wall : clicked) walls[wall]->Measure = {};
    for (const auto& [wall, length, told] : corrections) EXPECT_EQ(TypeAndListen(walls[wall], length), told);
  }
}

TEST_F(TypedWallLengths, AreToldInAnOpenedProject) {
  UseTextsOf("English");
  // In the open outline wall 3 ends the room at x = 30 once it is 3000 long. Wall 2 is 3970, so
  // the first wall has to shrink from 4000 to 3970.
  const struct {
    std::vector<Float2> Corners;
    Outline Kind;
    size_t Wall;
    float Length;
    std::string Change;
  } cases[] = {
      {{{0, 0}, {2870, 0}, {2870, 1980}, {1690, 1980}, {1690, 3090}, {0, 3090}},
       Outline::Closed,
       0,
       2900,
       "118 cm became 121 cm"},
      {{{0, 0}, {4000, 0}, {4000, 3000}, {30, 3000}, {30, 1000}}, Outline::Open, 3, 3000, "400 cm became 397 cm"},
      // The cut corner was pointed out too flat. It turns, and a side of the room takes the rest.
      {{{0, 0}, {2500, 0}, {3182, 341}, {3182, 2141}, {82, 2141}, {82, 1000}},
       Outline::Open,
       4,
       2260,
       "250 cm became 249.2 cm"},
  };
  for (const auto& [corners, kind, wall, length, change] : cases) {
    Planner.Document->Room = New<Room>(Distance::FromMM(2500));
    AddWalls(Planner.Room(), corners, kind);
    MemoryStream file;
    DocumentSerializer::SerializeDocument(*Planner.Document, "", file);
    MemoryStorage storage;
    // The document is replaced by what was read from the file, so the walls are taken from the
    // Planner again below. What decides about the message must have come through the file.
    Planner.Document = DocumentDeserializer::DeserializeDocument(file, storage).Document;
    EXPECT_EQ(TypeAndListen(Planner.Room().Walls[wall], length), "The lengths do not close the room: " + change + ".");
  }
}

TEST_F(TypedWallLengths, HoldOnceTypedAgainAlsoInAnOpenOutline) {
  const std::vector<Ref<Wall>> walls =
      AddWalls(Planner.Room(), {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, Outline::Open);
  TypeLengths(walls);
  EXPECT_TRUE(TryBuildAndCommitSetWallLengthCommand(walls[2], Planner, Distance::FromMM(4100), true));
  // The outline stays open, so the lengths are read from the place where its two loose ends would
  // be joined by a square last wall. There wall 0 has to be 4100 too, although only wall 2 was
  // typed.
  const auto meeting = FindLastMeeting(Planner.Room(), As<WallKnot1>(walls[2]->EndKnot),
                                       As<WallKnot1>(walls[0]->StartKnot), LastWall::Square);
  ASSERT_TRUE(meeting);
  for (const size_t i : {0, 2})
    EXPECT_NEAR(meeting->Places[i].Start.DistanceTo(meeting->Places[i].End).ToMM(), 4100, 1);
}

TEST_F(TypedWallLengths, CloseAnOutline) {
  for (const float miss : {0.0f, 60.0f}) {  // that much further the last wall would cross the first one
    SCOPED_TRACE(miss);
    Open("rectangle");
    const float last = 9000 + miss;
    // The walls lie far to the right of the rectangle, which ends at x = 4000, so they can only
    // join each other. With a miss of 60 the last wall comes down at x = 9060 and ends at y = -60,
    // past the first wall, and still has to be joined to it.
    const std::vector<Ref<Wall>> walls =
        AddWalls(Planner.Room(), {{9000, 0}, {13000, 0}, {13000, 3000}, {last, 3000}, {last, 1000}}, Outline::Open);
    EXPECT_TRUE(TryBuildAndCommitSetWallLengthCommand(walls.back(), Planner, Distance::FromMM(3000 + miss), true));
    EXPECT_EQ(WallExtensions::NextWall(*walls.back()), walls.front());
    // Typing the length and closing the outline are one step. Counting has undone it, so the last
    // wall has no next one again.
    EXPECT_EQ(CountUndoSteps(), 1);
    EXPECT_FALSE(WallExtensions::NextWall(*walls.back()));
  }
}

}  // namespace
}  // namespace tessor
