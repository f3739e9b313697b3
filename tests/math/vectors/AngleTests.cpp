/*
 * Checks how an Angle is read from text, written, folded into one turn and compared. Plain text
 * counts as radians, while the degree readers take what a person might type. Values on the seam at
 * 180 degrees recur, because there one direction has two numbers. The tests share no state beyond
 * the Degrees shorthand.
 */
#include "math/vectors/Angle.h"

#include <gtest/gtest.h>

#include "utility/Errors.h"

namespace tessor {
namespace {

Angle Degrees(float value) { return Angle::FromDegrees(value); }

TEST(Angle, ItsTextIsInRadiansWithSevenDigits) {
  EXPECT_EQ(Angle::PI.ToString(), "3.141593");
  // Seven digits don't bring PI back exactly: the float nearest to 3.141593 is one step above PI,
  // which is 180.000015 in degrees.
  EXPECT_NEAR(Angle::Parse("3.141593").ToDegrees(), 180.000015f, 1e-6f);
  EXPECT_EQ(Angle::ParseDegrees("45"), Degrees(45));
  EXPECT_THROW(Angle::Parse("a"), FormatError);
}

TEST(Angle, ReadsTypedDegrees) {
  const std::pair<const char*, std::optional<float>> cases[] = {
      {"45", 45.0f}, {" 22,5 ", 22.5f}, {"45-", -45.0f}, {"(45)", -45.0f},    {"+1e1", 10.0f},
      {"", {}},      {"45°", 45.0f},    {"nan", {}},     {"-45-", {}},        {"(-45)", {}},
      {"(", {}},     {"-", {}},         {"450", 450},    {"-1e8", -28000.0f},  // 2777 hundred turns less
  };
  for (auto& [text, degrees] : cases) {
    auto angle = Angle::TryParseDegrees(text);
    // Comparing optionals makes a refused text differ from every number, so {} in the table
    // demands a refusal.
    EXPECT_EQ(angle ? std::optional(angle->ToDegrees()) : std::nullopt, degrees) << text;
  }
}

TEST(Angle, NormalizesIntoOneTurn) {
  EXPECT_EQ(Angle::NormalizeAngle(Degrees(90)), Degrees(90));
  EXPECT_NEAR(Angle::NormalizeAngle(Degrees(270)).ToDegrees(), -90, 1e-4f);
  // The half turn comes out on the negative side, one float step short of -180.
  EXPECT_EQ(Angle::NormalizeAngle(Degrees(180)).ToDegrees(), -179.99998f);
  EXPECT_EQ(Degrees(180).NormalizeAngle2(Degrees(-180)), Degrees(-180));
  // The argument says where the turn begins: from 0 on, -90 becomes 270.
  EXPECT_EQ(Degrees(-90).NormalizeAngle2(Angle::Zero), Degrees(270));
  for (float acute : {45, -45, 405}) EXPECT_TRUE(Degrees(acute).IsAcute()) << acute;
  for (float obtuse : {90, -90, 180}) EXPECT_FALSE(Degrees(obtuse).IsAcute()) << obtuse;
}

TEST(Angle, ComparesDirectionsAcrossTheSeam) {
  EXPECT_NEAR(Degrees(170).AbsDeltaTo(Degrees(-170)).ToDegrees(), 20, 1e-4f);
  EXPECT_TRUE(Angle::AreSameAbsDelta(Degrees(180), Degrees(-180), 0.001f));
  EXPECT_TRUE(Angle::AreSameAbsDelta(Degrees(-90), Degrees(270), 0.001f));
  EXPECT_FALSE(Angle::AreSameAbsDelta(Degrees(-90), Degrees(90), 0.001f));
  EXPECT_EQ(Degrees(0), Degrees(-0.0f));
}

}  // namespace
}  // namespace tessor
