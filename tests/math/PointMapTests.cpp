/*
 * Checks containers that look up points by nearness instead of exact equality. The set and the map
 * are probed at and just past their tolerance, while the tree's answers are compared with the
 * sorted distances to all points, so no table of expected neighbours is needed.
 */
#include <gtest/gtest.h>

#include <random>

#include "math/Float2.h"
#include "math/curves/KDTree.h"
#include "math/curves/PointMaps.h"

namespace tessor {
namespace {

TEST(PointSet, KnowsPointsWithinItsTolerance) {
  PointSet<Float2> points(0.5f);
  points.AddPoint({1, 1});
  // Both axes differ by 0.5, a straight distance of about 0.71, so the tolerance applies to each
  // axis separately and includes its bound.
  EXPECT_TRUE(points.Contains({1.5f, 0.5f}));
  EXPECT_FALSE(points.Contains({1.6f, 1}));
}

TEST(PointsMapN, KeepsOneItemForPointsThatAreClose) {
  PointsMapN<Float2, std::string> map(1);
  map.Add({0, 0}, "a");
  map.Add({1.5f, 0}, "b");
  EXPECT_EQ(map.TryGetValue({0.75f, 0}), "b") << "the later one";
  EXPECT_THROW(map.Add({0.5f, 0}, "c"), InvalidOperationError);
  EXPECT_EQ(map.GetOrAdd({10, 0}, [] { return "d"; }), "d");
  // (10.5, 0) is within 1 of (10, 0), so the stored "d" comes back and nothing is added, which
  // leaves three entries.
  EXPECT_EQ(map.GetOrAdd({10.5f, 0}, [] { return "e"; }), "d");
  EXPECT_EQ(std::distance(map.begin(), map.end()), 3);
}

TEST(KDTree, FindsWhatASearchThroughAllPointsFinds) {
  std::mt19937 random(3);
  std::uniform_int_distribution coordinate(0, 30);  // so that some points are the same
  auto point = [&] { return Float2((float)coordinate(random), (float)coordinate(random)); };
  KDTree<Float2, int> tree(4);
  std::vector<Float2> points;
  for (int i = 0; i < 500; ++i) {
    points.push_back(point());
    tree.AddPoint(points.back(), i);
  }
  for (int i = 0; i < 100; ++i) {
    const Float2 from = point() + Float2(0.3f, 0.1f);
    std::vector<float> distances;
    for (const Float2& other : points) distances.push_back(Float2::DistanceSquared(from, other));
    std::ranges::sort(distances);
    const auto found = tree.NearestNeighbors(from, 7);
    ASSERT_EQ(found.size(), 7u);
    for (int k = 0; k < 7; ++k) {
      EXPECT_EQ(found[k].DistanceSquared, distances[k]);
      // Points may coincide, so ties have no fixed winner; the item is checked through its
      // distance and not its number.
      EXPECT_EQ(Float2::DistanceSquared(from, points[found[k].Item]), distances[k]);
    }
    EXPECT_TRUE(tree.NearestNeighbors(from, 7, distances[0]).empty()) << "the limit doesn't count";
  }
  EXPECT_TRUE((KDTree<Float2, int>().NearestNeighbors({0, 0}, 1).empty()));
}

}  // namespace
}  // namespace tessor
