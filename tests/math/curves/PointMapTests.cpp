#include <gtest/gtest.h>

#include <random>

#include "math/curves/KDTree.h"
#include "math/curves/PointMaps.h"
#include "math/vectors/Float2.h"

namespace tessor {
namespace {

TEST(PointSet, KnowsPointsWithinItsTolerance) {
  PointSet<Float2> points(0.5f);
  points.AddPoint({1, 1});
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
  EXPECT_EQ(map.GetOrAdd({10.5f, 0}, [] { return "e"; }), "d");
  EXPECT_EQ(map.Entries().size(), 3u);
}

TEST(PointsMap2SortedX, TellsKeysApartByTheirSums) {
  PointsMap2SortedX<int> map(1);
  map.Add({10, 0}, 1);
  map.Add({1, 2}, 2);
  for (const Float2& same : {Float2(0, 10), Float2(5, 5.5f), Float2(5, 4.5f)}) EXPECT_EQ(map.TryGetValue(same), 1);
  for (const Float2& other : {Float2(5, 5.6f), Float2(5, 4.4f), Float2::NaN()}) EXPECT_FALSE(map.ContainsKey(other));
  EXPECT_THROW(map.Add({2, 1}, 3), ArgumentError);
  EXPECT_THROW(map.Add(Float2::NaN(), 3), ArgumentError);
  EXPECT_EQ(map.Entries(), (std::vector<std::pair<Float2, int>>{{{1, 2}, 2}, {{10, 0}, 1}}));
}

TEST(PointsMap2KdTree, FindsTheNearestKeyByItsSquaredDistance) {
  PointsMap2KdTree<int> map(4);
  for (int x : {9, 0, 6, 3}) map.Add({(float)x, 0}, x);
  EXPECT_EQ(map.TryGetValue({4.4f, 0}), 3);
  EXPECT_EQ(map.TryGetValue({4.6f, 0}), 6);
  EXPECT_FALSE(map.ContainsKey({0, 2}));
  EXPECT_THROW(map.Add({0, 1.9f}, 1), ArgumentError);
  EXPECT_EQ(map.Entries(), (std::vector<std::pair<Float2, int>>{{{0, 0}, 0}, {{3, 0}, 3}, {{9, 0}, 9}, {{6, 0}, 6}}));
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
      EXPECT_EQ(found[k].Distance, distances[k]);
      EXPECT_EQ(Float2::DistanceSquared(from, points[found[k].Item]), distances[k]);
    }
    EXPECT_TRUE(tree.NearestNeighbors(from, 7, distances[0]).empty()) << "the limit doesn't count";
  }
  EXPECT_TRUE((KDTree<Float2, int>().NearestNeighbors({0, 0}, 1).empty()));
}

TEST(KDTree, MeasuresAsItIsTold) {
  struct AlongX {
    float Distance(Float2 a, Float2 b) const { return std::abs(a.X - b.X); }
    float DistanceToRectangle(Float2 p, Float2 min, Float2 max) const {
      return Distance(p, Float2::Clamp(p, min, max));
    }
  };
  KDTree<Float2, int> tree(2);
  tree.AddPoint({3, 0}, 1);
  tree.AddPoint({1, 100}, 2);
  EXPECT_EQ(tree.NearestNeighbors({0, 0}, 1, 5, AlongX()).at(0).Item, 2);
}

}  // namespace
}  // namespace tessor
