/*
 * Checks lines in their various forms: Line2D, the infinite StreightLine2D, Segment2D and the
 * collections that chain them, along with how they meet rectangles, circles and areas. Much
 * depends on whether a method means the segment or the endless line through it, so many cases
 * place a point or a crossing beyond an end. Results that don't exist come back as NaN or a null
 * pointer. Directions are read with y upwards.
 */
#include "geometry/AreaExtensions.h"
#include "geometry/GeometryErrors.h"
#include "geometry/Line2DCollection.h"
#include "geometry/StreightLine2D.h"
#include "geometry/shapes/AffineTransform.h"
#include "geometry/shapes/Area.h"
#include "geometry/shapes/GeneralPath.h"
#include "geometry/shapes/tools/Segment2D.h"
#include "math/primitives/LineSegment.h"
#include "math/vectors/Directions.h"

#include <gtest/gtest.h>

namespace tessor::Geom2D {
namespace {

const Line2D Level(0, 0, 10, 0);

TEST(Line2D, KnowsItsDirection) {
  struct Case {
    Line2D Line;
    bool IsHorizontal, IsVertical, IsOrthogonal;
  };
  // Horizontal and vertical allow a slight slope: 0.5 in 100 passes, 2 in 100 doesn't. Orthogonal
  // is stricter and refuses even the 0.5.
  for (const auto& [line, isHorizontal, isVertical, isOrthogonal] : std::initializer_list<Case>{
           {{0, 0, 100, 0.5}, true, false, false},
           {{0, 0, -100, 0}, true, false, true},
           {{0, 0, 100, 2}, false, false, false},
           {{0, 0, 0, -7}, false, true, true},
           {{0, 0, 0.5, 100}, false, true, false},
       }) {
    EXPECT_EQ(line.IsHorizontal(), isHorizontal) << line.ToString();
    EXPECT_EQ(line.IsVertical(), isVertical) << line.ToString();
    EXPECT_EQ(line.IsOrthogonal(), isOrthogonal) << line.ToString();
  }
  EXPECT_EQ(Line2D(1, 2, 3, 4).ToString(), "(1; 2 -> 3;4)");
  EXPECT_EQ(Level.GetN1(), Vector2D(0, -1)) << "on the right";
  EXPECT_TRUE(Level.Equals({0.001, 0, 10, 0.001}));
  // The same segment run the other way is a different line.
  EXPECT_FALSE(Level.Equals({10, 0, 0, 0}));
}

TEST(Line2D, MovesAndGrows) {
  EXPECT_TRUE(Level.GetEnlargedLine(5).Equals({-5, 0, 15, 0}));
  // The length is added at both ends, so -5 takes 5 from each and the line of 10 shrinks to its
  // middle.
  EXPECT_TRUE(Level.GetEnlargedLine(-5).Equals({5, 0, 5, 0}));
  EXPECT_TRUE(Line2D(3, 3, 3, 3).GetEnlargedLine(5).Equals({3, 3, 3, 3})) << "there is no direction to grow in";
  Line2D line = Level;
  // The vector is multiplied by the distance: (0, 2) * 3 moves the line up by 6.
  line.Shift({0, 2}, 3);
  EXPECT_TRUE(line.Equals({0, 6, 10, 6}));
  line.ApplyTransformation(AffineTransform::GetScaleInstance(2, 0.5));
  EXPECT_TRUE(line.Equals({0, 3, 20, 3}));
  line.Inverse();
  EXPECT_TRUE(line.Equals({20, 3, 0, 3}));
}

TEST(Line2D, MeetsPointsAndLines) {
  EXPECT_EQ(Level.CalculateCrossPoint({5, -5, 5, 5}), Point2D(5, 0));
  EXPECT_TRUE(Level.CalculateCrossPoint({0, 1, 10, 1}).IsNaN()) << "parallel";
  // Projection uses the endless line, so the result may lie beyond the end at x = 10.
  EXPECT_EQ(Level.GetProjection({25, 5}), Point2D(25, 0));
  EXPECT_TRUE(Line2D(0, 0, 0.01, 0.01).GetProjection({5, 5}).IsNaN()) << "too short for a direction";
  // A point belongs to the line within a tolerance that lies between 0.09 and 0.11.
  EXPECT_TRUE(Level.IsPointBelongToLine({5, 0.09}));
  EXPECT_FALSE(Level.IsPointBelongToLine({5, 0.11}));
  EXPECT_FALSE(Level.IsPointBelongToLine(Point2D::NaN()));
  EXPECT_TRUE(Level.IntersectsLine({10, 0, 10, 5})) << "at an end";
  EXPECT_FALSE(Level.IntersectsLine({11, -5, 11, 5}));
  // Measured to the segment: the nearest point is the end (10, 0), and the legs 3 and 4 give 5.
  EXPECT_EQ(Level.GetDistanceFromPoint({13, 4}), 5);
}

TEST(Rectangle2D, CutsInfiniteLines) {
  const Rectangle2D square(0, 0, 10, 10);
  Point2D p1, p2;
  // The two points given only set the direction; the line is extended until it cuts the square at
  // x = 0 and x = 10.
  square.IntersectWithLine({-5, 5, -4, 5}, p1, p2);
  EXPECT_EQ(Line2D(p1, p2).ToString(), "(0; 5 -> 10;5)");
  square.IntersectWithLine({0, 20, 1, 20}, p1, p2);
  EXPECT_TRUE(p1.IsNaN() && p2.IsNaN());
  square.IntersectWithLine({-1, 1, 1, -1}, p1, p2);
  EXPECT_EQ(Line2D(p1, p2).ToString(), "(0; 0 -> 0;0)") << "touching a corner";
  EXPECT_TRUE(square.IntersectsLine(Line2D(-5, 5, 15, 5)));
  EXPECT_EQ(square.ToLines().GetUniquePoints().size(), 4u);
}

TEST(StreightLine2D, CrossesAndProjects) {
  const StreightLine2D line({0, 0}, Point2D(10, 0));
  EXPECT_EQ(line.AbsoluteCross({5, -5}, {5, 5}), Point2D(5, 0));
  EXPECT_TRUE(line.AbsoluteCross({0, 1}, {10, 1}).IsNaN());
  EXPECT_TRUE(line.AbsoluteCross({5, 0}, {5, 0.00005}).IsNaN()) << "too short to have a direction";
  EXPECT_EQ(line.Project({3, 7}), Point2D(3, 0));
  EXPECT_EQ(line.Distance({30, 7}), 7);
  // Unlike Distance, this measures to the segment and returns the square: 3² + 4² = 25 from the
  // end (10, 0).
  EXPECT_EQ(line.DistanceSegSqr({13, 4}), 25);
  // The projection reaches x = 16, which is 6 beyond the end and still accepted.
  EXPECT_TRUE(line.Project(StreightLine2D({2, 5}, Point2D(16, 9))));
  EXPECT_FALSE(line.Project(StreightLine2D({2, 5}, Point2D(18, 9)))) << "8 mm beyond the end";
  // Far from the origin, where products of coordinates would lose the digits that count.
  const StreightLine2D far({1e7, 1e7}, Point2D(1e7 + 3, 1e7 + 1));
  // The point is the end of the line, so it must project onto itself. Products near 1e14 have
  // steps of about 0.016 in a double, far coarser than the 1e-8 asked for.
  EXPECT_LT(far.Project({1e7 + 3, 1e7 + 1}).Distance({1e7 + 3, 1e7 + 1}), 1e-8);
}

TEST(StreightLine2D, ComparesDirections) {
  const StreightLine2D right({0, 0}, Point2D(10, 0)), up({0, 0}, Point2D(0, 10));
  EXPECT_EQ(right.GetDirrection({0, 1}), Directions::Counterclockwise);
  EXPECT_EQ(right.GetDirrection({0, -1}), Directions::Clockwise);
  EXPECT_EQ(right.GetDirrection({20, 0}), Directions::Unknown);
  // Angles are measured clockwise from this line to the other, so going from right to up takes 270
  // degrees and the way back 90.
  EXPECT_EQ(right.GetAngle(up), 270);
  EXPECT_EQ(up.GetAngle(right), 90);
  EXPECT_EQ(up.GetAngle(up), 0);
  EXPECT_EQ(right.Normal(), Vector2D(0, -1));
  auto isParallel = [](Point2D a, Point2D b) {
    return StreightLine2D({0, 0}, a).IsParallel(StreightLine2D({0, 0}, b), 1);
  };
  EXPECT_TRUE(isParallel({3, 100}, {4, -50})) << "both steep";
  EXPECT_TRUE(isParallel({10, 10}, {10, -10})) << "mirrored";
  EXPECT_FALSE(isParallel({10, 0}, {4, 100}));
  EXPECT_FALSE(isParallel({100, 0}, {100, 3}));
}

TEST(StreightLine2D, CutsAreas) {
  const StreightLine2D up({5, -5}, Point2D(5, 15));
  Area area(0, 0, 10, 10);
  area.Subtract(Area(1, 1, 2, 2));
  area.Subtract(Area(4, 4, 3, 3));
  // The direction names the side that is cut away. Left of the upward line is counterclockwise, so
  // passing that keeps the part from x = 5 to x = 10.
  const Area right = up.CutArea(area, Directions::Counterclockwise), left = up.CutArea(area, Directions::Clockwise);
  EXPECT_EQ(right.GetBounds(), Rectangle2D(5, 0, 5, 10));
  EXPECT_EQ(left.GetBounds(), Rectangle2D(0, 0, 5, 10));
  EXPECT_TRUE(right.Contains(8, 5));
  EXPECT_FALSE(right.Contains(6, 5)) << "the hole that was cut";
  EXPECT_FALSE(left.Contains(2, 2)) << "the hole that was not";

  GeneralPath arch;
  arch.MoveTo(0, 0);
  arch.QuadTo(5, 20, 10, 0);
  // CutAreaKeepSmooth retains the curve of the arch, while CutArea turns it into straight edges.
  EXPECT_FALSE(up.CutAreaKeepSmooth(Area(arch), Directions::Clockwise).IsPolygonal());
  EXPECT_TRUE(up.CutArea(Area(arch), Directions::Clockwise).IsPolygonal());
}

TEST(Area, MeetsLines) {
  Area area(0, 0, 10, 10);
  area.Subtract(Area(4, 4, 2, 2));
  EXPECT_TRUE(Intersects(area, LineN<Float2>({5, -5}, {0, 1})));
  EXPECT_FALSE(Intersects(area, LineN<Float2>({20, 0}, {0, 1})));
  // One point beyond each side of the square, so that every outer edge is crossed once.
  for (const Float2& outside : {Float2(5, -5), {15, 5}, {5, 15}, {-5, 5}})
    EXPECT_TRUE(Intersects(area, LineSegment({2, 2}, outside))) << outside.ToString();
  // The segment ends within the hole from 4 to 6, so it crosses an edge of the hole but not the
  // outer outline.
  EXPECT_FALSE(Intersects(area, LineSegment({2, 2}, {5, 5}))) << "only that of the hole";
}

TEST(Line2DCollection, IsARingOfLines) {
  Line2DCollection lines = Rectangle2D(0, 0, 10, 20).ToLines();
  // Neighbours wrap around: after the last line comes the first. An empty ring has none and gives
  // a null pointer.
  EXPECT_EQ(lines.GetNext(3), &lines[0]);
  EXPECT_EQ(lines.GetPrev(0), &lines[3]);
  EXPECT_EQ(Line2DCollection().GetNext(0), nullptr);
  EXPECT_EQ(lines.ToGeneralPath().GetBounds(), Rectangle2D(0, 0, 10, 20));
  // Part of a side is enough: this piece lies on the right side, x = 10, while the next one leaves
  // it.
  EXPECT_TRUE(lines.ContainsLine({10, 3, 10, 5}));
  EXPECT_FALSE(lines.ContainsLine({10, 3, 9, 5}));
  // The left side is 4 away, the right side 6, the bottom 9 and the top 11.
  EXPECT_EQ(lines.GetDistanceToPoint({4, 9}), 4);
  EXPECT_TRUE(std::isnan(Line2DCollection().GetDistanceToPoint({4, 9})));
}

TEST(Line2DCollection, SortsAndCleans) {
  Line2DCollection lines{{0, 1, 9, 1}, {0, 5, 9, 5}, {3, 3, 3, 3}, {0, 3, 9, 3}, {0, 0, 0.09, 0}};
  lines.SortByDistanceToPoint({0, 0});
  EXPECT_EQ(lines[0].Y1, 5) << "the farthest first";
  EXPECT_EQ(lines[1].Y1, 3);
  // Tells the long line at y = 3 from the point (3, 3). By distance alone that point, about 4.24
  // away, would come second, but lines without length go to the end.
  EXPECT_EQ(lines[1].X2, 9);
  EXPECT_EQ(lines[4].X1, 3) << "no line at all";
  // Distances to a NaN point are NaN too, and those can't be put in order.
  EXPECT_THROW(lines.SortByDistanceToPoint(Point2D::NaN()), ArgumentError);
  lines.RemoveZeroLengthLines();
  // The line of length 0.09 counts as having no length and goes together with the point (3, 3).
  EXPECT_EQ(lines.size(), 3u);
}

TEST(Segment2D, CrossesOthers) {
  struct Case {
    Segment2D A, B;
    bool WithEnds, WithoutEnds;
  };
  // Touching at an end counts only with the flag. Overlapping segments on one line have no single
  // crossing and give false either way. The result must not depend on which segment asks.
  for (const auto& [a, b, withEnds, withoutEnds] : std::initializer_list<Case>{
           {{0, 0, 10, 0}, {5, -5, 5, 5}, true, true},
           {{0, 0, 10, 0}, {10, -5, 10, 5}, true, false},
           {{0, 0, 10, 0}, {11, -5, 11, 5}, false, false},
           {{0, 0, 10, 0}, {5, 0, 15, 0}, false, false},  // on one line
           {{0.1, 0.3, 7.7, 0.3}, {2.9, -1.1, 3.1, 5.7}, true, true},
       }) {
    EXPECT_EQ(a.CrossedWith(b, true), withEnds) << a.ToString() << ", " << b.ToString();
    EXPECT_EQ(a.CrossedWith(b, false), withoutEnds) << a.ToString() << ", " << b.ToString();
    EXPECT_EQ(b.CrossedWith(a, false), withoutEnds) << b.ToString() << ", " << a.ToString();
  }
}

TEST(Segment2D, MeetsCircles) {
  // Of the two crossings at x = -5 and x = 5 the later one along the segment is returned. The
  // radius is given squared.
  EXPECT_EQ(Segment2D::GetIntersectionWithCircle({0, 0}, 25, {-10, 0}, {10, 0}), Point2D(5, 0));
  EXPECT_TRUE(Segment2D::GetIntersectionWithCircle({0, 0}, 25, {-10, 6}, {10, 6}).IsNaN());
  auto meets = [](Point2D p1, Point2D p2) {
    return Segment2D::HasIntersectionWithCircle(0, 0, 25, p1.X, p1.Y, p2.X, p2.Y);
  };
  EXPECT_TRUE(meets({-10, 0}, {10, 0}));
  EXPECT_TRUE(meets({-6, 0}, {1, 0})) << "in, and past the middle";
  EXPECT_TRUE(meets({1, 0}, {6, 0})) << "out";
  // The circle is meant as a curve, not a disc, so a segment wholly inside doesn't meet it.
  EXPECT_FALSE(meets({-4, 0}, {4, 0})) << "inside";
  EXPECT_FALSE(meets({-10, 0}, {-6, 0}));
  EXPECT_TRUE(meets({5, 0}, {5, 0.001})) << "nearly a point";
}

TEST(Segment2DCollection, IsAClosedChain) {
  Segment2DCollection chain{{0, 0, 10, 0}, {10, 0, 10, 10}, {10, 10, 0, 10}};
  // The last segment ends at (0, 10), and the area closes the gap back to (0, 0).
  EXPECT_EQ(chain.ToArea().GetBounds(), Rectangle2D(0, 0, 10, 10));
  EXPECT_EQ(chain.GetNext(2), &chain[0]);
  EXPECT_EQ(chain.GetPrevious(0), &chain[2]);
  // Wrapping applies to the last valid index, 2; an index past the end gives a null pointer.
  EXPECT_EQ(chain.GetNext(3), nullptr);
  chain.Transform(AffineTransform::GetScaleInstance(2, 2));
  EXPECT_EQ(chain[0].Length(), 20);
  EXPECT_EQ(chain.Bounds(), Rectangle2D(0, 0, 20, 20));
  EXPECT_TRUE(std::isnan(Segment2DCollection().Bounds().X));
}

}  // namespace
}  // namespace tessor::Geom2D
