/*
 * Checks how a path is built up, joined and asked about its inside. Building filters what it is
 * given, so the tests compare the stored segment types and coordinates with what was asked for.
 * Bounds and containment are then tried on an arch and on a square drawn twice.
 */
#include "geometry/shapes/GeneralPath.h"

#include <gtest/gtest.h>

#include <limits>

#include "geometry/OutlineHelpers.h"
#include "geometry/shapes/Rectangle2D.h"

namespace tessor::Geom2D {
namespace {

using Kinds = std::vector<PathIteratorSeg>;
using enum PathIteratorSeg;

TEST(GeneralPath, LeavesOutWhatMakesNoSense) {
  const double nan = std::numeric_limits<double>::quiet_NaN();
  GeneralPath path;
  path.LineTo(5, 5);
  path.ClosePath();
  path.MoveTo(nan, 0);
  EXPECT_TRUE(path.IsEmpty());
  path.MoveTo(1, 1);
  // A move straight after a move replaces it, and one NaN drops the whole curve. What remains is
  // the move to (2, 2), the line to (3, 3) and a single close.
  path.MoveTo(2, 2);
  path.QuadTo(3, nan, 4, 4);
  path.LineTo(3, 3);
  path.ClosePath();
  path.ClosePath();
  EXPECT_EQ(path.GetPointTypes(), (Kinds{MoveTo, LineTo, Close}));
  EXPECT_EQ(path.GetPointCoords(), (std::vector<double>{2, 2, 3, 3}));
}

TEST(GeneralPath, ContinuesASubpathWithAnotherPath) {
  GeneralPath path = Path("M 0 0 L 10 0");
  path.Append(Path("M 10 0 L 10 10"), true);
  // The first path starts where this one ends, so its move is dropped. This one starts elsewhere,
  // so its first move becomes a connecting line, while its second move stays.
  path.Append(Path("M 5 15 L 0 10 M 1 1 L 2 2"), true);
  EXPECT_EQ(path.GetPointTypes(), (Kinds{MoveTo, LineTo, LineTo, LineTo, LineTo, MoveTo, LineTo}));
}

TEST(GeneralPath, KnowsWhereItGoesOn) {
  GeneralPath path = Path("M 0 0 L 1 0 Z M 5 5 L 6 5 Q 7 7 6 6 Z");
  EXPECT_EQ(path.GetCurrentPoint(), Point2D(5, 5));
  path.SetLastPointCoords(4, 4);
  EXPECT_EQ(path.GetCurrentPoint(), Point2D(4, 4));
  EXPECT_EQ(path.GetFirstPoint(), Point2D(0, 0));
  EXPECT_EQ(GeneralPath().GetCurrentPoint(), Point2D(0, 0));
  EXPECT_TRUE(GeneralPath().GetFirstPoint().IsNaN());
}

TEST(GeneralPath, HasBoundsAndAnInside) {
  GeneralPath arch = Path("M 0 0 Q 5 10 10 0 Z");
  EXPECT_EQ(arch.GetBounds(), Rectangle2D(0, 0, 10, 10));
  // The curve rises just half as high as its control point.
  EXPECT_NEAR(arch.GetLinearizedBounds().Height, 5, 0.5);
  EXPECT_TRUE(arch.Contains(5, 4));
  EXPECT_FALSE(arch.Contains(5, 6));
  EXPECT_TRUE(arch.Contains(4, 1, 2, 3));
  // The corner (0, 1) lies above the curve, which starts at height 0.
  EXPECT_FALSE(arch.Contains(0, 1, 2, 3));
  EXPECT_TRUE(arch.Intersects(0, 1, 2, 3));

  // Twice around the same square.
  const std::string twice = "M 0 0 L 9 0 L 9 9 L 0 9 Z M 0 0 L 9 0 L 9 9 L 0 9 Z";
  // The point is enclosed twice: an even number counts as outside, a winding number of 2 as
  // inside.
  EXPECT_FALSE(Path(twice, PathIteratorWindRule::EvenOdd).Contains(5, 5));
  EXPECT_TRUE(Path(twice, PathIteratorWindRule::NonZero).Contains(5, 5));
  EXPECT_TRUE(Path(twice, PathIteratorWindRule::NonZero).Contains(1, 1, 2, 2));

  EXPECT_THROW(arch.GetLinearizedShape(nullptr, 0), ArgumentOutOfRangeError);
}

}  // namespace
}  // namespace tessor::Geom2D
