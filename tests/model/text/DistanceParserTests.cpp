/*
 * Checks which typed lengths are understood and what they mean in metric and imperial units.
 * TryParse answers with nothing for a text it can't read, while Parse throws an ArgumentError.
 * Texts written by DistanceFormatter must be readable too.
 */
#include "model/text/DistanceParser.h"

#include <gtest/gtest.h>

#include "model/UseTextsOf.h"
#include "model/settings/Settings.h"
#include "model/text/DistanceFormatter.h"
#include "utility/Errors.h"

namespace tessor {
namespace {

struct Case {
  const char* Text;
  // Empty if the text must be refused.
  std::optional<float> MM;
};

void ExpectAll(std::initializer_list<Case> cases) {
  for (const auto& [text, mm] : cases) {
    const auto length = DistanceParser::TryParse(text);
    EXPECT_EQ(length ? std::optional(length->ToMM()) : std::nullopt, mm) << text;
  }
}

TEST(DistanceParser, ReadsMetricLengths) {
  UseTextsOf("English");
  // A bare number means centimetres. Lengths are limited to 100 m either way, so "200 m" gives
  // 100000. Units are matched by case, a minus must touch its number, and nothing may follow the
  // unit.
  ExpectAll({{"25", 250},
             {"25mm", 25},
             {"2,5 m", 2500},
             {"1.5 cm", 15},
             {"200 m", 100000},
             {"", {}},
             {"250 km", {}},
             {"25 MM", {}},
             {"mm", {}},
             {"1.2.3", {}},
             {"-5", -50},
             {"-30 cm", -300},
             {"-200 m", -100000},
             {"-", {}},
             {"- 5", {}},
             {"2 m 50", {}},
             {"2,50 m 5 cm", {}},
             {"25 30", {}}});
  EXPECT_THROW(DistanceParser::Parse("wide"), ArgumentError);
}

TEST(DistanceParser, ReadsInches) {
  UseTextsOf("English");
  // A fraction or an inch sign means inches even in metric units: 5.5 * 25.4 = 139.7. "1/0" is
  // infinite and ends at the limit, but "0/0" is no number. The minus covers the fraction as well,
  // even after a whole part of 0.
  ExpectAll({{"5 1/2\"", 139.7f},
             {"5  1/2", 139.7f},
             {"3/4", 19.05f},
             {"10\"", 254},
             {"5\" 1/2", 139.7f},
             {"10 in", 254},
             {"5 1/2 inch", 139.7f},
             {"10 Zoll", 254},
             {"10 min", {}},
             {"1/0", 100000},
             {"-1/0", -100000},
             {"-99999999\"", -100000},
             {"-5 1/2\"", -139.7f},
             {"-0 3/4", -19.05f},
             {"0/0", {}},
             {"/2", {}},
             {"1/x", {}},
             {"x 1/2", {}},
             {"\"", {}},
             {"10\"6", {}}});
  Settings::SetImperialSystem();
  // A bare number now means inches, while metric units keep their meaning.
  ExpectAll({{"10", 254},
             {"10 cm", 100},
             {"10 mm", 10},
             {"2 m", 2000},
             {"5 1/2", 139.7f},
             {"8 ft", {}},
             {"8 feet 2", {}},
             {"8' 2\"", {}},
             {"8 2", {}},
             {"5 1/2 3", {}}});
  // The unit system is global, and later tests expect metric.
  Settings::SetMetricSystem();
}

TEST(DistanceParser, ReadsBackTheInchesThatAFieldShows) {
  UseTextsOf("English");
  for (float mm = -700; mm < 700; mm += 0.7f) {
    const std::string shown = DistanceFormatter::GetInchesString(Distance::FromMM(mm));
    // Half of 1/32 inch, plus a little for the rounding of floats.
    ASSERT_NEAR(DistanceParser::Parse(shown).ToMM(), mm, 25.4 / 64 + 0.01) << shown;
  }
}

}  // namespace
}  // namespace tessor
