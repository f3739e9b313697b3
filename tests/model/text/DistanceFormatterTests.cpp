/*
 * Checks the texts made from lengths and areas in metric and imperial units. The expected texts
 * pin down the rounding, the reduction of fractions and the trimming of zeros. At the end the
 * texts go through DistanceParser, which must come back to nearly the same length in either unit
 * system.
 */
#include "model/text/DistanceFormatter.h"

#include <gtest/gtest.h>

#include "model/UseTextsOf.h"
#include "model/settings/Settings.h"
#include "model/text/DistanceParser.h"

namespace tessor {
namespace {

using namespace DistanceFormatter;

class DistanceFormatterTest : public testing::Test {
 protected:
  DistanceFormatterTest() { UseTextsOf("English"); }
  // The units are global, so a test that switched to imperial would change the next one. The
  // destructor runs after a failed expectation too.
  ~DistanceFormatterTest() override { Settings::OutputUnits = Settings::Units::Metric; }
};

TEST_F(DistanceFormatterTest, WritesCentimetresInWholeMillimetres) {
  // Halves go to the even millimetre: 56.5 becomes 56 and thus "5.6", while 57.5 becomes 58 and
  // thus "5.8".
  const std::pair<float, const char*> cases[] = {{567, "56.7"},  {560, "56"},   {56.5f, "5.6"},
                                                 {57.5f, "5.8"}, {-12, "-1.2"}, {0, "0"}};
  for (const auto& [mm, text] : cases) EXPECT_EQ(GetCMString(Distance::FromMM(mm), false), text);
  EXPECT_EQ(GetCurrentUnitsDimensionString(Distance::FromMM(2500), true), "250 cm");
}

TEST_F(DistanceFormatterTest, WritesJointsInHundredthsOfMillimetres) {
  const std::pair<float, const char*> cases[] = {
      {1.59f, "1.59 mm"}, {1.5f, "1.5 mm"}, {0.125f, "0.12 mm"}, {2, "2 mm"}};
  for (const auto& [mm, text] : cases) EXPECT_EQ(GetCurrentSmallUnitsDimensionString(Distance::FromMM(mm), true), text);
}

TEST_F(DistanceFormatterTest, WritesInchesWithReducedFractions) {
  // Inches are rounded to 1/32 and then reduced: 100 mm are 3.937 inches, 0.937 * 32 is about 30,
  // and 30/32 gives 15/16. At 25.2 mm the fraction rounds to 32/32 and must carry over to a full
  // inch.
  const std::pair<float, const char*> cases[] = {
      {0, "0\""},     {0.3f, "0\""},        {0.5f, "1/32\""},   {12.7f, "1/2\""},   {24.9f, "31/32\""}, {25.2f, "1\""},
      {25.4f, "1\""}, {49.9f, "1 31/32\""}, {100, "3 15/16\""}, {1000, "39 3/8\""}, {-12.7f, "-1/2\""}};
  for (const auto& [mm, text] : cases) EXPECT_EQ(GetInchesString(Distance::FromMM(mm)), text);
  Settings::OutputUnits = Settings::Units::Imperial;
  EXPECT_EQ(GetCurrentUnitsDimensionString(Distance::FromMM(2438.4f), false), "96\"");
}

TEST_F(DistanceFormatterTest, WritesAreasWithTwoDecimals) {
  // The Distance holds square millimetres here: 12'345'678 / 1'000'000 = 12.35.
  EXPECT_EQ(GetCurrentUnitsAreaString(Distance::FromMM(12'345'678), true), "12.35 m²");
  Settings::OutputUnits = Settings::Units::Imperial;
  EXPECT_EQ(GetCurrentUnitsAreaString(Distance::FromMM(1'000'000), true), "10.76 sq ft");
}

TEST_F(DistanceFormatterTest, WritesWhatTheParserReads) {
  for (const Settings::Units units : {Settings::Units::Metric, Settings::Units::Imperial}) {
    Settings::OutputUnits = units;
    for (float mm = -5000; mm < 5000; mm += 37) {
      const Distance length = Distance::FromMM(mm);
      const Distance read = DistanceParser::Parse(GetCurrentUnitsDimensionString(length, true));
      // Half of 1/32 inch is 0.397 mm, the most that rounding to the fraction can take away.
      EXPECT_LE((read - length).Abs(), Distance::FromMM(0.4f)) << mm;
    }
  }
}

}  // namespace
}  // namespace tessor
