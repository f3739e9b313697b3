/*
 * Checks that a Ring drops nearly repeated points, orients nested rings alternately, detects
 * crossings of its own edges and copies itself with its inner rings. The squares from MakeSquare
 * run counterclockwise at each level, so a test that needs another direction has to turn them
 * first.
 */
#include "geometry/Ring.h"

#include <gtest/gtest.h>

#include "math/vectors/Directions.h"

namespace tessor::Geom2D {
namespace {

Ring MakeSquare(double corner, double size, RingCollection inner = {}) {
  return {{{corner, corner}, {corner + size, corner}, {corner + size, corner + size}, {corner, corner + size}},
          std::move(inner)};
}

TEST(Ring, LeavesOutRepeatedPoints) {
  Ring ring;
  // (10, 0.07) is dropped for being close to the point before it. (0.01, 0) is far from its
  // predecessor but close to the first point, so Add compares with both ends.
  for (Point2D p : {Point2D(0, 0), {10, 0}, {10, 0.07}, {10, 10}, {0.01, 0}}) ring.Add(p);
  EXPECT_EQ(ring.Points, (Point2DCollection{{0, 0}, {10, 0}, {10, 10}}));
}

TEST(Ring, TurnsHolesAgainstTheRingAroundThem) {
  Ring ring = MakeSquare(0, 100, {MakeSquare(10, 50, {MakeSquare(20, 10)})});
  // Reverse reaches the nested rings as well. All three levels are now clockwise, so Normalise has
  // to turn the outer ring and the island but leave the hole.
  ring.Reverse();
  EXPECT_EQ(ring.InnerRings[0].InnerRings[0].Direction(), Directions::Clockwise);
  ring.Normalise();
  EXPECT_EQ(ring.Direction(), Directions::Counterclockwise);
  EXPECT_EQ(ring.InnerRings[0].Direction(), Directions::Clockwise);
  EXPECT_EQ(ring.InnerRings[0].InnerRings[0].Direction(), Directions::Counterclockwise);
}

TEST(Ring, KnowsWhetherItCrossesItself) {
  EXPECT_FALSE(MakeSquare(0, 10).SelfCross());
  EXPECT_TRUE((Ring{{{0, 0}, {10, 10}, {10, 0}, {0, 10}}, {}}).SelfCross());
  // The edge from (10, 10) to (5, -5) cuts the first edge at about x = 6.67.
  EXPECT_TRUE((Ring{{{0, 0}, {10, 0}, {10, 10}, {5, -5}}, {}}).SelfCross()) << "by its last edges";
  EXPECT_FALSE((Ring{{{0, 0}, {10, 0}, {5, 5}, {10, 10}, {0, 10}, {5, 5}}, {}}).SelfCross())
      << "it only touches itself";
}

TEST(Ring, ColoneThinsThePointsAgain) {
  Ring ring{{{0, 0}, {9, 0}, {9, 0.01}, {9, 9}, {0, 0}}, {}};
  ring.InnerRings.push_back(Ring(ring));
  const Ring copy = ring.Colone();
  EXPECT_EQ(copy.Points, (Point2DCollection{{0, 0}, {9, 0}, {9, 9}}));
  EXPECT_EQ(copy.InnerRings.at(0).Points, copy.Points);
}

}  // namespace
}  // namespace tessor::Geom2D
