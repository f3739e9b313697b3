/*
 * Takes outlines apart into lines and curves, puts such pieces together again, and checks the
 * searches for nearest points, crossings and fitted sizes. Many tests share Drop, a closed path
 * with lines, a quadratic and a cubic curve, so its segment and point counts are built into their
 * expectations. The last test covers the nearest-point search of RingTools on single segments and
 * arcs.
 */
#include "geometry/shapes/tools/ShapeTools.h"

#include <gtest/gtest.h>

#include <cmath>

#include "geometry/OutlineHelpers.h"
#include "geometry/shapes/Arc2D.h"
#include "geometry/shapes/CubicCurve2D.h"
#include "geometry/shapes/QuadCurve2D.h"
#include "geometry/shapes/tools/RingTools.h"

namespace tessor::Geom2D {
namespace {

// As flatness, NaN turns flattening off. CreateLinesFromShape then leaves curves out and returns
// only the real lines.
const double KeepCurves = std::numeric_limits<double>::quiet_NaN();
// The line to (0, 0) already reaches the start, so Z adds a closing line of length 0.
const GeneralPath Drop = Path("M 0 0 L 10 0 Q 15 5 10 10 C 10 12 0 12 0 10 L 0 0 Z");

TEST(ShapeTools, TakesOutlinesApart) {
  const auto all = ShapeTools::GetSeparatedShapes(Drop);
  ASSERT_EQ(all.size(), 5u) << "with the closing line, which has no length";
  EXPECT_EQ(ShapeTools::GetSeparatedShapes(Drop, true).size(), 4u);
  EXPECT_EQ(As<QuadCurve2D>(all[1])->GetCtrlPt(), Point2D(15, 5));
  EXPECT_EQ(As<CubicCurve2D>(all[2])->GetCtrlP2(), Point2D(0, 12));

  const Line2DCollection lines = ShapeTools::CreateLinesFromShape(Drop, nullptr, KeepCurves);
  // The bottom line, the left line and the closing line without length. The two curves between
  // them are missing.
  ASSERT_EQ(lines.size(), 3u);
  EXPECT_TRUE(lines[1].Equals({0, 10, 0, 0}));
  EXPECT_GT(ShapeTools::CreateLinesFromShape(Drop, nullptr, 0.1).size(), 6u);

  // The last argument allows curves to be skipped. Without it, a curve that is not flattened
  // throws.
  EXPECT_EQ(ShapeTools::CreateSegmentsFromShape(Drop, nullptr, KeepCurves, true).size(), 3u);
  EXPECT_THROW(ShapeTools::CreateSegmentsFromShape(Drop, nullptr, KeepCurves), NotImplementedError);
  // One point each for the move and the two lines, two for the quadratic curve and three for the
  // cubic make 8. With true the control points are left out and 5 remain.
  EXPECT_EQ(ShapeTools::CreatePointsFromShape(Drop, false).size(), 8u);
  EXPECT_EQ(ShapeTools::CreatePointsFromShape(Drop, true),
            (Point2DCollection{{0, 0}, {10, 0}, {10, 10}, {0, 10}, {0, 0}}));
  EXPECT_EQ(ShapeTools::SeparateShape(Path("M 0 0 L 1 0 L 1 1 Z M 5 5 L 6 5 M 7 7 L 8 8"), 1).size(), 2u);
}

TEST(ShapeTools, PutsOutlinesTogether) {
  const auto shapes = ShapeTools::GetSeparatedShapes(Drop, true);
  const GeneralPath path = ShapeTools::GetGeneralPathFromShapes(shapes);
  EXPECT_EQ(path.GetPointCoords(), Drop.GetPointCoords());
  EXPECT_DOUBLE_EQ(ShapeTools::GetAreaFromFaces(shapes).CalculateArea(), Area(Drop).CalculateArea());
  EXPECT_TRUE(ShapeTools::IsAreaContainsCubicCurves(Area(Drop)));
  EXPECT_THROW(ShapeTools::GetGeneralPathFromShapes({New<GeneralPath>()}), InvalidCastError);

  Line2DCollection lines;
  // Eight loose edges of two separate squares must become two closed subpaths of area 100 each.
  for (double x : {0, 50})
    for (const Line2D& edge : Rectangle2D(x, 0, 10, 10).ToLines()) lines.push_back(edge);
  EXPECT_EQ(Area(GeneralPath(lines, true)).CalculateArea(), 200);
}

TEST(ShapeTools, FindsWhatIsNearest) {
  Point2D nearest;
  // The result is the squared distance: the point is 3 below the bottom line.
  EXPECT_EQ(ShapeTools::CalculateDistance(Drop, {5, -3}, nearest), 9);
  EXPECT_EQ(nearest, Point2D(5, 0));
  EXPECT_EQ(ShapeTools::GetAreaPtDistSq(Area(Drop), {5, 2}, 1), 4);
  EXPECT_TRUE(As<QuadCurve2D>(ShapeTools::FindNearestShape(Area(Drop), {20, 4}, nullptr, nearest)));
  EXPECT_EQ(ShapeTools::FindNearestShape(Area(), {20, 4}, nullptr, nearest), nullptr);
  EXPECT_TRUE(nearest.IsNaN());

  const Area near(0, 0, 10, 10), far(30, -10, 10, 30);
  // Only the corners of the first shape are measured against the second, so the order of arguments
  // matters. From the corner (10, 0) it is 20 straight to the side at x = 30. The other way round,
  // the closest corner (30, -10) is hypot(20, 10) from (10, 0).
  EXPECT_EQ(ShapeTools::GetDistanceBetweenShapes(near, far), 20);
  EXPECT_NEAR(ShapeTools::GetDistanceBetweenShapes(far, near), std::hypot(20, 10), 1e-9) << "only from corners";
  EXPECT_EQ(ShapeTools::GetInscribedRadius(near, {3, 5}), 3);
  EXPECT_EQ(ShapeTools::FindCenterOfMass(Path("M 0 0 L 10 0 L 10 10 L 0 10 L 0 0")), Point2D(5, 5));
  EXPECT_THROW(ShapeTools::GetInscribedRadius(near, Point2D::NaN()), ArgumentError);

  const Line2DCollection lines{{0, 0, 10, 0}, {0, 5, 10, 5}};
  EXPECT_EQ(ShapeTools::SearchNearestPoint(lines, {12, 4}), Point2D(10, 5));
  EXPECT_EQ(ShapeTools::SearchNearestCornerPoint(lines, {4, 1}), Point2D(0, 0));
  EXPECT_EQ(ShapeTools::SearchNearestLine({}, {4, 1}), nullptr);
}

TEST(ShapeTools, FindsCrossings) {
  const GeneralPath bow = Path("M 0 0 L 10 10 L 10 0 L 0 10 Z");
  EXPECT_EQ(ShapeTools::FindShapeSelfIntersections(bow), (Point2DCollection{{5, 5}}));
  EXPECT_EQ(ShapeTools::GetIntersectionPoints(Area(0, 0, 10, 10), {-5, 5, 5, 5}), (Point2DCollection{{0, 5}}));
}

TEST(ShapeTools, FitsShapesIntoRectangles) {
  const Rectangle2D frame(100, 200, 30, 60);
  // The triangle's bounds are 10 by 20, so both axes are scaled by 3 before it lands on the frame.
  EXPECT_EQ(ShapeTools::FitShapeToBounds(Path("M 5 5 L 15 5 L 10 25 Z"), frame).GetBounds(), frame);
  EXPECT_THROW(ShapeTools::FitShapeToBounds(Drop, {0, 0, 0, 5}), ArgumentError);
  // A shape without height has no scale that could give it one, so it is rejected like a target
  // without width.
  EXPECT_THROW(ShapeTools::FitShapeToBounds(Path("M 0 0 L 5 0 Z"), frame), ArgumentError);
}

TEST(RingTools, FindsNearestPointsOfSegmentsAndArcs) {
  const Line2D line(0, 0, 10, 0);
  EXPECT_EQ(RingTools::FindNearestPoint(line, {5, 3}), Point2D(5, 0));
  // A foot point slightly beyond the end is accepted as it is, here by 0.5, while one that is 2
  // beyond falls back to the end itself.
  EXPECT_EQ(RingTools::FindNearestPoint(line, {10.5, 3}), Point2D(10.5, 0));
  EXPECT_EQ(RingTools::FindNearestPoint(line, {12, 3}), Point2D(10, 0));

  // Around the origin from the right side by way of larger y to the top, which is three quarters.
  const Arc2D arc(-10, -10, 20, 20, 0, -270, Arc2DType::Open);
  EXPECT_TRUE(RingTools::FindNearestPoint(arc, {0, 30}).Equals({0, 10}, 1e-6));
  EXPECT_TRUE(RingTools::FindNearestPoint(arc, {-3, -1}).Equals({-30 / std::sqrt(10), -10 / std::sqrt(10)}, 1e-6));
  // This point faces the missing quarter, so the nearer end of the arc is expected.
  EXPECT_TRUE(RingTools::FindNearestPoint(arc, {20, -5}).Equals({10, 0}, 1e-6));
  // All points of the arc are equally far from the centre, so only the distance can be checked.
  EXPECT_NEAR(RingTools::FindNearestPoint(arc, arc.Center()).Distance(arc.Center()), 10, 1e-6);
}

}  // namespace
}  // namespace tessor::Geom2D
