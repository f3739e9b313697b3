/*
 * Random stars and convex hulls are measured both by the polygon routines and by GEOS, and the two
 * results must agree within a tolerance that mostly grows with the area. After that, fixed shapes
 * with results worked out by hand cover ties, touching sides, repeated points and empty input.
 * Hulls made by ConvexHull are also the input for the scaling and intersection tests, so a fault
 * in the hull shows up there as well. Each test with random shapes builds its own generator from
 * the same seed, which makes it independent of the order in which tests run.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <random>

#include "math/GeosPolygon.h"
#include "math/polygons/ConvexHull.h"
#include "math/polygons/PolygonIntersection.h"
#include "math/polygons/PolygonNearest.h"
#include "math/polygons/PolygonTools.h"

namespace tessor {
namespace {

using Points = std::vector<Float2>;

const Points Square = {{0, 0}, {10, 0}, {10, 10}, {0, 10}};

// Takes its points by value, so the shared constant Square stays as it is and calls can be nested
// in other expressions.
Points Moved(Points points, Float2 by) {
  for (Float2& point : points) point += by;
  return points;
}

// Draws shapes from one generator with a fixed seed, so a failing round comes back on the next
// run. Each draw advances the generator: adding or removing a draw changes the shapes that follow
// it in the same test.
class RandomShapes {
 public:
  float Number(float min, float max) { return std::uniform_real_distribution<float>(min, max)(_random); }

  Points Scattered(int count, float size) {
    Points points;
    for (int i = 0; i < count; i++) points.push_back({Number(0, size), Number(0, size)});
    return points;
  }
  // A star around its middle, counterclockwise: it never crosses itself.
  Points Star(int count, Float2 middle, float size) {
    Points points;
    // The corners stand at equal angles and only their distance varies, from 1 to size. Four
    // corners lie at 0°, 90°, 180° and 270°; the lower limit of 1 keeps them off the middle.
    for (int i = 0; i < count; i++)
      points.push_back(middle + Float2::FromPolarCoordinates(Angle::FromDegrees(360.0f * i / count), Number(1, size)));
    return points;
  }

 private:
  std::mt19937 _random{3};
};

// Every measure of the random shapes is compared with that of GEOS.

TEST(PolygonTools, MeasuresAsGeosDoes) {
  RandomShapes random;
  for (int i = 0; i < 300; i++) {
    // The count runs from 3 to 22 corners. The middle can be far from the origin compared with the
    // size of 500, which makes rounding errors in the products of coordinates visible.
    Points star = random.Star(3 + i % 20, {random.Number(-9000, 9000), random.Number(-9000, 9000)}, 500);
    GeosPolygon judge(star);
    ASSERT_NEAR(PolygonTools::GetArea(star), judge.Area(), 1e-5 * judge.Area());
    ASSERT_TRUE(PolygonTools::ComputeCentroid(star).EpsilonEquals(judge.Centroid(), 0.01f));
    for (int k = 0; k < 20; k++) {
      Float2 point = star[0] + Float2(random.Number(-500, 500), random.Number(-500, 500));
      ASSERT_EQ(PolygonTools::ContainsPoint(star, point), judge.Contains(point));
      ASSERT_EQ(PolygonTools::ContainsPoint2(star, point), judge.Contains(point));
      // The parts are ranges along a line through the point, measured from the point itself. The
      // point is therefore inside exactly when one range has 0 between its ends, whichever
      // direction was drawn.
      const auto parts =
          PolygonTools::FindPartsInside(PolygonTools::GetSegments(star, true), point,
                                        Float2::FromPolarCoordinates(Angle::FromDegrees(random.Number(0, 360)), 1));
      const auto hasPoint = [](Range<float> part) { return part.Min < 0 && part.Max > 0; };
      ASSERT_EQ(std::ranges::any_of(parts, hasPoint), judge.Contains(point));
    }
  }
}

TEST(ConvexHull, IsThatOfGeos) {
  RandomShapes random;
  for (int i = 0; i < 500; i++) {
    Points points = random.Scattered(3 + i % 60, 3000);
    Points hull = ConvexHull::CalculateConvexHull(points);
    // The scattered points are in no order, so the outline made of them may cross itself. That
    // does no harm, because its hull depends on the points alone.
    double area = GeosPolygon(points).ConvexHull().Area();
    ASSERT_NEAR(GeosPolygon(hull).Area(), area, 1e-6 * area);
    // The hull has to end at the leftmost point. Comparing X alone leaves open which point is
    // taken if several share the smallest X.
    ASSERT_EQ(hull.back().X,
              std::min_element(points.begin(), points.end(), [](auto& a, auto& b) { return a.X < b.X; })->X);
  }
}

TEST(PolygonTools, MovesTheSidesOfConvexPolygonsAsGeosDoes) {
  RandomShapes random;
  for (int i = 0; i < 200; i++) {
    Points hull = ConvexHull::CalculateConvexHull(random.Scattered(12, 1000));
    // Both sides must keep sharp corners for the areas to match: a square of 10 grown by 1 has an
    // area of 144 with sharp corners, but about 143.1 with rounded ones.
    double area = GeosPolygon(hull).Grown(20).Area();
    ASSERT_NEAR(GeosPolygon(PolygonTools::ScalePolygon(hull, 20)).Area(), area, 1e-5 * area);
  }
}

TEST(PolygonIntersection, AgreesWithGeosAndPushesPolygonsApart) {
  RandomShapes random;
  for (int i = 0; i < 1000; i++) {
    Points a = ConvexHull::CalculateConvexHull(random.Scattered(6, 100));
    // The shift of up to 100 either way yields pairs that overlap as well as pairs that lie apart,
    // so both outcomes are compared.
    Points b = Moved(ConvexHull::CalculateConvexHull(random.Scattered(6, 100)), {random.Number(-100, 100), 30});
    // Polygons that merely touch share an area of 0 and count as not overlapping, as they do in
    // CheckPolygonIntersection.
    bool overlaps = GeosPolygon(a).Intersection(GeosPolygon(b)).Area() > 0;
    ASSERT_EQ(PolygonIntersection::CheckPolygonIntersection(a, b), overlaps);
    auto push = PolygonIntersection::TryAvoidPolygonCollision(a, b);
    ASSERT_EQ(push.has_value(), overlaps);
    if (!push) continue;
    // After the full push the polygons touch, and the tolerance absorbs what rounding leaves of
    // the overlap. With 99% of the push they must still overlap, which shows that it is no longer
    // than needed.
    ASSERT_FALSE(PolygonIntersection::CheckPolygonIntersection(Moved(a, *push), b, 1e-3f));
    ASSERT_TRUE(PolygonIntersection::CheckPolygonIntersection(Moved(a, *push * 0.99f), b));
  }
}

// The following tests cover cases that random shapes don't produce.

TEST(PolygonTools, AreaAndCentroidDontDependOnTheDirection) {
  Points reversed(Square.rbegin(), Square.rend());
  EXPECT_EQ(PolygonTools::GetArea(reversed), 100);
  EXPECT_EQ(PolygonTools::ComputeCentroid(reversed), Float2(5, 5));
  // A single point encloses no area, so its centroid is NaN and not the point itself.
  EXPECT_TRUE(Float2::IsNaN(PolygonTools::ComputeCentroid(Points{{1, 1}})));
  EXPECT_EQ(PolygonTools::GetArea(Points()), 0);
  EXPECT_FALSE(PolygonTools::ContainsPoint(Points(), {0, 0}));
}

TEST(PolygonTools, ToleranceWidensTheInside) {
  EXPECT_TRUE(PolygonTools::ContainsPoint(Square, {10.4f, 5}, 0.5f));
  EXPECT_FALSE(PolygonTools::ContainsPoint(Square, {10.6f, 5}, 0.5f));
}

TEST(PolygonTools, FindsCrossingOutlines) {
  Points inner = {{2, 2}, {8, 2}, {8, 8}, {2, 8}};
  EXPECT_TRUE(PolygonTools::ContainsPolygon(Square, inner, 0.1f));
  EXPECT_TRUE(PolygonTools::ContainsPolygon(Square, Square, 0.1f));
  // True says no more than that the outlines don't cross: a square 50 away lies wholly outside and
  // still passes, while one moved by 5 cuts through two sides and fails.
  EXPECT_TRUE(PolygonTools::ContainsPolygon(Square, Moved(Square, {50, 0}), 0.1f));
  EXPECT_FALSE(PolygonTools::ContainsPolygon(Square, Moved(Square, {5, 5}), 0.1f));
}

TEST(PolygonTools, MovedSidesKeepRepeatedPointsAndTips) {
  EXPECT_EQ(PolygonTools::ScalePolygon(Square, -1), (Points{{1, 1}, {9, 1}, {9, 9}, {1, 9}}));
  // With a middle given, the number is added to a factor of 1 instead of being a distance: the
  // corner (0, 0) is 5 from the middle on each axis, and doubling that leads to (-5, -5).
  EXPECT_EQ(PolygonTools::ScalePolygon({5, 5}, Square, 1), (Points{{-5, -5}, {15, -5}, {15, 15}, {-5, 15}}));
  // The outline runs out to (20, 0) and back on itself. The two sides at the tip are parallel, so
  // once moved they have no crossing, and the tip keeps its place.
  Points tip = {{0, 0}, {10, 0}, {20, 0}, {10, 0}, {10, 10}};
  EXPECT_EQ(PolygonTools::ScalePolygon(tip, 1)[2], Float2(20, 0));
  // The repeated point makes a side without a direction. The farthest corner should land about
  // 16.6 from the origin; a corner thrown far away fails the limit of 20, and so does NaN, which
  // is not less than anything.
  for (Float2 point : PolygonTools::ScalePolygon(Points{{0, 0}, {0, 0}, {10, 0}, {10, 10}}, 1))
    EXPECT_LT(point.Length(), 20);
}

TEST(PolygonIntersection, TouchingIsACollisionButNoIntersection) {
  Points beside = Moved(Square, {10, 0});
  EXPECT_TRUE(PolygonIntersection::CheckPolygonCollision(Square, beside));
  EXPECT_FALSE(PolygonIntersection::CheckPolygonIntersection(Square, beside));
  // The overlap is 10 - 9.75 = 0.25, and the push applies to the first polygon, hence to the left.
  EXPECT_EQ(PolygonIntersection::TryAvoidPolygonCollision(Square, Moved(Square, {9.75f, 0})), Float2(-0.25f, 0));
  EXPECT_TRUE(PolygonIntersection::CheckPolygonIntersection(Square, std::vector{beside, Moved(Square, {5, 5})}, 0.1f));
  EXPECT_FALSE(PolygonIntersection::CheckPolygonCollision(Square, Points()));
}

// All points project to 0 on an axis of zero length, so both polygons would seem to merely touch
// there. Taken as a separating axis, the repeated corner (5, 5) would hide a real overlap.
TEST(PolygonIntersection, ASideWithoutALengthSeparatesNothing) {
  const Points triangle{{2, 2}, {8, 2}, {5, 5}, {5, 5}};
  EXPECT_TRUE(PolygonIntersection::CheckPolygonIntersection(triangle, Square));
  EXPECT_FALSE(PolygonIntersection::CheckPolygonIntersection(triangle, Moved(Square, {20, 0})));
}

TEST(PolygonIntersection, AMovementIsStoppedBeforeTheCollision) {
  Points ahead = Moved(Square, {11, 0});
  EXPECT_FALSE(PolygonIntersection::CheckPolygonCollision(Square, ahead));
  // The gap is 1 and the movement 3, so the answer is the correction -2, which leaves a movement
  // of 1 up to the touch.
  EXPECT_EQ(PolygonIntersection::TryAvoidFuturePolygonCollision(Square, ahead, {3, 0}), Float2(-2, 0));
  EXPECT_FALSE(PolygonIntersection::TryAvoidFuturePolygonCollision(Square, ahead, {-3, 0}));
}

TEST(ConvexHull, KeepsTheOrderOfAWalkAndEndsAtTheLeft) {
  Points points = Square;
  points.push_back({5, 5});
  points.push_back({10, 0.005f});
  // The points (5, 5) and (10, 0.005) are dropped, one inside and one on a side. Of two leftmost
  // points the one that comes first in the input ends the hull, here (0, 0) and in the next case
  // (0, 10).
  EXPECT_EQ(ConvexHull::CalculateConvexHull(points), (Points{{10, 0}, {10, 10}, {0, 10}, {0, 0}}));
  EXPECT_EQ(ConvexHull::CalculateConvexHull({{0, 10}, {10, 0}, {0, 0}}), (Points{{0, 0}, {10, 0}, {0, 10}}));
  EXPECT_EQ(ConvexHull::CalculateConvexHull({{1, 1}, {1, 1}}), Points({{1, 1}}));
  EXPECT_TRUE(ConvexHull::CalculateConvexHull({}).empty());
}

TEST(ConvexHull, KeepsEveryCornerOfATurnedBoxSeenFromAbove) {
  // A roof window of 800 x 1000 x 100 mm in a wall at 30°, with a slope of 45°.
  double c = std::sqrt(3) / 2, s = 0.5, h = std::sqrt(0.5);
  Points corners;
  for (double x : {-400, 400})
    for (double along : {-500, 500})
      for (double across : {-50, 50}) {
        // The value along - across is ±550 or ±450, so four of the eight corners are those of the
        // outline and the other four lie on its sides, up to rounding. The area is 800 * 1100 * h,
        // about 622254.
        double y = (along - across) * h;
        corners.push_back({float(x * c - y * s), float(x * s + y * c)});
      }
  EXPECT_NEAR(PolygonTools::GetArea(ConvexHull::CalculateConvexHull(corners)), 622254, 1);
}

TEST(PolygonNearest, TheFirstOfEquallyNearSidesWins) {
  auto nearest = GetNearestPointAndSegment(Square, {5, -3});
  EXPECT_EQ(nearest.Point, Float2(5, 0));
  EXPECT_EQ(nearest.Segment->End, Float2(10, 0));
  // The corner (0, 0) belongs to the first and the last side at the same distance, and the first
  // one is returned.
  EXPECT_EQ(GetNearestSegment(Square, {0, 0})->End, Float2(10, 0));
  // Distances are taken to the middles of the sides here; the nearest to (9, 6) is (10, 5), on the
  // right side.
  EXPECT_EQ(GetNearestSegmentBySegmentCenter(Square, {9, 6})->Start, Float2(10, 0));
  EXPECT_FALSE(GetNearestPointAndSegment(Points(), {5, -3}).Segment);
}

}  // namespace
}  // namespace tessor
