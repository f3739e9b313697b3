#include "model/tiling/TileRegionKeyPoints.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <numbers>

#include "model/elements/SurfaceRegion.h"
#include "model/tiling/RegionPlace.h"
#include "model/tiling/Tilings.h"

namespace tessor {
namespace {

using namespace TileRegionKeyPoints;

constexpr float Quarter = std::numbers::pi_v<float> / 2;

bool HasPoint(const std::vector<TilingRegionKeyPointParameters>& points, float x, float y) {
  return std::ranges::any_of(points, [&](const TilingRegionKeyPointParameters& point) {
    return point.WorldSpaceStartingPoint.EpsilonEquals(Distance2::FromMM(x, y), Distance::FromMM(0.01f));
  });
}

TEST(TileRegionKeyPoints, OfferAWholeTileInTheMiddleAtTheSidesAndInTheCorners) {
  Area room(0, 0, 2000, 2000);
  room.Subtract(Area(1400, 1400, 600, 600));
  const auto schema = MakeSchema(300, 600, 0, 10);
  EXPECT_EQ(schema->GetOffsetPoint(KeyPoint::TopLeft), Distance2::Zero);
  EXPECT_TRUE(schema->GetTilingKeyPointParameters().empty());

  TestRegion{room, {}, Distance2::FromMM(50, 0)}.Lay(*schema);
  const auto points = schema->GetTilingKeyPointParameters();
  for (Float2 p : {Float2(1000, 1000), Float2(1150, 1000), Float2(1150, 1300), Float2(160, 310), Float2(1840, 310),
                   Float2(1840, 1090), Float2(160, 1690), Float2(1240, 1690), Float2(1240, 1090)})
    EXPECT_TRUE(HasPoint(points, p.X, p.Y)) << p.ToString();
  EXPECT_FALSE(HasPoint(points, 1840, 1690));

  EXPECT_EQ(schema->GetOffsetPoint(KeyPoint::TopLeft), Distance2::FromMM(160 - 50, 310));
  EXPECT_EQ(schema->GetOffsetPoint(KeyPoint::BottomMiddle), Distance2::FromMM(1000 - 50, 1690));
  TestRegion{room, {}, {}, Quarter}.Lay(*schema);
  EXPECT_EQ(schema->GetOffsetPoint(KeyPoint::TopLeft), Distance2::FromMM(310, 160));
}

TEST(TileRegionKeyPoints, GiveAStartInTheAxesOfATurnedRegionThatWasNeverLaid) {
  TiledSurfaceRegion region({}, AffineTransform::CreateTransform(1, 1, Quarter, {50, 0}), MakeSchema(300, 600, 0, 10),
                            {});
  region.FinalArea = Area(0, 0, 2000, 2000);
  // The top left tile lies on its side around (310, 160), and the region's x runs along the face's y.
  const Float2 start = GetStartAtKeyPoint(region, KeyPoint::TopLeft).ToMM();
  EXPECT_TRUE(start.EpsilonEquals({160, -(310 - 50)}, 0.01f)) << start.ToString();
}

TEST(TileRegionKeyPoints, CountWhatIsLaidFromThem) {
  for (float turn : {0.0f, Quarter, 0.5f}) {
    const auto schema = MakeSchema(300, 200, 3, 5);
    schema->SetBanding(2);
    TestRegion region{Area(0, 0, 1900, 2500), {}, Distance2::FromMM(2000, 300), turn};  // of a larger region, clipped
    region.Lay(*schema);
    const auto points = schema->GetTilingKeyPointParameters();
    EXPECT_GE(points.size(), 5u);
    for (size_t i = 0; i < points.size(); i++) {
      region.Start = (points[i].WorldSpaceStartingPoint - region.Position)
                         .RotateAround(Distance2::Zero, Angle::FromRadians(-turn));
      TilingRegionKeyPointParameters counts;
      for (const SingleTile& piece : *region.Lay(*schema))
        CountPiece(counts, 300 * 200, piece.Tile().CalculateArea(), piece.Tile().GetBounds());
      EXPECT_EQ(counts.GreenCount, points[i].GreenCount);
      EXPECT_EQ(counts.YellowCount, points[i].YellowCount);
      EXPECT_EQ(counts.RedCount, points[i].RedCount);
    }
  }
}

// Rating counts whole runs of tiles at once, and takes over the counts of a start that gives the same layout.
TEST(TileRegionKeyPoints, CountWhatIsLaidAroundNichesAndHoles) {
  Area room(0, 0, 3000, 2000);
  room.Add(Area(600, -300, 900, 300));
  room.Add(Area(2000, -250, 450, 250));
  room.Subtract(Area(1210, 910, 30, 30));  // within one tile
  const Ref<BaseTilingSchema> bond = MakeSchema(198, 98, 2);
  bond->SetBanding(2);
  for (const Ref<BaseTilingSchema>& schema : {bond, Ref<BaseTilingSchema>(MakeHerringbone())}) {
    for (float degrees : {0.0f, 90.0f, 30.0f}) {
      schema->SetAngle(Angle::FromDegrees(degrees));
      TestRegion{room}.Lay(*schema);
      const Float2 size = schema->TileSize().ToMM();
      for (const auto& point : schema->GetTilingKeyPointParameters()) {
        const TileList pieces = TestRegion{room, point.WorldSpaceStartingPoint}.Lay(*schema);
        TilingRegionKeyPointParameters counts;
        for (const SingleTile& piece : *pieces)
          CountPiece(counts, size.X * size.Y, piece.Tile().CalculateArea(), piece.Tile().GetBounds());
        EXPECT_EQ(counts.GreenCount, point.GreenCount) << degrees;
        EXPECT_EQ(counts.YellowCount, point.YellowCount) << degrees;
        EXPECT_EQ(counts.RedCount, point.RedCount) << degrees;
        EXPECT_NEAR(counts.CutCoeff, point.CutCoeff, 1e-3) << degrees;
      }
    }
  }
}

TEST(TileRegionKeyPoints, AreRatedAnewForAnotherTile) {
  const auto schema = MakeSchema(300, 300);
  const TestRegion region{Area(0, 0, 1200, 1200)};
  region.Lay(*schema);
  EXPECT_EQ(schema->GetTilingKeyPointParameters().at(0).GreenCount, 16);
  schema->ReplaceTiles({MakeTile(600, 600)});
  region.Lay(*schema);
  EXPECT_EQ(schema->GetTilingKeyPointParameters().at(0).GreenCount, 4);
}

TEST(TileRegionKeyPoints, CountPiecesByWhatIsMissing) {
  struct Case {
    double Area, Width;
    int Green, Yellow, Red;
    float CutCoeff;
  };
  for (const Case& c : {Case{10000, 100, 1, 0, 0, 0}, Case{9991, 100, 1, 0, 0, 0}, Case{5000, 50, 0, 1, 0, 0.25f},
                        Case{4999, 80, 0, 0, 1, 0.2501f}, Case{2500, 25, 0, 0, 1, 1.5625f}}) {
    TilingRegionKeyPointParameters counts;
    CountPiece(counts, 10000, c.Area, Rectangle2D(c.Width, 100));
    EXPECT_EQ(counts.GreenCount, c.Green) << c.Area;
    EXPECT_EQ(counts.YellowCount, c.Yellow) << c.Area;
    EXPECT_EQ(counts.RedCount, c.Red) << c.Area;
    EXPECT_NEAR(counts.CutCoeff, c.CutCoeff, 1e-5) << c.Area;
  }
}

TEST(TileRegionKeyPoints, AreRankedByTheTilesToOrder) {
  const auto point = [](int id, int green, int yellow, int red, float cut) {
    return TilingRegionKeyPointParameters{Distance2::FromMM(float(id)), green, yellow, red, cut, 0};
  };
  std::vector points{point(4, 8, 2, 1, 1), point(1, 8, 0, 3, 2), point(2, 8, 0, 3, 2.000001f), point(3, 8, 0, 4, 3),
                     point(0, 9, 1, 0, 5)};
  Rank(points);
  std::vector<std::pair<int, int>> ranks;
  for (const auto& p : points) ranks.emplace_back(int(p.WorldSpaceStartingPoint.X.ToMM()), p.Rate);
  EXPECT_EQ(ranks, (std::vector<std::pair<int, int>>{{0, 1}, {1, 2}, {2, 2}, {3, 3}, {4, 4}}));
}

}  // namespace
}  // namespace tessor
