/*
 * Checks stepping through a list that wraps round at both ends.
 */
#include "model/room/IterationHelper.h"

#include <gtest/gtest.h>

namespace tessor {
namespace {

TEST(IterationHelper, WalksInACircle) {
  using IterationHelper::IterateObjects, IterationHelper::Step;
  const std::vector<Ref<int>> items = {New<int>(1), New<int>(2), New<int>(3)};
  const int other = 2;
  EXPECT_EQ(IterateObjects(items, items[2].get(), Step::Next), items[0]);
  EXPECT_EQ(IterateObjects(items, items[0].get(), Step::Previous), items[2]);
  // The value equals the second item's but the address differs, so it counts as not found and the
  // first item is returned.
  EXPECT_EQ(IterateObjects(items, &other, Step::Next), items[0]);
  EXPECT_EQ(IterateObjects<int>({}, nullptr, Step::Next), nullptr);
}

}  // namespace
}  // namespace tessor
