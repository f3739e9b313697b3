/*
 * Checks how a region is filled with tiles: what is cut, what counts as whole, what is left to the
 * joints and what is kept free along the edges. A TestRegion bundles outline, start, position and
 * turn, and its Lay asks a schema for the pieces. The tests then compare counts, areas or covered
 * points with values worked out by hand. Patterns that can't be laid must give an empty list, not
 * an endless calculation. The last test covers ConvexPiece, which cuts single tiles, on its own.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <random>
#include <set>

#include "geometry/shapes/Ellipse2D.h"
#include "geometry/shapes/GeneralPath.h"
#include "model/tiling/ConvexPiece.h"
#include "model/tiling/Tilings.h"
#include "utility/Errors.h"

namespace tessor {
namespace {

void ExpectCounts(const std::vector<SingleTile>& pieces, double tileArea, int whole, int cut) {
  // A thousandth of the area is allowed for rounding, so a tile of 300 × 300 that lacks 2 mm on
  // one side already counts as cut.
  const auto isWhole = [&](const SingleTile& piece) { return piece.Tile().CalculateArea() > tileArea * 0.999; };
  EXPECT_EQ(std::ranges::count_if(pieces, isWhole), whole);
  EXPECT_EQ(pieces.size(), size_t(whole + cut));
}

// The pieces fill the region and no two of them overlap.
void ExpectCovered(const std::vector<SingleTile>& pieces, const Area& region) {
  EXPECT_NEAR(SumAreas(pieces), region.CalculateArea(), 1 + region.CalculateArea() * 1e-5);
  const Rectangle2D bounds = region.GetBounds();
  // A fixed seed tests the same points in each run. The sum of areas alone would miss an overlap
  // that makes up for a gap, so the pieces above each point are counted too.
  std::mt19937 random(5);
  for (int i = 0; i < 200; i++) {
    const Point2D point(bounds.X + random() % 10007 / 10007.0 * bounds.Width,
                        bounds.Y + random() % 10007 / 10007.0 * bounds.Height);
    const auto count = std::ranges::count_if(pieces, [&](const SingleTile& p) { return p.Tile().Contains(point); });
    EXPECT_EQ(count, region.Contains(point) ? 1 : 0) << point.ToString();
  }
}

TEST(TileLaying, CutsTilesAtTheRegionsEdges) {
  const TestRegion region{Area(0, 0, 1000, 1000), Distance2::FromMM(500, 500)};
  const auto schema = MakeSchema(300, 300);
  // The middle tile covers 350 to 650, its neighbours reach from 50 to 950, and strips of 50 mm
  // remain on all sides. That makes 5 × 5 pieces, 3 × 3 of them whole.
  ExpectCounts(*region.Lay(*schema), 90000, 9, 16);
  ExpectCovered(*region.Lay(*schema), region.Outline);

  // The edge distance takes up exactly the strips of 50 mm.
  schema->SetOutsideDistance(Distance::FromMM(50));
  ExpectCounts(*region.Lay(*schema), 90000, 9, 0);
  // With joints the outer tiles reach to 952 but are cut at 950, so only the middle one stays
  // whole.
  schema->SetInsideDistance(Distance::FromMM(2));
  ExpectCounts(*region.Lay(*schema), 90000, 1, 8);
}

// People make a border as high as its tile, which leaves no room for the joints around it.
TEST(TileLaying, CallsTheTilesOfABorderWholeThatIsAsHighAsTheyAre) {
  const auto countWhole = [](float height, float edge) {
    const TestRegion border{Area(0, 0, 1100, height), Distance2::FromMM(550, height / 2)};
    return std::ranges::count_if(*border.Lay(*MakeSchema(100, 100, 2, edge)), &SingleTile::IsWhole);
  };
  // The tiles repeat every 102 mm from the middle at 550. The fourth on each side ends at 958, the
  // fifth would end at 1060 and is cut. The edge distance also takes 1.59 mm off the top and
  // bottom of each tile, which doesn't count here.
  EXPECT_EQ(countWhole(100, 1.59f), 9);  // and two cut ones at the ends
  EXPECT_EQ(countWhole(99.5f, 1.59f), 0) << "the tiles don't fit in";
  EXPECT_EQ(countWhole(100, 5), 0) << "a gap that was made on purpose";

  // The same edge distance in a region of two rows: the tiles are cut on one side, and none is
  // called whole.
  const TestRegion twoRows{Area(0, 0, 1100, 200), Distance2::FromMM(550, 50)};
  EXPECT_EQ(std::ranges::count_if(*twoRows.Lay(*MakeSchema(100, 100, 0, 1.59f)), &SingleTile::IsWhole), 0);
}

// Nobody cuts off what the joint can take up.
TEST(TileLaying, CallsATileWholeThatLacksLessThanAJoint) {
  const auto count = [](const Area& region, float joint) {
    const auto schema = MakeSchema(200, 200, joint, 0);
    return std::ranges::count_if(*TestRegion{region, Distance2::FromMM(100, 100)}.Lay(*schema), &SingleTile::IsWhole);
  };
  // Cuts a right-angled triangle off the corner at (0, 0); a leg of 8 mm takes 32 mm².
  const auto cutAcross = [](float leg) {
    Area tile(0, 0, 200, 200);
    tile.Subtract(Geom2D::AreaTools::FromPolygonPoints(std::vector<Float2>{{0, 0}, {leg, 0}, {0, leg}}));
    return tile;
  };
  // What counts is how much a tile lacks across its width or height in all, compared with the
  // joint. 199 of 200 lacks 1 mm and is whole with a joint of 2. 196 lacks 4 and isn't, though
  // it's only 2 on each side. 197 lacks 3, too much for a joint of 2 but not for one of 4.
  const struct {
    const char* Region;
    Area Outline;
    float Joint;
    int Whole;
  } cases[] = {
      {"half a millimetre less on each side", {0.5, 0.5, 199, 199}, 2, 1},
      {"a joint less on each side", {2, 2, 196, 196}, 2, 0},
      {"a joint less on one side, and a rounding error", {0, 0, 197.997, 200}, 2, 1},
      {"more than a joint less on one side", {0, 0, 197, 200}, 2, 0},
      {"as much, with a wider joint", {0, 0, 197, 200}, 4, 1},
      {"a quarter of a tile, with a joint wider than that", {0, 0, 50, 200}, 99999, 0},
      {"half a millimetre less without joints", {0, 0, 199.5, 200}, 0, 0},
      {"a corner less, in all much less than the half millimetre", cutAcross(8), 2, 0},
      {"askew by a millimetre",
       Geom2D::AreaTools::FromPolygonPoints(std::vector<Float2>{{0, 0}, {0, 200}, {200, 200}, {199, 0}}), 2, 1},
      {"a hole for a pipe",
       [] {
         // Width and height are complete here, so the hole alone must keep the tile from being
         // whole.
         Area tile(0, 0, 200, 200);
         tile.Subtract(Area(90, 90, 20, 20));
         return tile;
       }(),
       2, 0},
  };
  for (const auto& [name, outline, joint, whole] : cases) EXPECT_EQ(count(outline, joint), whole) << name;
}

TEST(TileLaying, FillsAnyRegionInAnyPattern) {
  Area room(0, 0, 3000, 2000);
  room.Subtract(Area(2000, 1200, 1000, 800));
  Area frame(0, 0, 3000, 2000);
  frame.Subtract(Area(400, 400, 1200, 900));
  frame.Add(Area(700, 700, 400, 300));  // an island in the hole
  std::mt19937 random(3);
  const auto below = [&](int limit) { return float(random() % unsigned(limit)); };
  for (const Area& shape : {room, frame, Area(Geom2D::Ellipse2D(100, 100, 2500, 1500), 5)}) {
    for (int i = 0; i < 12; i++) {
      SCOPED_TRACE(i);
      // Every fourth round keeps the herringbone, the others get a rectangle with sides of 200 to
      // 499 mm.
      Ref<BaseTilingSchema> schema = MakeHerringbone();
      if (i % 4) schema = MakeSchema(200 + below(300), 200 + below(300));
      // Odd rounds take any whole degree, even rounds a quarter turn, where the tiles' sides may
      // run parallel to the region's.
      schema->SetAngle(Angle::FromDegrees(i % 2 ? below(360) : 90 * below(4)));
      schema->SetBanding(1 + i % 3);
      const float turn = below(7);
      const TestRegion region{shape, Distance2::FromMM(below(3000) - 1000, below(2000)),
                              Distance2::FromMM(below(500), below(500)), turn};
      ExpectCovered(*region.Lay(*schema), shape);
    }
  }
}

// Only the two right corners of the first tile reach into the region, by triangles of 2 × 12 mm.
TEST(TileLaying, KeepsSmallPartsThatAreFarApart) {
  Geom2D::GeneralPath outline;
  outline.MoveTo({330, 500});
  for (const Point2D corner : {Point2D(266, 900), {700, 900}, {700, 100}, {266, 100}}) outline.LineTo(corner);
  outline.ClosePath();
  const TestRegion region{Area(outline), Distance2::FromMM(200, 500)};
  // The tile covers x from 100 to 300 and y from 300 to 700. At y = 700 the slanted edge is at x =
  // 298, so 2 mm of the tile reach in. Each triangle has about 12 mm², so losing one would exceed
  // the tolerance of 1.
  EXPECT_NEAR(SumAreas(*region.Lay(*MakeSchema(200, 400))), region.Outline.CalculateArea(), 1);
}

TEST(TileLaying, LaysTheSameTilesWhereverTheRoomIs) {
  const auto schema = MakeSchema(300, 200, 3, 5);
  schema->SetBanding(3);
  const Area room(0, 0, 2412, 1809);
  // 5 mm of edge distance and half a tile: 5 + 150 and 5 + 100.
  const Distance2 start = Distance2::FromMM(155, 105);  // a whole tile in the corner
  const auto unmoved = TestRegion{room, start}.Lay(*schema);
  for (int degrees : {7, 30, 90, 200}) {
    for (double distance : {100.0, 20000.0}) {
      const double turn = degrees * std::numbers::pi / 180;
      // Turns the room about its own origin and then moves it. The start is measured within the
      // room, so it stays the same in each case.
      const auto toFace = AffineTransform::GetTranslateInstance(distance, -distance).Rotate(turn);
      const TestRegion moved{room.TransformSingle(toFace), start, Distance2::FromMM(float(distance), float(-distance)),
                             float(turn)};
      EXPECT_EQ(moved.Lay(*schema)->size(), unmoved->size()) << degrees << "° at " << distance;
      // Coordinates are coarser 20 m away, hence a tolerance of 50 mm².
      EXPECT_NEAR(SumAreas(*moved.Lay(*schema)), SumAreas(*unmoved), 50);
    }
  }
}

TEST(TileLaying, StaggersWideTilesInRowsAndTallOnesInColumns) {
  struct Case {
    float Width, Height, Joint;
    // Half a step along the row or column and one full step across it. For 300 × 300 with a joint
    // of 5 a step is 305, so the neighbour is at (152.5, 305).
    Float2 Neighbour;  // the offset of the start tile's neighbour in the next row or column
  };
  for (const Case& c :
       {Case{600, 300, 0, {300, 300}}, Case{300, 600, 0, {300, 300}}, Case{300, 300, 5, {152.5f, 305}}}) {
    const auto schema = MakeSchema(c.Width, c.Height, 2);
    schema->SetBanding(2);
    schema->SetInsideDistance(Distance::FromMM(c.Joint));  // set after the banding, whose offset must adapt
    const TestRegion region{Area(-2000, -2000, 4000, 4000)};
    const auto pieces = region.Lay(*schema);
    EXPECT_TRUE(std::ranges::any_of(*pieces, [&](const SingleTile& piece) {
      // The start is at the origin, so the neighbour's centre equals the offset.
      const Point2D centre = piece.Tile().GetBounds().Center();
      return centre.Equals(Point2D(c.Neighbour), 0.01);
    })) << c.Width;
  }
}

TEST(TileLaying, KeepsTheEdgeDistanceAroundHolesToo) {
  Area region(0, 0, 1000, 1000);
  region.Subtract(Area(300, 300, 400, 400));
  region.Add(Area(400, 400, 200, 200));
  const auto pieces = TestRegion{region}.Lay(*MakeSchema(130, 70, 0, 10));
  // The distance of 10 narrows the outline to 980, widens the hole to 420 and narrows the island
  // in it to 180.
  EXPECT_NEAR(SumAreas(*pieces), 980 * 980 - 420 * 420 + 180 * 180, 1);

  // A hole like a U whose arms come closer than two edge distances: nothing fits between them.
  Area notched(0, 0, 1000, 1000);
  notched.Subtract(Area(300, 300, 400, 400));
  // Fills a slot 10 mm wide back into the hole. Each side of it needs 10 mm of distance, so the
  // laid area is the same as for a plain square hole.
  notched.Add(Area(495, 300, 10, 300));
  const auto around = TestRegion{notched}.Lay(*MakeSchema(130, 70, 0, 10));
  EXPECT_NEAR(SumAreas(*around), 980 * 980 - 420 * 420, 1);
}

// The joint between a round region and its surroundings is as wide as the two edge distances together, all around.
TEST(TileLaying, KeepsTheEdgeDistanceAlongACurve) {
  constexpr double radius = 750, edge = 1, slack = 0.3;
  const Area disc(Geom2D::Ellipse2D(250, 250, 2 * radius, 2 * radius));
  Area around(0, 0, 2000, 2000);
  around.Subtract(disc);
  const auto schema = MakeSchema(130, 70, 0, edge);
  // Pieces lie inward of the circle for the disc and outward for its surroundings, so the sign
  // turns the distance to the side being tested.
  for (const auto& [region, side] : {std::pair(disc, -1), std::pair(around, 1)}) {
    const TileList pieces = TestRegion{region}.Lay(*schema);
    for (int degrees = 0; degrees < 360; degrees += 7) {
      const auto isCovered = [&](double distance) {
        const Vector2D way = DirectionAt(Angle::FromDegrees(float(degrees))) * (radius + side * distance);
        return std::ranges::any_of(*pieces,
                                   [&](const auto& p) { return p.Tile().Contains(Point2D(1000, 1000) + way); });
      };
      // Measured along the radius, 0.7 mm from the curve must be bare and 1.3 mm covered. A curve
      // replaced by too few straight lines would break this in some directions.
      EXPECT_FALSE(isCovered(edge - slack)) << degrees;
      EXPECT_TRUE(isCovered(edge + slack)) << degrees;
    }
  }
}

TEST(TileLaying, LaysNothingWhereTheEdgeDistanceLeavesNoRoom) {
  struct Case {
    std::vector<Float2> Corners;
    float Edge;
    double Laid;
  };
  // Moving each side inwards isn't enough: with 300 mm in a square of 500, opposite sides pass
  // each other and would enclose a square of 100 that must not be laid. In the last two cases only
  // the main square of 1000 is left, less 5 mm all around.
  const Case cases[] = {
      {{{0, 0}, {500, 0}, {500, 500}, {0, 500}}, 300, 0},
      {{{0, 0}, {100, 0}, {100, 100}, {0, 100}}, 150, 0},
      {{{0, 0}, {8, 0}, {8, 8}, {0, 8}}, 10, 0},
      {{{0, 0}, {300, 0}, {300, 2}}, 1.59f, 0},
      {{{0, 0}, {500, 0}, {500, 6}}, 10, 0},
      // A spike along a side, and an arm narrower than two edge distances.
      {{{0, 0}, {1500, 0}, {1000, 0.001f}, {1000, 1000}, {0, 1000}}, 5, 990 * 990},
      {{{0, 0}, {1000, 0}, {1000, 500}, {1400, 500}, {1400, 508}, {1000, 508}, {1000, 1000}, {0, 1000}}, 5, 990 * 990},
  };
  for (const Case& c : cases) {
    const TestRegion region{Geom2D::AreaTools::FromPolygonPoints(c.Corners)};
    EXPECT_NEAR(SumAreas(*region.Lay(*MakeSchema(300, 300, 0, c.Edge))), c.Laid, 1) << c.Corners[1].ToString();
  }
}

TEST(TileLaying, CountsNoSplinterAsAPiece) {
  // Beyond 600 mm two strips remain on each of two sides, and a small square in the corner. At
  // 0.05 mm nothing counts. At 0.5 the four strips do, but not the corner of 0.25 mm². At 2.0 the
  // corner of 4 mm² counts as the fifth.
  for (const auto& [beyond, cut] : {std::pair(0.05, 0), std::pair(0.5, 4), std::pair(2.0, 5)}) {
    const TestRegion region{Area(0, 0, 600 + beyond, 600 + beyond), Distance2::FromMM(150, 150)};
    ExpectCounts(*region.Lay(*MakeSchema(300, 300)), 90000, 4, cut);
  }
}

// Where a border is typed 2 mm lower than the tiles, nobody cuts strips for the rest.
TEST(TileLaying, LeavesStripsToTheJointThatAreNoWiderThanIt) {
  const auto without = [](const Area& hole) {
    Area tile(0, 0, 200, 200);
    tile.Subtract(hole);
    return tile;
  };
  // Behind the tile and its joint, 204 - 200 - 2 leaves a strip of 2 mm, no wider than the joint,
  // and it's dropped. 204.5 leaves 2.5 × 200 = 500 mm², which stays. The strip around the pillar
  // is just as narrow but goes round as one piece and is kept.
  const struct {
    const char* Region;
    Area Outline;
    float Joint;
    std::vector<double> Pieces;  // mm²
  } cases[] = {
      {"a joint more than a tile and its joint", {0, 0, 204, 200}, 2, {40000}},
      {"half a millimetre more than that", {0, 0, 204.5, 200}, 2, {40000, 500}},
      {"a millimetre more than a tile without joints", {0, 0, 201, 200}, 0, {40000, 200}},
      {"a strip a hundredth wider than the joint, rounded down", {0, 0, 206.36995, 200}, 3.18f, {40000, 638}},
      {"the same strip rounded up", {0, 0, 206.37005, 200}, 3.18f, {40000, 638}},
      {"a border that leaves a strip of the tile above it", without({0, 100, 200, 98}), 2, {20000}},
      {"a border that leaves a strip on both sides", without({0, 2, 200, 196}), 2, {}},
      {"a pillar that leaves a strip all around", without({2, 2, 196, 196}), 2, {40000 - 196 * 196}},
  };
  for (const auto& [name, outline, joint, expected] : cases) {
    const TileList laid = TestRegion{outline, Distance2::FromMM(100, 100)}.Lay(*MakeSchema(200, 200, joint, 0));
    std::vector<double> pieces;
    // Whole square millimetres make the areas comparable as numbers, whatever the rounding before.
    for (const SingleTile& piece : *laid) pieces.push_back(std::round(piece.CalculateArea()));
    std::ranges::sort(pieces, std::greater());
    EXPECT_EQ(pieces, expected) << name;
  }
}

// Walls go on from the joints of the floor also where their tiles lie in a bond.
TEST(TileLaying, ShiftsTheColumnsAndRowsOfABondAlongThemselves) {
  const TilingPlace place{Area(0, 0, 3000, 3000), {}, {}, Distance2::FromMM(150, 300)};
  for (const int banding : {1, 2, 3}) {
    const auto tall = MakeSchema(300, 600, 3), wide = MakeSchema(600, 300, 3);
    tall->SetBanding(banding);
    wide->SetBanding(banding);
    // 303 is a tile with its joint, so this point is one column further. The first flag answers
    // for x and the second for y. The banding moves tall tiles along y only, so it must not change
    // the answers.
    EXPECT_EQ(tall->StartsAt({150 + 303, 300}, place), std::pair(true, true)) << banding;
    EXPECT_EQ(tall->StartsAt({150 + 100, 300}, place), std::pair(false, true)) << banding;
    // The same with x and y exchanged, as wide tiles are shifted along their rows.
    EXPECT_EQ(wide->StartsAt({150, 300 + 303}, place), std::pair(true, true)) << banding;
    EXPECT_EQ(wide->StartsAt({150, 300 + 100}, place), std::pair(true, false)) << banding;
  }
}

TEST(TileLaying, SpreadsTheTilesPicturesByTheSeed) {
  const auto schema = MakeSchema(300, 300, 0, 0, 3);
  const TestRegion region{Area(0, 0, 3000, 3000), Distance2::FromMM(150, 150)};
  const auto flat = region.Lay(*schema), textured = region.Lay(*schema, true);
  std::set<int> variants;
  std::set<float> turns;
  for (size_t i = 0; i < flat->size(); i++) {
    // The two lists are laid separately, so variant and index must depend on the pattern and its
    // seed and not on the call.
    EXPECT_EQ((*flat)[i].TileVariantIndex, (*textured)[i].TileVariantIndex);
    variants.insert((*flat)[i].TileVariantIndex);
    turns.insert((*flat)[i].TileRotation.ToDegrees());
  }
  // 10 × 10 tiles are enough for all three variants and all four quarter turns to turn up.
  EXPECT_EQ(variants, (std::set{0, 1, 2}));
  EXPECT_EQ(turns, (std::set{0.0f, 90.0f, 180.0f, 270.0f}));
}

TEST(TileLaying, GivesEachPieceItsPartOfThePicture) {
  const auto schema = MakeSchema(300, 200);
  schema->SetAngle(Angle::FromDegrees(30));
  const TestRegion region{Area(0, 0, 1000, 1000), Distance2::FromMM(500, 500)};
  for (const SingleTile& piece : *region.Lay(*schema, true)) {
    ASSERT_EQ(piece.Points().size(), piece.UVs().size());
    double inFace = 0, inPicture = 0;
    for (size_t i = 0; i < piece.Triangles().size(); i += 3) {
      // The cross product of a triangle's sides is twice its area, with a sign for the direction
      // in which its corners run.
      const auto twiceArea = [&](std::span<const Float2> points) {
        const uint32_t* corners = &piece.Triangles()[i];
        return Float2::ThreePointsTurnDir(points[corners[0]], points[corners[1]], points[corners[2]]);
      };
      inFace += twiceArea(piece.Points()) / 2;
      inPicture += twiceArea(piece.UVs()) / 2;
    }
    EXPECT_NEAR(inFace, piece.Tile().CalculateArea(), 0.1);
    EXPECT_DOUBLE_EQ(piece.CalculateArea(), piece.Tile().CalculateArea());
    // The picture covers one tile as a square of 1 × 1, so its area times 300 * 200 must match the
    // piece.
    EXPECT_NEAR(-inPicture * 300 * 200, inFace, 0.1);  // negative, as the texture's v runs against y
    for (const Float2& uv : piece.UVs()) {
      // u runs from 0 to 1 but v from 1 to 2, with a thousandth to spare for rounding.
      EXPECT_TRUE(uv.X > -0.001f && uv.X < 1.001f && uv.Y > 0.999f && uv.Y < 2.001f) << uv.ToString();
    }
  }
}

TEST(TileLaying, LaysAnewOnlyWhatHasChanged) {
  const auto schema = MakeSchema(300, 300, 2);
  TestRegion region{Area(0, 0, 1000, 1000)};
  // A list without textures can't serve a call that needs them, so it's laid again. The other way
  // round the textured list is good enough, as the next call without textures shows.
  const TileList bare = region.Lay(*schema), first = region.Lay(*schema, true);
  EXPECT_NE(first, bare);
  // Setting the value that already applies must not discard the tiles.
  schema->SetBanding(1);
  EXPECT_EQ(region.Lay(*schema), first);

  region.Position = Distance2::FromMM(100, 0);  // as for a region that is larger than its face
  const TileList moved = region.Lay(*schema);
  EXPECT_NE(moved, first);
  // A grid for another start must leave the kept tiles alone.
  schema->CalculateGrid(region.Outline, 0, Distance2::FromMM(9, 9), region.Position);
  EXPECT_EQ(region.Lay(*schema), moved);
  schema->SetAngle(Angle::FromDegrees(1));
  EXPECT_NE(region.Lay(*schema), moved);
  // A schema lays its own tile only, so any other is refused.
  EXPECT_THROW(schema->CalculateTiles(*MakeTile(300, 300), region.Outline, 0, {}, {}, false), InvalidOperationError);
}

TEST(TileLaying, LaysNothingInAPatternThatMakesNoSense) {
  const TestRegion region{Area(0, 0, 1000, 1000)};
  for (float size : {0.0f, 0.5f, -300.0f, NAN, INFINITY}) {
    const auto schema = MakeSchema(size, 300);
    EXPECT_TRUE(region.Lay(*schema)->empty()) << size;
    // Nothing is expected of these calls but that they return, whatever the size and the huge
    // banding.
    schema->SetBanding(1'000'000);
    region.Lay(*schema);
    schema->CalculateGrid(region.Outline, 0, {}, {});
    schema->GetVerticalCentralSnappingLines(region.Outline, 0, {}, {});
    schema->GetTilingKeyPointParameters();
  }
  EXPECT_TRUE(region.Lay(*MakeSchema(1, 1))->empty());  // a million tiles are too many to lay
  // Vectors that are zero, not a number or infinite give no grid in which the module could repeat.
  for (Float2 vector : {Float2(0, 0), Float2(200, 200), Float2(NAN, 0), Float2(INFINITY, 1)}) {
    const auto module = New<TileModule>(*MakeHerringbone()->Module());
    module->Vector2 = vector;
    ModuleTilingSchema schema(module, MakeTile(300, 100), {}, {});
    EXPECT_TRUE(region.Lay(schema)->empty()) << vector.ToString();
  }
}

TEST(TileLaying, GivesUpWhereTilesCannotBeCounted) {
  // At 300 mm per tile the region is about 3e27 rows from the start, more than any built-in
  // integer can count.
  const TestRegion farAway{Area(0, 0, 1000, 1000), Distance2::FromMM(1e30f, 1e30f)};
  const auto schema = MakeSchema(300, 300);
  EXPECT_TRUE(farAway.Lay(*schema)->empty());
  schema->CalculateGrid(farAway.Outline, 0, farAway.Start, {});

  const auto module = New<TileModule>();
  module->Vector1 = {10, 0};
  module->Vector2 = {0, 10};
  // A module every 10 mm gives 400 × 300 = 120'000 modules in the region, and with 3000 elements
  // each 360 million pieces. CanBeLaid has to refuse that before anything is laid.
  module->Elements.resize(3000);
  EXPECT_FALSE(ModuleTilingSchema(module, MakeTile(10, 10), {}, {}).CanBeLaid(Area(0, 0, 4000, 3000), 0, {}, {}));
}

// Rounding decides on which side of each cut the tile's corners are.
TEST(ConvexPiece, IsCutTwiceAlongItsDiagonal) {
  for (int degrees = 0; degrees < 360; degrees++) {
    const std::array<Point2D, 4> corners =
        TileTransfrom{{}, DirectionAt(Angle::FromDegrees(float(degrees)))}.Corners({300, 300});
    const Vector2D diagonal(corners[0], corners[2]);
    for (int i = 1; i < 100; i++) {
      // The point is i hundredths along the diagonal. Rounding may put it slightly to either side.
      const Point2D middle = corners[0] + diagonal * (i / 100.0);
      const ConvexPiece half =
          ConvexPiece(corners).CutAlong({corners[0] - diagonal, middle}).CutAlong({middle, corners[2] + diagonal});
      ASSERT_NEAR(half.CalculateArea(), 300 * 300 / 2, 0.01) << degrees << "° " << i;
    }
  }
}

}  // namespace
}  // namespace tessor
