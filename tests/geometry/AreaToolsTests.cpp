/*
 * Tests the clean-up and conversion of areas: dropping needless points, hairlines and short sides,
 * snapping to whole millimetres, building areas from points, and projecting them between planes.
 * It also covers the test for edges that lie side by side, and the outer path. Most tests run a
 * table of outlines through one function and compare size, extent or number of curves, because the
 * order of points in a result is not fixed. SCOPED_TRACE names the case that fails.
 */
#include "geometry/shapes/tools/AreaTools.h"

#include <gtest/gtest.h>

#include "geometry/OutlineHelpers.h"
#include "geometry/shapes/tools/RingTools.h"
#include "geometry/shapes/tools/ShapeComparator.h"
#include "math/primitives/CoordinateSpace2d.h"

namespace tessor::Geom2D {
namespace {

TEST(AreaTools, CleansAreas) {
  struct Case {
    const char* Name;
    std::string Path;
    double Area;
    size_t Pieces;
  };
  const Case cases[] = {
      {"a rectangle", "M 0 0 L 100 0 L 100 100 L 0 100 Z", 10000, 3},
      {"a point next to a side", "M 0 0 L 100 0 L 100.001 50 L 100 100 L 0 100 Z", 10000, 3},
      {"a start next to a side", "M 100.001 50 L 100 100 L 0 100 L 0 0 L 100 0 Z", 10000, 3},
      {"a curve that is nearly straight", "M 0 0 L 100 0 Q 100.004 50 100 100 L 0 100 Z", 10000, 3},
      {"a curve", "M 0 0 L 100 0 Q 130 50 100 100 L 0 100 Z", 11000, 3},
      {"a tiny ring and a small one", "M 0 0 L 0.9 0 L 0.9 1 L 0 1 Z M 10 0 L 11.1 0 L 11.1 1 L 10 1 Z", 1.1, 3},
      {"nothing", "", 0, 0},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.Name);
    const Area clean = AreaTools::CleanShape(Area(Path(c.Path)));
    EXPECT_NEAR(clean.CalculateArea(), c.Area, 0.1);
    // Horizontal sides are not stored as curves, so a rectangle counts three: the start and its
    // two upright sides. A leftover point on a side would add one more.
    EXPECT_EQ(clean.Curves().size(), c.Pieces);
  }
}

TEST(AreaTools, RemovesHairlines) {
  struct Case {
    const char* Name;
    std::string Path, Expected;
  };
  const std::string square = "M 0 0 L 900 0 L 900 900 L 0 900 Z ";
  const std::string narrowSlot = "M 0 0 L 450 0 L 450 500 L 450.5 500 L 450.5 0 L 900 0 L 900 900 L 0 900 Z";
  const Case cases[] = {
      {"a spike", "M 0 0 L 900 0 L 900 899.99 L 1400 1400 L 899.99 900 L 0 900 Z", square},
      {"a spike along a side", "M 0 0 L 1500 0 L 900 0.01 L 900 900 L 0 900 Z", square},
      {"a crack", "M 0 0 L 450 0 L 450 500 L 450.01 0 L 900 0 L 900 900 L 0 900 Z", square},
      {"a crack right through", "M 0 0 L 450 0 L 450 900 L 0 900 Z M 450.01 0 L 900 0 L 900 900 L 450.02 900 Z",
       square},
      {"a ring apart", square + "M 1000 0 L 1000.01 0 L 1900.01 900 L 1900 900 Z", square},
      {"a hole at the edge", square + "M 300 0.01 L 300 500 L 600 500 L 600 0.02 Z",
       "M 0 0 L 300 0 L 300 500 L 600 500 L 600 0 L 900 0 L 900 900 L 0 900 Z"},
      {"half a millimetre is no hairline", narrowSlot, narrowSlot},
      {"a curve stays", "M 0 0 L 1500 0 L 900 0.01 Q 1200 450 900 900 L 0 900 Z",
       "M 0 0 L 900 0 Q 1200 450 900 900 L 0 900 Z"},
  };
  // Counts the corners of each ring; comparing the lists also compares the number of rings and
  // their order.
  const auto countCorners = [](const Area& area) {
    std::vector<size_t> counts;
    for (const Ring& ring : RingTools::ShapeToRingCollection(area, 5)) counts.push_back(ring.Points.size());
    return counts;
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.Name);
    const Area clean = AreaTools::RemoveHairlines(Area(Path(c.Path)), 0.1), expected(Path(c.Expected));
    // The size alone would miss most faults. The spike to (1400, 1400) covers only about 5, but
    // the width shows it. The crack covers 450 * 0 + 500 * 0.01 / 2 = 2.5 and leaves the width
    // alone, so only the corner count tells.
    EXPECT_LT(Area::Compare(clean, expected), 20);
    EXPECT_NEAR(clean.GetBounds().Width, expected.GetBounds().Width, 0.1);
    EXPECT_EQ(countCorners(clean), countCorners(expected));
  }
}

