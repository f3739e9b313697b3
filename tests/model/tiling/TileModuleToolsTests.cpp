/*
 * Checks the maths that repeats a group of tiles over a plane: finding a module's vectors, filling
 * a region with it and telling the corners of a shape apart. MakeModule builds the modules, and
 * solved vectors have to be stored in the module before a region is tiled with it. A refusal shows
 * as false or as an empty result.
 */
#include "model/tiling/TileModuleTools.h"

#include <gtest/gtest.h>

#include "model/tiling/Tilings.h"

namespace tessor {
namespace {

using namespace TileModuleTools;

// An element is placed by the point where its far corner lies, so the magnet gets MaxX and MaxY:
// {300, 0, 100, 100} becomes a size of 100 x 100 at (400, 100).
TileModule MakeModule(const std::vector<Rectangle2D>& rectangles) {
  TileModule module;
  for (const Rectangle2D& tile : rectangles) {
    ModuleElement& element = module.Elements.emplace_back();
    element.FullSize = {float(tile.Width), float(tile.Height)};
    element.ParentMagnets = {{{float(tile.MaxX()), float(tile.MaxY())}, ""}};
  }
  return module;
}

TEST(TileModuleTools, FindsVectorsThatCoverARegionOnce) {
  const std::vector<Rectangle2D> square = {{0, 0, 300, 300}}, hopscotch = {{0, 0, 300, 300}, {300, 0, 100, 100}};
  for (const auto& rectangles : {square, hopscotch}) {
    TileModule module = MakeModule(rectangles);
    const auto vectors = SolveModule(module.GetShape(), module);
    ASSERT_TRUE(vectors && vectors->Vector2) << rectangles.size();
    module.Vector1 = vectors->Vector1;
    module.Vector2 = *vectors->Vector2;

    const Area region(-450, 30, 2000, 1000);
    std::vector<SingleTile> tiles = TileRegionWithModule(module, region);
    for (SingleTile& tile : tiles) {
      Area inside = tile.Tile();
      // Tiles stick out over the region's edges, so they are clipped before their areas are
      // summed. A gap lowers the sum and an overlap raises it.
      inside.Intersect(region);
      tile = SingleTile({inside}, Angle::Zero, 0);
    }
    EXPECT_NEAR(SumAreas(tiles), 2000 * 1000, 1);
  }
}

TEST(TileModuleTools, RefusesOverlapsGapsAndLoosePieces) {
  const Area square(0, 0, 300, 300);
  // Shifting the next row by half a tile is fine, as the vectors still span 300 * 300. A step of
  // 299 overlaps by 1, and one of 310 leaves a gap of 10.
  EXPECT_TRUE(CheckVectorsAreas(square, {300, 0}, {150, 300}));
  EXPECT_FALSE(CheckVectorsAreas(square, {299, 0}, {0, 300}));
  EXPECT_FALSE(CheckVectorsAreas(square, {300, 0}, {0, 310}));
  TileModule apart = MakeModule({{0, 0, 100, 100}, {200, 0, 100, 100}});
  EXPECT_FALSE(SolveModule(apart.GetShape(), apart));
}

TEST(TileModuleTools, FindsTheDirectionOfAStripe) {
  TileModule rows = MakeModule({{0, 0, 300, 100}, {0, 100, 200, 50}});
  const auto stripe = SolveStripeModule(rows);
  ASSERT_TRUE(stripe);
  EXPECT_EQ(stripe->Vector1, Float2(1, 0));
  EXPECT_FALSE(stripe->Vector2);
  EXPECT_TRUE(rows.IsStripe);

  // Here two elements share a row and two share a column, unlike the stacked rows above.
  TileModule corner = MakeModule({{0, 0, 100, 100}, {100, 0, 100, 100}, {0, 100, 100, 100}}), empty;
  EXPECT_FALSE(SolveStripeModule(corner));
  EXPECT_FALSE(corner.IsStripe);
  EXPECT_FALSE(SolveStripeModule(empty));
}

TEST(TileModuleTools, LaysNothingAlongNearlyParallelVectors) {
  TileModule module = MakeModule({{0, 0, 300, 300}});
  module.Vector1 = {300, 0};
  // The first three span 300 * 20 = 6000, far below the tile's 90000, with either sign.
  for (const Float2 second : {Float2(300, 20), Float2(-300, 20), Float2(-300, -20), Float2::NaN()}) {
    module.Vector2 = second;
    EXPECT_TRUE(TileRegionWithModule(module, Area(0, 0, 1000, 1000)).empty()) << second.ToString();
  }
}

TEST(TileModuleTools, TellsCornersFromNotches) {
  const Area ell = MakeModule({{0, 0, 300, 300}, {300, 0, 100, 100}}).GetShape();
  // The L has six corners: -1 picks the one that points inwards, 1 the five that point outwards.
  EXPECT_EQ(GetCornerPoints(ell, -1), std::vector{Point2D(300, 100)});
  EXPECT_EQ(GetCornerPoints(ell, 1).size(), 5);
  EXPECT_EQ(GetCornerPoints(ell, 1, true).size(), 6);
}

}  // namespace
}  // namespace tessor
