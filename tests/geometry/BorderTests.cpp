/*
 * Checks how crossings of lines, segments and circles are found, how the strip between a segment
 * and its outline is shaped, and how borders and corners find their neighbours. Missing crossings
 * and corners come back as points that are NaN, so the tests ask IsNaN() for them. Two-dimensional
 * points carried through space by a pair of matrices are compared too.
 */
#include <gtest/gtest.h>

#include "geometry/Convert.h"
#include "geometry/OutlineHelpers.h"
#include "geometry/shapes/AffineTransform.h"
#include "geometry/shapes/tools/Intersection.h"
#include "geometry/shapes/tools/OutlineBorder.h"
#include "geometry/shapes/tools/ShapeScaler.h"
#include "geometry/shapes/tools/SingleBorder.h"
#include "math/vectors/Matrix4D.h"

namespace tessor::Geom2D {
namespace {

TEST(Intersection, FindsCrossings) {
  const StreightLine2D level({-10, 0}, Point2D(10, 0));
  EXPECT_EQ(Intersection::Lines(level, {{5, -5}, Point2D(5, 5)}), Point2D(5, 0));
  EXPECT_TRUE(Intersection::Lines(level, {{0, 1}, Point2D(10, 1)}).IsNaN());
  // The flag tells whether a meeting at an end counts: (10, 0) is the end of the first segment, so
  // it is found with true and is NaN with false.
  EXPECT_EQ(Intersection::Segments({0, 0, 10, 0}, {10, -5, 10, 5}, true), Point2D(10, 0));
  EXPECT_TRUE(Intersection::Segments({0, 0, 10, 0}, {10, -5, 10, 5}, false).IsNaN());
  EXPECT_TRUE(Intersection::Segments({0, 0, 0.02, 0}, {0.01, -0.01, 0.01, 0.01}, true).Equals({0.01, 0}, 1e-9));

  using Points = std::vector<Point2D>;
  // The circle is given by its squared radius: 25 means radius 5, hence -5 and 5. From (0, 5) it
  // touches the line in one point, from (0, 6) it misses.
  EXPECT_EQ(Intersection::CircleAndLine({0, 0}, 25, level), (Points{{-5, 0}, {5, 0}}));
  EXPECT_EQ(Intersection::CircleAndLine({0, 5}, 25, level), (Points{{0, 0}}));
  EXPECT_EQ(Intersection::CircleAndLine({0, 6}, 25, level), Points());
  // First and last follow the direction of the line, which runs from x = -10 to x = 10.
  EXPECT_EQ(Intersection::CircleAndLineFirst({0, 0}, 25, level), Point2D(-5, 0));
  EXPECT_TRUE(Intersection::CircleAndLineLast({0, 6}, 25, level).IsNaN());
  // The segment ends at x = 1, inside the circle, yet (5, 0) on its extension is returned. Use
  // CheckCircleAndSegment to learn whether the segment itself gets there.
  EXPECT_EQ(Intersection::CircleAndSegment({0, 0}, 25, {0, 0, 1, 0}), Point2D(5, 0));
  EXPECT_FALSE(Intersection::CheckCircleAndSegment({0, 0}, 25, {0, 0, 1, 0}));
  EXPECT_FALSE(Intersection::CheckSegments({0, 0, 10, 0}, {5, 0, 15, 0}, true)) << "on one line";
}

TEST(OutlineBorderPart, FillsTheStripBesideItsSegment) {
  const LinePart line({0, 0, 10, 0}, {0, 5, 10, 5});
  EXPECT_TRUE(line.GetShape().Equals(Area(0, 0, 10, 5)));
  EXPECT_EQ(line.GetAdjoiningLineAtBeginning().P2, Point2D(0, 5));
  EXPECT_EQ(line.GetAdjoiningLineAtEnd().P2, Point2D(10, 5));

  const QuadCurve2D arch(0, 0, 5, 10, 10, 0), copy(0, 5, 5, 15, 10, 5);
  const QuadPart quad(arch, New<QuadCurve2D>(copy));
  // The outline is the arch raised by 5, so the strip measures 5 at every x and its area is 10 * 5
  // = 50.
  EXPECT_NEAR(quad.GetShape().CalculateArea(), 50, 0.01);
  EXPECT_EQ(quad.GetAdjoiningLineAtEnd().P1, Point2D(5, 15));
  const QuadPart split(arch, New<GeneralPath>(Path("M 0 5 Q 2 9 5 10 Q 8 9 10 5")));
  // For an outline of several curves the line at the beginning starts at (5, 10), where the first
  // curve ends, not at its control point (2, 9).
  EXPECT_EQ(split.GetAdjoiningLineAtBeginning().P1, Point2D(5, 10));

  const CubicPart cubic({0, 0, 0, 10, 10, 10, 10, 0}, New<CubicCurve2D>(0, 5, 0, 15, 10, 15, 10, 5));
  EXPECT_NEAR(cubic.GetShape().CalculateArea(), 50, 0.01);
  EXPECT_EQ(cubic.GetStartPointOriginal(), Point2D(0, 0));
}

TEST(OutlineBorder, HasNoShapeUntilItGetsOne) {
  OutlineBorder border;
  border.push_back(New<CornerPart>(Rectangle2D(0, 0, 5, 5)));
  // A part in the list doesn't give the border a shape; that has to be set before it is read.
  EXPECT_THROW(border.GetShape(), ArgumentError);
  EXPECT_THROW(border.front()->GetStartPointOriginal(), NotImplementedError);
  border.SetShape(border.front()->GetShape().Copy());
  EXPECT_TRUE(border.GetShape().Contains(2, 2));
}

TEST(SingleBorder, HasNeighboursAroundTheOutline) {
  SingleBorderCollection borders{New<SingleBorder>()};
  EXPECT_FALSE(borders.GetNext(*borders[0]));
  borders.push_back(New<SingleBorder>());
  EXPECT_EQ(borders.GetNext(*borders[1]), borders[0]);
  // The stranger is default-constructed just like the members, and still has no neighbour here.
  EXPECT_FALSE(borders.GetNext(SingleBorder()));

  SingleCornerCollection corners{{.CornerPoint = {0, 0}}, {.CornerPoint = {1, 0}}};
  EXPECT_TRUE(corners.GetNext(1, true).CornerPoint.IsNaN()) << "two corners close nothing";
  corners.push_back({.CornerPoint = {1, 1}});
  EXPECT_EQ(corners.GetNext(2, true).CornerPoint, Point2D(0, 0));
  EXPECT_EQ(corners.GetPrev(0, true).CornerPoint, Point2D(1, 1));
  EXPECT_TRUE(corners.GetPrev(0, false).CornerPoint.IsNaN());
}

TEST(ShapeTools, TellsWhatAMovedCornerNeeds) {
  // Moves the corner at the origin, whose neighbours both lie at y = 5. Fixing and Point are
  // separate answers: y = 6 still yields a point but needs no fixing.
  auto moveTo = [](double y) { return ShapeTools::IsFixingCornerNeeded({-5, 5}, {5, 5}, {0, 0}, {0, y}, -1); };
  EXPECT_TRUE(moveTo(-20).Fixing && moveTo(-20).Point);
  EXPECT_TRUE(!moveTo(6).Fixing && moveTo(6).Point);
  EXPECT_FALSE(moveTo(7).Point);
}

TEST(Convert, JoinsTheWaysFromPlaneToPlane) {
  const Matrix34 from({1, 2, 3}, {0.6f, 0.8f, 0}, {0, 0, 1});
  const Matrix43 to({5, 0, 1}, {1, 0, 0}, {0, 0.8f, 0.6f});
  // The product applies `from` first and `to` second. The tolerance covers the float arithmetic of
  // the two steps.
  const Point2D point = (from * to).Transform(Point2D(7, 9));
  const Float2 expected = to.Transform(from.Transform({7, 9}));
  EXPECT_TRUE(point.Equals(Convert::Cast(expected), 1e-5));
}

}  // namespace
}  // namespace tessor::Geom2D
