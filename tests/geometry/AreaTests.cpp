/*
 * Tests areas bounded by lines and curves: combining them, cutting their curves, measuring,
 * transforming, splitting and storing them. Outlines are mostly written as path text and turned
 * into an Area by a helper. Add, Subtract, Intersect and ExclusiveOr change the area they are
 * called on, while Transform, Move and GetSplitCopy return new ones. Many cases aim at rounding,
 * where edges touch or nearly coincide and stray slivers or lost rings could appear.
 */
#include "geometry/shapes/Area.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <random>

#include "geometry/OutlineHelpers.h"
#include "geometry/shapes/AffineTransform.h"
#include "geometry/shapes/Ellipse2D.h"

namespace tessor::Geom2D {
namespace {

TEST(Area, CombinesOutlines) {
  struct Case {
    const char* Name;
    std::string A, B;
    // A pointer to the operation, so that one loop can run all four kinds; an empty B stands for
    // an operation with nothing.
    void (Area::*Apply)(const Area&);
    double Size;
    int Rings;
  };
  const std::string square = "M 0 0 L 100 0 L 100 100 L 0 100 Z";
  const Case cases[] = {
      {"beside each other", square, "M 100 0 L 200 0 L 200 100 L 100 100 Z", &Area::Add, 20000, 1},
      {"apart", square, "M 110 0 L 210 0 L 210 100 L 110 100 Z", &Area::Add, 20000, 2},
      {"a hole", square, "M 20 20 L 50 20 L 50 50 L 20 50 Z", &Area::Subtract, 9100, 2},
      {"a hole that touches the edge in a corner", square, "M 0 50 L 20 30 L 40 50 L 20 70 Z", &Area::Subtract, 9200,
       1},
      {"the same twice", square, square, &Area::ExclusiveOr, 0, 0},
      {"only touching", square, "M 100 100 L 200 100 L 200 200 Z", &Area::Intersect, 0, 0},
      {"mirrored curves, equally far from 0", "M -10 0 Q 8 5 -10 10 L 10 10 Q -8 5 10 0 Z", "", &Area::Add, 80, 1},
      {"a line and a curve that leave a point the same way", "M 5 2 L 9 10 L 1 7 Q 19 16 3 0 Z",
       "M 0 0 L 4 0 L 4 4 L 0 4 Z", &Area::Intersect, 0.02, 1},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.Name);
    Area result(Path(c.A));
    (result.*c.Apply)(Area(Path(c.B)));
    // The smallest case has a size of 0.02, less than the tolerance, so an empty result would pass
    // here. The ring count below is what proves that the piece is there.
    EXPECT_NEAR(result.CalculateArea(), c.Size, 0.03);
    EXPECT_EQ(result.GetMoveToQuantity(), c.Rings);
  }
}

TEST(Area, LeavesNoSliversWhereEdgesMeetInACorner) {
  std::mt19937 random(1);
  std::uniform_real_distribution<float> coordinate(0, 10000);
  for (int i = 0; i < 200; ++i) {
    GeneralPath triangle;
    triangle.MoveTo(coordinate(random), coordinate(random));
    for (int corner = 1; corner < 3; ++corner) triangle.LineTo(coordinate(random), coordinate(random));
    Area area(triangle), part(0, 0, 5000, 5000);
    ASSERT_EQ(area.Curves().size(), 4u) << "its start and three sides";
    // Whatever was cut out of the triangle must vanish when the triangle is taken away again. If a
    // crossing were rounded differently in the two steps, a sliver would remain.
    part.Intersect(area);
    part.Subtract(area);
    ASSERT_TRUE(part.IsEmpty()) << "a cut edge lies on the whole one";
  }
}

TEST(Area, KeepsItsCurvesHoweverManyThereAre) {
  GeneralPath circles;
  // The three circles of a group overlap and merge into one outline. A group is at most 117 high
  // and the next begins 300 further on, so 3000 outlines must remain, still made of curves.
  for (int i = 0; i < 3000; ++i) {
    circles.Append(Ellipse2D(0, i * 300, 100, 100), false);
    circles.Append(Ellipse2D(13, i * 300 + 17, 100, 100), false);
    circles.Append(Ellipse2D(37, i * 300 + 5, 100, 100), false);
  }
  const Area area(circles);
  EXPECT_FALSE(area.IsPolygonal());
  EXPECT_EQ(area.GetMoveToQuantity(), 3000);
}

TEST(Area, RefusesPointsOutOfReach) {
  // 1e39 is above the largest float, about 3.4e38. A new area refuses such a point with an
  // exception, whereas scaling that far yields an empty area.
  EXPECT_THROW(Area(Path("M 0 0 L 10 0 L 10 1e39 Z")), ArgumentError);
  EXPECT_TRUE(Area(0, 0, 10, 10).Scale(1e39, 1).IsEmpty());
}

// Just above the end of this curve, rounding makes every root of its equation disappear.
TEST(Area, FindsTheEndOfACurveDespiteRounding) {
  CurveList pieces;
  // The control point and the end have the same y, so the curve arrives horizontally and its
  // equation in y has a double root there. One rounding step before the end, x must still come out
  // near 300.
  const double coords[] = {150, 710.68495608554019, 300, 710.68495608554019};
  Curve::InsertQuad(pieces, 100, 97.86699355977764, coords);
  ASSERT_EQ(pieces.size(), 1u);
  const double bottom = pieces[0]->GetYBot();
  EXPECT_NEAR(pieces[0]->XforY(std::nextafter(bottom, 0)), 300, 0.01);
}

TEST(Area, CutsCurvesIntoPiecesThatFitTogether) {
  std::mt19937 random(1);
  std::uniform_real_distribution<double> number(-1000, 1000);
  for (int i = 0; i < 300; ++i) {
    double coords[6];
    // The cubic uses all six numbers, the quadratic only the first four.
    for (double& value : coords) value = number(random);
    CurveList pieces;
    Curve::InsertCubic(pieces, number(random), number(random), coords);
    Curve::InsertQuad(pieces, number(random), number(random), coords);
    // Each piece runs one way in y, which is why a height names just one point on it. A part cut
    // with Decreasing starts at its larger y, so its first point belongs to y2.
    for (const CurvePtr& piece : pieces) {
      const double top = piece->GetYTop(), height = piece->GetYBot() - top;
      const double y1 = top + height * 0.3, y2 = top + height * 0.6;
      const CurvePtr part = piece->GetSubCurve(y1, y2, Curve::Decreasing);
      EXPECT_EQ(part->GetY0(), y2);
      EXPECT_NEAR(part->GetX0(), piece->XforY(y2), 1e-6);
      EXPECT_NEAR(part->XforY(top + height * 0.4), piece->XforY(top + height * 0.4), 1e-3);
      EXPECT_NEAR(piece->YforT(piece->TforY(y1)), y1, 1e-9);
    }
  }
}

TEST(Area, TellsHowItLiesToPointsAndRectangles) {
  // A frame 20 wide.
  const Area frame(Path("M 0 0 L 100 0 L 100 100 L 0 100 Z M 20 20 L 80 20 L 80 80 L 20 80 Z"));
  EXPECT_TRUE(frame.Contains(10, 50));
  EXPECT_FALSE(frame.Contains(50, 50));
  // The hole begins at x = 20. A point 0.4 inside it still passes as part of the frame, one 0.6
  // inside does not.
  EXPECT_TRUE(frame.ApproximateContains({20.4, 50}));
  EXPECT_FALSE(frame.ApproximateContains({20.6, 50}));
  struct Case {
    Rectangle2D Rectangle;
    bool IsContained, IsMet;
  };
  // The first rectangle fits into the left bar. The second has its corners in the frame but spans
  // the hole, the third lies in the hole, the fourth straddles its edge, and the last only touches
  // the outside, which is no intersection.
  for (const Case& c : {Case{{5, 5, 10, 90}, true, true},
                        {{5, 5, 90, 90}, false, true},
                        {{30, 30, 40, 40}, false, false},
                        {{15, 40, 10, 10}, false, true},
                        {{100, 0, 10, 10}, false, false}}) {
    SCOPED_TRACE(c.Rectangle.ToString());
    EXPECT_EQ(frame.Contains(c.Rectangle), c.IsContained);
    EXPECT_EQ(frame.Intersects(c.Rectangle), c.IsMet);
  }
}

TEST(Area, ComparesAndMeasuresOverlaps) {
  const Area square(0, 0, 100, 100), strip(90, 0, 100, 100), wider(89.5, 0, 100, 100), neighbour(100, 0, 100, 100);
  // The static Intersects ignores small overlaps: 10 * 100 is not enough, 10.5 * 100 is.
  // IntersectsArea already accepts the first, but not a common edge.
  EXPECT_FALSE(Area::Intersects(square, strip));
  EXPECT_TRUE(Area::Intersects(square, wider));
  EXPECT_TRUE(square.IntersectsArea(strip));
  EXPECT_FALSE(square.IntersectsArea(neighbour));
  // Compare adds up what belongs to only one of the two: 90 * 100 on either side.
  EXPECT_DOUBLE_EQ(Area::Compare(square, strip), 18000);
  EXPECT_TRUE(square.Equals(strip.Move(-90, 0)));
  EXPECT_FALSE(square.Equals(strip));
  EXPECT_TRUE(square.OptimizedEquals(strip.Move(-90, 0)));
  EXPECT_FALSE(square.OptimizedEquals(strip));
  EXPECT_FALSE(Area(0, 0, 10, 10).OptimizedEquals(Area(0, 0, 10, 20)));
}

// An area is scaled, turned and then moved, the opposite of what the placement does to a point.
// The middle of the square, (60, 70), becomes (120, 210), turns by 0.5 and shifts by (40, 50),
// which is the point tested below. The size grows by 2 * 3.
TEST(Area, MovesByThePlacementInATransform) {
  const Area square(10, 20, 100, 100);
  const AffineTransform placement = AffineTransform::CreateTransform(2, 3, 0.5, {40, 50});
  const Area moved = square.Transform(placement);
  EXPECT_NEAR(moved.CalculateArea(), 60000, 0.1);
  EXPECT_FALSE(moved.IsRectangular());
  EXPECT_TRUE(
      moved.Contains(40 + 120 * std::cos(0.5) - 210 * std::sin(0.5), 50 + 120 * std::sin(0.5) + 210 * std::cos(0.5)));
  EXPECT_LT(Area::Compare(moved.InverseTransform(placement), square), 0.1);
}

TEST(Area, SplitsIntoOutlinesWithTheirHoles) {
  Area area(0, 0, 100, 100);
  area.Subtract(Area(20, 20, 60, 60));
  area.Add(Area(40, 40, 20, 20));
  area.Subtract(Area(45, 45, 5, 5));
  // A part is an outline with the holes directly inside it. The frame has 10000 - 3600 = 6400; the
  // island in its hole is a part of its own with 400 - 25 = 375.
  const std::vector<Area> parts = area.GetSplitCopy();
  ASSERT_EQ(parts.size(), 2u);
  EXPECT_EQ(parts[0].CalculateArea(), 6400);
  EXPECT_EQ(parts[1].CalculateArea(), 375);
  EXPECT_TRUE(Area().GetSplitCopy().empty());
}

// As where an area of the floor begins at a corner that juts into the room, and the wall leans away from it.
TEST(Area, KeepsAHoleThatTouchesItsOutline) {
  Area area(Path("M 0 0 L 100 0 L 100 50 L 50 50 L 52 100 L 0 100 Z"));
  // The hole meets the outline only at (50, 50), because the wall leans away from x = 50 below
  // that point. The hole must still be subtracted from the one part and not be taken for an
  // outline.
  area.Subtract(Area(20, 50, 30, 30));
  const std::vector<Area> parts = area.GetSplitCopy();
  ASSERT_EQ(parts.size(), 1u);
  EXPECT_NEAR(parts[0].CalculateArea(), 7550 - 900, 0.1);
}

TEST(Area, ComesBackFromAFile) {
  const std::filesystem::path folder = testing::TempDir() + "areas";
  std::filesystem::create_directory(folder);
  Area area(Path("M 5 2 L 9 10 L 1 7 Q 19 16 3 0 C 1 1 8 -4 7.3 1.1 Z"));
  area.Subtract(Area(3.3, 4.4, 2, 9));
  area.ToFileInDir(folder, "a");
  // The second save under the same name gets the next number instead of replacing the first, and
  // an empty area can be stored too.
  Area().ToFileInDir(folder, "a");
  EXPECT_TRUE(Area::FromFile(folder / "a0000.area").OptimizedEquals(area));
  EXPECT_TRUE(Area::FromFile(folder / "a0001.area").IsEmpty());

  // A file cut short must be reported as an error, not read as a smaller area.
  std::filesystem::resize_file(folder / "a0000.area", 100);
  EXPECT_THROW(Area::FromFile(folder / "a0000.area"), FormatError);
  std::filesystem::remove_all(folder);
}

}  // namespace
}  // namespace tessor::Geom2D
