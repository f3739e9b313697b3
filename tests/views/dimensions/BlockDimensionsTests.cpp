/*
 * Measures a box of 600 × 400 mm that stands beside walls and compares the lines with known points
 * or with those of a second measurement. MeasuredRoom owns the room and turns a place, an angle
 * and a dimensioning type into lines. The tests compare lines by index, so the order in which the
 * helper returns them matters as much as their ends.
 */
#include <gtest/gtest.h>

#include <random>

#include "model/AddWalls.h"
#include "model/elements/BoxObjectPositionInfo.h"
#include "model/elements/RoomObject.h"
#include "views/dimensions/BlockDimensionsHelper.h"
#include "views/dimensions/DimensionedShapes.h"
#include "views/drawing/ShapeTags.h"

namespace tessor {
namespace {

using Lines = std::vector<LineDimensionedShape>;

struct MeasuredRoom {
  explicit MeasuredRoom(const std::vector<Float2>& corners) { AddWalls(Room, corners, Outline::Open); }
  // The dimension lines of a box of 600 × 400 mm at `place`.
  Lines Measure(Float2 place, float degrees, DimensioningType type) const {
    const BoxObjectPositionInfo position{Distance3::FromMM(place.X, place.Y, 0), Angle::FromDegrees(degrees),
                                         Distance3::FromMM(600, 400, 500)};
    return BlockDimensionsHelper::GetTopViewDimensionParameters(Room, position, type);
  }

