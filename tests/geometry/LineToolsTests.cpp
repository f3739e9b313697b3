/*
 * Checks how a line is cut by the stretches that lie on it, and how the nearest line or point is
 * picked from a collection.
 */
#include "geometry/shapes/tools/LineTools.h"

#include <gtest/gtest.h>

namespace tessor::Geom2D {
namespace {

TEST(LineTools, LeavesOutStretches) {
  // Stretches may come unsorted and reversed, and one with a NaN end is skipped. Here 20 to 30 and
  // 60 to 70 drop out, which leaves three lines.
  const auto lines =
      LineTools::GetLinesFromLine({0, 0, 100, 0}, {{{70, 0}, {60, 0}}, {{20, 0}, {30, 0}}, {Point2D::NaN(), {5, 0}}});
  ASSERT_EQ(lines.size(), 3u);
  EXPECT_TRUE(lines[0].Equals({0, 0, 20, 0}));
  EXPECT_TRUE(lines[1].Equals({30, 0, 60, 0}));
  EXPECT_TRUE(lines[2].Equals({70, 0, 100, 0}));
  EXPECT_EQ(LineTools::GetLinesFromLine({0, 0, 100, 0}, {}).size(), 1u);
}

TEST(LineTools, FindsWhatIsNearest) {
  const Line2DCollection lines{{0, 9, 10, 9}, {0, 5, 10, 5}, {0, 1, 10, 50}};
  EXPECT_TRUE(LineTools::GetNearestLine({10, 0, 0, 0}, lines).Equals(lines[1])) << "the last is nearer at one end only";
  EXPECT_THROW(LineTools::GetNearestLine({10, 0, 0, 0}, {}), IndexOutOfRangeError);

  const Point2DCollection points{{4, 0}, {9, 0}, {5, 1}};
  // (9, 0) wins at distance 4, although (4, 0) and (5, 1) are only 1 away, because it continues
  // the line from (0, 0) through (5, 0).
  EXPECT_EQ(LineTools::GetNearestPointToCreateLine({5, 0}, {0, 0}, points), Point2D(9, 0));
  EXPECT_EQ(LineTools::GetNearestPointToCreateLine({5, 3}, {0, 0}, points), Point2D(5, 1)) << "none lies behind it";
  EXPECT_THROW(LineTools::GetNearestPointToCreateLine(Point2D::NaN(), {0, 0}, points), ArgumentError);
}

}  // namespace
}  // namespace tessor::Geom2D
