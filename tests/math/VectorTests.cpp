/*
 * Pins edge cases of the vector arithmetic: comparison with NaN and infinity, normalizing a tiny
 * vector, and interpolation at and beyond its ends. The size checks run at compile time, so a
 * changed layout stops the build before a test can run.
 */
#include <gtest/gtest.h>

#include "math/Float2.h"
#include "math/Float4x4.h"
#include "math/Quaternion.h"

namespace tessor {
namespace {

// They go to the graphics card as they lie in memory.
static_assert(sizeof(Float2) == 8 && sizeof(Float3) == 12 && sizeof(Float4) == 16 && sizeof(Float4x4) == 64);

constexpr float infinity = std::numeric_limits<float>::infinity();

TEST(Vector, EqualityKnowsNaNAndInfinity) {
  EXPECT_NE(Float2::NaN(), Float2::NaN());
  EXPECT_TRUE(Float2::IsNaN(Float2::NaN()));
  // One NaN component is not enough for IsNaN.
  EXPECT_FALSE(Float2::IsNaN({Float2::NaN().X, 0}));
  // Float2 finds infinity unequal to itself, as a comparison by difference would, since inf - inf
  // is NaN; Float3 finds it equal.
  EXPECT_NE(Float2(infinity, 0), Float2(infinity, 0));
  EXPECT_EQ(Float3(infinity, 0, 0), Float3(infinity, 0, 0));
  EXPECT_EQ(Float2(0, -0.0f), Float2(0, 0));
  // At a difference of exactly 0.5, EpsilonEquals includes the bound and Equals excludes it.
  EXPECT_TRUE(Float2(0, 0).EpsilonEquals({0.5f, 0}, 0.5f));
  EXPECT_FALSE(Float2(0, 0).Equals({0.5f, 0}, 0.5f));
}

TEST(Vector, NormalizeKeepsWhatHasNoDirection) {
  EXPECT_EQ(Float2(3, 4).Normalize(), Float2(0.6f, 0.8f));
  EXPECT_EQ(Float2(1e-22f, 0).Normalize(), Float2::Zero());
  EXPECT_EQ(Float3(0, 0, 2).Normalize(), Float3::UnitZ());
}

TEST(Vector, ClampAndCurvesKeepTheirEnds) {
  EXPECT_EQ(Float2::Clamp({5, 5}, {0, 0}, {-1, -1}), Float2(0, 0)) << "the minimum wins";
  Float2 a(1, 2), b(3, 5), c(-2, 4), d(7, 7);
  // Amounts outside 0 to 1 are clamped, so 2 gives the end and -1 the start.
  EXPECT_EQ(Float2::SmoothStep(a, b, 2), b);
  EXPECT_EQ(Float2::SmoothStep(a, b, -1), a);
  EXPECT_EQ(Float2::CatmullRom(a, b, c, d, 0), b);
  EXPECT_EQ(Float2::CatmullRom(a, b, c, d, 1), c);
  EXPECT_EQ(Float2::Hermite(a, c, b, d, 1), b);
}

}  // namespace
}  // namespace tessor
