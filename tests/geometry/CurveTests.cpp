/*
 * Checks quadratic and cubic segments as objects, and the spline functions that evaluate,
 * integrate and offset them. Arch and Vault are small enough to work out by hand, while
 * QuarterOfCircle has a known radius against which offsets can be measured. Halving a curve serves
 * as a second way to its middle point and direction there, so the evaluation is checked against
 * it. Normals and positive offsets both point to the right of the direction of travel, with y
 * upwards.
 */
#include "geometry/shapes/AffineTransform.h"
#include "geometry/shapes/CubicCurve2D.h"
#include "geometry/shapes/Line2D.h"
#include "geometry/shapes/QuadCurve2D.h"
#include "geometry/shapes/Rectangle2D.h"
#include "geometry/shapes/tools/Splines.h"

#include <gtest/gtest.h>

namespace tessor::Geom2D {
namespace {

const QuadCurve2D Arch(0, 0, 5, 10, 10, 0);            // up to (5, 5)
const CubicCurve2D Vault(0, 0, 0, 10, 10, 10, 10, 0);  // up to (5, 7.5)
// With control points this far along the tangents, a cubic closely follows a quarter of a circle
// of radius 1000.
const double K = 552.2847498307933;
const CubicCurve2D QuarterOfCircle(1000, 0, 1000, K, K, 1000, 0, 1000);

TEST(QuadCurve2D, IsASegmentWithAControlPoint) {
  EXPECT_EQ(Arch.ToString(), "Quard{(0; 0) - (5; 10) - (10; 0)}");
  EXPECT_EQ(Arch.GetBounds(), Rectangle2D(0, 0, 10, 10)) << "of the control point too";
  // The curve is to pass through (5, 5) halfway, so the control point is twice that point less the
  // middle of the ends: (10, 10) - (5, 0) = (5, 10).
  EXPECT_TRUE(QuadCurve2D::FindControlPoint({0, 0}, {5, 5}, {10, 0}).Equals({5, 10}, 1e-12));
  const QuadCurve2D corner(0, 0, 10, 0, 10, 10);
  EXPECT_EQ(corner.GetN1(), Vector2D(0, -1));
  EXPECT_EQ(corner.GetN2(), Vector2D(1, 0));
  QuadCurve2D left = Arch, right;
  // The left half is written over the curve being halved, so its points must be read before they
  // are replaced.
  left.Subdivide(left, right);
  EXPECT_EQ(left.ToString(), "Quard{(0; 0) - (2.5; 5) - (5; 5)}");
  EXPECT_EQ(right.ToString(), "Quard{(5; 5) - (7.5; 5) - (10; 0)}");
  left.MoveToVector({1, 2});
  EXPECT_EQ(left.ToString(), "Quard{(1; 2) - (3.5; 7) - (6; 7)}");
  left.ApplyTransformation(AffineTransform::GetScaleInstance(2, 1));
  EXPECT_EQ(left.ToString(), "Quard{(2; 2) - (7; 7) - (12; 7)}");
}

TEST(CubicCurve2D, IsASegmentWithTwoControlPoints) {
  EXPECT_EQ(Vault.ToString(), "Cubic{(0; 0) - (0; 10) - (10; 10) - (10; 0)}");
  // The inner points are met at one third and two thirds of the way. With control points at height
  // 1.5 the curve is at 1.5 * 2 / 3 = 1 there.
  const auto controls = CubicCurve2D::FindControlPoints({0, 0}, {1, 1}, {2, 1}, {3, 0});
  EXPECT_TRUE(controls[0].Equals({1, 1.5}, 1e-12));
  EXPECT_TRUE(controls[1].Equals({2, 1.5}, 1e-12));
  const CubicCurve2D hook(0, 0, 10, 0, 10, 10, 0, 10);
  EXPECT_EQ(hook.GetN1(), Vector2D(0, -1));
  EXPECT_EQ(hook.GetN2(), Vector2D(0, 1));
  CubicCurve2D left, right;
  Vault.Subdivide(left, right);
  EXPECT_EQ(left.GetP2(), Point2D(5, 7.5));
  right.MoveToVector({1, 2});
  EXPECT_EQ(right.ToString(), "Cubic{(6; 9.5) - (8.5; 9.5) - (11; 7) - (11; 2)}");
  EXPECT_EQ(Vault.GetFlatness(), 10);
}

TEST(Splines, TellThePointAndTheDirectionAtAnyPlace) {
  EXPECT_EQ(LineSpline::GetPoint({0, 1, 10, 5}, 0.25), Point2D(2.5, 2));
  // The derivative is the whole way from start to end, not a unit vector.
  EXPECT_EQ(LineSpline::GetDerivative({0, 1, 10, 5}, 0.25), Vector2D(10, 4));
  QuadCurve2D lower, upper;
  Arch.Subdivide(lower, upper);
  EXPECT_EQ(QuadSpline::GetPoint(Arch, 0.5), lower.GetP2());
  CubicCurve2D left, right;
  Vault.Subdivide(left, right);
  EXPECT_EQ(CubicSpline::GetPoint(Vault, 0.5), left.GetP2());
  EXPECT_EQ(CubicSpline::GetDerivative(Vault, 0.5), Vector2D(right.GetP1(), right.GetCtrlP1()) * 6)
      << "three times the way to the control point, and twice as quick on the whole curve";
}

TEST(Splines, IntegrateAlongSegments) {
  // The integral is the area between the segment and the x axis, negative when the segment runs
  // towards smaller x.
  EXPECT_EQ(LineSpline::CalculateIntegral({0, 1, 10, 1}), 10);
  EXPECT_EQ(LineSpline::CalculateIntegral({10, 1, 0, 1}), -10);
  EXPECT_NEAR(QuadSpline::CalculateIntegral(Arch), 10 * 5 * 2.0 / 3, 1e-12) << "two thirds of its box";
  EXPECT_NEAR(CubicSpline::CalculateIntegral({0, 2, 4.0 / 3, 2, 8.0 / 3, 2, 4, 2}), 8, 1e-12);
  // The quarter runs from x = 1000 back to 0, hence the minus. The tolerance leaves room for the
  // cubic not being an exact circle.
  EXPECT_NEAR(CubicSpline::CalculateIntegral(QuarterOfCircle), -M_PI / 4 * 1e6, 300);
}

// Expects the points of the flattened outline to be `radius` away from the centre.
void ExpectRing(const Shape& outline, double radius) {
  for (auto path = outline.GetPathIterator(nullptr, 0.1); !path->IsDone(); path->Next()) {
    // A flattened outline consists of moves and lines, so two numbers hold a segment.
    double coords[2];
    path->CurrentSegment(coords);
    EXPECT_NEAR(std::hypot(coords[0], coords[1]), radius, 1);
  }
}

TEST(Splines, MoveSegmentsSideways) {
  EXPECT_EQ(LineSpline::GetOutline({0, 0, 10, 0}, 2).ToString(), "(0; -2 -> 10;-2)");
  EXPECT_EQ(As<CubicCurve2D>(CubicSpline::GetOutline(QuarterOfCircle, 0))->ToString(), QuarterOfCircle.ToString());
  // The quarter is travelled counterclockwise, so the right side is the outer one: 100 widens the
  // radius to 1100 and -100 narrows it to 900.
  ExpectRing(*CubicSpline::GetOutline(QuarterOfCircle, 100, 0.01), 1100);
  ExpectRing(*CubicSpline::GetOutline(QuarterOfCircle, -100, 0.01), 900);
  EXPECT_EQ(As<QuadCurve2D>(QuadSpline::GetOutline({0, 0, 5, 0, 10, 0}, 2))->ToString(),
            "Quard{(0; -2) - (5; -2) - (10; -2)}")
      << "straight, with tangents that don't cross";

  const auto arch = QuadSpline::GetOutline({0, 0, 500, 1000, 1000, 0}, 100);
  for (double x : {200.0, 400.0, 500.0, 700.0}) {
    // x grows evenly with the parameter t, x = 1000t, and the height is 2t(1 - t) * 1000, which
    // makes 500 in the middle.
    const double y = 2 * x * (1000 - x) / 1000;  // on the curve
    EXPECT_NEAR(arch->GetDistanceFromPoint({x, y}), 100, 5);
  }
  // Start and end coincide, so the chord gives no direction. The curve itself rises to 75, and its
  // outline must not shrink to a point.
  const CubicCurve2D loop(0, 0, 100, 100, -100, 100, 0, 0);
  EXPECT_GT(CubicSpline::GetOutline(loop, 5)->GetBounds().Height, 70) << "starts where it ends";
}

}  // namespace
}  // namespace tessor::Geom2D
