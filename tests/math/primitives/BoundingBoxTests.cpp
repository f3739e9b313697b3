/*
 * Boxes are built from corners or point lists and then compared, overlapped and pushed apart, with
 * expected values small enough to check by hand. The same template is tried in two and three
 * dimensions.
 */
#include "math/primitives/BoundingBoxN.h"

#include <gtest/gtest.h>

namespace tessor {
namespace {

using Box = BoundingBoxN<Float2>;

TEST(BoundingBox, HoldsItsPoints) {
  EXPECT_EQ(Box({5, 1}, {2, 7}), Box({2, 1}, {5, 7}));
  EXPECT_EQ(Box::FromPoints({{5, 1}, {3, 7}, {2, 2}}), Box({2, 1}, {5, 7}));
  EXPECT_EQ(BoundingBoxN<Float3>::FromPoints({{5, 1, 0}, {2, 7, -1}}), BoundingBoxN<Float3>({2, 1, -1}, {5, 7, 0}));
  EXPECT_EQ(BoundingBoxN<Float3>::FromPoints({}), BoundingBoxN<Float3>());
  // Without points the box starts at minus infinity, so callers must not take it for an empty box
  // at the origin.
  EXPECT_EQ(Box::FromPoints({}).Minimum.X, -std::numeric_limits<float>::infinity());
  EXPECT_TRUE(Box({0, 0}, {10, 10}).Contains({10, 0}));
}

TEST(BoundingBox, Overlaps) {
  Box box({0, 0}, {10, 10});
  EXPECT_TRUE(box.Intersects(Box({10.5f, 0}, {20, 10}), 0.5f));
  EXPECT_FALSE(box.Intersects(Box({11, 0}, {20, 10}), 0.5f));
  // The overlap is 10 - 5 = 5 wide and 10 - 6 = 4 high, which gives an area of 20 and a largest
  // extent of 5.
  EXPECT_EQ(box.GetIntersectionSize(Box({5, 6}, {15, 15})), 20);
  EXPECT_EQ(box.GetIntersectionMaxExtent(Box({5, 6}, {15, 15})), 5);
  EXPECT_EQ(box.TryGetIntersection(Box({5, 5}, {15, 15})), Box({5, 5}, {10, 10}));
  EXPECT_EQ(box.TryGetIntersection(Box({2, 2}, {3, 3})), Box({2, 2}, {3, 3})) << "one box lies within the other";
  EXPECT_EQ(box.TryGetIntersection(Box({20, 0}, {30, 10})), std::nullopt);
  EXPECT_EQ(Box({2, 2}, {3, 3}).GetIntersectionSize(box), 1);
  EXPECT_TRUE(Box({2, 2}, {3, 3}).IsSubBoxOf(box));
  EXPECT_FALSE(box.IsSubBoxOf(Box({2, 2}, {3, 3})));
}

TEST(BoundingBox, MovesOffAnotherOnTheShortestWay) {
  // Leaving to the left takes 10 - 8 = 2, and every other way takes 15 or more.
  EXPECT_EQ(Box({0, 0}, {10, 10}).CalculateIntersectionAvoidDirection(Box({8, -5}, {20, 20})), Float2(-2, 0));
  EXPECT_EQ(Box({0, 0}, {10, 10}).CalculateIntersectionAvoidDirection(Box({-5, -5}, {20, 1})), Float2(0, 1));
}

}  // namespace
}  // namespace tessor
