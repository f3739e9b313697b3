/*
 * Gives drawables their z indices and checks that few of them move. Update takes the shapes that
 * are new or changed and those that were removed, writes the indices into the shapes, and returns
 * shapes it already knew whose index changed. Two tests follow small examples by hand; the last
 * one compares many random steps with a plain sort.
 */
#include "views/drawing/ZIndexer.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <random>

#include "utility/Errors.h"
#include "views/drawing/UiAdapterShape.h"

namespace tessor {
namespace {

using Shapes = ZIndexer::Shapes;

Ref<IUiAdapterShape> Drawable(ZIndexHint hint) { return MakeDrawable(Pie(), hint); }

TEST(ZIndexer, MovesOnlyWhatIsInTheWay) {
  ZIndexer indexer;
  const auto oldGrid = Drawable(ZIndexHint::Wall), grid = Drawable(ZIndexHint::Grid), wall = Drawable(ZIndexHint::Wall),
             dimension = Drawable(ZIndexHint::Dimension), region = Drawable(ZIndexHint::Region);
  EXPECT_EQ(indexer.Update({dimension, grid, wall}, {}), Shapes());
  EXPECT_EQ((std::vector{grid->ZIndex, wall->ZIndex, dimension->ZIndex}), (std::vector{0, 1, 2}));

  // Region belongs between wall (1) and dimension (2). It takes 2 and pushes dimension up, which
  // is returned because the caller didn't pass it. New shapes such as region aren't returned.
  EXPECT_EQ(indexer.Update({region}, {}), Shapes{dimension});
  EXPECT_EQ(region->ZIndex, 2);

  // A gap is filled before anything moves, and there is always room below everything.
  indexer.Update({}, {wall});
  EXPECT_EQ(indexer.Update({oldGrid}, {}), Shapes());
  EXPECT_EQ(oldGrid->ZIndex, 1);
  oldGrid->SetZIndexHint(ZIndexHint::Grid);
  // With the same hint and height as grid, oldGrid goes below it, since it was created first and
  // has the lower id. Grid keeps 0, so oldGrid gets -1. Region is passed too but keeps its index,
  // so it isn't returned.
  EXPECT_EQ(indexer.Update({oldGrid, region}, {}), Shapes{oldGrid});
  EXPECT_EQ(oldGrid->ZIndex, -1);
}

TEST(ZIndexer, RefusesDrawablesWithoutAHintAndStaysAsItWas) {
  ZIndexer indexer;
  const auto wall = Drawable(ZIndexHint::Wall), without = Drawable(ZIndexHint::None);
  indexer.Update({wall}, {});
  // The failed call must not remove the wall either. If it did, the next shape would start again
  // at 0, the wall's own index, and the last check would fail.
  EXPECT_THROW(indexer.Update({without}, {wall}), InvalidOperationError);
  without->SetZIndexHint(ZIndexHint::Grid);
  EXPECT_EQ(indexer.Update({without}, {}), Shapes());
  EXPECT_LT(without->ZIndex, wall->ZIndex);
}

// After any additions, removals and changes, the z order follows the hints, heights and ids, and every shape whose
// index changed was either passed to Update or returned by it.
TEST(ZIndexer, KeepsTheOrderOfHintsHeightsAndAges) {
  std::mt19937 random(1);
  // `end` must be greater than 0, or end - 1 wraps around. The loops below therefore test for an
  // empty list first.
  const auto below = [&](size_t end) { return std::uniform_int_distribution<size_t>(0, end - 1)(random); };
  // The values run from 1 to 20 and must not include ZIndexHint::None, for which Update throws.
  const auto anyHint = [&] { return ZIndexHint(1 + below(20)); };

  ZIndexer indexer;
  Shapes shown, hidden;
  for (int i = 0; i < 60; i++) hidden.push_back(Drawable(anyHint()));
  for (int step = 0; step < 500; step++) {
    Shapes given, removed;
    for (size_t i = below(6); i > 0 && !shown.empty(); i--) {
      // Swapping with the last shape makes removal cheap; the order of `shown` doesn't matter,
      // because it is sorted before the check.
      std::swap(shown[below(shown.size())], shown.back());
      removed.push_back(shown.back());
      shown.pop_back();
    }
    for (const auto& shape : shown) {
      if (below(10) != 0) continue;
      if (below(2) == 0) shape->SetZIndexHint(anyHint());
      // Just three heights are used, so ties are frequent and the ids have to decide.
      if (below(2) == 0) shape->SetHeight(Distance::FromMM(float(below(3))));
      given.push_back(shape);
    }
    for (size_t i = below(6); i > 0 && !hidden.empty(); i--) {
      std::swap(hidden[below(hidden.size())], hidden.back());
      given.push_back(hidden.back());
      shown.push_back(hidden.back());
      hidden.pop_back();
    }
    // Removed shapes become available again only after the additions, so no shape is both given
    // and removed in one step.
    hidden.insert(hidden.end(), removed.begin(), removed.end());

    std::map<Ref<IUiAdapterShape>, int> before;
    for (const auto& shape : shown) before[shape] = shape->ZIndex;
    const Shapes moved = indexer.Update(given, removed);

    Shapes ordered = shown;
    // The greater hint value lies lower, then the smaller height, then the smaller id.
    std::sort(ordered.begin(), ordered.end(), [](const auto& a, const auto& b) {
      if (a->ZIndexHint() != b->ZIndexHint()) return a->ZIndexHint() > b->ZIndexHint();
      return a->Height() != b->Height() ? a->Height() < b->Height() : a->Id() < b->Id();
    });
    for (size_t i = 0; i < ordered.size(); i++) {
      const auto& shape = ordered[i];
      // Indices must rise strictly, but gaps between them are fine.
      ASSERT_TRUE(i == 0 || ordered[i - 1]->ZIndex < shape->ZIndex) << "step " << step;
      const bool isReported =
          std::count(moved.begin(), moved.end(), shape) + std::count(given.begin(), given.end(), shape);
      ASSERT_TRUE(isReported || before[shape] == shape->ZIndex) << "step " << step;
    }
  }
}

}  // namespace
}  // namespace tessor
