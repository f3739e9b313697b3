/*
 * Checks how the cache gathers shapes into runs in the order of their ids, and when a run outlives
 * a rebuild.
 */
#include "frontend/drawing/ShapeCache.h"

#include <gtest/gtest.h>

namespace tessor {
namespace {

TEST(ShapeCache, KeepsALargeShapeInItsPlaceUntilItChanges) {
  ShapeCache cache;
  const auto runsAfterUpdate = [&](int id, std::size_t vertices) {
    cache.ShapeUpdated(id, id).Triangles.resize(vertices);
    cache.RebuildOrder();
    std::vector<std::size_t> sizes;
    for (const auto& run : cache.Shapes()) sizes.push_back(run->Triangles.Vertices.size());
    return sizes;
  };
  using Sizes = std::vector<std::size_t>;
  runsAfterUpdate(1, 3);
  runsAfterUpdate(3, 6);
  ASSERT_EQ(runsAfterUpdate(2, 30000), (Sizes{3, 30000, 6}));
  // Holding this reference keeps the run alive, so a new run can't get the same address and pass
  // the comparison by chance.
  const Ref<const DrawRun> large = cache.Shapes()[1];
  ASSERT_EQ(runsAfterUpdate(1, 9), (Sizes{9, 30000, 6}));
  EXPECT_EQ(cache.Shapes()[1], large);
  EXPECT_EQ(runsAfterUpdate(2, 60000), (Sizes{9, 60000, 6}));
  // Now small, shape 2 no longer splits its neighbours: 9 + 3 + 6 = 18.
  EXPECT_EQ(runsAfterUpdate(2, 3), (Sizes{18}));
}

}  // namespace
}  // namespace tessor
