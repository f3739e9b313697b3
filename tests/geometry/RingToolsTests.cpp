/*
 * Exercises the conversion of outlines and loose segments into nested rings, along with exact
 * areas, point thinning and the test for points on a line. Paths written as text go through
 * ShapeToRings, partly by way of Area, and the results are judged by nesting, direction and
 * points. Several inputs sit just on one side of a tolerance, so small changes to their
 * coordinates can change what a test proves.
 */
#include "geometry/shapes/tools/RingTools.h"

#include <gtest/gtest.h>

#include <numbers>

#include "geometry/OutlineHelpers.h"
#include "geometry/shapes/Area.h"
#include "geometry/shapes/Line2D.h"
#include "geometry/shapes/tools/Segment2D.h"
#include "math/vectors/Directions.h"

namespace tessor::Geom2D {
namespace {

// Distance of the control points, for radius 1, at which a cubic curve comes close to a quarter
// circle.
const double CircleControl = 0.5522847498;

// Four cubic quarters, starting at (radius, 0) and going by way of (0, radius). The text ends in a
// space so that more path commands can be appended.
std::string Circle(double radius) {
  auto text = [&](double x, double y) { return std::to_string(x * radius) + " " + std::to_string(y * radius) + " "; };
  const double c = CircleControl;
  return "M " + text(1, 0) + "C " + text(1, c) + text(c, 1) + text(0, 1) + "C " + text(-c, 1) + text(-1, c) +
         text(-1, 0) + "C " + text(-1, -c) + text(-c, -1) + text(0, -1) + "C " + text(c, -1) + text(1, -c) +
         text(1, 0) + "Z ";
}

TEST(RingTools, NestsAndTurnsRings) {
  // The hole from 20 to 80 comes before the square around it, and the island from 40 to 60 comes
  // after an unrelated triangle, so nesting must not depend on the order of subpaths. The last
  // subpath is open and yields no ring, which leaves two outer rings.
  const GeneralPath path = Path(
      "M 20 20 L 20 80 L 80 80 L 80 20 Z M 0 0 L 0 100 L 100 100 L 100 0 Z M 200 0 L 300 0 L 300 100 Z "
      "M 40 40 L 60 40 L 60 60 L 40 60 Z M 500 0 L 600 0 L 600 100");
  const RingCollection rings = RingTools::ShapeToRings(path, 1);
  ASSERT_EQ(rings.size(), 2u);
  EXPECT_EQ(rings[0].Direction(), Directions::Counterclockwise);
  ASSERT_EQ(rings[0].InnerRings.size(), 1u);
  const Ring& hole = rings[0].InnerRings[0];
  EXPECT_EQ(hole.Direction(), Directions::Clockwise);
  ASSERT_EQ(hole.InnerRings.size(), 1u);
  EXPECT_EQ(hole.InnerRings[0].Direction(), Directions::Counterclockwise);
  EXPECT_TRUE(rings[1].InnerRings.empty());
}

// The corners of the hole are closer to the true circle than the straight lines that stand for it.
TEST(RingTools, KeepsHolesThatNearlyTouchACurve) {
  std::string hole = "M";
  for (int k = 0; k < 4; ++k) {
    const double angle = (10 + 90 * k) * std::numbers::pi / 180;
    hole += (k ? " L " : " ") + std::to_string(999.9 * std::cos(angle)) + " " + std::to_string(999.9 * std::sin(angle));
  }
  Area area(Path(Circle(1000)));
  area.Subtract(Area(Path(hole + " Z")));
  const RingCollection rings = RingTools::ShapeToRings(area, 1);
  ASSERT_EQ(rings.size(), 1u);
  EXPECT_EQ(rings[0].InnerRings.size(), 1u);
}

TEST(RingTools, MeasuresCurvesExactly) {
  struct Case {
    std::string Path;
    double Area;
  };
  // The sign follows the direction: going along y first gives 100, the reverse order -100. The
  // quadratic curve encloses two thirds of its control triangle, 50 * 2 / 3. For the cubic, y =
  // 30t(1 - t) integrated over x gives 60.
  for (const Case& c : {Case{"M 0 0 L 0 10 L 10 10 L 10 0 Z", 100}, Case{"M 0 0 L 10 0 L 10 10 L 0 10 Z", -100},
                        Case{"M 0 0 Q 5 10 10 0 Z", 100.0 / 3}, Case{"M 0 0 C 0 10 10 10 10 0 Z", 60}}) {
    EXPECT_NEAR(RingTools::CalculateShapeArea(*Path(c.Path).GetPathIterator(nullptr)), c.Area, 1e-9) << c.Path;
  }
}

TEST(RingTools, RemovesPointsThatHardlyMatter) {
  Point2DCollection points{{5, 0}, {10, 0}, {20, 0.1}, {20, 10}, {0, 10}, {0, 0}};
  // With false the list counts as open, so its ends stay and only (10, 0) goes, being 0.03 away
  // from the line between its neighbours. With true the list is closed, and (5, 0) goes too
  // because it nearly lies between (0, 0) and (20, 0.1).
  RingTools::RemoveRepeatingPoints(points, false);
  EXPECT_EQ(points, (Point2DCollection{{5, 0}, {20, 0.1}, {20, 10}, {0, 10}, {0, 0}}));
  RingTools::RemoveRepeatingPoints(points, true);
  EXPECT_EQ(points, (Point2DCollection{{20, 0.1}, {20, 10}, {0, 10}, {0, 0}}));
}

TEST(RingTools, JoinsLooseSegmentsToRings) {
  Segment2DCollection segments;
  auto addSquare = [&](double x, double size) {
    segments.Add({x, 0}, {x + size, 0});
    // This side runs against the others and stops 0.001 short of the corner, so joining has to
    // work with a tolerance and in both directions.
    segments.Add({x, size}, {x, 0.001});
    segments.Add({x + size, 0}, {x + size, size});
    segments.Add({x, size}, {x + size, size});
  };
  addSquare(100, 10);
  addSquare(0, 50);
  const RingCollection rings = RingTools::GetOutterRings(segments);
  ASSERT_EQ(rings.size(), 2u);
  // The square of size 10 was added first but comes second, after the larger one.
  EXPECT_EQ(rings[1].Points, (Point2DCollection{{100, 0}, {100, 10}, {110, 10}, {110, 0}}));
  EXPECT_EQ(RingTools::GetLargestRing(segments).Points, rings[0].Points);
  EXPECT_TRUE(RingTools::GetLargestRing({}).Points.empty());
}

TEST(RingTools, KeepsTheHoleOfAHairThinFrame) {
  // The hole has a corner where the outline's curve bulges beyond its straight lines.
  Area frame(Path("M 0 0 L 100 0 Q 100.8 50 100 100 L 0 100 Z"));
  // The curve reaches x = 100.4 halfway, since 0.5 * 100 + 0.5 * 100.8 = 100.4. The hole's corner
  // at 100.2 is therefore inside the true outline but outside the straight line at 100.
  frame.Subtract(Area(Path("M 0.1 0.1 L 99.9 0.1 L 100.2 50 L 99.9 99.9 L 0.1 99.9 Z")));
  const RingCollection rings = RingTools::ShapeToRings(frame, 1);
  ASSERT_EQ(rings.size(), 1u);
  EXPECT_EQ(rings[0].InnerRings.size(), 1u);
}

TEST(RingTools, DropsAnOpenSubpathOnlyAtTheEnd) {
  // Both subpaths are open. The first is followed by another move and is kept as a ring, while the
  // last one is dropped.
  const auto rings = RingTools::ShapeToRingCollection(Path("M 0 0 L 9 0 L 9 9 M 20 0 L 29 0 L 29 9"), 1);
  ASSERT_EQ(rings.size(), 1u);
  EXPECT_EQ(rings[0].Points, (Point2DCollection{{0, 0}, {9, 0}, {9, 9}}));
}

TEST(RingTools, APointBelongsToALineByItsBoxAndTheCrossProduct) {
  const Line2D line(10, 10, 0, 0);
  // The tolerance applies to the cross product, not to the distance: 10 * 0.004 = 0.04 passes and
  // 10 * 0.006 = 0.06 does not. The same offset thus weighs more on a longer line. (11, 11) has a
  // cross product of 0 and fails by the box.
  EXPECT_TRUE(RingTools::IsPointBelongToLine(line, {5, 5.004}, 0.05));
  EXPECT_FALSE(RingTools::IsPointBelongToLine(line, {5, 5.006}, 0.05));
  EXPECT_FALSE(RingTools::IsPointBelongToLine(line, {11, 11}, 0.05));
}

}  // namespace
}  // namespace tessor::Geom2D
