/*
 * Pins down Rectangle2D by exact comparisons: containment and overlap at the border, segments,
 * intersection and union, frame changes, the path round the corners and the distance to the
 * outline. Many cases ask one shared constant square that spans 0 to 10 on both axes, while cases
 * that change a rectangle build their own, so the tests do not affect each other.
 */
#include "geometry/Convert.h"
#include "geometry/GeometryErrors.h"
#include "geometry/Point2DCollection.h"
#include "geometry/shapes/AffineTransform.h"
#include "geometry/shapes/Rectangle2D.h"

#include <gtest/gtest.h>

namespace tessor::Geom2D {
namespace {

const Rectangle2D Square(0, 0, 10, 10);

TEST(Rectangle2D, BorderIsInsideButTouchingIsNoIntersection) {
  EXPECT_TRUE(Square.Contains(10, 10));
  EXPECT_TRUE(Square.Contains(Square));
  EXPECT_FALSE(Square.Contains(1, 1, 0, 1)) << "nothing contains an empty rectangle";
  EXPECT_FALSE(Square.Intersects(10, 0, 5, 5));
  // A rectangle without size still intersects when it lies strictly inside, although Contains
  // rejects one.
  EXPECT_TRUE(Square.Intersects(5, 5, 0, 0));
}

TEST(Rectangle2D, MeetsSegments) {
  EXPECT_TRUE(Square.IntersectsLine(-5, 5, 15, 5)) << "right through";
  EXPECT_TRUE(Square.IntersectsLine(-5, 5, 5, -5)) << "touching a corner";
  EXPECT_TRUE(Square.IntersectsLine(2, 2, 3, 3)) << "inside";
  EXPECT_FALSE(Square.IntersectsLine(-5, -5, -1, 20));
  // This segment lies on x + y = -1 and misses the corner at the origin, while the one on x + y =
  // 0 above hits it.
  EXPECT_FALSE(Square.IntersectsLine(-6, 5, 5, -6)) << "past a corner";
  EXPECT_FALSE(Rectangle2D(0, 0, 0, 10).IntersectsLine(-5, 5, 15, 5)) << "no width";
}

TEST(Rectangle2D, CombinesWithOthers) {
  EXPECT_EQ(Square.CreateIntersection({5, 5, 10, 10}), Rectangle2D(5, 5, 5, 5));
  // The larger left edge is 3 and the smaller right edge is 1. The result spans 1 to 3, so a
  // result with positive size does not prove an overlap.
  EXPECT_EQ(Rectangle2D(0, 0, 1, 1).CreateIntersection({3, 0, 1, 1}), Rectangle2D(1, 0, 2, 1)) << "the gap between";
  EXPECT_EQ(Square.CreateUnion({20, -5, 1, 1}), Rectangle2D(0, -5, 21, 15));
  Rectangle2D grown(0, 0, 2, 2);
  grown.Add(5, -3);
  EXPECT_EQ(grown, Rectangle2D(0, -3, 5, 5));
  grown.Add(std::nan(""), 0);
  EXPECT_TRUE(std::isnan(grown.X)) << "a NaN shows instead of being skipped";
}

TEST(Rectangle2D, FrameIsSetAndGrown) {
  Rectangle2D r({5, 1}, {2, 7});
  EXPECT_EQ(r, Rectangle2D(2, 1, 3, 6));
  r.SetFrameFromCenter({0, 0}, {-2, 1});
  EXPECT_EQ(r, Rectangle2D(-2, -1, 4, 2));
  r = {0, 0, 10, 4};
  // The factor is the share of the size added on each side: 10 * 0.5 moves left and right out by
  // 5, and 4 * 0.5 moves the other two by 2.
  r.Scale(0.5);
  EXPECT_EQ(r, Rectangle2D(-5, -2, 20, 8));
  r.Normalize();
  EXPECT_EQ(r, Rectangle2D(20, 8));
  EXPECT_EQ(Rectangle2D(5, 5, -1, 3).GetBounds(), Rectangle2D());
  EXPECT_EQ(Rectangle2D(1, 2, 1.0 / 3, 4).ToString(), "[X=1,Y=2,W=0.333333333333333,H=4]");
  EXPECT_EQ(Convert::ToRectangle(Convert::ToBoundingBox(Square)), Square);
}

TEST(Rectangle2D, WalksRoundItsCorners) {
  AffineTransform move = AffineTransform::GetTranslateInstance(10, 20);
  auto path = Rectangle2D(0, 0, 2, 1).GetPathIterator(&move);
  Point2DCollection points;
  for (; !path->IsDone(); path->Next()) {
    double coords[6] = {};
    // Close brings no point of its own. A line has already led back to the first corner, which is
    // why that corner is expected twice.
    if (path->CurrentSegment(coords) != PathIteratorSeg::Close) points.Add(coords[0], coords[1]);
  }
  EXPECT_EQ(points, (Point2DCollection{{10, 20}, {12, 20}, {12, 21}, {10, 21}, {10, 20}}));
  double coords[6];
  EXPECT_THROW(path->CurrentSegment(coords), NoSuchElementException);
  EXPECT_TRUE(Rectangle2D::Empty().GetPathIterator(nullptr)->IsDone());
}

TEST(Shape, MeasuresTheDistanceFromItsOutline) {
  EXPECT_EQ(Square.GetDistanceFromPoint({-1, 5}), 1);
  EXPECT_EQ(Square.GetDistanceFromPoint({13, 14}), 5);
  EXPECT_EQ(Square.GetDistanceFromPoint({5, 4}), 4) << "also from inside";
  EXPECT_EQ(Rectangle2D::Empty().GetDistanceFromPoint({0, 0}), std::numeric_limits<double>::max());
}

}  // namespace
}  // namespace tessor::Geom2D
