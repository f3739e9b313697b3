#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "commands/walls/CommandBuildHelper.h"
#include "math/GeosPolygon.h"
#include "math/vectors/VectorExtensions.h"
#include "model/RandomOutlines.h"
#include "model/derived/RoomExtensions.h"
#include "model/derived/TopViewOutlines.h"
#include "model/derived/WallExtensions.h"
#include "model/room/WallTools.h"
#include "views/plan/DrawingWalls.h"
#include "views/plan/ExpectSoundRoom.h"

namespace tessor {
namespace {

using Corners = std::vector<Float2>;

// The outline of an old room: a rectangle with boxed pipes in its corners, and with niches and casings in its sides. No
// wall is shorter than 10 cm. All lengths are whole mm.
class OldRoom {
 public:
  explicit OldRoom(RandomOutlines& random) : _random(random) {
    const Float2 size(Whole(1800, 4500), Whole(1800, 4500));
    Float2 corner(2500, 2000), along = Float2::UnitX();
    for (int side = 0; side < 4; side++) {
      const float length = side % 2 ? size.Y : size.X;
      AddFeatures(corner, along, length);
      corner = corner + along * length;
      AddCorner(corner, along);
      along = Inwards(along);
    }
  }

  Corners Outline;  // counterclockwise with y up

 private:
  static Float2 Inwards(Float2 along) { return {-along.Y, along.X}; }
  float Whole(float low, float high) { return std::round(_random.Between(low, high)); }

  void AddFeatures(Float2 corner, Float2 along, float length) {
    for (float place = 500 + Whole(100, 1500);;) {
      const float width = Whole(100, 600), depth = _random.Below(2) ? Whole(100, 400) : -Whole(100, 400);
      if (place + width > length - 500) return;
      const Float2 start = corner + along * place, end = start + along * width, inwards = Inwards(along) * depth;
      Outline.insert(Outline.end(), {start, start + inwards, end + inwards, end});
      place += width + Whole(100, 1500);
    }
  }

  void AddCorner(Float2 corner, Float2 along) {
    if (_random.Below(3)) return Outline.push_back(corner);
    const Float2 before = along * -Whole(100, 400), after = Inwards(along) * Whole(100, 400);
    Outline.insert(Outline.end(), {corner + before, corner + before + after, corner + after});
  }

