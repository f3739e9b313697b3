/*
 * Checks the joint lines drawn between tiles and the lines offered for snapping. A schema gets a
 * region, its turn, a start point and a position; the grid it returns is clipped to the region,
 * while snapping lines run on through holes. The tests compare lengths, counts and places of the
 * lines with values worked out from tile size, joint and banding.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <set>

#include "geometry/shapes/tools/ShapeTools.h"
#include "math/primitives/LineExtensions.h"
#include "model/tiling/Tilings.h"

namespace tessor {
namespace {

// The length of all pieces that run along each x or y, rounded to whole mm.
std::map<int, int> SumLengths(const ITilingSchema::Segments& segments, float Float2::*across) {
  // With &Float2::X this collects the vertical lines under their x, with &Float2::Y the horizontal
  // ones under their y. Slanted lines are left out, as their ends differ in that coordinate.
  std::map<int, int> lengths;
  for (const LineSegment& s : *segments)
    if (std::abs(s.Start.*across - s.End.*across) < 0.01f)
      lengths[int(std::lround(s.Start.*across))] += int(std::lround(s.Length()));
  return lengths;
}

TEST(JointGrid, RunsAlongTheJointsWithinTheRegion) {
  Area region(0, 0, 1000, 1000);
  region.Subtract(Area(300, 300, 100, 100));
  // 298 and a joint of 2 repeat every 300 mm. The start is a tile's centre, so joints lie at 500 ±
  // 150 and on from there: 50, 350, 650 and 950. The one at 350 loses 100 mm to the hole.
  const auto schema = MakeSchema(298, 298, 2);
  const Distance2 start = Distance2::FromMM(500, 500);
  const auto grid = schema->CalculateGrid(region, 0, start, {});
  EXPECT_EQ(SumLengths(grid, &Float2::X), (std::map<int, int>{{50, 1000}, {350, 900}, {650, 1000}, {950, 1000}}));
  EXPECT_EQ(SumLengths(grid, &Float2::Y), (std::map<int, int>{{50, 1000}, {350, 900}, {650, 1000}, {950, 1000}}));

  const auto snapping = schema->GetSnappingLines(region, 0, start, {});
  EXPECT_EQ(SumLengths(snapping, &Float2::X).at(350), 1000);
  // The same arguments give the same list again; another start gives a new one.
  EXPECT_EQ(schema->GetSnappingLines(region, 0, start, {}), snapping);
  EXPECT_NE(schema->GetSnappingLines(region, 0, {}, {}), snapping);
}

TEST(JointGrid, EndsAtTheNextRowOrColumnWhereTilesAreStaggered) {
  const Area region(0, 0, 1200, 1200);
  for (bool isWide : {true, false}) {
    const auto schema = isWide ? MakeSchema(600, 300) : MakeSchema(300, 600);
    schema->SetBanding(2);
    // Puts the first tile's corner at (0, 0).
    const Distance2 start = Distance2::FromMM(schema->TileSize().ToMM() / 2);
    const auto grid = schema->CalculateGrid(region, 0, start, {});
    EXPECT_EQ(SumLengths(grid, isWide ? &Float2::Y : &Float2::X),
              (std::map<int, int>{{300, 1200}, {600, 1200}, {900, 1200}}));
    // Every second row is shifted by half of 600. The joint at 600 thus appears in two of the four
    // rows, those at 300 and 900 in the other two, which makes 2 * 300 each.
    EXPECT_EQ(SumLengths(grid, isWide ? &Float2::X : &Float2::Y),
              (std::map<int, int>{{300, 600}, {600, 600}, {900, 600}}));
  }
}

TEST(JointGrid, RunsOnceAlongEachJointOfAModuleAndAcrossNoTile) {
  const auto schema = MakeHerringbone();
  schema->SetAngle(Angle::FromDegrees(45));
  const Area region(0, 0, 1300, 900);
  const TileList pieces = TestRegion{region}.Lay(*schema);
  double outlines = 0, joints = 0;
  for (const SingleTile& piece : *pieces)
    for (const auto& side : Geom2D::ShapeTools::CreateLinesFromShape(piece.Tile(), nullptr, 1))
      outlines += std::sqrt(side.LengthSqr());
  const auto grid = schema->CalculateGrid(region, 0, {}, {});
  for (const LineSegment& joint : *grid) {
    joints += joint.Length();
    const Point2D middle(joint.GetSegmentCenterPoint());
    // A square of 2 mm around the joint's middle would lie wholly within a tile if the joint ran
    // across it.
    for (const SingleTile& piece : *pieces) EXPECT_FALSE(piece.Tile().Contains(middle.X - 1, middle.Y - 1, 2, 2));
  }
  // A tile's side within the region is shared by two tiles, a side on its edge belongs to one.
  // Without the region's outline of 2 * (1300 + 900), the sides add up to twice the joints.
  EXPECT_NEAR(2 * joints, outlines - 2 * (1300 + 900), 1);
}

// If each row offered its own piece of a line, the line would attract more strongly the more rows it crosses.
TEST(JointGrid, OffersEachLineOnceForSnapping) {
  const auto schema = MakeSchema(100, 50);
  schema->SetBanding(2);
  for (const float degrees : {0.f, 22.5f, -90.f, 133.f}) {
    const float turn = Angle::FromDegrees(degrees).ToRadians();
    // A unit square around the origin, stretched to 980 × 4980, turned and moved. The schema gets
    // the same turn and position, so the pattern must come out alike for each angle.
    const Area region = Area(-0.5, -0.5, 1, 1).Transform(AffineTransform::CreateTransform(980, 4980, turn, {2e4, 1e4}));
    const auto lines = schema->GetSnappingLines(region, turn, {}, Distance2::FromMM(2e4, 1e4));
    // Only lines across the rows are this long; lines along the rows are at most 980 mm.
    const auto isOfAllRows = [](const LineSegment& line) { return line.Length() > 4900; };
    EXPECT_EQ(std::ranges::count_if(*lines, isOfAllRows), 21) << degrees;
    // Rows are 50 mm high with a tile centred in the region, so their joints lie 25, 75 and so on
    // up to 2475 mm from the centre: 50 on either side.
    EXPECT_EQ(lines->size(), 21u + 100) << degrees;
  }
}

TEST(JointGrid, EachJointOfABondLiesOnOneSnappingLine) {
  const Area region(0, 0, 2000, 2000);
  for (const float degrees : {0.f, 37.f}) {
    const auto schema = MakeSchema(200, 100);
    schema->SetBanding(2);
    schema->SetAngle(Angle::FromDegrees(degrees));
    const auto lines = schema->GetSnappingLines(region, 0, {}, {});
    const auto joints = schema->CalculateGrid(region, 0, {}, {});
    for (const LineSegment& joint : *joints) {
      const auto liesOn = [&](const LineSegment& segment) {
        const auto line = LineN<Float2>::FromPoints(segment.Start, segment.End);
        return std::max(DistanceTo(line, joint.Start), DistanceTo(line, joint.End)) < 0.1f;
      };
      // With no line the joint couldn't be snapped to, and with two it would be offered twice.
      ASSERT_EQ(std::ranges::count_if(*lines, liesOn), 1) << degrees;
    }
  }
}

TEST(JointGrid, HasLinesThroughTheTilesCentres) {
  const auto schema = MakeSchema(600, 300);
  schema->SetBanding(2);
  schema->SetAngle(Angle::FromDegrees(90));
  // Turned by a quarter, so that the rows run down the region.
  const Area region(0, 0, 950, 950);
  const auto rows = schema->GetHorizontalCentralSnappingLines(region, 0, Distance2::FromMM(100, 100), {});
  const auto columns = schema->GetVerticalCentralSnappingLines(region, 0, Distance2::FromMM(100, 100), {});
  std::set<long> x, y;
  // The rows run along y after the quarter turn, so x tells them apart.
  for (const auto& line : *rows) x.insert(std::lround(line.Start.X));
  for (const auto& line : *columns) y.insert(std::lround(line.Start.Y));
  EXPECT_EQ(x, (std::set<long>{100, 400, 700}));
  // Tiles in a row are 600 apart, but the shifted rows have their centres halfway between, so
  // lines follow every 300 mm from 100. The next, at 1000, is outside.
  EXPECT_EQ(y, (std::set<long>{100, 400, 700}));
}

}  // namespace
}  // namespace tessor