TEST(AreaTools, RemovesShortSidesAndSnapsToMillimetres) {
  const Area area(Path("M 0.5 0.5 L 10.5 0.5 L 10.5 10.1 L 10.4 10.5 L 0.5 10.5 Z"));
  const Area cut = AreaTools::RemoveSmallSegments(area, 0.25);
  EXPECT_EQ(cut.Curves().size(), 4u);
  // The corner at (10.4, 10.5) goes, and (10.5, 10.1) is joined straight to (0.5, 10.5). The sides
  // are then 9.6 and 10 high and 10 apart, which makes 98; the area before was 99.98.
  EXPECT_NEAR(cut.CalculateArea(), 98, 0.1);
  // 0.5 goes to 0 and 10.5 to 10, so the two corners of the short side fall together. The area
  // passed in stays as it was.
  EXPECT_EQ(AreaTools::SnapToMM(area).GetBounds(), Rectangle2D(0, 0, 10, 10));
  EXPECT_TRUE(AreaTools::SnapToMM(area).IsRectangular());
  EXPECT_EQ(area.GetBounds(), Rectangle2D(0.5, 0.5, 10, 10));
}

TEST(AreaTools, MakesAreasOfPointsAndRings) {
  // The sides cross at (50, 50). Both triangles count, though they run in opposite directions: 2 *
  // 2500.
  const Area star = AreaTools::FromPolygonPoints(std::vector<Float2>{{0, 0}, {100, 100}, {100, 0}, {0, 100}});
  EXPECT_EQ(star.CalculateArea(), 5000);
  const Area framed(Path("M 0 0 L 9 0 L 9 9 L 0 9 Z M 3 3 L 6 3 L 6 6 L 3 6 Z"));
  const std::vector<Area> rings = AreaTools::SeparateArea(framed);
  ASSERT_EQ(rings.size(), 2u);
  // Each ring becomes a filled area, also the one that bounds the hole: 81 + 9 = 90, not the 72 of
  // the frame.
  EXPECT_EQ(rings[0].CalculateArea() + rings[1].CalculateArea(), 90);
  EXPECT_THROW(AreaTools::GetLinearizedArea(framed, -1), ArgumentOutOfRangeError);
}

TEST(AreaTools, ReprojectsToOtherPlanes) {
  const Area square(100, 0, 100, 100);
  const CoordinateSpace2d floor;
  // The slope's x axis has length 1 and rises with 0.8 for every 0.6 along the floor, so these two
  // numbers set the ratios below.
  const CoordinateSpace2d slope(Float3(0, 0, 50), Float3(0.6f, 0, 0.8f), Float3(0, 1, 0));
  const CoordinateSpace2d wall(Float3(), Float3(1, 0, 0), Float3(0, 0, 1));
  // Seen from above the slope is shorter than it is, and the floor seen along the slope's normal too.
  EXPECT_NEAR(AreaTools::ReprojectAreaOnTarget(square, floor, slope).CalculateArea(), 6000, 0.1);
  // Going along the floor's normal, 100 on the floor cover 100 / 0.6 on the slope. The two
  // functions thus differ in whose normal they follow.
  EXPECT_NEAR(AreaTools::ReprojectAreaFromSource(square, floor, slope).CalculateArea(), 10000 / 0.6, 0.1);
  EXPECT_EQ(AreaTools::ReprojectAreaOnTarget(square, floor, floor).GetBounds(), square.GetBounds());
  // The wall stands upright on the floor, so nothing of the square is left to see. Both directions
  // return an empty area instead of dividing by 0.
  EXPECT_TRUE(AreaTools::ReprojectAreaOnTarget(square, floor, wall).IsEmpty());
  EXPECT_TRUE(AreaTools::ReprojectAreaFromSource(square, floor, wall).IsEmpty());
}

// Two areas count as side by side when straight edges run along each other for long enough, 20 mm
// but not 15, with a gap below 1 mm. A common corner or a curved edge is not enough.
TEST(ShapeComparator, FindsEdgesSideBySide) {
  const Area square(0, 0, 100, 100);
  struct Case {
    const char* Name;
    Area Other;
    bool IsAjusted;
  };
  const Case cases[] = {
      {"a common edge", Area(100, 0, 100, 100), true},
      {"a common corner", Area(100, 100, 100, 100), false},
      {"15 mm in common", Area(100, 85, 100, 100), false},
      {"20 mm in common", Area(100, 80, 100, 100), true},
      {"a gap of 0.9 mm", Area(100.9, 0, 100, 100), true},
      {"a gap of 1 mm", Area(101, 0, 100, 100), false},
      {"a curve", Area(Path("M 100 0 Q 130 50 100 100 L 200 100 L 200 0 Z")), false},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.Name);
    EXPECT_EQ(ShapeComparator::IsAjusted(square, c.Other), c.IsAjusted);
    // The answer must not depend on which area is asked about the other.
    EXPECT_EQ(ShapeComparator::IsAjusted(c.Other, square), c.IsAjusted);
  }
  // The common edge may be slanted, and the two outlines run along it in opposite directions.
  EXPECT_TRUE(ShapeComparator::IsAjusted(Path("M 0 0 L 100 100 L 0 100 Z"), Path("M 100 100 L 0 0 L 100 0 Z")));
}

// A convex outline has no dents, so the outer path must keep each corner. Losing one would show in
// the size: the first diamond would shrink from 50 to 25.
TEST(AreaTools, OuterPathOfAConvexAreaIsItsOutline) {
  for (const char* outline : {"M 0 5 L 5 0 L 10 5 L 5 10 Z", "M 0 500 L 400 0 L 1000 500 L 600 1000 Z",
                              "M 0 0 L 10 0 L 10 5 L 5 9 L 0 5 Z", "M 0 0 L 90 -5 L 200 0 L 100 4 L 10 3 Z"}) {
    const Area area(Path(outline));
    EXPECT_NEAR(Area(AreaTools::GetOuterPath(area)).CalculateArea(), area.CalculateArea(), 1e-3) << outline;
  }
}

}  // namespace
}  // namespace tessor::Geom2D
