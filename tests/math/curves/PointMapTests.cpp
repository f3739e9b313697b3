/*
 * Tests sets and maps that treat close points as one key, and a tree that finds nearest points.
 * The classes don't agree on closeness: the set goes by each axis, one map by the sum of the
 * coordinates, another by the squared distance. The same tolerance therefore means different
 * things, and the probes sit right at each bound. The tree is compared with a sorted list of all
 * distances.
 */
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
  // Being 0.5 off on both axes still counts, though the straight distance is 0.71.
  EXPECT_TRUE(points.Contains({1.5f, 0.5f}));
  EXPECT_FALSE(points.Contains({1.6f, 1}));
}

TEST(PointsMapN, KeepsOneItemForPointsThatAreClose) {
  PointsMapN<Float2, std::string> map(1);
  map.Add({0, 0}, "a");
  map.Add({1.5f, 0}, "b");
  // This point is 0.75 from both keys, so both are within the tolerance of 1.
  EXPECT_EQ(map.TryGetValue({0.75f, 0}), "b") << "the later one";
  EXPECT_THROW(map.Add({0.5f, 0}, "c"), InvalidOperationError);
  EXPECT_EQ(map.GetOrAdd({10, 0}, [] { return "d"; }), "d");
  EXPECT_EQ(map.GetOrAdd({10.5f, 0}, [] { return "e"; }), "d");
  EXPECT_EQ(map.Entries().size(), 3u);
}

TEST(PointsMap2SortedX, TellsKeysApartByTheirSums) {
  // X + Y decides here, and a tolerance of 1 reaches half to either side. The sum 10 matches 9.5
  // to 10.5, so (5, 5.6) misses, and (2, 1) collides with (1, 2) because both add up to 3.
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
  // The 4 limits the squared distance and is itself outside: (0, 2) is exactly 4 from (0, 0) and
  // isn't found, while (0, 1.9) at 3.61 is a duplicate.
  PointsMap2KdTree<int> map(4);
  for (int x : {9, 0, 6, 3}) map.Add({(float)x, 0}, x);
  EXPECT_EQ(map.TryGetValue({4.4f, 0}), 3);
  EXPECT_EQ(map.TryGetValue({4.6f, 0}), 6);
  EXPECT_FALSE(map.ContainsKey({0, 2}));
  EXPECT_THROW(map.Add({0, 1.9f}, 1), ArgumentError);
  EXPECT_EQ(map.Entries(), (std::vector<std::pair<Float2, int>>{{{0, 0}, 0}, {{3, 0}, 3}, {{9, 0}, 9}, {{6, 0}, 6}}));
}

TEST(KDTree, FindsWhatASearchThroughAllPointsFinds) {
  using Point = std::vector<float>;
  std::mt19937 random(3);
  std::uniform_int_distribution coordinate(0, 30);  // so that some points are the same
  // Squared and summed in float, axis by axis, because the results are compared for exact
  // equality.
  auto distance = [](const Point& a, const Point& b) {
    float sum = 0;
    for (size_t i = 0; i < a.size(); ++i) sum += (a[i] - b[i]) * (a[i] - b[i]);
    return sum;
  };
  for (int dimensions : {1, 2, 5}) {
    auto point = [&](float shift) {
      Point p(dimensions);
      for (float& x : p) x = (float)coordinate(random) + shift;
      return p;
    };
    KDTree<int> tree(dimensions, 4);
    EXPECT_TRUE(tree.NearestNeighbors(point(0), 1).empty());
    std::vector<Point> points;
    for (int i = 0; i < 500; ++i) tree.AddPoint(points.emplace_back(point(0)), i);
    for (int i = 0; i < 30; ++i) {
      const Point from = point(0.3f);
      std::vector<float> distances;
      for (const Point& other : points) distances.push_back(distance(from, other));
      std::ranges::sort(distances);
      const auto found = tree.NearestNeighbors(from, 7, -1);
      ASSERT_EQ(found.size(), 7u) << "a negative limit is none";
      for (int k = 0; k < 7; ++k) {
        EXPECT_EQ(found[k].Distance, distances[k]);
        EXPECT_EQ(distance(from, points[found[k].Item]), distances[k]);
      }
      EXPECT_TRUE(tree.NearestNeighbors(from, 7, distances[0]).empty()) << "the limit doesn't count";
    }
    // Three values fit none of the dimensions tried here.
    EXPECT_THROW(tree.NearestNeighbors({0, 0, 0}, 1), Error);
  }
}

TEST(KDTree, MeasuresAsItIsTold) {
  struct AlongX {
    using Point = std::span<const float>;
    float Distance(Point a, Point b) const { return std::abs(a[0] - b[0]); }
    // Must never exceed the distance to a point inside the rectangle, or a search that skips
    // rectangles by it would lose neighbours.
    float DistanceToRectangle(Point p, Point min, Point max) const {
      return std::abs(p[0] - std::clamp(p[0], min[0], max[0]));
    }
  };
  KDTree<int> tree(2, 2);
  tree.AddPoint({3, 0}, 1);
  tree.AddPoint({1, 100}, 2);
  // Along X the points are 3 and 1 away, so the second wins although its Y is 100.
  EXPECT_EQ(tree.NearestNeighbors({0, 0}, 1, 5, AlongX()).at(0).Item, 2);
}

}  // namespace
}  // namespace tessor