  // The type is qualified because the member has the same name. It is initialized before the
  // constructor body adds walls to it.
  tessor::Room Room{Distance::FromMM(2500)};
};

float LengthOf(const LineDimensionedShape& line) { return line.Point1.DistanceTo(line.Point2).ToMM(); }

TEST(BlockDimensions, MeasureToTheWallAndItsEnds) {
  const DimensioningType sides = DimensioningType::Sides, top = DimensioningType::TopCenter,
                         middle = DimensioningType::Midpoint;
  const MeasuredRoom room({{0, 0}, {3000, 0}});
  struct Case {
    DimensioningType Type;
    Float2 Place;
    float Degrees;
    std::vector<std::pair<Float2, Float2>> Expected;
  };
  // At 0° Midpoint has lines to both ends of the wall, at 45° to the nearer one: from x 2000 that
  // is 3000, not 0. At 90° the top centre is (1200, 500), half of 400 mm beside the middle. Past
  // the end of the wall, at x 3100, there are no lines.
  const Case cases[] = {
      {middle, {1000, 500}, 0, {{{3000, 500}, {1000, 500}}, {{1000, 500}, {0, 500}}, {{1000, 0}, {1000, 500}}}},
      {middle, {1000, 500}, 180, {{{1000, 0}, {1000, 500}}, {{1000, 500}, {0, 500}}}},
      {middle, {2000, 500}, 45, {{{2000, 0}, {2000, 500}}, {{3000, 500}, {2000, 500}}}},
      {middle, {3100, 500}, 0, {}},
      {top, {1000, 500}, 0, {{{3000, 700}, {1000, 700}}, {{1000, 700}, {0, 700}}, {{1000, 0}, {1000, 300}}}},
      {top, {1000, 500}, 90, {{{1200, 0}, {1200, 500}}, {{1200, 500}, {0, 500}}}},
      {sides,
       {1000, 500},
       0,
       {{{700, 700}, {0, 700}},
        {{3000, 700}, {1300, 700}},
        {{1000, 0}, {1000, 300}},
        {{1300, 700}, {700, 700}},
        {{700, 700}, {700, 300}}}},
      {sides,
       {1000, 500},
       180,
       {{{700, 700}, {0, 700}},
        {{3000, 700}, {1300, 700}},
        {{1000, 0}, {1000, 300}},
        {{1300, 700}, {700, 700}},
        {{700, 700}, {700, 300}}}},
      {sides, {1000, 500}, 90, {{{1200, 200}, {0, 200}}, {{1200, 0}, {1200, 200}}}},
      // Flush with the wall: there is nothing between them.
      {middle, {1000, 0}, 0, {{{3000, 0}, {1000, 0}}, {{1000, 0}, {0, 0}}}},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(std::to_string(int(c.Type)) + ", " + std::to_string(c.Degrees) + "°, " + c.Place.ToString());
    const Lines lines = room.Measure(c.Place, c.Degrees, c.Type);
    ASSERT_EQ(lines.size(), c.Expected.size());
    for (size_t i = 0; i < lines.size(); i++) {
      EXPECT_TRUE(lines[i].Point1.ToMM().EpsilonEquals(c.Expected[i].first, 0.01f)) << lines[i].Point1.ToString();
      EXPECT_TRUE(lines[i].Point2.ToMM().EpsilonEquals(c.Expected[i].second, 0.01f)) << lines[i].Point2.ToString();
    }
  }
}

// The box covers x 0 to 600 and y 200 to 600, so it touches the wall along x = 0, which comes
// first in the list. The lines must still be those to the wall along y = 0, 200 mm away.
TEST(BlockDimensions, MeasureToTheWallBehindTheBoxThoughItTouchesTheOneBesideIt) {
  const Float2 place(300, 400);
  const Lines alone = MeasuredRoom({{0, 0}, {3000, 0}}).Measure(place, 0, DimensioningType::Sides);
  const Lines inCorner = MeasuredRoom({{0, 3000}, {0, 0}, {3000, 0}}).Measure(place, 0, DimensioningType::Sides);
  EXPECT_TRUE(std::ranges::equal(inCorner, alone, [](const LineDimensionedShape& a, const LineDimensionedShape& b) {
    return a.Point1 == b.Point1 && a.Point2 == b.Point2;
  }));
}

// Typing a smaller distance moves the box by the difference in the line's direction, so the line must shrink by that
// move.
TEST(BlockDimensions, ShrinkWhenTheBoxMovesInTheirDirection) {
  std::mt19937 random(1);
  const auto any = [&](float from, float to) { return std::uniform_real_distribution(from, to)(random); };
  for (int i = 0; i < 300; i++) {
    const float wallDegrees = any(0, 360);
    const Float2 start(any(0, 9000), any(0, 9000));
    const Float2 along = Float2::FromPolarCoordinates(Angle::FromDegrees(wallDegrees), 1);
    const MeasuredRoom room({start, start + along * 5000});
    // Half the diagonal of the box is 361 mm. At 600 mm or more from the wall and 1000 mm from its
    // ends it can't reach them at any angle, even after a step of 20 mm.
    const Float2 place = start + along * any(1000, 4000) + along.CwOrt() * any(600, 2000);
    const float degrees = i % 2 ? wallDegrees : any(0, 360);
    const auto type = DimensioningType(i % 3);
    const Lines before = room.Measure(place, degrees, type);
    // In odd rounds the box is turned like the wall, and then Sides must give the gaps to both
    // ends, the distance to the wall and the two sizes of the box.
    ASSERT_GE(before.size(), type == DimensioningType::Sides && i % 2 ? 5u : 2u) << i;
    for (size_t k = 0; k < before.size(); k++) {
      if (before[k].EditType == EditType::Self) continue;
      // EditDirection has to be a unit vector, as 20 times it must take 20 mm off the line. The
      // line is found again by its index k.
      const Lines after = room.Measure(place + before[k].EditDirection * 20, degrees, type);
      ASSERT_EQ(after.size(), before.size()) << i;
      EXPECT_NEAR(LengthOf(after[k]), LengthOf(before[k]) - 20, 0.1f) << i << ", line " << k;
    }
  }
}

TEST(BlockDimensions, AreOnlyThoseOfTheBlockItselfWithoutAWall) {
  MeasuredRoom room({{0, 0}, {3000, 0}});
  room.Room.Walls.clear();
  const Lines own = room.Measure({500, 500}, 0, DimensioningType::Sides);
  ASSERT_EQ(own.size(), 2u);
  EXPECT_NEAR(LengthOf(own[0]), 600, 0.1f);
  EXPECT_NEAR(LengthOf(own[1]), 400, 0.1f);
  // Turned by 30°, the box has not even the lines of its own width and depth.
  EXPECT_TRUE(room.Measure({500, 500}, 30, DimensioningType::Sides).empty());
  EXPECT_TRUE(room.Measure({500, 500}, 0, DimensioningType::Midpoint).empty());
}

}  // namespace
}  // namespace tessor
