/*
 * Infinite lines, segments and rays are crossed with each other and with rectangles, mostly at the
 * places where rounding decides: nearly parallel lines, corners, ends and edges. Fixed cases state
 * the exact result, and sweeps over angles and random lines check that results lie on the lines
 * they came from. Lines need a usable direction before anything else works, so that rule is tested
 * first. A miss is reported as an empty optional, as NaN or by an exception, depending on the
 * method.
 */
#include <gtest/gtest.h>

#include "math/primitives/BoundingBoxN.h"
#include "math/primitives/LineExtensions.h"
#include "math/primitives/RayExtensions.h"
#include "math/vectors/Angle.h"

namespace tessor {
namespace {

using Line = LineN<Float2>;

TEST(Line, NeedsADirection) {
  // A length of 1e-5 is still refused and 2e-5 is accepted; the direction then has length 1,
  // however short the input was.
  EXPECT_THROW(Line({0, 0}, {1e-5f, 0}), UnknownAlgorithmProblemException);
  EXPECT_EQ(Line({0, 0}, {2e-5f, 0}).Direction, Float2(1, 0));
  EXPECT_FALSE(Line::TryMakeFromPoints({1, 1}, {1, 1.5f}, 0.5f));
  try {
    Line({0, 0}, {0, 0});
  } catch (const Error& error) {
    // The text is compared character by character, with its spelling and the blank at its end.
    EXPECT_STREQ(error.what(), "Algorithm problem exception occured. var epsilon = 0; ");
  }
}

// In float arithmetic the cosine of 90° comes out near -4e-8 and not as 0, so these results need
// more than a plain sine and cosine.
TEST(Line, QuarterTurnsAreExact) {
  EXPECT_EQ(Line::FromAngleAndPoint(Angle::FromDegrees(90), {3, 4}).Direction, Float2(0, 1));
  EXPECT_EQ(Line::FromAngleAndPoint(Angle::FromDegrees(-90), {3, 4}).Direction, Float2(0, -1));
  EXPECT_EQ(Line::FromAngleAndPoint(Angle::FromDegrees(-180), {3, 4}).Direction, Float2(-1, 0));
}

TEST(Line, KnowsItsSides) {
  Line line({0, 0}, {1, 0});
  // Y grows downwards in this naming: for a line running to the right, a larger Y is Down. A
  // positive shift moves the line to the Up side.
  EXPECT_EQ(GetLineSide(line, {0, 1}), LineSide::Down);
  EXPECT_EQ(GetLineSide(line, {0, -1}), LineSide::Up);
  EXPECT_EQ(GetLineSide(line, {5, 0}), LineSide::OnTheLine);
  EXPECT_EQ(Shift(line, 2).Start, Float2(0, -2));
  // The offset across the line is ignored: from Y 1 to Y 5 along (0, 1) gives 4, although the
  // point lies 6 to the side.
  EXPECT_EQ(Line({1, 1}, {0, 1}).TForPoint({7, 5}, 1e-5f), 4);
  // The start slides along the line to X = 0, here two steps back from (2, 3), so equal lines get
  // equal starts.
  EXPECT_EQ(Line({2, 3}, {1, 1}).Normalize(1e-5f).Start, Float2(0, 1));
}

TEST(Line, IntersectionsLieOnBothLines) {
  for (int i = 0; i < 1000; i++) {
    Line a(Float2::MakeRandom() * 5000, Float2::MakeRandom() - Float2(0.5f));
    Line b(Float2::MakeRandom() * 5000, Float2::MakeRandom() - Float2(0.5f));
    // Directions have length 1, so this skips lines less than about 6° apart, whose crossing may
    // be so far away that rounding exceeds the limit of 0.05.
    if (std::abs(Float2::ScalarCross(a.Direction, b.Direction)) < 0.1f) continue;
    Float2 crossing = GetIntersection(a, b, 1e-6f);
    EXPECT_LT(DistanceTo(a, crossing), 0.05f);
    EXPECT_LT(DistanceTo(b, crossing), 0.05f);
  }
}

TEST(Line, NearlyParallelWallsMeetAtTheirCornerWhicheverWayTheyRun) {
  // The next float above 1000 is about 0.00006 higher, so over 3000 the slope is some 2e-8. That
  // is far below the tolerance of 1e-6, and the walls count as parallel although they share a
  // corner.
  float aStepAbove = std::nextafter(1000.0f, 2000.0f);
  Line level1 = Line::FromPoints({0, 1000}, {3000, 1000}), level2 = Line::FromPoints({3000, 1000}, {6000, aStepAbove});
  // Parallel lines that coincide still give a point, the start of the second line in each of these
  // cases. Shifted by 1 they have nothing in common.
  EXPECT_EQ(TryGetIntersection(level1, level2, 1e-6f), Float2(3000, 1000));
  EXPECT_EQ(TryGetIntersection(level1, Shift(level2, 1), 1e-6f), std::nullopt);
  Line upright1 = Line::FromPoints({1000, 0}, {1000, 3000});
  Line upright2 = Line::FromPoints({1000, 3000}, {aStepAbove, 6000});
  EXPECT_EQ(TryGetIntersection(upright1, upright2, 1e-6f), Float2(1000, 3000));
  EXPECT_EQ(TryGetIntersection(upright1, Shift(upright2, 1), 1e-6f), std::nullopt);
  EXPECT_EQ(TryGetIntersection(level1, Line({7, 1000}, {-1, 0}), 1e-6f), Float2(7, 1000)) << "the same line";
  // GetIntersection throws where TryGetIntersection would return nothing.
  EXPECT_THROW(GetIntersection(level1, Shift(level1, 1), 1e-6f), UnknownAlgorithmProblemException);
}

TEST(Line, IsCutOffByARectangle) {
  BoundingBoxN<Float2> box({0, 0}, {10, 10});
  // The order of the ends is part of the expectation and doesn't follow the direction of the line:
  // the one running from (3, 50) towards smaller Y still starts at (3, 0). A line along the edge
  // at X = 10 counts as cutting the box, and one at X = 11 doesn't.
  struct {
    Line Infinite;
    std::optional<LineSegment> Expected;
  } cases[] = {
      {Line({3, 50}, {0, -1}), LineSegment({3, 0}, {3, 10})},
      {Line({10, 50}, {0, -1}), LineSegment({10, 0}, {10, 10})},
      {Line({11, 50}, {0, -1}), std::nullopt},
      {Line({-5, 4}, {1, 0}), LineSegment({0, 4}, {10, 4})},
      {Line({5, 0}, {1, 1}), LineSegment({10, 5}, {5, 0})},
      {Line({3, 3}, {1, 1}), LineSegment({0, 0}, {10, 10})},
      {Line({20, 0}, {1, 1}), std::nullopt},
  };
  for (const auto& [line, expected] : cases) {
    auto cut = GetRectangleIntersection(line, box, 1e-5f);
    ASSERT_EQ(cut.has_value(), expected.has_value()) << line.Start.ToString();
    if (!cut) continue;
    EXPECT_TRUE(cut->Start.EpsilonEquals(expected->Start, 1e-4f)) << cut->Start.ToString();
    EXPECT_TRUE(cut->End.EpsilonEquals(expected->End, 1e-4f)) << cut->End.ToString();
  }
}

TEST(Line, CrossesARectangleAtAnyAngle) {
  const BoundingBoxN<Float2> box({-1010, -1000}, {5000, 4000});
  for (const Float2 inside : {Float2(2000, 1500), Float2(-333.3f, 3777.7f), Float2(4999, -999)}) {
    for (int i = 0; i < 720; i++) {
      const float lean = 0.03f;  // as of a wall drawn by hand, which is hardly ever exactly upright
      // Even rounds take whole degrees and odd ones lean by 0.03°: round 180 gives 90° and round
      // 181 gives 90.03°. Nearly upright lines have a huge slope, which enlarges rounding errors.
      const float degrees = float(i / 2) + (i % 2 ? lean : 0);
      const Line line = Line::FromAngleAndPoint(Angle::FromDegrees(degrees), inside);
      const auto cut = GetRectangleIntersection(line, box, 1e-3f);
      // The line passes through a point inside the box, so it has to be cut at every angle.
      ASSERT_TRUE(cut) << degrees;
      EXPECT_LT(cut->DistanceTo(inside), 0.01f) << degrees;
      EXPECT_LT(DistanceTo(line, cut->Start) + DistanceTo(line, cut->End), 0.01f) << degrees;
    }
  }
  for (int i = 1; i < 200; i++) {
    const BoundingBoxN<Float2> other({-10.1f * float(i), -1000}, {5000, 33.3f * float(i)});
    // A line through two corners meets two sides at once at each end. Rounding may put those
    // crossings just outside the box, and the tolerance has to keep them.
    const auto cut = GetRectangleIntersection(Line::FromPoints(other.Minimum, other.Maximum), other, 1e-3f);
    ASSERT_TRUE(cut) << "from corner to corner, " << i;
    EXPECT_NEAR(cut->Length(), other.GetDimensions().Length(), 0.1f) << i;
  }
}

TEST(Line, SortsPointsAlongItself) {
  std::vector<Float2> points{{0, 5}, {3, 1}, {-2, 3}};
  // Along (0, -1) the position is -Y, so the points stand at -5, -1 and -3 and the middle one
  // moves to the end.
  SortAlongLine(points, Line({0, 0}, {0, -1}));
  EXPECT_EQ(points, (std::vector<Float2>{{0, 5}, {-2, 3}, {3, 1}}));
}

TEST(Segment, CrossesAndTouches) {
  LineSegment level({0, 0}, {2, 0}), upright({2, 0}, {2, 2});
  EXPECT_TRUE(LineSegment({0, 0}, {2, 2}).IntersectsWith(LineSegment({0, 2}, {2, 0})));
  // Sharing an end is no crossing for IntersectsWith, while TryGetLineSegmentIntersection does
  // return the shared point.
  EXPECT_FALSE(level.IntersectsWith(upright));
  EXPECT_EQ(level.TryGetLineSegmentIntersection(upright), Float2(2, 0));
  EXPECT_EQ(level.TryGetLineSegmentIntersection(level.Shift({0, 1})), std::nullopt);
  BoundingBoxN<Float2> box({0, 0}, {10, 10});
  // Only crossing the outline counts, so a segment wholly within the box doesn't intersect it.
  EXPECT_FALSE(LineSegment({1, 1}, {2, 2}).IntersectsWith(box)) << "inside";
  EXPECT_TRUE(LineSegment({1, 1}, {2, 20}).IntersectsWith(box));
  LineSegment long10({0, 0}, {10, 0});
  // A line may miss the end of a segment slightly: 0.0005 beyond is accepted and 0.002 is not.
  EXPECT_TRUE(long10.TryGetLineIntersection(Line({10.0005f, 5}, {0, 1})));
  EXPECT_FALSE(long10.TryGetLineIntersection(Line({10.002f, 5}, {0, 1})));
}

TEST(Segment, MeasuresDistances) {
  // The second segment has equal ends and must behave as a point, without a division by its length
  // of 0.
  LineSegment segment({0, 0}, {10, 0}), point({1, 1}, {1, 1});
  // Beyond the end the distance is that to the end point: 3 across and 4 up give 5.
  EXPECT_EQ(segment.DistanceTo(Float2(13, 4)), 5);
  EXPECT_EQ(segment.DistanceTo(Float2(5, -3)), 3);
  EXPECT_EQ(segment.DistanceTo(LineSegment({5, 2}, {5, 9})), 2);
  EXPECT_EQ(segment.DistanceTo(LineSegment({5, -2}, {5, 9})), 0);
  EXPECT_EQ(point.DistanceTo(Float2(4, 5)), 5);
  EXPECT_EQ(segment.GetSegmentCenterPoint(), Float2(5, 0));
}

TEST(Segment, OverlapsOthersOnItsLine) {
  struct {
    LineSegment First, Second;
    std::optional<LineSegment> Expected;
  } cases[] = {
      {{{0, 0}, {10, 10}}, {{5, 5}, {20, 20}}, LineSegment({5, 5}, {10, 10})},
      {{{0, 10}, {10, 0}}, {{5, 5}, {20, -10}}, LineSegment({5, 5}, {10, 0})},
      {{{0, 3}, {10, 3}}, {{4, 3}, {12, 3}}, LineSegment({4, 3}, {10, 3})},
      {{{0, 0}, {1000, 1e-3f}}, {{0, 0}, {1000, 1e-3f}}, std::nullopt},  // nearly level
      {{{0, 0}, {1, 1}}, {{2, 2}, {3, 3}}, std::nullopt},
  };
  // The overlap runs in the direction of the first segment, so its start and end are compared in
  // that order.
  for (const auto& [first, second, expected] : cases) {
    auto overlap = LineSegment::TryGetOverlap(first, second);
    ASSERT_EQ(overlap.has_value(), expected.has_value());
    if (!overlap) continue;
    EXPECT_EQ(overlap->Start, expected->Start);
    EXPECT_EQ(overlap->End, expected->End);
  }
}

TEST(Ray, MeetsASegmentInFrontOfIt) {
  Ray<Float2> ray{{0, 0}, {1, 0}};
  EXPECT_EQ(LineSegmentIntersection(ray, {{5, -1}, {5, 1}}), Float2(5, 0));
  EXPECT_EQ(LineSegmentIntersection(ray, {{5, 0}, {5, 3}}), Float2(5, 0)) << "through its end";
  // A miss comes back as NaN, which is not equal to itself, so it has to be tested with IsNaN.
  EXPECT_TRUE(Float2::IsNaN(LineSegmentIntersection(ray, {{-5, -1}, {-5, 1}}))) << "behind";
  EXPECT_TRUE(Float2::IsNaN(LineSegmentIntersection(ray, {{1, 1}, {4, 1}}))) << "parallel";
}

}  // namespace
}  // namespace tessor
