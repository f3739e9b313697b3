/*
 * Outlines and rectangles are measured in typed distances in place of plain floats. One square
 * serves the search for the nearest side and the box around points, and a second rectangle, given
 * by mixed corners, is measured, scaled and extended.
 */
#include <gtest/gtest.h>

#include "math/polygons/DistanceTools.h"
#include "math/primitives/Distance2Rectangle.h"
#include "utility/Errors.h"

namespace tessor {
namespace {

Distance2 MM(float x, float y) { return Distance2::FromMM(x, y); }

const std::vector<Distance2> Square = {MM(0, 0), MM(10, 0), MM(10, 10), MM(0, 10)};

TEST(DistanceTools, FindsTheNearestSide) {
  auto segments = DistanceTools::GetSegments(Square);
  ASSERT_EQ(segments.size(), 4u);
  // The last segment leads back to the first point, so the outline is closed without repeating a
  // point in the input.
  EXPECT_EQ(segments[3], Segment(MM(0, 10), MM(0, 0)));
  EXPECT_EQ(DistanceTools::GetNearestSegment(Square, MM(0, 0)), segments[0]);
  EXPECT_EQ(DistanceTools::GetNearestPoint(Square, MM(12, 3)), MM(10, 3));
  // There is no nearest side of an empty outline, so this throws, while a rectangle from no points
  // is an empty optional.
  EXPECT_THROW(DistanceTools::GetNearestSegment({}, MM(0, 0)), InvalidOperationError);
  EXPECT_EQ(segments[0].DistanceTo(MM(13, 4)), Distance::FromMM(5));
  EXPECT_EQ(segments[0].DistanceTo(segments[2]), Distance::FromMM(10));
}

TEST(Distance2Rectangle, IsMeasuredAndChanged) {
  Distance2Rectangle rectangle(MM(10, 5), MM(0, 20));
  EXPECT_EQ(rectangle.Minimum, MM(0, 5));
  EXPECT_EQ(rectangle.GetDimensions(), MM(10, 15));
  EXPECT_EQ(rectangle.GetCenter(), MM(5, 12.5f));
  EXPECT_EQ(rectangle.GetMinExtent(), Distance::FromMM(10));
  EXPECT_EQ(rectangle.GetMaxExtent(), Distance::FromMM(15));
  EXPECT_EQ(rectangle.GetPolygon(), (std::array{MM(0, 5), MM(10, 5), MM(10, 20), MM(0, 20)}));
  // The middle (5, 12.5) stays and the half sizes 5 and 7.5 double, so the minimum becomes (-5,
  // -2.5).
  EXPECT_EQ(rectangle.Scale(2), Distance2Rectangle(MM(-5, -2.5f), MM(15, 27.5f)));
  EXPECT_EQ(rectangle.Combine(MM(-3, 8)), Distance2Rectangle(MM(-3, 5), MM(10, 20)));
  // The factors are 20 / 10 = 2 and 60 / 15 = 4; the smaller one fits on both axes.
  EXPECT_EQ(rectangle.CalculateScaleToFit(MM(20, 60)), 2);
  EXPECT_EQ(Distance2Rectangle::FromPoints(Square), Distance2Rectangle(MM(0, 0), MM(10, 10)));
  EXPECT_FALSE(Distance2Rectangle::FromPoints({}));
}

}  // namespace
}  // namespace tessor
