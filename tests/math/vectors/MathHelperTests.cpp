/*
 * Checks the numeric helpers at the inputs where they are easiest to get wrong: exact boundaries,
 * NaN, ties, the seam of a turn, empty lists and results too large for their type. Similar helpers
 * deliberately face the same input here, because their answers differ. The later tests do the same
 * for ring directions and for adding points to a list.
 */
#include "math/vectors/MathHelper.h"

#include <gtest/gtest.h>

#include <vector>

#include "math/numbers/ListExtensions.h"
#include "math/vectors/Directions.h"
#include "math/vectors/Float2.h"
#include "utility/Errors.h"

namespace tessor {
namespace {

const float NaN = std::nanf("");

TEST(MathHelper, TolerancesIncludeTheirBoundary) {
  EXPECT_TRUE(MathHelper::EpsilonEquals(1, 1.5f, 0.5f));
  EXPECT_FALSE(MathHelper::EpsilonEquals(NaN, NaN, 1));
  EXPECT_TRUE(MathHelper::IsIntegral(3.05f, 0.1f));
  // 2.95 is as near to 3 as 3.05 is, yet it is refused: the tolerance reaches only upwards from
  // the whole number.
  EXPECT_FALSE(MathHelper::IsIntegral(2.95f, 0.1f));
}

TEST(MathHelper, ClampsTreatNaNEachInItsWay) {
  EXPECT_EQ(MathHelper::Clamp(5, 0, 3), 3);
  EXPECT_EQ(MathHelper::Clamp(NaN, 0.0f, 3.0f), 0);
  // With crossed bounds the maximum wins; NaN above ends at the minimum, whereas MathF::Clamp
  // passes it through.
  EXPECT_EQ(MathHelper::Clamp(5.0f, 4.0f, 1.0f), 1);
  EXPECT_TRUE(std::isnan(MathF::Clamp(NaN, 0, 3)));
}

TEST(MathHelper, AngleDeltaCrossesTheSeam) {
  // The result is the first angle minus the second, brought back by a turn: -3 - 3 + 2 pi =
  // 0.28319.
  EXPECT_NEAR(MathHelper::AngleDelta(-3, 3), 0.28319f, 1e-5f);
  EXPECT_NEAR(MathHelper::AngleDelta(3, -3), -0.28319f, 1e-5f);
  EXPECT_EQ(MathHelper::AngleDelta(1, 0.5f), 0.5f);
  EXPECT_EQ(MathHelper::ToRadians(180), 3.1415927f);
  EXPECT_EQ(MathHelper::ToDegrees(3.1415927f), 180);
}

TEST(MathHelper, MapsCurveParametersAndLists) {
  // The target range comes before the source range: 0.25 lies halfway between 0 and 0.5, hence 0.5
  // between 0 and 1.
  EXPECT_EQ(MathHelper::Map(0.25f, 0, 1, 0, 0.5f), 0.5f);
  EXPECT_EQ(MathHelper::Map(std::vector{2.0f, 4.0f, 3.0f}, 0, 10), (std::vector{0.0f, 10.0f, 5.0f}));
  EXPECT_THROW(MathHelper::Map(std::vector<float>(), 0, 1), InvalidOperationError);
  EXPECT_EQ(MathHelper::CalculateScaleToFit({10, 20}, {20, 20}), 1);
  // The second ratio is 0 / 0, and its NaN must not be hidden by the valid ratio 2.
  EXPECT_TRUE(std::isnan(MathHelper::CalculateScaleToFit({10, 0}, {20, 0})));
}

TEST(MathHelper, BinomialCoefficientsAreExactOrRaise) {
  EXPECT_EQ(MathHelper::BinomialCoefficient(5, 2), 10);
  EXPECT_EQ(MathHelper::BinomialCoefficient(3, 5), 0);
  EXPECT_EQ(MathHelper::BinomialCoefficient(30, 15), 155117520);
  EXPECT_THROW(MathHelper::BinomialCoefficient(100, 50), ArgumentOutOfRangeError);
  // 20! is the largest factorial that fits a signed 64-bit integer.
  EXPECT_EQ(MathHelper::Factorial(20), 2432902008176640000);
  EXPECT_THROW(MathHelper::Factorial(21), ArgumentOutOfRangeError);
}

TEST(MathF, RoundsHalvesToEvenInDouble) {
  EXPECT_EQ(MathF::Round(2.5f, 0), 2);
  EXPECT_EQ(MathF::Round(-3.5f, 0), -4);
  EXPECT_EQ(MathF::Round(12.345f, 1), 12.3f);
  EXPECT_EQ(MathF::Round(3e20f, 15), 3e20f);
  EXPECT_THROW(MathF::Round(1, 16), ArgumentOutOfRangeError);
}

TEST(DirectionCalculator, TellsTheWayRoundARing) {
  std::vector<Float2> square = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
  EXPECT_EQ(DirectionCalculator::GetRingBypassDirection(square), Directions::Counterclockwise);
  EXPECT_EQ(DirectionCalculator::GetRingBypassDirection(std::vector(square.rbegin(), square.rend())),
            Directions::Clockwise);
  // Points on one line enclose no area, so there is no way round.
  EXPECT_EQ(DirectionCalculator::GetRingBypassDirection(std::vector<Float2>{{0, 0}, {1, 1}, {2, 2}}),
            Directions::Unknown);
  EXPECT_EQ(DirectionCalculator::Flip(Directions::Clockwise), Directions::Counterclockwise);
  EXPECT_THROW(DirectionCalculator::Flip(Directions(5)), ArgumentError);
}

TEST(ListExtensions, AddsOnlyWhatIsNotThereYet) {
  std::vector<Float2> points = {{0, 0}};
  EXPECT_FALSE(AddUnique(points, Float2(0.5f, 0), 0.5f));
  EXPECT_TRUE(AddUnique(points, Float2(1, 0), 0.5f));
  EXPECT_EQ(points.size(), 2u);
}

}  // namespace
}  // namespace tessor
