/*
 * Checks the numeric base of the curves: sides and distances of points, meeting segments, roots of
 * polynomials and halving of curves. Known cases with exact results stand beside random ones,
 * whose expected values are built first and then recovered by the solver. The generators have
 * fixed seeds, so that a failure can be repeated. Several tests let input and output share an
 * array, which the functions must keep supporting.
 */
#include "geometry/shapes/CurveMath.h"

#include <gtest/gtest.h>
#include <algorithm>
#include <cmath>
#include <random>
#include <vector>

#include "geometry/shapes/CubicCurve2D.h"
#include "geometry/shapes/QuadCurve2D.h"

namespace tessor::Geom2D {
namespace {

TEST(CurveMath, TellsTheSideOfAPoint) {
  // Points beside the line give -1 on the left and 1 on the right, with y upwards. On the line
  // itself 0 means within the segment, ends included; before the start it is -1 and past the end
  // 1.
  struct {
    double X, Y;
    int Side;
  } cases[] = {{5, 1, -1}, {5, -1, 1}, {0, 0, 0}, {5, 0, 0}, {10, 0, 0}, {-1, 0, -1}, {11, 0, 1}};
  for (auto& c : cases) EXPECT_EQ(RelativeCCW(0, 0, 10, 0, c.X, c.Y), c.Side) << c.X << ", " << c.Y;
}

TEST(CurveMath, SegmentsMeet) {
  EXPECT_TRUE(LinesIntersect(0, 0, 2, 2, 0, 2, 2, 0));
  EXPECT_TRUE(LinesIntersect(0, 0, 1, 0, 1, 0, 1, 5)) << "touching";
  EXPECT_TRUE(LinesIntersect(0, 0, 2, 0, 1, 0, 3, 0)) << "overlapping";
  EXPECT_FALSE(LinesIntersect(0, 0, 1, 0, 2, 0, 3, 0)) << "apart on one line";
}

TEST(CurveMath, MeasuresFromTheNearestPointOfASegment) {
  EXPECT_EQ(PtSegDist(0, 0, 10, 0, 5, 3), 3);
  // The nearest point is the end (0, 0), so the legs 3 and 4 give 5. PtLineDist takes the line as
  // infinite and gets 4 from the same kind of point.
  EXPECT_EQ(PtSegDist(0, 0, 10, 0, -3, 4), 5);
  EXPECT_EQ(PtSegDist(0, 0, 10, 0, 13, 4), 5);
  EXPECT_EQ(PtLineDist(0, 0, 10, 0, 13, 4), 4);
  // Two equal points define no line, so there is no distance to it.
  EXPECT_TRUE(std::isnan(PtLineDist(1, 1, 1, 1, 0, 0)));
}

// Rounding must not turn the distance of a point on the line into the root of a negative number.
TEST(CurveMath, PointsOnALineHaveADistance) {
  EXPECT_EQ(PtSegDist(0, 0, 1, 2, 0.3, 0.6), 0);
  std::mt19937 random(1);
  std::uniform_real_distribution<double> coordinate(-5000, 5000), part(0, 1);
  for (int i = 0; i < 10000; ++i) {
    double x1 = coordinate(random), y1 = coordinate(random), x2 = coordinate(random), y2 = coordinate(random);
    double t = part(random), x = x1 + t * (x2 - x1), y = y1 + t * (y2 - y1);
    // NaN is not less than anything, so these checks also fail on the root of a negative number.
    ASSERT_LT(PtSegDist(x1, y1, x2, y2, x, y), 1e-3);
    ASSERT_LT(PtLineDist(x1, y1, x2, y2, x, y), 1e-3);
  }
}

TEST(CurveMath, SolvesRecordedEquations) {
  // Coefficients start with the constant: {-4, 0, 1} is x² - 4. A count of -1 marks an equation
  // without x, whether or not it holds. Roots come in no sorted order, as 0.5 before 0.25 shows,
  // and a cubic with a leading 0 is solved as a quadratic.
  struct {
    std::vector<double> Coefficients;
    int Count;
    std::vector<double> Roots;
  } cases[] = {
      {{0, 0, 0}, -1, {}},         {{5, 0, 0}, -1, {}},
      {{-4, 0, 1}, 2, {-2, 2}},    {{1, -2, 1}, 2, {1, 1}},
      {{0, 0, 1}, 1, {0}},         {{1, 0, 1}, 0, {}},
      {{4, 2, 0}, 1, {-2}},        {{0.25, -1.5, 2}, 2, {0.5, 0.25}},
      {{-4, 0, 1, 0}, 2, {-2, 2}}, {{0, -1, 0, 1}, 3, {-1, 1, 0}},
      {{-1, 0, 0, 1}, 1, {1}},     {{0, 0, 0, 1}, 1, {0}},
      {{2, -3, 0, 1}, 1, {-2}},  // and a double root at 1
  };
  for (auto& c : cases) {
    std::vector<double> roots = c.Coefficients;  // the same array takes the roots
    int count = roots.size() == 3 ? SolveQuadratic(roots.data(), roots.data()) : SolveCubic(roots.data(), roots.data());
    ASSERT_EQ(count, c.Count);
    for (size_t i = 0; i < c.Roots.size(); ++i) EXPECT_DOUBLE_EQ(roots[i], c.Roots[i]);
  }
}

TEST(CurveMath, FindsTheRootsThatACubicIsMadeOf) {
  std::mt19937 random(2);
  std::uniform_real_distribution<double> root(-2, 3), factor(0.1, 1000);
  for (int i = 0; i < 10000; ++i) {
    double expected[] = {root(random), root(random), root(random)}, k = factor(random);
    if (i % 10 == 0) expected[0] = i % 20 == 0 ? 0 : 1;  // the ends of a curve
    std::sort(expected, expected + 3);
    auto [a, b, c] = expected;
    // Roots that nearly coincide are left out, because there a tiny rounding error changes their
    // number and costs many digits.
    if (b - a < 0.01 || c - b < 0.01) continue;
    // k(x - a)(x - b)(x - c) multiplied out, constant first: roots 1, 2, 3 with k = 1 give -6, 11,
    // -6, 1.
    double eqn[] = {-k * a * b * c, k * (a * b + a * c + b * c), -k * (a + b + c), k}, roots[3];
    ASSERT_EQ(SolveCubic(eqn, roots), 3);
    std::sort(roots, roots + 3);
    for (int r = 0; r < 3; ++r) ASSERT_NEAR(roots[r], expected[r], 1e-9) << "case " << i;
  }
}

// Flattening subdivides within one array: the left half is written in front of the right half, which overwrites the
// curve.
TEST(CurveMath, HalvesACurveInPlace) {
  double quad[10] = {0, 0, 0, 0, 0, 0, 1, 2, 2, 0};
  // The curve fills places 4 to 9. The left half goes to 0 to 5 and the right half to 4 to 9,
  // sharing the middle point (1, 1) at 4 and 5.
  QuadCurve2D::Subdivide(quad + 4, quad, quad + 4);
  EXPECT_EQ(std::vector(quad, quad + 10), (std::vector<double>{0, 0, 0.5, 1, 1, 1, 1.5, 1, 2, 0}));

  const double cubic[] = {0, 0, 0, 8, 8, 8, 8, 0};
  double left[8], right[8];
  // A null pointer leaves out the half that isn't wanted.
  CubicCurve2D::Subdivide(cubic, left, nullptr);
  CubicCurve2D::Subdivide(cubic, nullptr, right);
  EXPECT_EQ(std::vector(left, left + 8), (std::vector<double>{0, 0, 0, 4, 2, 6, 4, 6}));
  EXPECT_EQ(std::vector(right, right + 8), (std::vector<double>{4, 6, 6, 6, 8, 4, 8, 0}));
  // Both control points are 8 away from the chord, and the square of that is 64.
  EXPECT_EQ(CubicCurve2D::GetFlatnessSq(cubic), 64);
}

}  // namespace
}  // namespace tessor::Geom2D
