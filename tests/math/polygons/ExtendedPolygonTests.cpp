/*
 * Tests polygons whose edges are linked to their neighbours: breaking up outlines that cross
 * themselves, meeting them with lines, and cutting or extending them. Counter-clockwise outlines
 * have an inside; clockwise pieces count as turned inside out and are dropped, apart from slivers.
 * Crossings come in order along the line's direction. An operation that adds an edge along the
 * line can return it beside the outline.
 */
#include "math/polygons/ExtendedPolygonStructures.h"

#include <gtest/gtest.h>

#include <random>

#include "math/polygons/PolygonTools.h"

namespace tessor::ExtendedPolygonStructures {
namespace {

using Points = std::vector<Float2>;

const Polygon Square(Points{{0, 0}, {10, 0}, {10, 10}, {0, 10}});

// The shoelace formula, positive for counter-clockwise outlines. It works in double because the
// products reach a million in the random test, where float would lose the small parts.
double SignedArea(const Polygon& polygon) {
  double area = 0;
  for (const Edge& edge : polygon.Edges)
    area += (double(edge.Start.X) * edge.End.Y - double(edge.Start.Y) * edge.End.X) / 2;
  return area;
}

TEST(ExtendedPolygon, RoundsAndLinksItsPoints) {
  EXPECT_EQ(Polygon(Points{{1.23456f, 0}, {9, 0}, {9, 9}}).Points[0], Float2(1.2346f, 0));
  const Polygon copy = Square;
  // Edges point at each other, so a copy must link its own edges or it would lead into the
  // original's.
  EXPECT_EQ(copy.Edges[3].NextEdge, &copy.Edges[0]);
  EXPECT_EQ(copy.Edges[0].PreviousEdge, &copy.Edges[3]);
  EXPECT_EQ(Square.Normalize().Points, (Points{{-5, -5}, {5, -5}, {5, 5}, {-5, 5}}));
  EXPECT_TRUE(Polygon(Points{{0, 0}, {1, 1}}).Edges.empty());
}

TEST(ExtendedPolygon, EdgesTellTheirSides) {
  Edge level({0, 0}, {10, 0}), upright({0, 0}, {0, 10});
  EXPECT_TRUE(level.IsPointLeft({5, 1}));
  EXPECT_TRUE(level.IsPointRight({5, -1}));
  // Sides and distances refer to the endless line through the edge: (20, 0) is past its end and
  // still on it, and (20, 4) is 4 away, not the 10.8 to the end point.
  EXPECT_TRUE(level.IsPointOn({20, 0}));
  EXPECT_TRUE(upright.IsPointLeft({-1, 5}));
  EXPECT_EQ(level.DistanceToPoint({20, 4}), 4);
  // Points to the left and is as long as the edge, so it is no unit vector.
  EXPECT_EQ(level.Normal(), Float2(0, 10));
}

TEST(ExtendedPolygon, OptimizeDropsWhatHasTurnedInsideOut) {
  auto pieces = Polygon(Points{{0, 0}, {10, 10}, {10, 0}, {0, 10}}).Optimize();
  ASSERT_EQ(pieces.size(), 1u);
  // The diagonals cross at (5, 5). The left triangle runs counter-clockwise and stays; the right
  // one runs clockwise and goes.
  EXPECT_EQ(pieces[0].Points, (Points{{5, 5}, {0, 10}, {0, 0}}));
  EXPECT_EQ(Square.Optimize().at(0).Points, Square.Points);
  EXPECT_TRUE(Polygon(Points(Square.Points.rbegin(), Square.Points.rend())).Optimize().empty());
  // Clockwise too, but with an area of just 0.5 it is kept as a sliver.
  EXPECT_EQ(Polygon(Points{{0, 0}, {0, 1}, {1, 0}}).Optimize().size(), 1u);
}

TEST(ExtendedPolygon, PiecesDontCrossThemselvesAndAddUpToTheWhole) {
  std::mt19937 random(4);
  std::uniform_real_distribution<float> number(0, 1000);
  for (int i = 0; i < 300; i++) {
    Points points, mirrored;
    for (int k = 0; k < 4 + i % 12; k++) points.push_back({number(random), number(random)});
    for (Float2 point : points) mirrored.push_back({-point.X, point.Y});
    // The mirror image breaks at the same crossings, and keeps just the pieces that the outline drops. Both keep
    // the slivers, which count once.
    double sum = 0;
    for (const Polygon& piece : Polygon(points).Optimize()) {
      sum += SignedArea(piece);
      ASSERT_EQ(piece.Optimize().size(), 1u);
    }
    for (const Polygon& piece : Polygon(mirrored).Optimize())
      if (SignedArea(piece) >= 1) sum -= SignedArea(piece);
    ASSERT_NEAR(sum, SignedArea(Polygon(points)), 0.5);
  }
}

TEST(ExtendedPolygon, ARoomShrunkByMoreThanItsCorridorFallsApart) {
  Points rooms = {{0, 0},     {100, 0},   {100, 45}, {200, 45}, {200, 0},   {300, 0},
                  {300, 100}, {200, 100}, {200, 55}, {100, 55}, {100, 100}, {0, 100}};
  // The corridor is 10 wide and loses 10 on each side, so it turns inside out and is dropped. Each
  // room of 100 by 100 keeps 80 by 80.
  auto pieces = Polygon(PolygonTools::ScalePolygon(rooms, -10)).Optimize();
  ASSERT_EQ(pieces.size(), 2u);
  for (const Polygon& piece : pieces) EXPECT_NEAR(SignedArea(piece), 80 * 80, 0.1);
}

TEST(ExtendedPolygon, FindsWhereALineMeetsIt) {
  LineN<Float2> line({-5, 5}, {1, 0}), back({-5, 5}, {-1, 0});
  EXPECT_EQ(Square.FindLineIntersectionPoints(line), (Points{{0, 5}, {10, 5}}));
  // The order follows the direction. The line has no start, so both points count although they lie
  // behind (-5, 5).
  EXPECT_EQ(Square.FindLineIntersectionPoints(back), (Points{{10, 5}, {0, 5}}));
  EXPECT_EQ(Square.GetPointOnLineBeforeConstrolPoint(line, {5, 5}), Float2(0, 5));
  // (10.05, 5) is just outside and still finds the crossing before it, whereas (20, 5) finds none.
  EXPECT_EQ(Square.GetPointOnLineBeforeConstrolPoint(line, {10.05f, 5}), Float2(10, 5));
  EXPECT_FALSE(Square.GetPointOnLineBeforeConstrolPoint(line, {20, 5}));
  EXPECT_EQ(Square.GetIntersectionPoint({{5, 5}, {1, 0}}), Float2(10, 5));
  EXPECT_FALSE(Square.GetIntersectionPoint({{50, 50}, {1, 0}}));
  EXPECT_EQ(Square.FindClosestPointToPoint({5, -3}), Float2(5, 0));
  // Beyond the ends of both nearby edges, the closest point is their common corner.
  EXPECT_EQ(Square.FindClosestPointToPoint({14, 13}), Float2(10, 10));
  EXPECT_TRUE(Square.OnEdges({5, 0.0005f}));
  EXPECT_FALSE(Square.OnEdges({5, 0.002f}));
}

TEST(ExtendedPolygon, IsCutByLinesAndRays) {
  LineN<Float2> up({5, -5}, {0, 1});
  auto left = Square.Slice(up, true);
  EXPECT_EQ(left.Outline.Points, (Points{{0, 0}, {5, 0}, {5, 10}, {0, 10}}));
  EXPECT_EQ(left.NewEdge->End, Float2(5, 10));
  EXPECT_EQ(Square.Slice(up, false).Outline.Points, (Points{{5, 0}, {10, 0}, {10, 10}, {5, 10}}));
  // If no side is given, the part to the right of the line is kept.
  EXPECT_EQ(Square.Slice(up).Points, (Points{{5, 0}, {10, 0}, {10, 10}, {5, 10}}));
  EXPECT_TRUE(Square.Slice({{-5, 0}, {0, 1}}, true).Outline.Edges.empty());
  // The outline leaves (5, 5) along the first direction to (10, 5) and comes back along the second
  // from (5, 0), so the lower right quarter is gone.
  EXPECT_EQ(Square.Cut({5, 5}, {1, 0}, {0, 1}).Points, (Points{{5, 5}, {10, 5}, {10, 10}, {0, 10}, {0, 0}, {5, 0}}));
}

TEST(ExtendedPolygon, GrowsUpToALine) {
  // The line leaves the lower side at (5, 0) and meets the extended right side at (10, -5).
  LineN<Float2> line({5, 0}, {1, -1});
  auto grown = Square.AddBuildUpToNextIntersectionPoint(line, true);
  // (10, -5) takes the place of the corner (10, 0), which now lies within the longer right side.
  EXPECT_EQ(grown.Outline.Points, (Points{{0, 0}, {5, 0}, {10, -5}, {10, 10}, {0, 10}}));
  EXPECT_EQ(grown.NewEdge->End, Float2(10, -5));
  EXPECT_FALSE(Square.AddBuildUpToNextIntersectionPoint({{50, 50}, {1, 0}}, true).NewEdge);
}

TEST(ExtendedPolygon, SortsTheCrossingsOfANearlyUprightLine) {
  // Between the crossings X changes by 10 * 0.000015 = 0.00015, less than the step between floats
  // from 3000 on, which is at least 0.00024. X can't order them, so Y must.
  for (float x = 3000; x < 8000; x += 97.3f) {
    const Polygon strip(Points{{x - 50, 100}, {x + 50, 100}, {x + 50, 110}, {x - 50, 110}});
    const Points crossings = strip.FindLineIntersectionPoints({{x, 500}, {1.5e-5f, -1}});
    ASSERT_EQ(crossings.size(), 2u) << x;
    EXPECT_GT(crossings[0].Y, crossings[1].Y) << x;
  }
}

}  // namespace
}  // namespace tessor::ExtendedPolygonStructures
