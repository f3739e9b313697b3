/*
 * Checks how the outer sides of walls are cut where two walls meet, as seen from above. A wall
 * runs from knot to knot with its body on one side, and its outer side is lengthened or shortened
 * to meet that of its neighbour. The tests go from single corners with known results, through
 * random pairs of walls, to whole rooms whose wall polygons must fill the strip around the floor.
 * Fixed seeds make each run repeat the same cases.
 */
#include "model/derived/TopViewOutlines.h"

#include <gtest/gtest.h>

#include <random>

#include "math/polygons/PolygonTools.h"
#include "model/AddWalls.h"
#include "model/derived/FloorExtensions.h"
#include "model/derived/WallExtensions.h"

namespace tessor {
namespace {

WallPlan Plan(Float2 start, Float2 end, float thickness) {
  return {Distance2::FromMM(start), Distance2::FromMM(end), Distance::FromMM(thickness)};
}

// Corners all around the origin, so that the outline doesn't cross itself.
std::vector<Float2> RandomOutline(std::mt19937& random) {
  std::uniform_real_distribution<float> radius(2500, 4000);
  // Gives 3 to 12 corners. Their angles rise in even steps, so the outline keeps one direction
  // around the origin however the radii fall.
  const int count = 3 + int(random() % 10);
  std::vector<Float2> corners;
  for (int i = 0; i < count; i++)
    corners.push_back(Float2::FromPolarCoordinates(Angle::FromDegrees(360.f * i / count), radius(random)));
  return corners;
}

TEST(TopViewOutlines, MitresCorners) {
  const WallPlan wall = Plan({0, 0}, {3000, 0}, 100);
  const struct {
    const char* Name;
    WallPlan Next;
    Float2 OuterEnd;
  } cases[] = {
      {"outer corner", Plan({3000, 0}, {3000, 2000}, 200), {3200, -100}},
      {"inner corner", Plan({3000, 0}, {3000, -2000}, 200), {2800, -100}},
      {"in line", Plan({3000, 0}, {5000, 0}, 100), {3000, -100}},
      {"in line, thicker", Plan({3000, 0}, {5000, 0}, 300), {3000, -100}},
      {"nearly in line, thicker", Plan({3000, 0}, {6000, 3}, 300), {3000, -100}},
      {"straight back", Plan({3000, 0}, {1000, 0}, 100), {3000, -100}},
      {"without a length", Plan({3000, 0}, {3000, 0}, 100), {3000, -100}},
  };
  for (const auto& [name, next, outerEnd] : cases) {
    SCOPED_TRACE(name);
    // The outer sides lie 100 mm and the next wall's thickness away from their lines, and the
    // corner is where they cross. Parallel sides have no such point, so the wall ends square at
    // (3000, -100). The nearly straight case rises 3 mm in 3000, so sides 200 mm apart would cross
    // only some 200 m away, and it must end square too.
    const LineSegment outer = GetOuterSide(wall, {}, next);
    EXPECT_EQ(outer.Start, Float2(0, -100));
    EXPECT_TRUE(outer.End.EpsilonEquals(outerEnd, 1e-3f)) << outer.End.ToString();
  }
}

// Two walls either share their outer corner or both end square. At a slight turn that corner never lies far from the
// knot.
TEST(TopViewOutlines, KeepsOuterCornersTogetherAndNear) {
  std::mt19937 random(1);
  std::uniform_real_distribution<float> turn(-179, 179), thickness(50, 500);
  for (int i = 0; i < 10000; i++) {
    // Even rounds shrink the turn to less than 1.8°, where the crossing point runs away fastest.
    // Odd rounds cover the whole range.
    const float degrees = turn(random) * (i % 2 ? 1 : 0.01f);
    const WallPlan first = Plan({0, 0}, {3000, 500}, thickness(random));
    WallPlan second{first.End, {}, i % 3 ? Distance::FromMM(thickness(random)) : first.Thickness};
    const Angle direction = (first.End - first.Start).ToMM().GetPolarAngle() + Angle::FromDegrees(degrees);
    second.End = second.Start + Distance2::InDirection(direction, Distance::FromMM(2000));

    const Float2 end = GetOuterSide(first, {}, second).End, start = GetOuterSide(second, first).Start;
    const Float2 squareEnd = GetOuterSide(first).End, squareStart = GetOuterSide(second).Start;
    const bool isSquare = end == squareEnd && start == squareStart;
    ASSERT_TRUE(end == start || isSquare) << degrees;
    // Square ends leave a step between the outer sides, which is acceptable only when the
    // thicknesses differ. Every third round uses equal ones to test this.
    ASSERT_TRUE(end == start || first.Thickness != second.Thickness) << degrees;
    if (IsSlightTurn(first, second)) {
      const float limit = 2 * std::max(first.Thickness, second.Thickness).ToMM() + 0.01f;
      ASSERT_LE(end.DistanceTo(squareEnd), limit) << degrees;
      ASSERT_LE(start.DistanceTo(squareStart), limit) << degrees;
    }
  }
}

// With equally thick walls, the strip around the floor has the area L * t + t² * Σ tan(turn / 2), for the perimeter L.
TEST(TopViewOutlines, CoverTheStripAroundTheFloor) {
  std::mt19937 random(2);
  for (int i = 0; i < 200; i++) {
    Room room(Distance::FromMM(2500));
    const std::vector<Ref<Wall>> walls = AddWalls(room, RandomOutline(random), Outline::Closed);
    const float thickness = 50;
    double perimeter = 0, turns = 0, covered = 0;
    // A loop of its own, because the polygon of a wall also depends on the thickness of its
    // neighbours. These must be set before the first one is measured.
    for (const Ref<Wall>& wall : walls) wall->Thickness = Distance::FromMM(thickness);
    for (const Ref<Wall>& wall : walls) {
      const Angle turn =
          WallExtensions::Angle(*WallExtensions::GetNeighborWalls(*wall).back()) - WallExtensions::Angle(*wall);
      perimeter += WallExtensions::Length(*wall).ToMM();
      // An inward turn takes area away. The range of the normalized angle doesn't matter, since
      // the tangent repeats every 180°: -30° and 330° both give tan(-15°).
      turns += std::tan(Angle::NormalizeAngle(turn).ToRadians() / 2.0);
      covered += PolygonTools::GetArea(Distance2::ToNativeArray(GetTopViewWallPolygon(*wall)));
    }
    const double strip = PolygonTools::GetArea(FloorExtensions::GetOuterFloorPolygon(room)) -
                         PolygonTools::GetArea(FloorExtensions::GetInnerFloorPolygon(room));
    // For a rectangle of 4000 × 3000 mm this would be 50 * 14000 + 2500 * 4 = 710000 mm², with
    // tan(45°) = 1 at each corner.
    EXPECT_NEAR(strip, thickness * perimeter + thickness * thickness * turns, 30);
    // The polygons of the walls add up to the same strip only if they neither overlap nor leave
    // gaps at the corners.
    EXPECT_NEAR(strip, covered, 30);
  }
}

}  // namespace
}  // namespace tessor
