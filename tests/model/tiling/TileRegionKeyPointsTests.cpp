/*
 * Checks the starting points that a schema offers for a region, and how they are counted and
 * ranked. Laying a TestRegion makes the schema work out its points, which the tests then read back
 * from the schema, so Lay has to come first. To verify the counts, a region is laid again from an
 * offered point and its pieces are tallied one by one with Count. A starting point is the centre
 * of a tile, given in world space, while a region's own start is relative to its position and
 * turn.
 */
#include "model/tiling/TileRegionKeyPoints.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <set>

#include "geometry/shapes/Ellipse2D.h"
#include "model/elements/SurfaceRegion.h"
#include "model/tiling/RegionPlace.h"
#include "model/tiling/Tilings.h"

namespace tessor {
namespace {

using namespace TileRegionKeyPoints;

// In radians, as TestRegion takes its turn, whereas the schema angles here are mostly set from
// degrees.
constexpr float Quarter = std::numbers::pi_v<float> / 2;

bool HasPoint(const std::vector<TilingRegionKeyPointParameters>& points, float x, float y) {
  return std::ranges::any_of(points, [&](const TilingRegionKeyPointParameters& point) {
    return point.WorldSpaceStartingPoint.EpsilonEquals(Distance2::FromMM(x, y), Distance::FromMM(0.01f));
  });
}

// Counts the laid pieces one by one. `turn` is the direction of the tiles' sides.
TilingRegionKeyPointParameters Count(const std::vector<SingleTile>& pieces, Float2 tileSize, Angle turn) {
  // Pieces are turned back so that their bounds run along the tile's sides. The bounds of a
  // slanted piece would be larger than the piece, and a narrow strip would not be seen as narrow.
  const auto toTile = AffineTransform::GetRotateInstance(-turn.ToDegrees() * std::numbers::pi / 180);
  TilingRegionKeyPointParameters counts;
  for (const SingleTile& piece : pieces) {
    const Rectangle2D bounds = piece.Tile().TransformSingle(toTile).GetBounds();
    CountPiece(counts, tileSize.X * tileSize.Y,
               {piece.Tile().CalculateArea(), {bounds.Width, bounds.Height}, piece.IsWhole()});
  }
  return counts;
}

// The three counts must match exactly. Only the cut coefficient, which is a floating-point number,
// gets a tolerance.
void ExpectSameCounts(const TilingRegionKeyPointParameters& a, const TilingRegionKeyPointParameters& b) {
  EXPECT_EQ(a.GreenCount, b.GreenCount);
  EXPECT_EQ(a.YellowCount, b.YellowCount);
  EXPECT_EQ(a.RedCount, b.RedCount);
  EXPECT_NEAR(a.CutCoeff, b.CutCoeff, 1e-3);
}

TEST(TileRegionKeyPoints, OfferAWholeTileInTheMiddleAtTheSidesAndInTheCorners) {
  Area room(0, 0, 2000, 2000);
  room.Subtract(Area(1400, 1400, 600, 600));
  const auto schema = MakeSchema(300, 600, 0, 10);
  // Before the first Lay there are no points, and the offset falls back to zero.
  EXPECT_EQ(schema->GetOffsetPoint(KeyPoint::TopLeft), Distance2::Zero);
  EXPECT_TRUE(schema->GetTilingKeyPointParameters().empty());

  TestRegion{room, {}, Distance2::FromMM(50, 0)}.Lay(*schema);
  const auto points = schema->GetTilingKeyPointParameters();
  // A start is a tile's centre, so at the left wall it is 10 + 300 / 2 = 160 and at the top 10 +
  // 600 / 2 = 310. The far walls give 2000 - 160 = 1840 and 2000 - 310 = 1690, and the notch at
  // 1400 gives 1240 and 1090. In the middle, either a tile's centre or a joint lies on the centre
  // line, hence 1000 and 1150.
  for (Float2 p : {Float2(1000, 1000), Float2(1150, 1000), Float2(1150, 1300), Float2(160, 310), Float2(1840, 310),
                   Float2(1840, 1090), Float2(160, 1690), Float2(1240, 1690), Float2(1240, 1090)})
    EXPECT_TRUE(HasPoint(points, p.X, p.Y)) << p.ToString();
  // This would be the lower right corner of the full square, but that part was cut out of the
  // room.
  EXPECT_FALSE(HasPoint(points, 1840, 1690));

  // Offsets are relative to the region's position, so its x of 50 is taken off the world point.
  EXPECT_EQ(schema->GetOffsetPoint(KeyPoint::TopLeft), Distance2::FromMM(160 - 50, 310));
  EXPECT_EQ(schema->GetOffsetPoint(KeyPoint::BottomMiddle), Distance2::FromMM(1000 - 50, 1690));
  // A quarter turn lays the tile on its side, which swaps its half width and half height.
  TestRegion{room, {}, {}, Quarter}.Lay(*schema);
  EXPECT_EQ(schema->GetOffsetPoint(KeyPoint::TopLeft), Distance2::FromMM(310, 160));
}

TEST(TileRegionKeyPoints, OfferAWholeTileInCornersOfAnyAngle) {
  struct Case {
    std::vector<Float2> Corners;
    float Degrees;
    Float2 Start;  // of a tile of 200 x 100 mm that touches both sides of the second corner
  };
  // Twice this is the drop of the slope over the tile's 200 mm. Sine and tangent differ by less
  // than 0.001 mm here, well within the tolerance of HasPoint.
  const float askew = 100 * std::sin(0.02f);
  // The second corner is (0, 0) in each case. At 45 degrees the tile reaches (100 + 50) * cos 45 =
  // 106.066 to each side of its centre. Under the slope of the last case, the tile's upper right
  // corner touches y = x at (200, 200), so the centre is at (100, 200 + 50).
  const Case cases[] = {
      {{{0, 1500}, {0, 0}, {2000, 0}, {2000, 1500}}, 90, {50, 100}},
      {{{0, 1500}, {0, 0}, {2000, 0}, {2000, 1500}}, 45, {106.066f, 106.066f}},
      {{{0, 1500}, {0, 0}, {2000, 2000 * std::tan(0.02f)}, {2000, 1500}}, 0, {100, 50 + 2 * askew}},
      {{{0, 1500}, {0, 0}, {1000, 1000}, {2000, 1000}, {2000, 1500}}, 0, {100, 250}},  // under a slope
  };
  for (const Case& c : cases) {
    const auto schema = MakeSchema(200, 100);
    schema->SetAngle(Angle::FromDegrees(c.Degrees));
    TestRegion{Geom2D::AreaTools::FromPolygonPoints(c.Corners)}.Lay(*schema);
    EXPECT_TRUE(HasPoint(schema->GetTilingKeyPointParameters(), c.Start.X, c.Start.Y)) << c.Start.ToString();
  }
}

TEST(TileRegionKeyPoints, StayTheSameForARegionThatIsTurnedWithItsTiles) {
  Area room(0, 0, 2412, 1809);
  room.Subtract(Area(1700, 0, 712, 633));
  struct Case {
    float Region, Tiles;  // the angles in degrees
  };
  for (const Case& c : {Case{0, 90}, Case{0, 180}, Case{0, -90}, Case{90, 0}, Case{37, 0}, Case{37, 90}, Case{0, 37}}) {
    for (float askew : {0.0f, 30.0f}) {
      if (c.Tiles == 37 && askew != 0) continue;  // nothing tells which way this region is up
      const auto rate = [&](float region, float tiles) {
        const auto schema = MakeSchema(198, 98, 2, 3);
        schema->SetBanding(2);
        schema->SetAngle(Angle::FromDegrees(tiles + askew));
        // The room turns by both angles, and the tiles by the same two plus askew. The tiles thus
        // keep the angle askew to the walls, and the result must equal that of rate(0, 0).
        const auto turn = AffineTransform::GetRotateInstance((region + tiles) * std::numbers::pi / 180);
        TestRegion{room.TransformSingle(turn), {}, {}, Angle::FromDegrees(region).ToRadians()}.Lay(*schema);
        // Positions are left out because they turn with the room, and the list is sorted because
        // the order of the points may differ.
        std::vector<std::array<int, 4>> rated;
        for (const auto& point : schema->GetTilingKeyPointParameters())
          rated.push_back({point.Rate, point.GreenCount, point.YellowCount, point.RedCount});
        std::ranges::sort(rated);
        return rated;
      };
      EXPECT_EQ(rate(c.Region, c.Tiles), rate(0, 0)) << c.Region << " " << c.Tiles << " " << askew;
    }
  }
}

TEST(TileRegionKeyPoints, GiveAStartInTheAxesOfATurnedRegionThatWasNeverLaid) {
  TiledSurfaceRegion region({}, AffineTransform::CreateTransform(1, 1, Quarter, {50, 0}), MakeSchema(300, 600, 0, 10),
                            {});
  region.FinalArea = Area(0, 0, 2000, 2000);
  // The top left tile lies on its side around (310, 160), and the region's x runs along the face's y.
  const Float2 start = GetStartAtKeyPoint(region, KeyPoint::TopLeft).ToMM();
  // From the world point (310, 160), the position (50, 0) is taken off, giving (260, 160). Turning
  // that back by a quarter gives (160, -260).
  EXPECT_TRUE(start.EpsilonEquals({160, -(310 - 50)}, 0.01f)) << start.ToString();
}

TEST(TileRegionKeyPoints, CountWhatIsLaidFromThem) {
  for (float turn : {0.0f, Quarter, 0.5f}) {
    const auto schema = MakeSchema(300, 200, 3, 5);
    schema->SetBanding(2);
    TestRegion region{Area(0, 0, 1900, 2500), {}, Distance2::FromMM(2000, 300), turn};  // of a larger region, clipped
    region.Lay(*schema);
    const auto points = schema->GetTilingKeyPointParameters();
    // Without this, an empty list would let the loop below pass without checking anything.
    EXPECT_GE(points.size(), 5u);
    for (const auto& point : points) {
      SCOPED_TRACE(turn);
      const Angle angle = Angle::FromRadians(turn);
      // Lay expects the start in the region's own axes, so the position is taken off first and the
      // turn is undone after that. The other order would turn the position as well.
      region.Start = (point.WorldSpaceStartingPoint - region.Position).RotateAround(Distance2::Zero, -angle);
      ExpectSameCounts(Count(*region.Lay(*schema), {300, 200}, angle), point);
    }
  }
}

// Rating counts whole runs of tiles at once, measures most cut tiles without cutting them, and takes over the counts of
// a start that gives the same layout.
TEST(TileRegionKeyPoints, CountWhatIsLaidAroundNichesAndHoles) {
  Area room(0, 0, 3000, 2000);
  room.Add(Area(600, -300, 900, 300));
  room.Add(Area(2000, -250, 450, 250));
  room.Subtract(Area(1210, 910, 30, 30));  // within one tile
  room.Subtract(Area(Geom2D::Ellipse2D(2100, 1100, 700, 500)));
  const Ref<BaseTilingSchema> bond = MakeSchema(198, 98, 2);
  bond->SetBanding(2);
  for (const Ref<BaseTilingSchema>& schema : {bond, Ref<BaseTilingSchema>(MakeHerringbone())}) {
    for (float degrees : {0.0f, 90.0f, 30.0f}) {
      schema->SetAngle(Angle::FromDegrees(degrees));
      TestRegion{room}.Lay(*schema);
      const Float2 size = schema->TileSize().ToMM();
      for (const auto& point : schema->GetTilingKeyPointParameters()) {
        SCOPED_TRACE(degrees);
        // This region has neither position nor turn, so the world point serves as its start
        // unchanged.
        const TileList pieces = TestRegion{room, point.WorldSpaceStartingPoint}.Lay(*schema);
        ExpectSameCounts(Count(*pieces, size, schema->Angle()), point);
      }
    }
  }
}

TEST(TileRegionKeyPoints, AreRatedAnewAfterEachChangeOfThePattern) {
  using Change = void (*)(BaseTilingSchema&);
  const Change changes[] = {
      [](BaseTilingSchema& schema) { schema.ReplaceTiles({MakeTile(400, 300)}); },
      [](BaseTilingSchema& schema) { schema.SetInsideDistance(Distance::FromMM(9)); },
      [](BaseTilingSchema& schema) { schema.SetOutsideDistance(Distance::FromMM(20)); },
      [](BaseTilingSchema& schema) { schema.SetBanding(3); },
      [](BaseTilingSchema& schema) { schema.SetAngle(Angle::FromDegrees(45)); },
  };
  const TestRegion region{Area(0, 0, 3900, 2500)};
  const auto rate = [&](BaseTilingSchema& schema) {
    region.Lay(schema);
    std::vector<std::array<float, 4>> rated;
    for (const auto& point : schema.GetTilingKeyPointParameters())
      rated.push_back({point.WorldSpaceStartingPoint.X.ToMM(), point.WorldSpaceStartingPoint.Y.ToMM(),
                       float(point.GreenCount), float(point.YellowCount)});
    return rated;
  };
  const auto changed = MakeSchema(300, 600, 2, 2);
  auto former = rate(*changed);
  // The changes add up. In round 2, one schema has been laid before and between its changes, while
  // the fresh one gets both before its first Lay; equal results show that no old points were kept.
  // The comparison with the former result shows that the change matters at all.
  for (size_t count = 1; count <= std::size(changes); count++) {
    changes[count - 1](*changed);
    const auto fresh = MakeSchema(300, 600, 2, 2);
    for (size_t i = 0; i < count; i++) changes[i](*fresh);
    const auto rated = rate(*changed);
    EXPECT_EQ(rated, rate(*fresh)) << count;
    EXPECT_NE(rated, former) << count;
    former = rated;
  }
}

TEST(TileRegionKeyPoints, CountPiecesByWhatIsMissing) {
  struct Case {
    double Area, Width;
    int Green, Yellow, Red;
    float CutCoeff;
  };
  // A whole tile is green, a piece of at least half the area is yellow and a smaller one is red.
  // The coefficient grows by the square of the missing share: half a tile gives 0.5 * 0.5 = 0.25.
  // The last piece, a strip 25 wide, gets 1 on top of 0.75 * 0.75 = 0.5625.
  for (const Case& c : {Case{10000, 100, 1, 0, 0, 0}, Case{5000, 50, 0, 1, 0, 0.25f}, Case{4999, 80, 0, 0, 1, 0.2501f},
                        Case{2500, 25, 0, 0, 1, 1.5625f}}) {
    TilingRegionKeyPointParameters counts;
    CountPiece(counts, 10000, {c.Area, {c.Width, 100}, c.Area == 10000});
    EXPECT_EQ(counts.GreenCount, c.Green) << c.Area;
    EXPECT_EQ(counts.YellowCount, c.Yellow) << c.Area;
    EXPECT_EQ(counts.RedCount, c.Red) << c.Area;
    EXPECT_NEAR(counts.CutCoeff, c.CutCoeff, 1e-5) << c.Area;
  }
}

TEST(TileRegionKeyPoints, AreRankedByTheTilesToOrder) {
  // The id is stored as the x of the starting point, so that a point can be recognised after
  // sorting.
  const auto point = [](int id, int green, int yellow, int red, float cut) {
    return TilingRegionKeyPointParameters{Distance2::FromMM(float(id)), green, yellow, red, cut, 0};
  };
  // Point 4 must come last although it has fewer pieces than point 3 (11 against 12) and the
  // lowest cut coefficient: its two extra yellow pieces outweigh three red ones. Points 1 and 2
  // differ by a mere 0.000001 in the coefficient and share rank 2, and the next rank is 3, without
  // a gap.
  std::vector points{point(4, 8, 2, 1, 1), point(1, 8, 0, 3, 2), point(2, 8, 0, 3, 2.000001f), point(3, 8, 0, 4, 3),
                     point(0, 9, 1, 0, 5)};
  Rank(points);
  std::vector<std::pair<int, int>> ranks;
  for (const auto& p : points) ranks.emplace_back(int(p.WorldSpaceStartingPoint.X.ToMM()), p.Rate);
  EXPECT_EQ(ranks, (std::vector<std::pair<int, int>>{{0, 1}, {1, 2}, {2, 2}, {3, 3}, {4, 4}}));
}

TEST(TileRegionKeyPoints, ShareARankWhereTheyLeaveEqualPieces) {
  for (const auto& [wall, tile] :
       {std::pair(Float2(4000, 2500), Float2(200, 100)), {{3000, 2500}, {100, 100}}, {{30030, 9770}, {97, 97}}}) {
    const auto schema = MakeSchema(tile.X, tile.Y, 2, 3);
    TestRegion{Area(0, 0, wall.X, wall.Y)}.Lay(*schema);
    std::set<int> ranks;
    for (const auto& point : schema->GetTilingKeyPointParameters()) {
      const Float2 place = point.WorldSpaceStartingPoint.ToMM();
      // Keeps the starts in the four corners, which mirror each other and so leave equal pieces.
      // On the 4000 mm wall, a tile in the corner starts at 3 + 100 = 103 or at 3897, both 103
      // from a side and below 200, while a start at 2000 is dropped.
      if (std::min(place.X, wall.X - place.X) < tile.X && std::min(place.Y, wall.Y - place.Y) < tile.Y)
        ranks.insert(point.Rate);
    }
    EXPECT_EQ(ranks.size(), 1u) << wall.ToString();
  }
}

}  // namespace
}  // namespace tessor
