/*
 * Checks which moves, sizes, joints and new walls are refused and which must stay possible. Sound
 * rooms, recorded or random, have to pass with no move at all; tables and loops of trial moves
 * then probe both sides of the limits. A trial is passed as a delta or a target point, and several
 * tests go on asking about the same room afterwards, so they rely on a check leaving the room as
 * it found it. The last test moves knots for real and compares the directions of the walls before
 * and after.
 */
#include "commands/walls/WallConstraint.h"

#include <gtest/gtest.h>

#include <random>

#include "commands/RoomStage.h"
#include "commands/walls/OrthoWallMoveHelper.h"
#include "math/vectors/Float2Extensions.h"
#include "model/AddWalls.h"
#include "model/RandomOutlines.h"
#include "model/RecordedRooms.h"
#include "model/derived/WallExtensions.h"
#include "model/room/WallChain.h"
#include "model/room/WallTools.h"

namespace tessor {
namespace {

using WallConstraint::IsConstrainedKnot;
using WallConstraint::IsConstrainedWall;

// Changes the room in place, about the origin. Lengths and angles between walls stay the same, so
// the verdict on the room must not change either.
void Turn(const Room& room, Angle angle) {
  for (const Ref<WallKnot>& knot : RoomExtensions::EnumerateKnots(room))
    knot->Location = knot->Location.RotateAround({}, angle);
}

// A wall's ends must not slide along a neighbour that is collinear with it, or nearly: they would move very far.
bool CanMoveOrthogonally(const Wall& wall, Distance2 delta = {}) {
  // Both ends need a target, and it is measured from where the knot is now, so the delta itself
  // uses up part of the 500 mm: a delta of (120, 120) already takes 170 mm.
  return std::ranges::all_of(std::vector{wall.StartKnot, wall.EndKnot}, [&](const Ref<WallKnot>& knot) {
    const std::optional<Distance2> target = WallExtensions::GetOrthogonalMove(wall, *knot, delta);
    return target && target->DistanceTo(knot->Location) < Distance::FromMM(500);
  });
}

// Asks with a zero delta, so a refusal would mean that the room is held to be broken as it stands.
// The free move is checked for each knot and wall; the orthogonal one only where the ends would
// not slide far.
void ExpectMayStay(const Room& room) {
  for (const Ref<WallKnot>& knot : RoomExtensions::EnumerateKnots(room)) {
    // A knot takes all walls that meet in it along, so one wall that can't move orthogonally is
    // enough to skip the orthogonal check.
    const bool canMove = std::ranges::all_of(WallTools::GetWalls(*knot),
                                             [](const Ref<Wall>& wall) { return CanMoveOrthogonally(*wall); });
    EXPECT_FALSE(IsConstrainedKnot(room, *knot, {}, false));
    EXPECT_FALSE(canMove && IsConstrainedKnot(room, *knot, {}, true));
  }
  for (const Ref<Wall>& wall : room.Walls) {
    EXPECT_FALSE(IsConstrainedWall(room, *wall, {}, false));
    EXPECT_FALSE(CanMoveOrthogonally(*wall) && IsConstrainedWall(room, *wall, {}, true));
  }
}

TEST(WallConstraint, LetsSoundRoomsStayAsTheyAre) {
  for (const std::string& name : RecordedRooms())
    for (const float degrees : {0.0f, 17.0f, 45.0f, 133.0f}) {
      SCOPED_TRACE(name + " turned by " + std::to_string(degrees));
      // Loaded anew for each angle, or the turns would add up: 17 degrees and then 45 would give
      // 62.
      const Ref<Room> room = LoadRoom(name);
      Turn(*room, Angle::FromDegrees(degrees));
      ExpectMayStay(*room);
    }

  RandomOutlines random(3);
  // HasFailure also sees failures of the recorded rooms above, so the first broken room ends the
  // test instead of flooding the output with a hundred.
  for (int round = 0; round < 100 && !HasFailure(); round++) {
    SCOPED_TRACE("random room " + std::to_string(round));
    Room room(Distance::FromMM(2500));
    // Rounds 0, 4, 8 and so on get an open outline, 25 of the 100; the others are closed.
    for (const Ref<Wall>& wall : AddWalls(room, random.Next(), round % 4 ? Outline::Closed : Outline::Open))
      wall->Thickness = Distance::FromMM(random.Between(80, 300));
    ExpectMayStay(room);
  }
}

TEST(WallConstraint, RefusesWhatBreaksTheRoom) {
  const struct {
    const char* What;
    const char* Room;
    size_t Wall;  // the index of the wall whose end is moved
    // Added to the EndKnot of that wall. The first wall of the rectangle is 4000 mm long, so -3901
    // leaves 99 mm and -3899 leaves 101 mm: the two cases enclose the shortest length that is
    // allowed.
    Distance2 Delta;
    // IsOrthogonal is handed to the check, IsConstrained is the answer expected from it. The same
    // delta can stand in the table with both values of IsOrthogonal, as (300, -200) does.
    bool IsOrthogonal, IsConstrained;
  } cases[] = {
      {"a corner moves a little", "rectangle", 0, Mm(300, -200), false, false},
      {"a wall of 99 mm", "rectangle", 0, Mm(-3901, 0), false, true},
      {"a wall of 101 mm", "rectangle", 0, Mm(-3899, 0), false, false},
      {"a corner folds up", "rectangle", 0, Mm(-3000, 2980), false, true},
      {"a corner goes through the opposite side", "l-shape", 0, Mm(-4000, 3000), false, true},
      {"an open end across another wall", "open-chain", 2, Mm(-6000, 0), false, true},
      {"an open end beyond the angle of its corner", "open-chain", 2, Mm(-4900, -1450), false, true},
      {"a corner with both its walls", "rectangle", 0, Mm(300, -200), true, false},
      {"the far walls shrink to 50 mm", "rectangle", 1, Mm(0, -2950), true, true},
      {"a niche closes", "u-shape", 3, Mm(-2100, 0), true, true},
  };
  for (const auto& [what, name, wall, delta, isOrthogonal, isConstrained] : cases) {
    const Ref<Room> room = LoadRoom(name);
    EXPECT_EQ(IsConstrainedKnot(*room, *room->Walls[wall]->EndKnot, delta, isOrthogonal), isConstrained) << what;
  }
}

// The outline is drawn until the last wall ends just beside the first wall's start.
TEST(WallConstraint, LetsAnOutlineBeClosedFromNearBy) {
  // The outline ends at (0, step) and starts at (0, 0). Either open end is moved onto the other:
  // the start up by step, or the end down by it. With 0 they already coincide, which must not
  // count as a collision.
  for (const float step : {0.0f, 5.0f, 10.0f, 15.0f}) {
    const Ref<Room> room = New<Room>(Distance::FromMM(2500));
    const std::vector<Ref<Wall>> walls =
        AddWalls(*room, {{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}, {0, step}}, Outline::Open);
    EXPECT_FALSE(IsConstrainedKnot(*room, *walls.front()->StartKnot, Mm(0, step), false)) << step;
    EXPECT_FALSE(IsConstrainedKnot(*room, *walls.back()->EndKnot, Mm(0, -step), false)) << step;
  }
}

// Walls run from start to end, and a chain keeps one direction only if an end meets a start. Two
// ends or two starts are refused, however far apart they lie.
TEST(WallConstraint, JoinsAnEndToAStartOnly) {
  const Ref<Room> room = New<Room>(Distance::FromMM(2500));
  const Ref<Wall> first = AddWalls(*room, {{0, 0}, {2000, 0}}, Outline::Open)[0];
  const Ref<Wall> second = AddWalls(*room, {{5000, 0}, {5000, 2000}}, Outline::Open)[0];
  // Only the first of the two walls is kept, so its EndKnot at (9000, 2000) is the joint from
  // which the second one goes on.
  const Ref<Wall> joined = AddWalls(*room, {{9000, 0}, {9000, 2000}, {7000, 2000}}, Outline::Open)[0];
  using WallConnectionConstraint::ConstrainKnotConnection;
  EXPECT_FALSE(ConstrainKnotConnection(*room, first->EndKnot, second->StartKnot));
  // Null stands for no knot to connect with, and that is allowed.
  EXPECT_FALSE(ConstrainKnotConnection(*room, first->EndKnot, nullptr));
  EXPECT_TRUE(ConstrainKnotConnection(*room, first->EndKnot, second->EndKnot));
  EXPECT_TRUE(ConstrainKnotConnection(*room, first->StartKnot, second->StartKnot));
  EXPECT_TRUE(ConstrainKnotConnection(*room, first->EndKnot, joined->EndKnot)) << "a joint has both walls already";
}

TEST(WallConstraint, ChecksNewWalls) {
  // From (0, 3000) to (0, 0), (3500, 0) and (5000, 1500): the room lies on the left of each wall.
  const struct {
    const char* What;
    // Whether the new wall begins at the first wall's start, (0, 3000), or at the last wall's end,
    // (5000, 1500).
    bool AtStart;
    // A point in the room and not a delta. From (5000, 1500) to (-1000, 1000) the new wall meets x
    // = 0 at y = 1083, within the first wall; from (0, 3000) to (2000, -1000) it meets y = 0 at x
    // = 1500, within the second.
    Distance2 End;
    bool IsConstrained;
  } cases[] = {
      {"on into the room's corner", false, Mm(5000, 3000), false},
      {"closes the outline", false, Mm(0, 3000), false},
      {"closes the outline from 15 mm away", false, Mm(15, 2990), false},
      {"back over the previous wall", false, Mm(3500, 50), true},
      {"without a length", false, Mm(5000, 1500), true},
      {"through the first wall", false, Mm(-1000, 1000), true},
      {"from the start of the outline", true, Mm(4000, 3000), false},
      {"from the start back over the first wall", true, Mm(20, 1000), true},
      {"from the start through the second wall", true, Mm(2000, -1000), true},
  };
  // One room serves all cases, so a check that left its trial wall behind would spoil the answers
  // after it.
  const Ref<Room> room = LoadRoom("open-chain");
  for (const auto& [what, atStart, end, isConstrained] : cases) {
    const WallKnot& from = atStart ? *room->Walls.front()->StartKnot : *room->Walls.back()->EndKnot;
    EXPECT_EQ(WallConstraint::IsConstrainedWallCreation(*room, from.Location, end), isConstrained) << what;
  }
}

// Thick and thin walls nearly in line overlap by a sliver at their joint.
TEST(WallConstraint, LetsThickAndThinWallsGoOnNearlyInLine) {
  for (const float degrees : {-16.0f, -8.0f, -2.0f, -0.1f, 0.0f, 0.1f, 2.0f, 8.0f, 16.0f}) {
    const Ref<Room> room = New<Room>(Distance::FromMM(2500));
    const Float2 corner(3000, 0);
    const std::vector<Ref<Wall>> walls =
        AddWalls(*room, {{0, 0}, corner, corner + Rotate(Float2(2000, 0), Angle::FromDegrees(degrees))}, Outline::Open);
    // Only the second wall gets 365 mm; the first keeps the thickness from AddWalls. The bend is
    // tried to both sides, since the sliver changes sides with its sign.
    walls[1]->Thickness = Distance::FromMM(365);
    EXPECT_FALSE(IsConstrainedKnot(*room, *walls[1]->EndKnot, {}, false)) << degrees;
    EXPECT_FALSE(IsConstrainedWall(*room, *walls[1], {}, false)) << degrees;
  }
}

// Small moves must be allowed however far the pointer went since the last frame, or walls would move in jerks.
TEST(WallConstraint, LetsWallsMoveALittle) {
  // The fixed seed repeats the same walls and deltas with the same build. Another standard library
  // may draw other deltas, as the distribution's algorithm isn't laid down.
  std::mt19937 random(7);
  std::uniform_real_distribution<float> anyDelta(-120, 120);
  constexpr int rounds = 40;
  for (const std::string& name : RecordedRooms()) {
    // Loaded once for all 40 rounds: the deltas are only tried, so they don't add up.
    const Ref<Room> room = LoadRoom(name);
    for (int round = 0; round < rounds; round++) {
      const Ref<Wall> wall = room->Walls[random() % room->Walls.size()];
      const Distance2 delta = Mm(anyDelta(random), anyDelta(random));
      EXPECT_FALSE(IsConstrainedWall(*room, *wall, delta, false)) << name << ", round " << round;
      // The delta is at most 170 mm long, but near a collinear neighbour the ends could still
      // slide beyond 500 mm; such walls are left out.
      EXPECT_FALSE(CanMoveOrthogonally(*wall, delta) && IsConstrainedWall(*room, *wall, delta, true))
          << name << ", round " << round;
    }
  }
}

TEST(WallConstraint, MovesShortWallsAlongThemselves) {
  const Ref<Room> room = New<Room>(Distance::FromMM(2500));
  const std::vector<Ref<Wall>> walls =
      AddWalls(*room, {{0, 0}, {3000, 0}, {3000, 200}, {5000, 200}, {5000, 4000}, {0, 4000}}, Outline::Closed);
  // The wall from (3000, 0) to (3000, 200) goes to (3000, 110) and (3000, 310) and stays 200 mm
  // long. Were its start moved alone first, only 90 mm would be left, which is too short.
  EXPECT_FALSE(IsConstrainedWall(*room, *walls[1], Mm(0, 110), false));
}

TEST(WallConstraint, LeavesTheResizedWallAlone) {
  const Ref<Room> room = LoadRoom("l-shape");
  const Ref<Wall> wall = room->Walls[2];  // from (5000, 2000) to (2000, 2000)
  // The wall runs towards smaller x from its start at (5000, 2000), so a length of 2500 puts its
  // end at (2500, 2000).
  const auto isConstrained = [&](float length, float thickness) {
    return WallConstraint::IsConstrainedWallSize(*wall, Mm(5000 - length, 2000), Distance::FromMM(thickness), *room,
                                                 false);
  };
  EXPECT_FALSE(isConstrained(2500, 150));
  EXPECT_TRUE(isConstrained(50, 150));
  EXPECT_FALSE(isConstrained(3000, 500));
  // Three other sizes have been tried by now, and neither the thickness nor the end may have kept
  // anything of them.
  EXPECT_EQ(wall->Thickness, Distance::FromMM(150));
  EXPECT_EQ(wall->EndKnot->Location, Mm(2000, 2000));
}

// Two walls in line share a side of 3 m. The first one can't take more than there is, or the second would run back.
TEST(WallConstraint, FoldsNoWallBackOntoItsNeighbour) {
  const Ref<Room> room = New<Room>(Distance::FromMM(2500));
  const Ref<Wall> first =
      AddWalls(*room, {{0, 0}, {1200, 0}, {3000, 0}, {3000, 2500}, {0, 2500}}, Outline::Closed).front();
  // With 2600 the second wall keeps 400 mm, from 2600 to 3000. With 3500 it would have to run from
  // 3500 back to 3000, which is refused with and without right angles.
  for (const bool isOrthogonal : {false, true})
    for (const float length : {2600.0f, 3500.0f})
      EXPECT_EQ(WallConstraint::IsConstrainedWallSize(*first, Mm(length, 0), first->Thickness, *room, isOrthogonal),
                length > 3000)
          << length << isOrthogonal;
}

// A knot moved orthogonally takes its neighbours along just so far that each wall keeps its
// direction. The moves add up from knot to knot, yet all are compared with the directions taken at
// the beginning.
TEST(OrthoWallMoveHelper, TurnsNoWall) {
  const Ref<Room> room = LoadRoom("open-chain");
  std::vector<Float2> directions;
  for (const Ref<Wall>& wall : room->Walls) directions.push_back(WallTools::GetDirection(*wall));
  for (const Ref<WallKnot>& knot : RoomExtensions::EnumerateKnots(*room)) {
    // Taken before the move, because the knot's Location changes with it.
    const Distance2 target = knot->Location + Mm(120, 70);
    EXPECT_FALSE(OrthoWallMoveHelper::MoveOrthogonally(knot, Mm(120, 70)).empty());
    EXPECT_EQ(knot->Location, target);
    for (size_t i = 0; i < directions.size(); i++)
      EXPECT_TRUE(WallTools::GetDirection(*room->Walls[i]).EpsilonEquals(directions[i], 1e-5f));
  }

  // The second wall runs back along the first. Moving the start up by 100 mm puts the first wall
  // on y = 100, while the second stays on y = 0: no point for their joint lies on both.
  const Ref<Room> folded = New<Room>(Distance::FromMM(2500));
  const Ref<WallKnot> start = AddWalls(*folded, {{0, 0}, {2000, 0}, {1000, 0}}, Outline::Open)[0]->StartKnot;
  // An empty result means that nothing was moved, so the start must still be at the origin. The
  // command for the same move throws instead.
  EXPECT_TRUE(OrthoWallMoveHelper::MoveOrthogonally(start, Mm(0, 100)).empty());
  EXPECT_EQ(start->Location, Distance2());
  EXPECT_THROW(OrthoWallMoveHelper::GetOrthogonalMoveCommand(*folded, start, Mm(0, 100)), InvalidOperationError);
}

}  // namespace
}  // namespace tessor
