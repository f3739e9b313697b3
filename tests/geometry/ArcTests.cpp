/*
 * Tests circular arcs and the tools that build, cross and compare them. Angles are in degrees and
 * grow against the y axis: in a frame with its centre at (5, 5) and radius 5, 0 is at (10, 5) and
 * 90 at (5, 0). A negative extent runs the other way round. The tests share one constant quarter
 * arc and copy it before editing, so no test depends on another.
 */
#include "geometry/GeometryErrors.h"
#include "geometry/shapes/AffineTransform.h"
#include "geometry/shapes/Arc2D.h"
#include "geometry/shapes/CubicCurve2D.h"
#include "geometry/shapes/Rectangle2D.h"
#include "geometry/shapes/tools/ArcTools.h"

#include <gtest/gtest.h>

namespace tessor::Geom2D {
namespace {

const Rectangle2D Frame(0, 0, 10, 10);
const Arc2D Quarter(Frame, 0, 90, Arc2DType::Open);  // from (10, 5) to (5, 0)

void ExpectNear(const Point2D& actual, const Point2D& expected) {
  EXPECT_TRUE(actual.Equals(expected, 1e-6)) << actual.ToString() << " instead of " << expected.ToString();
}

// Expects an open arc; the angles may be off by rounding, and start and extent are compared as
// stored, so 270 would not pass for -90.
void ExpectArc(const Arc2D& arc, const Rectangle2D& frame, double start, double extent) {
  EXPECT_EQ(arc.GetFrame(), frame) << arc.ToString();
  EXPECT_NEAR(arc.Start, start, 1e-6);
  EXPECT_NEAR(arc.Extent, extent, 1e-6);
  EXPECT_EQ(arc.GetArcType(), Arc2DType::Open);
}

TEST(Arc2D, RunsAgainstY) {
  ExpectNear(Quarter.GetStartPoint(), {10, 5});
  ExpectNear(Quarter.GetEndPoint(), {5, 0});
  ExpectNear(Quarter.GetCenterPointOnArc(), {5 + 5 * M_SQRT1_2, 5 - 5 * M_SQRT1_2});
  // A cubic follows a quarter circle closely when its control points lie about 0.5523 of the
  // radius along the tangents, here 5 * 0.5522847 = 2.7614237.
  ExpectNear(Quarter.GetFirstControlPoint(), {10, 5 - 2.7614237});
  ExpectNear(Quarter.GetLastControlPoint(), {5 + 2.7614237, 0});
  ExpectNear(Quarter.GetN1().GetPoint(), {-1, 0});
  ExpectNear(Quarter.GetN2().GetPoint(), {0, -1});
  EXPECT_EQ(Quarter.GetBounds2D(), Rectangle2D(5, 0, 5, 5));
  EXPECT_EQ(Arc2D(Frame, 45, 90, Arc2DType::Pie).GetBounds2D().Height, 5) << "from the centre to the top";
  // An arc built from its type alone has no control point to give and throws, so it must be given
  // a shape first.
  EXPECT_THROW(Arc2D(Arc2DType::Open).GetFirstControlPoint(), InternalError);
}

// The start belongs to the arc and the end does not, so arcs laid end to end share no angle.
// Angles are compared modulo a full turn, which makes -45 and 315 the same, and an extent beyond
// 360 either way covers the whole circle.
TEST(Arc2D, ContainsItsStartButNotItsEnd) {
  EXPECT_TRUE(Quarter.ContainsAngle(0));
  EXPECT_FALSE(Quarter.ContainsAngle(90));
  const Arc2D backwards(Frame, 0, -90, Arc2DType::Open);
  EXPECT_TRUE(backwards.ContainsAngle(-45));
  EXPECT_TRUE(backwards.ContainsAngle(315));
  EXPECT_FALSE(backwards.ContainsAngle(45));
  EXPECT_TRUE(Arc2D(Frame, 0, -400, Arc2DType::Open).ContainsAngle(77));
}

TEST(Arc2D, IsAPathOfQuarters) {
  // Writes one letter per path segment, using the segment kind as an index into the string, so the
  // letters must stay in the order of that enumeration. Six coordinates are enough for a cubic,
  // the longest segment.
  auto kinds = [](double extent, Arc2DType type) {
    std::string letters;
    for (auto path = Arc2D(Frame, 0, extent, type).GetPathIterator(nullptr); !path->IsDone(); path->Next()) {
      double coords[6];
      letters += "MLQCZ"[(int)path->CurrentSegment(coords)];
    }
    return letters;
  };
  // Each cubic covers at most 90 degrees, so 100 degrees take two. Beyond a full turn the path
  // stops at four. A pie adds a line to the centre before it closes, even with an extent of 0, and
  // a negative width gives an empty path.
  EXPECT_EQ(kinds(90, Arc2DType::Open), "MC");
  EXPECT_EQ(kinds(100, Arc2DType::Chord), "MCCZ");
  EXPECT_EQ(kinds(720, Arc2DType::Pie), "MCCCCLZ");
  EXPECT_EQ(kinds(0, Arc2DType::Pie), "MLZ");
  EXPECT_TRUE(Arc2D(0, 0, -1, 5, 0, 90, Arc2DType::Pie).GetPathIterator(nullptr)->IsDone());
}

TEST(Arc2D, EnclosesWhatItsTypeSays) {
  const Arc2D pie(Frame, 0, 90, Arc2DType::Pie), chord(Frame, 0, 90, Arc2DType::Chord);
  EXPECT_TRUE(pie.Contains(7, 3));
  EXPECT_FALSE(pie.Contains(3, 3));
  // The chord from (10, 5) to (5, 0) is the line x - y = 5. (7, 3) gives 4 and lies on the side of
  // the centre, whereas (8.5, 1.5) gives 7 and is still 4.95 from the centre, inside the circle.
  EXPECT_FALSE(chord.Contains(7, 3)) << "between the centre and the chord";
  EXPECT_TRUE(chord.Contains(8.5, 1.5));
  // All four corners of this rectangle lie in the pie, but the middle of its height, at y = 5, is
  // in the gap between -45 and 45 degrees. Testing the corners alone would accept it.
  EXPECT_FALSE(Arc2D(Frame, 45, 270, Arc2DType::Pie).Contains(6, 3, 0.5, 4)) << "across the missing wedge";
  EXPECT_TRUE(pie.Intersects(6, 4, 1, 10)) << "across a radius";
}

TEST(Arc2D, IsMadeFromPoints) {
  // The circle has its centre at (5, 0). Since y grows downwards, (5, 5) is at 270 degrees, so the
  // way from 180 to 360 through it is positive; through (5, -5) it is negative.
  ExpectArc(*Arc2D::ConstructArcBy3Points({0, 0}, {5, 5}, {10, 0}), {0, -5, 10, 10}, 180, 180);
  ExpectArc(*Arc2D::ConstructArcBy3Points({0, 0}, {5, -5}, {10, 0}), {0, -5, 10, 10}, 180, -180);
  // Three points on a line have no circle, and the result is empty; callers must test it before
  // use.
  EXPECT_FALSE(Arc2D::ConstructArcBy3Points({0, 0}, {5, 5}, {10, 10}));
  // The last of these points is almost in line with the ends, which makes a circle with a radius
  // of about 1000 and the arc its long way round.
  for (Point2D middle : {Point2D(3, 8), {-4, 1}, {0.5, -7}, {20, 0.1}}) {
    const auto arc = Arc2D::ConstructArcBy3Points({0, 0}, middle, {10, 0});
    ExpectNear(arc->GetStartPoint(), {0, 0});
    ExpectNear(arc->GetEndPoint(), {10, 0});
    EXPECT_NEAR(arc->Center().Distance(middle), arc->Radius(), 1e-9);
    // Works on a copy, because SetAngleStart is used only to turn the point into an angle.
    Arc2D toMiddle = *arc;
    toMiddle.SetAngleStart(middle);
    EXPECT_TRUE(arc->ContainsAngle(toMiddle.Start)) << "runs through " << middle.ToString();
  }
  // The third argument fixes the tangent at the start, here along x. In the next line the end lies
  // on that tangent itself, no circle fits, and an empty arc comes back.
  ExpectArc(Arc2D::ConstructArcBy2Points({0, 0}, {10, 10}, {-10, 0}, false), {-10, 0, 20, 20}, 90, -90);
  ExpectArc(Arc2D::ConstructArcBy2Points({0, 0}, {10, 0}, {-10, 0}, false), {}, 0, 0);

  Arc2D arc(Arc2DType::Open);
  // Rounds the corner at (0, 0) with radius 2: the centre is (2, 2), and the arc touches the two
  // legs 2 away from the corner.
  arc.SetArcByTangent({10, 0}, {0, 0}, {0, 10}, 2);
  ExpectArc(arc, {0, 0, 4, 4}, 90, 90);
  ExpectNear(arc.GetStartPoint(), {2, 0});
  ExpectNear(arc.GetEndPoint(), {0, 2});
}

TEST(Arc2D, IsEditedByItsEnds) {
  Arc2D arc = Quarter;
  arc.SetP2({0, 5});
  ExpectArc(arc, Frame, 0, 180);
  arc = Quarter;
  // (10, -2) is off the circle, so the centre has to move. The chord is 7 long and fits a radius
  // of 5; the later one of 52 does not, and the radius grows to half of it.
  arc.SetP2({10, -2});
  ExpectNear(arc.GetP1(), {10, 5});
  ExpectNear(arc.GetP2(), {10, -2});
  EXPECT_NEAR(arc.Radius(), 5, 1e-9) << "kept";
  EXPECT_LT(arc.Extent, 180);
  arc.SetP1({10, 50});
  EXPECT_NEAR(arc.Radius(), 26, 1e-9) << "too small for the chord";
  arc = Quarter;
  arc.MoveToVector({1, 2});
  ExpectArc(arc, {1, 2, 10, 10}, 0, 90);
}

// Each step works on the result of the one before. The mirroring reverses the extent, and the
// quarter turn takes the start from (20, -10) to (10, 20), which is -90 degrees, without touching
// the extent.
TEST(Arc2D, IsTransformedAsACircle) {
  Arc2D arc = Quarter;
  arc.ApplyTransformation(AffineTransform::GetScaleInstance(2, 2));
  ExpectArc(arc, {0, 0, 20, 20}, 0, 90);
  arc.ApplyTransformation(AffineTransform::GetScaleInstance(1, -1));
  ExpectArc(arc, {0, -20, 20, 20}, 0, -90);
  arc.ApplyTransformation(AffineTransform::GetRotateInstance(M_PI / 2));
  ExpectArc(arc, {0, 0, 20, 20}, -90, -90);
}

// A quarter circle of radius 1000 as a cubic, turned by the given number of quarters. Curves 0 and
// 1 meet at (0, 1000).
Ref<Shape> QuarterCurve(double turns) {
  const double k = 552.2847498307933;
  CubicCurve2D curve(1000, 0, 1000, k, k, 1000, 0, 1000);
  curve.ApplyTransformation(AffineTransform::GetRotateInstance(turns * M_PI / 2));
  return New<CubicCurve2D>(curve);
}

TEST(ArcTools, TurnCurvesIntoArcs) {
  const Ref<Shape> line = New<Line2D>(0, 0, 1000, 0), bow = New<CubicCurve2D>(0, 0, 0, 10, 10, -10, 10, 0),
                   peak = New<CubicCurve2D>(0, 0, 10, 500, 90, 500, 100, 0);
  // Five shapes become four: the two quarters join into one half circle. The order of the others
  // stays, and curves that fit no circle are passed on.
  const auto shapes = ShapeTools::ApproximateCubicCurvesWithArcs({line, QuarterCurve(0), QuarterCurve(1), bow, peak});
  ASSERT_EQ(shapes.size(), 4u);
  EXPECT_EQ(shapes[0], line);
  ExpectArc(*As<Arc2D>(shapes[1]), {-1000, -1000, 2000, 2000}, 0, -180);
  EXPECT_EQ(shapes[2], bow) << "no arc, and kept";
  EXPECT_EQ(shapes[3], peak) << "symmetric, but no circle";
}

TEST(ArcTools, FindCrossingsOfCircles) {
  // The arc covers one degree only, yet the crossings below lie all round it: these functions work
  // on the whole circle, with centre (10, 0) and radius 5.
  const Arc2D circle(5, -5, 10, 10, 0, 1, Arc2DType::Open);
  struct Case {
    StreightLine2D Line;
    Point2D P1, P2;
  };
  for (const Case& c : std::initializer_list<Case>{
           {{{10, 0}, Point2D(10, 1)}, {10, 5}, {10, -5}},
           {{{0, 3}, Point2D(1, 3)}, {14, 3}, {6, 3}},
           {{{15.0005, 7}, Point2D(15.0005, 1)}, {15.0005, 0.07071}, {15.0005, -0.07071}},  // just misses it
           {{{11, 1}, Point2D(10, 0)}, {10 + 5 * M_SQRT1_2, 5 * M_SQRT1_2}, {10 - 5 * M_SQRT1_2, -5 * M_SQRT1_2}},
       }) {
    Point2D p1, p2;
    ShapeTools::CalculateIntersectionPointsArcWithLine(c.Line, circle, p1, p2);
    EXPECT_TRUE(p1.Equals(c.P1, 1e-4) && p2.Equals(c.P2, 1e-4)) << p1.ToString() << p2.ToString();
  }
  Point2D p1, p2;
  ShapeTools::CalculateIntersectionPointsArcWithLine({{16, 0}, Point2D(16, 1)}, circle, p1, p2);
  EXPECT_TRUE(p1.IsNaN() && p2.IsNaN());

  // The second circle has its centre at (16, -5) and radius 10. Both points must lie at the right
  // distance from both centres.
  ShapeTools::CalculateIntersectionPointsArc2D(circle, {6, -15, 20, 20, 0, 1, Arc2DType::Open}, p1, p2);
  for (const Point2D& p : {p1, p2}) {
    EXPECT_NEAR(p.Distance({10, 0}), 5, 1e-9);
    EXPECT_NEAR(p.Distance({16, -5}), 10, 1e-9);
  }
  EXPECT_GT(p1.X, p2.X);
  ShapeTools::CalculateIntersectionPointsArc2D(circle, {100, 0, 2, 2, 0, 1, Arc2DType::Open}, p1, p2);
  EXPECT_TRUE(p1.IsNaN());
}

TEST(ArcTools, CompareLines) {
  using namespace ShapeTools;
  // Multiples of 90 count with a tolerance between 0.04 and 0.06 degrees, but 450, more than a
  // full turn, does not.
  for (double angle : {89.96, -270.04, 0.0, 360.04}) EXPECT_TRUE(IsStraigthAngle(angle)) << angle;
  for (double angle : {89.94, 450.0}) EXPECT_FALSE(IsStraigthAngle(angle)) << angle;
  EXPECT_TRUE(IsNumberCloseTo(1, 100, 0.1));
  EXPECT_FALSE(IsNumberCloseTo(100, 1, 0.1));
  EXPECT_FALSE(IsNumberCloseTo(-1, 1, 10));

  const Line2D line(0, 0, 10, 0);
  EXPECT_TRUE(AreLinesParallel(line, {20, 3, 0, 3}));
  EXPECT_FALSE(AreLinesParallel(line, {20, 3, 0, 3.1}));
  EXPECT_TRUE(AreLinesOrthogonal(line, {0, 7, 0, 3}));
  EXPECT_FALSE(AreLinesOrthogonal(line, line));
  EXPECT_EQ(GetDistanceBetweenParallelLines(line, {20, 3, 30, 3}), 3);
  EXPECT_TRUE(std::isnan(GetDistanceBetweenParallelLines(line, {5, 5, 5, 10})));
  // This one measures between the ends, not between endless lines: (13, 4) is 3 beyond the end
  // (10, 0) and 4 beside it, hence 5.
  EXPECT_EQ(GetDistanceBetweenLinesWithBoundPoints(line, {8, 3, 12, 3}), 3);
  EXPECT_EQ(GetDistanceBetweenLinesWithBoundPoints(line, {13, 4, 17, 4}), 5);
  EXPECT_TRUE(ExtendLineToFitRectangle({10, 10, 11, 11}, {0, 0, 100, 50}).Equals({0, 0, 50, 50}));
}

// The start and end of a whole circle are the same point, so an extent worked out from the
// transformed ends could round to 0. It must stay at exactly 360, and only a mirroring changes its
// sign.
TEST(Arc2D, AWholeCircleStaysWholeUnderATransform) {
  const AffineTransform turn = AffineTransform::GetRotateInstance(0.7).Translate(123.4, -56.7);
  for (int start = 0; start < 360; start += 5) {
    Arc2D circle(0, 0, 100, 100, start, 360, Arc2DType::Open);
    circle.ApplyTransformation(turn);
    EXPECT_EQ(circle.Extent, 360) << start;
    circle.ApplyTransformation(turn.Scale(-1, 1));
    EXPECT_EQ(circle.Extent, -360) << start;
  }
}

// Callers that pick one of the two crossings rely on their order. Circles at (0, 0) and (6, 0)
// with radius 5 meet at x = 3, y = ±4, and -4 comes first.
TEST(ArcTools, CirclesAlongAnAxisCrossAtTheSmallerCoordinateFirst) {
  auto circle = [](double x, double y) { return Arc2D(x - 5, y - 5, 10, 10, 0, 360, Arc2DType::Open); };
  Point2D p1, p2;
  ShapeTools::CalculateIntersectionPointsArc2D(circle(0, 0), circle(6, 0), p1, p2);
  EXPECT_TRUE(p1.Equals({3, -4}, 1e-9) && p2.Equals({3, 4}, 1e-9));
  ShapeTools::CalculateIntersectionPointsArc2D(circle(0, 0), circle(0, -6), p1, p2);
  EXPECT_TRUE(p1.Equals({-4, -3}, 1e-9) && p2.Equals({4, -3}, 1e-9));
}

}  // namespace
}  // namespace tessor::Geom2D
