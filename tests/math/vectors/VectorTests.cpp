/*
 * Checks the vector types and the free functions around them, with the weight on conventions that
 * a caller could easily assume wrongly. The types don't agree in everything: Float2 and Float3
 * treat infinity differently in comparisons and raise different errors for lists that are too
 * short. Turns count as positive when counterclockwise with y up. Most expected values are exact,
 * and a tolerance appears where trigonometry or a square root rounds.
 */
#include <gtest/gtest.h>

#include "math/vectors/Angle.h"
#include "math/vectors/Directions.h"
#include "math/vectors/Float2Extensions.h"
#include "math/vectors/Float3Extensions.h"
#include "math/vectors/Float4x4.h"
#include "math/vectors/VectorExtensions.h"

namespace tessor {
namespace {

// Vectors and matrices are uploaded to the graphics card as they lie in memory, so they must have no padding.
static_assert(sizeof(Float2) == 8 && sizeof(Float3) == 12 && sizeof(Float4) == 16 && sizeof(Float4x4) == 64);

constexpr float infinity = std::numeric_limits<float>::infinity();

TEST(Vector, EqualityKnowsNaNAndInfinity) {
  EXPECT_NE(Float2::NaN(), Float2::NaN());
  EXPECT_TRUE(Float2::IsNaN(Float2::NaN()));
  // One NaN component isn't enough; both must be NaN.
  EXPECT_FALSE(Float2::IsNaN({Float2::NaN().X, 0}));
  EXPECT_NE(Float2(infinity, 0), Float2(infinity, 0));
  EXPECT_EQ(Float3(infinity, 0, 0), Float3(infinity, 0, 0));
  EXPECT_EQ(Float2(0, -0.0f), Float2(0, 0));
  // The two zeros differ in their bits but compare equal, so they must hash alike, or lookups in
  // hashed containers would miss.
  EXPECT_EQ(std::hash<Float2>()({0, -0.0f}), std::hash<Float2>()({0, 0}));
  EXPECT_TRUE(Float2(0, 0).EpsilonEquals({0.5f, 0}, 0.5f));
  // Equals leaves out the boundary that EpsilonEquals includes.
  EXPECT_FALSE(Float2(0, 0).Equals({0.5f, 0}, 0.5f));
}

TEST(Vector, NormalizeKeepsWhatHasNoDirection) {
  EXPECT_EQ(Float2(3, 4).Normalize(), Float2(0.6f, 0.8f));
  // So short a vector counts as having no direction; stretched to length 1 it would have been (1,
  // 0).
  EXPECT_EQ(Float2(1e-22f, 0).Normalize(), Float2::Zero());
  EXPECT_EQ(Float3(0, 0, 2).Normalize(), Float3::UnitZ());
  EXPECT_EQ(Float4().Normalize(), Float4::Zero());
}

TEST(Vector, ClampAndCurvesKeepTheirEnds) {
  EXPECT_EQ(Float2::Clamp({5, 5}, {0, 0}, {-1, -1}), Float2(0, 0)) << "the minimum wins";
  Float2 a(1, 2), b(3, 5), c(-2, 4), d(7, 7);
  EXPECT_EQ(Float2::SmoothStep(a, b, 2), b);
  EXPECT_EQ(Float2::SmoothStep(a, b, -1), a);
  // The curve runs only between the second and third points; the outer two just shape it.
  EXPECT_EQ(Float2::CatmullRom(a, b, c, d, 0), b);
  EXPECT_EQ(Float2::CatmullRom(a, b, c, d, 1), c);
  EXPECT_EQ(Float2::Hermite(a, c, b, d, 1), b);
}

TEST(Vector, TurnsAndAnglesHaveTheirSigns) {
  EXPECT_EQ(Float2::ThreePointsTurnDir({0, 0}, {1, 0}, {1, 1}), 1);
  EXPECT_EQ(Float2(1, 0).CalculateDirection({0, 1}, 0), Directions::Counterclockwise);
  EXPECT_EQ(Float2(1, 0).CalculateDirection({0, -1}, 0), Directions::Clockwise);
  EXPECT_EQ(Float2(1, 0).CalculateDirection({2, 0}, 0), Directions::Unknown);
  EXPECT_EQ(GetAngle({0, 1}, {1, 0}), Angle::FromDegrees(90));
  EXPECT_EQ(Float2(-1, 0).GetPolarAngle(), Angle::FromDegrees(180));
  EXPECT_TRUE(RotateAround({2, 0}, {1, 0}, Angle::FromDegrees(90)).EpsilonEquals({1, 1}, 1e-6f));
  // The third vector says from which side to look: from below, the turn from x to y is clockwise.
  EXPECT_EQ(Float3(1, 0, 0).AngleTo({0, 1, 0}, {0, 0, -1}), Angle::FromDegrees(-90));
}

TEST(Vector, OppositeDirectionsAreHalfATurnApart) {
  // For many of these pairs the cosine rounds to less than -1, for which acos would give NaN.
  for (int i = 0; i < 1000; i++) {
    // The fixed 0.3 keeps the length above zero before Normalize, so each vector has a direction.
    Float3 u = Float3(Float2::MakeRandom() * 2 - Float2(1), 0.3f).Normalize();
    // Near a half turn the angle reacts strongly to the cosine: an error of 6e-8 there already
    // shifts it by about 0.02 degrees.
    EXPECT_NEAR(u.AngleToUnsigned(-u).ToDegrees(), 180, 0.05);
    EXPECT_NEAR(u.AngleToUnsigned(u).ToDegrees(), 0, 0.05);
  }
  EXPECT_TRUE(std::isnan(Float3(1, 0, 0).AngleToUnsigned(Float3::Zero()).ToDegrees()));
}

TEST(Vector, OrbitKeepsTheDistanceAndPassesThePole) {
  float distance;
  Float3 centre(10, 20, 30);
  Float3 turned = RotateAroundPoint(centre + Float3(100, 0, 0), centre, 0.5f, 0.25f, distance);
  EXPECT_EQ(distance, 100);
  EXPECT_NEAR(centre.DistanceTo(turned), 100, 1e-3);
  EXPECT_LT(turned.Z, centre.Z) << "a positive tilt leads away from the zenith";
  // The point starts 0.01 radians from the pole, so a tilt of -0.02 carries it just as far down
  // the other side, from x = 1 to x = -1.
  Float3 overThePole = RotateAroundPoint(centre + Float3(1, 0, 100), centre, 0, -0.02f, distance);
  EXPECT_TRUE(overThePole.EpsilonEquals(centre + Float3(-1, 0, 100), 1e-2f)) << overThePole.ToString();
}

TEST(Vector, ColoursPackAndUnpack) {
  // 0.5 * 255 is 127.5, and the fraction is cut off, giving 7F.
  EXPECT_EQ(Float3(1, 0.5f, 0).ToArgb(), 0xFFFF7F00u);
  // 2 * 255 is 1FE in hexadecimal; its extra bit carries into the opacity FF, which wraps round to
  // 00.
  EXPECT_EQ(Float3(2, 0, 0).ToArgb(), 0x00FE0000u) << "spills into the opacity";
  EXPECT_EQ(Float4(2, 0, 0, 1).ToArgb(true), 0xFFFF0000u);
  EXPECT_EQ(Float3(infinity, 0, Float3::NaN().X).ToArgb(), 0xFF000000u);
  EXPECT_EQ(Float4::FromArgb(0x80FF0000), Float4(1, 0, 0, 128 / 255.0f));
  // Here the lowest byte is red, so the same number that was red above reads as blue.
  EXPECT_EQ(Float4::FromRgba(0x80FF0000), Float4(0, 0, 1, 128 / 255.0f));
  EXPECT_EQ(Float4::FromArgb(0x12345678).ToArgb(false), 0x12345678u);
}

TEST(Vector, TextsAreTheSameInEveryLocale) {
  EXPECT_EQ(Float3(1.5f, -2, 0).ToString(), "X:1.5 Y:-2 Z:0");
  EXPECT_EQ(Float2(0.1f, 3).ConstructionString(), "new Float2(0.1f, 3f)");
}

TEST(Vector, IndicesAreChecked) {
  EXPECT_EQ(Float3(4, 5, 6)[2], 6);
  EXPECT_THROW(Float2()[2], ArgumentOutOfRangeError);
  EXPECT_THROW(Float2::Make(std::vector{1.0f}), ArgumentError);
  EXPECT_THROW(Float3::Make(std::vector{1.0f, 2.0f}), IndexOutOfRangeError);
}

TEST(Vector, CloseOnesAreDropped) {
  std::vector<Float2> points{{0, 0}, {0.005f, 0}, {0.012f, 0}, {1, 1}};
  auto itself = [](const Float2& point) { return point; };
  // Each point is measured from the last one kept: 0.012 stays because it is that far from 0,
  // though only 0.007 from the dropped one.
  EXPECT_EQ(EliminateClose(points, itself, 0.01f), (std::vector<Float2>{{0, 0}, {0.012f, 0}, {1, 1}}));
  EXPECT_EQ(EliminateNonCloseToFirst(points, itself, 0.01f), (std::vector<Float2>{{0, 0}, {0.005f, 0}}));
}

TEST(Vector, ComparesByLength) {
  Float3 longer(0, 0, 5), shorter(1, 1, 1), none = Float3::NaN();
  EXPECT_EQ(longer.CompareTo(shorter), 1);
  EXPECT_EQ(shorter.CompareTo(longer), -1);
  EXPECT_EQ(longer.CompareTo({3, 4, 0}), 0);
  // NaN ranks below any length and equal to itself, which gives sorting a consistent order.
  EXPECT_EQ(none.CompareTo(shorter), -1);
  EXPECT_EQ(shorter.CompareTo(none), 1);
  EXPECT_EQ(none.CompareTo(none), 0);
}

TEST(Vector, HalfSpaceIsToldTheOtherWayRound) {
  EXPECT_FALSE(PointInSameHalfSpace(Float2(1, 0), Float2(0.5f, 0)));
  EXPECT_TRUE(PointInSameHalfSpace(Float2(1, 0), Float2(0, 1)));
  EXPECT_TRUE(PointInSameHalfSpace(Float2(1, 0), Float2(2, 0))) << "not of length 1";
}

}  // namespace
}  // namespace tessor
