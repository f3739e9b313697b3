/*
 * Tests how a box is kept inside the outline of a room while it is dragged.
 * CalculateFreeMovementArea yields the outlines within which the centre of the box may lie, and
 * ConstrainPolygon moves a wanted place to an allowed one, either the closest or one reached by
 * dragging, depending on its last argument. Random scenes are checked against areas computed by
 * GEOS, which serves as an independent judge, and fixed scenes cover exact fits, corners and rooms
 * that are too small.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "math/GeosPolygon.h"
#include "math/polygons/PolygonNearest.h"
#include "math/polygons/PolygonTools.h"
#include "math/vectors/VectorExtensions.h"
#include "model/RandomOutlines.h"
#include "model/elements/BoxObjectPositionInfo.h"
#include "model/room/Room.h"
#include "model/room/RoomsMaker.h"
#include "views/constraints/EdgeSliding.h"
#include "views/constraints/PolygonEnclosingConstraint.h"
#include "views/constraints/RectangularObjectConstraintHelper.h"

namespace tessor {
namespace {

using namespace PolygonEnclosingConstraint;
using Outline = std::vector<Float2>;

// The box is centred on the origin, so shifting it with At by a place puts its centre there.
Outline MakeBox(float width, float depth, float angle) {
  const Outline box{{-width / 2, -depth / 2}, {width / 2, -depth / 2}, {width / 2, depth / 2}, {-width / 2, depth / 2}};
  return RotateAround(box, Float2(), angle);
}

Outline At(Outline box, Float2 place) {
  for (Float2& corner : box) corner = corner + place;
  return box;
}

bool IsFree(const std::vector<Outline>& parts, Float2 place) {
  return std::ranges::any_of(parts, [&](const Outline& part) { return PolygonTools::ContainsPoint(part, place); });
}

// Without parts the result is infinite, so where the box fits nowhere no place is skipped as too
// close to a border, and each has to be reported as not free.
float GetDistanceToBorder(const std::vector<Outline>& parts, Float2 place) {
  float distance = INFINITY;
  for (const Outline& part : parts) distance = std::min(distance, GetNearestPoint(part, place).DistanceTo(place));
  return distance;
}

double GetAreaOutside(const Outline& box, const Outline& room) {
  return GeosPolygon(box).Difference(GeosPolygon(room)).Area();
}

// A box, upright or not, in a room that runs either way round.
struct Scene {
  // The free area is computed in the body, after the possible reversal, so that it belongs to the
  // final outline. When Below(3) gives 0 the box stays upright, which makes its sides parallel to
  // the axes.
  Scene(RandomOutlines& random, float largestSide)
      : Room(random.Next()),
        Box(MakeBox(random.Between(100, largestSide), random.Between(100, largestSide),
                    random.Below(3) ? random.Between(0, 3) : 0)) {
    if (random.Below(2)) std::ranges::reverse(Room);
    Free = CalculateFreeMovementArea(Box, Room);
  }
  Outline Room, Box;
  std::vector<Outline> Free;
};

// GEOS checks single places: random ones, and ones just beside the corners of the free area.
TEST(PolygonEnclosing, FreePlacesAreThoseWhereTheBoxFits) {
  RandomOutlines random(5);
  int freePlaces = 0, noticedShifts = 0;
  for (int round = 0; round < 500; round++) {
    const Scene scene(random, 1400);
    std::vector<Float2> places;
    for (int i = 0; i < 20; i++) places.push_back(random.Within(3500));
    for (const Outline& part : scene.Free)
      for (const Float2 corner : part) places.push_back(corner + random.Within(3));
    for (const Float2 place : places) {
      // This close to the border, rounding decides whether the box fits, so the two answers may
      // differ.
      if (GetDistanceToBorder(scene.Free, place) < 0.1f) continue;
      const bool fits = GetAreaOutside(At(scene.Box, place), scene.Room) == 0;
      ASSERT_EQ(IsFree(scene.Free, place), fits) << "round " << round << " at " << place.ToString();
      freePlaces += fits;
      // Counts the places where an area shifted by 50 would give a wrong answer. Without enough of
      // them the test could pass with a misplaced area.
      noticedShifts += IsFree(scene.Free, place + Float2(50, 0)) != fits;
    }
  }
  EXPECT_GT(freePlaces, 1000);
  EXPECT_GT(noticedShifts, 100) << "the places would show a wrong area";
}

TEST(PolygonEnclosing, KeepsWhatIsDraggedInside) {
  RandomOutlines random(6);
  for (int round = 0; round < 300; round++) {
    SCOPED_TRACE(round);
    // The names bind to the members in their declared order: Room, Box, Free.
    const auto [room, box, free] = Scene(random, 700);
    if (free.empty()) continue;
    const Outline& part = free[random.Below(free.size())];
    const Float2 start = part[random.Below(part.size())], end = random.Within(5000);

    const Float2 nearest = ConstrainPolygon(At(box, start), room, start, end, true).ConstrainedPosition;
    const Float2 dragged = ConstrainPolygon(At(box, start), room, start, end, false).ConstrainedPosition;
    for (const Float2 place : {nearest, dragged}) EXPECT_LE(GetAreaOutside(At(box, place), room), 5);
    // The closest place can be no further off than the border of the free area, or must be the
    // wanted place itself if that is free.
    EXPECT_LE(nearest.DistanceTo(end), (IsFree(free, end) ? 0 : GetDistanceToBorder(free, end)) + 0.01f);
    EXPECT_LE(dragged.DistanceTo(end), start.DistanceTo(end) + 0.01f);
  }
}

TEST(PolygonEnclosing, SlidesAlongTheNearestSideUpToItsEnds) {
  // The centre can move from 400 to 3600 and from 200 to 2800. A pointer at (1500, 700) is inside
  // that range but still goes to the nearest side, at y = 200, and one at (3900, -500) ends in the
  // corner (3600, 200).
  const Outline room{{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, box = At(MakeBox(800, 400, 0), {2000, 1500});
  for (const auto& [pointer, expected] :
       {std::pair<Float2, Float2>{{1500, 700}, {1500, 200}}, {{3900, -500}, {3600, 200}}, {{4300, 1000}, {3600, 1000}}})
    EXPECT_TRUE(ConstrainObjectInsidePolygon(box, room, {2000, 1500}, pointer).value().EpsilonEquals(expected, 0.01f))
        << pointer.ToString();
}

TEST(PolygonEnclosing, LeavesInPlaceWhatFitsNowhere) {
  const Outline room{{0, 0}, {4000, 0}, {4000, 3000}, {0, 3000}}, box = MakeBox(5000, 1000, 0);
  for (const bool closest : {true, false})
    EXPECT_EQ(ConstrainPolygon(At(box, {900, 800}), room, {900, 800}, {2000, 2000}, closest).ConstrainedPosition,
              Float2(900, 800));
  // Two corners enclose nothing.
  EXPECT_EQ(ConstrainPolygon(box, Outline{{0, 0}, {4000, 0}}, {}, {2000, 2000}, true).ConstrainedPosition,
            Float2(2000, 2000));
}

TEST(PolygonEnclosing, NoNarrowBoxSnapsAcrossACornerWithBothItsEndsInTheRoom) {
  const Outline lShape = {{0, 0}, {4000, 0}, {4000, 4000}, {2000, 4000}, {2000, 2000}, {0, 2000}};
  const RectangularObjectConstraintHelper walls(Distance2::FromNativeArray(lShape), CoordinateSpace2d::XYSpace());
  const BoxObjectPositionInfo box{Distance3::FromMM(2050, 1950, 250), Angle::FromDegrees(45),
                                  Distance3::FromMM(600, 60, 500)};
  // The inner corner at (2000, 2000) is about 71 mm from the centre, and the box reaches 30 mm
  // towards it. A shift by (20, -20) leads away from the corner. A shift by (-100, 100) puts the
  // centre behind it, at (1950, 2050), while both ends, about 212 mm away along each axis, are
  // still in the room.
  EXPECT_FALSE(walls.IsConstrained(box, box.Location.XY(), {20, -20}));
  EXPECT_TRUE(walls.IsConstrained(box, box.Location.XY(), {-100, 100}));
}

TEST(PolygonEnclosing, WhatFitsExactlySlidesAlongItsGap) {
  const Outline wall{{0, 0}, {4000, 0}, {4000, 2500}, {0, 2500}};
  const Outline niche{{0, 0}, {1000, 0}, {1000, -900}, {2700, -900}, {2700, 0}, {4000, 0}, {4000, 3000}, {0, 3000}};
  const Outline spike{{0, 0}, {4000, 0}, {4000, 3000}, {2300, 3000}, {2000, 750}, {1700, 3000}, {0, 3000}};
  // In an exact fit the free area shrinks to a line or a point. In the niche, 1700 wide and 900
  // deep, the centre can only be at x = 1850 and get as far as y = -900 + 375 = -525. A box wider
  // by 0.05 must stay out, at y = 375.
  const struct {
    const char* Name;
    Outline Room;
    Float2 Size, From, Pointer, Expected;
  } cases[] = {{"full height", wall, {600, 2500}, {500, 1250}, {1900, 1270}, {1900, 1250}},
               {"full height, up to the corner", wall, {600, 2500}, {500, 1250}, {4500, 900}, {3700, 1250}},
               {"from wall to wall", wall, {4000, 300}, {2000, 400}, {2030, 1270}, {2000, 1270}},
               {"a hair's breadth to spare", wall, {3999.99f, 300}, {2000, 400}, {2030, 1270}, {2000, 1270}},
               {"as large as the wall", wall, {4000, 2500}, {0, 0}, {300, 700}, {2000, 1250}},
               {"into a niche", niche, {1700, 750}, {2000, 1500}, {1880, -300}, {1850, -300}},
               {"to the back of a niche", niche, {1700, 750}, {2000, 1500}, {1800, -800}, {1850, -525}},
               {"out of a niche", niche, {1700, 750}, {1850, -525}, {3500, 1000}, {3150, 1000}},
               {"too wide for a niche", niche, {1700.05f, 750}, {2000, 1500}, {1880, -300}, {1880, 375}},
               {"between a wall and a corner", spike, {1000, 750}, {600, 400}, {2100, 400}, {2100, 375}}};
  for (const auto& [name, room, size, from, pointer, expected] : cases) {
    // Turning the whole scene makes the coordinates inexact, so an exact fit must also be found
    // when rounding has changed the gap slightly.
    for (const float angle : {0.0f, 0.3f, 1.5707964f, 4.0f}) {
      const auto turn = [&](const Outline& points) { return RotateAround(points, Float2(), angle); };
      const Outline box = MakeBox(size.X, size.Y, angle), places = turn({from, pointer, expected});
      for (const bool closest : {true, false}) {
        SCOPED_TRACE(testing::Message() << name << ", turned by " << angle << ", closest " << closest);
        const Float2 place = ConstrainPolygon(box, turn(room), places[0], places[1], closest).ConstrainedPosition;
        EXPECT_TRUE(place.EpsilonEquals(places[2], 0.01f)) << place.ToString();
        EXPECT_LE(GetAreaOutside(At(box, place), turn(room)), 5);
      }
    }
  }
}

}  // namespace
}  // namespace tessor
