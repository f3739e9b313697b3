#include "model/tiling/TileModuleTools.h"

#include <gtest/gtest.h>

#include "model/tiling/Tilings.h"

namespace tessor {
namespace {

using namespace TileModuleTools;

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
    for (SingleTile& tile : tiles) tile.Tile.Intersect(region);
    EXPECT_NEAR(SumAreas(tiles), 2000 * 1000, 1);
  }
}

TEST(TileModuleTools, RefusesOverlapsGapsAndLoosePieces) {
  const Area square(0, 0, 300, 300);
  EXPECT_TRUE(CheckVectorsAreas(square, {300, 0}, {150, 300}));
  EXPECT_FALSE(CheckVectorsAreas(square, {299, 0}, {0, 300}));
  EXPECT_FALSE(CheckVectorsAreas(square, {300, 0}, {0, 310}));
  const TileModule apart = MakeModule({{0, 0, 100, 100}, {200, 0, 100, 100}});
  EXPECT_FALSE(SolveModule(apart.GetShape(), apart));
}

TEST(TileModuleTools, FindsTheDirectionOfAStripe) {
  const auto stripe = SolveStripeModule(MakeModule({{0, 0, 300, 100}, {0, 100, 200, 50}}));
  ASSERT_TRUE(stripe);
  EXPECT_EQ(stripe->Vector1, Float2(1, 0));
  EXPECT_FALSE(stripe->Vector2);
  EXPECT_FALSE(SolveStripeModule(MakeModule({{0, 0, 100, 100}, {100, 0, 100, 100}, {0, 100, 100, 100}})));
  EXPECT_FALSE(SolveStripeModule({}));
}

}  // namespace
}  // namespace tessor