  RandomOutlines& _random;
};

// Draws the outline by pointing in the direction of each wall, near or far, and typing its length.
void DrawByLengths(DrawingWalls& drawing, RandomOutlines& random, const Corners& corners) {
  const bool hasOneThickness = random.Below(2);
  drawing.Click(corners[0]);
  Float2 pointer = corners[0];
  for (size_t i = 0; i < corners.size(); i++) {
    const Float2 from = corners[i], way = corners[(i + 1) % corners.size()] - from;
    if (i == 0 || !hasOneThickness)
      drawing.Tool->PushEvent(WallThicknessInputChangeEvent(Distance::FromMM(random.Between(100, 400))));
    // The pointer has to move for each wall, and near the first corner it would mean that corner.
    const Float2 rest = pointer;
    while (pointer.DistanceTo(rest) < 150 || pointer.DistanceTo(corners[0]) < 150) {
      pointer = from + way.Normalize() * random.Between(200, 1500);
      if (drawing.Tool->OrthogonalMode) pointer = pointer + random.Within(40);
    }
    drawing.MoveTo(pointer);
    if (random.Below(4))
      drawing.Tool->PushEvent(WallLengthInputChangeEvent(Distance::FromMM(std::round(way.Length()))));  // in the panel
    else
      drawing.TypeLength(way.Length());
    ASSERT_EQ(drawing.RefusedLengths, 0) << "wall " << i << " of " << TextOf(corners);
  }
}

std::vector<float> LengthsOf(const Corners& corners) {
  std::vector<float> lengths;
  for (size_t i = 0; i < corners.size(); i++)
    lengths.push_back(corners[i].DistanceTo(corners[(i + 1) % corners.size()]));
  return lengths;
}

void ExpectNoOverlap(const Room& room) {
  std::vector<GeosPolygon> bodies;
  for (const Ref<Wall>& wall : room.Walls)
    bodies.push_back(GeosPolygon::EvenOdd(Distance2::ToMmArray(GetTopViewWallPolygon(*wall))));
  for (size_t i = 0; i < bodies.size(); i++)
    for (size_t j = 0; j < i; j++) EXPECT_LT(bodies[i].Intersection(bodies[j]).Area(), 50) << i << " and " << j;
}

TEST(MeasuredRooms, BecomeWhatWasMeasured) {
  RandomOutlines random(38);
  for (int round = 0; round < 12 && !HasFailure(); round++) {
    SCOPED_TRACE(round);
    Corners corners = OldRoom(random).Outline;
    const double area = GeosPolygon(corners).Area();
    std::rotate(corners.begin(), corners.begin() + random.Below(corners.size()), corners.end());
    if (random.Below(2)) std::ranges::reverse(corners);
    const bool isOrthogonal = random.Below(2);
    if (!isOrthogonal && random.Below(2))
      corners = RotateAround(corners, Float2(5000, 4000), Angle::FromDegrees(random.Between(0, 360)).ToRadians());

    DrawingWalls drawing(isOrthogonal);
    drawing.Tool->OrthogonalMode = isOrthogonal;
    DrawByLengths(drawing, random, corners);
    if (HasFatalFailure()) return;

    const Room& room = drawing.Room();
    ASSERT_TRUE(RoomExtensions::IsClosed(room)) << OutlineOf(room) << "instead of " << TextOf(corners);
    std::vector<float> lengths, typed = LengthsOf(corners);
    for (const Ref<Wall>& wall : room.Walls) lengths.push_back(WallExtensions::Length(*wall).ToMM());
    std::ranges::sort(lengths);
    std::ranges::sort(typed);
    ASSERT_EQ(lengths.size(), typed.size()) << OutlineOf(room) << "instead of " << TextOf(corners);
    for (size_t i = 0; i < typed.size(); i++) EXPECT_NEAR(lengths[i], typed[i], 0.05);
    EXPECT_NEAR(GeosPolygon(FloorExtensions::GetInnerFloorPolygon(room)).Area(), area, 200);
    ExpectNoOverlap(room);
    ExpectSoundRoom(drawing);
  }
}

struct MeasuredWall {
  Float2 Way;  // roughly, as somebody points it out
  float Typed, True;
};

// Draws the walls one after the other. Slanted ones are always drawn without right angles.
void Draw(DrawingWalls& drawing, const std::vector<MeasuredWall>& walls, bool hasRightAngles = true) {
  drawing.Click({2000, 2000});
  Float2 end(2000, 2000);
  for (const auto& [way, typed, right] : walls) {
    drawing.Tool->OrthogonalMode = hasRightAngles && (way.X == 0 || way.Y == 0);
    drawing.MoveTo(end + way.Normalize() * 600);
    drawing.TypeLength(typed);
    const Ref<Wall> last = drawing.Room().Walls.back();
    end = (As<WallKnot1>(last->EndKnot) ? last->EndKnot : last->StartKnot)->Location.ToMM();
  }
}

// Each wrong length is measured again once the room is closed. Nobody has to correct one twice.
TEST(MeasuredRooms, AreRightOnceTheWrongLengthsAreCorrected) {
  const struct {
    const char* What;
    std::vector<MeasuredWall> Walls;
    bool HasRightAngles = true;
  } cases[] = {
      {"an L with three wrong lengths",
       {{{1, 0}, 4000, 4020},
        {{0, 1}, 2000, 2000},
        {{-1, 0}, 1500, 1500},
        {{0, 1}, 1000, 990},
        {{-1, 0}, 2500, 2520},
        {{0, -1}, 3000, 2990}}},
      {"a cut corner, all lengths right",
       {{{1, 0}, 2745, 2745}, {{0, 1}, 2598, 2598}, {{-1, 1}, 867, 867}, {{-1, 0}, 2105, 2105}, {{0, -1}, 3183, 3183}}},
      {"a cut corner and a wrong length",
       {{{1, 0}, 2745, 2745}, {{0, 1}, 2568, 2598}, {{-1, 1}, 867, 867}, {{-1, 0}, 2105, 2105}, {{0, -1}, 3183, 3183}}},
      {"a first wall that is too long",
       {{{1, 0}, 4000, 3000}, {{0, 1}, 3000, 3000}, {{-1, 0}, 3000, 3000}, {{0, -1}, 3000, 3000}}},
      {"a bay whose sides were pointed out 10° beside their directions",
       {{{1, 0}, 1270, 1270},
        {{0.7f, -0.71f}, 531.5f, 531.5f},
        {{1, 0}, 440, 440},
        {{0.5f, 0.86f}, 482.6f, 482.6f},
        {{1, 0}, 850, 850},
        {{0, 1}, 1860, 1860},
        {{-1, 0}, 3070, 3070},
        {{0, -1}, 1860, 1860}}},
      {"two cut corners, all lengths right, but the last wall crosses the first one as they were pointed out",
       {{{1, 0}, 4570, 4570},
        {{1, 1}, 417.7f, 417.7f},
        {{0, 1}, 4330, 4330},
        {{-1, 0}, 4250, 4250},
        {{-0.81f, -0.58f}, 662.1f, 662.1f},
        {{0, -1}, 4360, 4360}}},
      {"an old room, out of square by 8 cm",
       {{{1, 0}, 5350, 5350}, {{0.037f, 1}, 4320.7f, 4320.7f}, {{-1, 0}, 5430, 5430}, {{0, -1}, 4320, 4320}},
       false}};
  for (const auto& [what, walls, hasRightAngles] : cases)
    for (const bool isMirrored : {false, true}) {
      SCOPED_TRACE(what + std::string(isMirrored ? ", mirrored" : ""));
      std::vector<MeasuredWall> drawn = walls;
      if (isMirrored)
        for (MeasuredWall& wall : drawn) wall.Way.Y = -wall.Way.Y;
      DrawingWalls drawing(hasRightAngles);  // snapping would square the old room
      Draw(drawing, drawn, hasRightAngles);
      ASSERT_TRUE(RoomExtensions::IsClosed(drawing.Room()));
      ASSERT_EQ(drawing.Room().Walls.size(), walls.size());
      // A closed outline runs clockwise on the screen, so one that was drawn the other way has its walls reversed.
      std::vector<Ref<Wall>> inOrder = drawing.Room().Walls;
      if (isMirrored) std::reverse(inOrder.begin(), inOrder.end() - 1);
      for (size_t i = 0; i < walls.size(); i++)
        if (!WallExtensions::Length(*inOrder[i]).EpsilonEquals(Distance::FromMM(walls[i].True), Distance::FromMM(1))) {
          EXPECT_TRUE(CommandBuildHelper::TryBuildAndCommitSetWallLengthCommand(inOrder[i], drawing.Framework,
                                                                                Distance::FromMM(walls[i].True), true));
        }
      for (size_t i = 0; i < walls.size(); i++)
        EXPECT_NEAR(WallExtensions::Length(*inOrder[i]).ToMM(), walls[i].True, 1) << "wall " << i;
      ExpectSoundRoom(drawing);
    }
}

// The lengths of the walls in the order of drawing, in cm.
std::vector<long> GetLengths(const Room& room) {
  std::vector<long> lengths;
  for (const Ref<Wall>& wall : room.Walls) lengths.push_back(std::lround(WallExtensions::Length(*wall).ToCM()));
  return lengths;
}

// All is drawn without right angles, and the longest wall is the slanted one.
TEST(MeasuredRooms, TurnTheSlantedWallAndNotTheSquareOnes) {
  DrawingWalls drawing(false);
  Draw(drawing, {{{1, 0}, 3000, 0}, {{0, 1}, 1000, 0}, {{-0.75f, 0.66f}, 4242.6f, 0}, {{0, -1}, 4000, 0}}, false);
  ASSERT_TRUE(RoomExtensions::IsClosed(drawing.Room()));
  EXPECT_EQ(OutlineOf(drawing.Room()), TextOf({{2000, 2000}, {5000, 2000}, {5000, 3000}, {2000, 6000}}));
}

// Without right angles, people point out some degrees beside a wall's direction. Walls turn then, and not the lengths
// give way, unless one is plainly wrong.
TEST(MeasuredRooms, KeepLengthsThatFitOnceWallsTurn) {
  const struct {
    const char* What;
    std::vector<MeasuredWall> Walls;  // each with the length that it has in the end
  } cases[] = {{"out of square, pointed out straight",
                {{{1, 0}, 2500, 2500}, {{0, 1}, 1800, 1800}, {{-1, 0}, 2520, 2520}, {{0, -1}, 1810, 1810}}},
               {"the last wall 5° inwards",
                {{{1, 0}, 3020, 3020}, {{0, 1}, 1905, 1905}, {{-1, 0}, 3050, 3050}, {{0.087f, -1}, 1920, 1920}}},
               {"the last wall 3° outwards",
                {{{1, 0}, 3020, 3020}, {{0, 1}, 1905, 1905}, {{-1, 0}, 3050, 3050}, {{-0.052f, -1}, 1920, 1920}}},
               {"two walls, which then cross the first one",
                {{{1, 0}, 3020, 3020}, {{0, 1}, 1905, 1905}, {{-1, -0.1f}, 3050, 3050}, {{-0.1f, -1}, 1920, 1920}}},
               {"an L",
                {{{1, 0.1f}, 4000, 4000},
                 {{-0.1f, 1}, 2000, 2000},
                 {{-1, 0}, 1500, 1500},
                 {{0, 1}, 1000, 1000},
                 {{-1, 0.07f}, 2500, 2500},
                 {{0, -1}, 3000, 3000}}},
               {"a length with two digits swapped",
                {{{1, 0}, 5400, 4500}, {{0, 1}, 3000, 3000}, {{-1, 0}, 4500, 4500}, {{0, -1}, 3000, 3000}}}};
  for (const auto& [what, walls] : cases) {
    SCOPED_TRACE(what);
    DrawingWalls drawing(false);
    Draw(drawing, walls, false);
    ASSERT_TRUE(RoomExtensions::IsClosed(drawing.Room()));
    ASSERT_EQ(drawing.Room().Walls.size(), walls.size());
    for (size_t i = 0; i < walls.size(); i++)
      EXPECT_NEAR(WallExtensions::Length(*drawing.Room().Walls[i]).ToMM(), walls[i].True, 1) << "wall " << i;
    ExpectSoundRoom(drawing);
  }
}

// Some walls are slanted on purpose, as in attics and bays. They look like square ones that were pointed out badly.
TEST(MeasuredRooms, StaySlantedWhereWallsMeetAsPointedOut) {
  const std::vector<MeasuredWall> leaning{
      {{1, 0}, 3000, 0}, {{0.14f, 1}, 2222, 0}, {{-1, 0}, 3000, 0}, {{-0.14f, -1}, 2222, 0}};
  const std::vector<MeasuredWall> withBay{
      {{1, -0.17f}, 2030, 0}, {{1, 0.11f}, 2030, 0}, {{0, 1}, 2000, 0}, {{-1, 0}, 4000, 0}, {{0, -1}, 2000, 0}};
  for (const std::vector<MeasuredWall>& walls : {leaning, withBay}) {
    DrawingWalls drawing(false);
    Draw(drawing, walls, false);
    ASSERT_TRUE(RoomExtensions::IsClosed(drawing.Room()));
    for (size_t i = 0; i < walls.size(); i++) {
      const Wall& wall = *drawing.Room().Walls[i];
      EXPECT_NEAR(WallExtensions::Length(wall).ToMM(), walls[i].Typed, 1);
      EXPECT_NEAR(GetAngle(WallTools::GetDirection(wall), walls[i].Way).ToDegrees(), 0, 4) << "wall " << i;
    }
  }
}

// One length was misread by 9 or 12 cm. Walls lean for it, as they do in old rooms, until it is corrected.
TEST(MeasuredRooms, StandStraightAgainOnceTheWrongLengthIsCorrected) {
  for (const float misread : {3440.0f, 3650.0f}) {
    DrawingWalls drawing(false);
    Draw(drawing, {{{1, 0}, 3230, 0}, {{0, 1}, 3530, 0}, {{-1, 0}, 3230, 0}, {{0, -1}, misread, 0}}, false);
    ASSERT_TRUE(RoomExtensions::IsClosed(drawing.Room()));
    EXPECT_EQ(GetLengths(drawing.Room()), (std::vector<long>{323, 353, 323, std::lround(misread / 10)}));
    EXPECT_TRUE(CommandBuildHelper::TryBuildAndCommitSetWallLengthCommand(drawing.Room().Walls[3], drawing.Framework,
                                                                          Distance::FromMM(3530), false));
    for (const Ref<Wall>& wall : drawing.Room().Walls) {
      const Float2 way = wall->EndKnot->Location.ToMM() - wall->StartKnot->Location.ToMM();
      EXPECT_NEAR(std::min(std::abs(way.X), std::abs(way.Y)), 0, 0.1);
    }
  }
}

TEST(MeasuredRooms, CloseFromEitherEnd) {
  DrawingWalls drawing(true);
  Draw(drawing, {{{1, 0}, 4000, 0}, {{0, 1}, 3000, 0}});
  drawing.Tool->OnPreDeactivate();
  drawing.Tool = drawing.Use(New<WallDrawingBehavior>());
  drawing.Tool->OrthogonalMode = true;
  drawing.Click({2000, 2000});
  drawing.MoveTo({2000, 2600});
  drawing.TypeLength(2000);
  drawing.MoveTo({2600, 4000});
  drawing.TypeLength(4020);  // ends on the second wall, which is cut there
  EXPECT_TRUE(RoomExtensions::IsClosed(drawing.Room())) << drawing.Refusal;
  EXPECT_EQ(GetLengths(drawing.Room()), (std::vector<long>{400, 200, 200, 400}));
}

// Two cut corners were pointed out beside their directions, so the last wall ends 15 cm beside the first point.
TEST(MeasuredRooms, CloseWithoutAnotherWallByAClickOnTheFirstPoint) {
  DrawingWalls drawing(false);
  Draw(drawing, {{{1, 0}, 2900, 0},
                 {{0, -1}, 3600, 0},
                 {{-1, -1}, 707, 0},
                 {{-1, 0}, 3200, 0},
                 {{0, 1}, 3500, 0},
                 {{1, 1}, 1000, 0}});
  ASSERT_FALSE(RoomExtensions::IsClosed(drawing.Room()));
  drawing.Click({2000, 2000});
  EXPECT_TRUE(RoomExtensions::IsClosed(drawing.Room()));
  EXPECT_EQ(GetLengths(drawing.Room()), (std::vector<long>{350, 320, 71, 360, 290, 100}));
}

// The last wall ends 10.5 cm before the first one, in line with it.
TEST(MeasuredRooms, StayOpenWhereAPartitionIsMissing) {
  DrawingWalls drawing(true);
  Draw(drawing, {{{1, 0}, 2990, 0}, {{0, 1}, 2620, 0}, {{-1, 0}, 3625, 0}, {{0, -1}, 2620, 0}, {{1, 0}, 530, 0}});
  EXPECT_FALSE(RoomExtensions::IsClosed(drawing.Room()));
}

// The first wall is short, and the last one ends 8 or 2 cm beside its start.
TEST(MeasuredRooms, KeepShortWallsWhenTheyClose) {
  const struct {
    float Short, Opposite;
    std::vector<long> Lengths;
  } cases[] = {{150, 3230, {15, 100, 300, 100, 315, 200}}, {100, 3080, {10, 100, 298, 100, 308, 200}}};
  for (const auto& [first, opposite, lengths] : cases) {
    DrawingWalls drawing(true);
    Draw(drawing, {{{1, 0}, first, 0},
                   {{0, 1}, 1000, 0},
                   {{1, 0}, 3000, 0},
                   {{0, 1}, 1000, 0},
                   {{-1, 0}, opposite, 0},
                   {{0, -1}, 2000, 0}});
    ASSERT_TRUE(RoomExtensions::IsClosed(drawing.Room())) << first;
    EXPECT_EQ(GetLengths(drawing.Room()), lengths);
  }
}

}  // namespace
}  // namespace tessor
