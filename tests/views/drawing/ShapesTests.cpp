/*
 * Checks the geometry of the drawing shapes: what counts as a hit at a given tolerance, how far
 * the bounds reach, and how lines and arcs are cut into pieces. The hit test is a table of shapes,
 * points and tolerances over a few shared outlines, whose coordinates are chosen so that the
 * expected answers can be worked out by hand.
 */
#include "views/drawing/Shapes.h"

#include <gtest/gtest.h>

#include <cmath>

#include "utility/Errors.h"
#include "views/drawing/ShapeOutliner.h"

namespace tessor {
namespace {

const std::vector<Float2> Square{{0, 0}, {100, 0}, {100, 100}, {0, 100}};
// The point (50, 20) cuts a notch into the square, so (50, 50) lies within the bounds but outside
// the shape, and (50, 25) is outside yet close to the notch's tip.
const std::vector<Float2> Notched{{0, 0}, {100, 0}, {100, 100}, {50, 20}, {0, 100}};

PolygonShape WithHole() {
  PolygonShape shape(Square, {}, {});
  shape.Holes = {{{40, 40}, {60, 40}, {60, 60}, {40, 60}}};
  return shape;
}

// A quarter turn about the centre swaps the sides: 100 × 20 at (50, 50) covers x from 40 to 60 and
// y from 0 to 100.
Image TurnedImage() {
  Image image;
  image.Location = {50, 50};
  image.Scale = {100, 20};
  image.Rotation = Angle::FromDegrees(90);
  return image;
}

TEST(Shapes, ArePickedWhereTheyAreDrawnAndWithinTheTolerance) {
  const PolygonShape polygon(Notched, {}, {}), holed = WithHole();
  const AreaShape area(Area(10, 10, 80, 80), {}, {});
  const Path path(Notched, {});
  const Pie pie({0, 0}, 10, {}, {});
  const Image image = TurnedImage();
  const LineShape line(LineN<Float2>({0, 0}, {1, 0}), {});
  const struct {
    // Text() and TheGridShape() in the table are temporaries. They live as long as the table only
    // because this is an aggregate initialized with braces; with a constructor the references
    // would dangle.
    const IShape& Shape;
    Float2 Point;
    float Tolerance;
    bool IsHit;
  } cases[] = {
      {polygon, {10, 50}, 0, true},  {polygon, {50, 50}, 0, false}, {polygon, {50, 25}, 6, true},
      {polygon, {-3, 50}, 0, false}, {polygon, {-3, 50}, 4, true},  {path, {10, 50}, 0, true},
      {path, {50, -3}, 4, true},     {holed, {20, 20}, 0, true},    {holed, {50, 50}, 0, false},
      {pie, {14, 0}, 0, true},       {pie, {15, 0}, 0, false},      {pie, {15, 0}, 1, true},
      {image, {50, 95}, 0, true},    {image, {95, 50}, 0, false},   {area, {50, 50}, 0, true},
      {area, {92, 50}, 0, false},    {area, {92, 50}, 3, true},     {area, {94, 50}, 3, false},
      {line, {0, 0}, 10, false},     {Text(), {0, 0}, 10, false},   {TheGridShape(), {0, 0}, 10, false},
  };
  // The loop variable must stay a reference, because the message finds the number of the case from
  // its address within the array.
  for (const auto& c : cases)
    EXPECT_EQ(c.Shape.ContainsPoint(c.Point, c.Tolerance), c.IsHit)
        << "case " << &c - cases << " at " << c.Point.ToString();
}

TEST(Shapes, KnowTheirBounds) {
  // A polygon without points gives a default box, whereas text and the grid throw further down.
  const auto ofNothing = PolygonShape().GetBoundingRect();
  EXPECT_EQ(ofNothing, BoundingBoxN<Float2>());
  const auto ofPie = Pie({0, 0}, 10, {}, {}).GetBoundingRect();
  EXPECT_EQ(ofPie, BoundingBoxN<Float2>({-5, -5}, {5, 5}));
  const auto ofArea = AreaShape(Area(10, 10, 80, 80), {}, {}).GetBoundingRect();
  EXPECT_EQ(ofArea, BoundingBoxN<Float2>({10, 10}, {90, 90}));
  const auto ofImage = TurnedImage().GetBoundingRect();
  EXPECT_TRUE(ofImage.Minimum.EpsilonEquals({40, 0}, 1e-4f) && ofImage.Maximum.EpsilonEquals({60, 100}, 1e-4f))
      << ofImage.ToString();
  EXPECT_THROW(Text().GetBoundingRect(), InvalidOperationError);
  EXPECT_THROW(TheGridShape().GetBoundingRect(), InvalidOperationError);
}

TEST(ShapeOutliner, PairsLinesAndKnowsOnlyExactRectangles) {
  std::vector<Float2> points{{0, 0}, {10, 0}, {10, 5}, {0, 5}};
  // Points are taken in pairs, so four points make two separate lines, not a closed outline. Width
  // 2 puts the corners 1 to either side of the line, and an odd number of points is refused.
  const std::vector<Quad> lines = ShapeOutliner::OutlineLines(points, 2);
  ASSERT_EQ(lines.size(), 2u);
  EXPECT_EQ(lines[0], (Quad{{{0, 1}, {10, 1}, {10, -1}, {0, -1}}}));
  EXPECT_THROW(ShapeOutliner::OutlineLines(std::span(points).first(3), 2), ArgumentError);

  EXPECT_TRUE(ShapeOutliner::IsRectangle(points));
  points[0].X += 0.001f;
  EXPECT_FALSE(ShapeOutliner::IsRectangle(points));
}

TEST(ShapeHelper, ChoosesTheStepOfAnArcAndRefusesOneThatLeadsNowhere) {
  const auto arc = [](float step) { return ShapeHelper::TransformArcToLineSegments({}, 0, 80, {10, 10}, step); };
  // NaN asks for a step to be chosen. 80 / 22.5 is about 3.6, so the arc takes four segments and
  // five points. A step of 0 would never reach the end.
  EXPECT_EQ(arc(std::nanf("")).size(), 5u);  // by 22.5°
  EXPECT_THROW(arc(0), ArgumentError);
}

}  // namespace
}  // namespace tessor
